#include "content/model/Motions.h"

#include "content/model/Stance.h"

#include <numbers>

namespace content::model {

namespace {

constexpr double round = 2 * std::numbers::pi;
constexpr int framesPerSecond = 30;

using enum Timing::Pack;
using enum Timing::Mount;

// clang-format off
constexpr Timing allTimings[] = {
    {"ready",      weapon, 60, 0,  stands, true},
    {"walk",       weapon, 30, 0,  walks, true},
    {"run",        weapon, 14, 0,  gallops, true},
    {"atk_ready",  weapon, 36, 0,  stands, true},
    {"ats_ready",  weapon, 48, 0,  stands, true},
    {"locked",     weapon, 48, 0,  stands, true},
    {"vertigo",    weapon, 48, 0,  stands, true},
    {"atk",        weapon, 24, 10, rears},
    {"ats",        weapon, 24, 11, stands},
    {"beaten",     weapon, 14, 0,  shies},
    {"die",        weapon, 23, 0,  falls},
    {"lie",        weapon, 2,  0,  lies, true},
    {"win",        weapon, 40, 0,  rears},
    {"rAtk_ready", bow,    40, 0,  stands, true},
    {"rAts_ready", bow,    40, 0,  stands, true},
    {"rAtk",       bow,    22, 10, stands},
    {"rAts",       bow,    22, 10, stands},
    {"volley",     bow,    28, 14, stands},
    {"leap",       skill,  30, 16, rears},
    {"whirl",      skill,  28, 14, rears},
    {"lunge",      skill,  24, 11, shies},
    {"summon",     skill,  34, 18, rears},
    {"rally",      skill,  28, 12, rears},
    {"brace",      skill,  22, 9,  stands},
};
// clang-format on

// --- Standing

const Stance upright{.hip = {0, -3, -2},
                     .hips = {.left = -12},
                     .chest = {.forward = 2, .left = 4},
                     .head = {.left = 7},
                     .right = {{-9, 0, -7}, {.left = -38}},
                     .left = {{9, 0, 6}, {.left = 8}},
                     .handR = {9, -24, -40},
                     .handL = {7, -14, 33},
                     .weapon = {.forward = 22, .tilt = -3}}; // what is long passes before his face

Stance stanceWith(Weapon kind)
{
    Stance stance = upright;
    if (kind == Weapon::spear) { // side on, the point at the enemy's eyes
        stance.hip.y = -7;
        stance.hips.left = -30;
        stance.chest = {.forward = 4, .left = -14};
        stance.head.left = 38;
        stance.left.by.x = 15;
        stance.handR = {12, -10, -22};
        stance.weapon = {.forward = 66, .left = 8};
        stance.grip = 1;
        stance.gripAt = 34;
    } else if (kind == Weapon::sword) {
        stance.handR = {24, -12, -30};
        stance.handL = {2, -18, 36};
        stance.weapon = {.forward = 52, .left = 14};
    } else if (kind == Weapon::halberd) { // trailing behind him
        stance.handR = {-4, -20, -42};
        stance.handL = {22, 2, 22};
        stance.weapon = {.forward = -112, .left = 32};
        stance.grip = 1;
        stance.gripAt = -66;          // near its end, which would else go through his arm
    } else if (kind == Weapon::fan) { // at ease, one hand behind his back
        stance.hip = {0, -1, 0};
        stance.hips.left = -4;
        stance.right = {{-2, 0, 0}, {.left = -16}};
        stance.left = {{3, 0, 0}, {.left = 12}};
        stance.handR = {24, -14, -26};
        stance.handL = {-16, -10, 16};
        stance.weapon = {.forward = -14, .left = -80};
    }
    return stance;
}

Stance breathing(Stance stance, double phase) // one breath from 0 to 1
{
    const double in = 0.5 - 0.5 * std::cos(phase * round), late = std::sin((phase - 0.15) * round);
    stance.hip += Point(0, -2.2 * in, 1.6 * late);
    stance.chest.forward -= 5 * in;
    stance.chest.tilt -= 1.5 * late;
    stance.head.forward += 3 * in;
    stance.head.left += 3 * late;
    stance.handL.y += 1.5 * in;
    stance.weapon.tilt += 1.5 * late;
    return stance;
}

Stance crouched(Stance stance)
{
    stance.hip += Point(-3, -12, 0);
    stance.chest.forward += 10;
    stance.head.forward -= 9;
    stance.right.by += Point(-9, 0, -4);
    stance.left.by += Point(9, 0, 3);
    return stance;
}

Stance dazed(double phase, double sway)
{
    const double side = sway * std::sin(phase * round), ahead = sway * std::cos(phase * round);
    Stance stance = upright;
    stance.hip = {3 * ahead, -10, 4 * side};
    stance.chest = {.forward = 18 + 7 * ahead, .tilt = 10 * side};
    stance.head = {.forward = 20 + 10 * side, .tilt = -14 * ahead};
    stance.handR = {16, -24, -34};
    stance.handL = {16, -24, 28};
    stance.weapon = {.forward = 18 + 5 * ahead, .tilt = -14 + 6 * side};
    return stance;
}

// --- Going: each foot stands for one half of a round and flies for the other

struct Gait
{
    double stride, lift, sink, bounce, lean, sway, flight; // the share of a round in which a foot is in the air
};

Foot going(const Gait& gait, double phase, double side)
{
    phase -= std::floor(phase);
    const double stands = 1 - gait.flight, out = side * -2;
    if (phase < stands) { // straight back under the body, rolling from heel to toe
        const double t = phase / stands;
        return {{gait.stride * (1 - 2 * t), 0, out},
                {.forward = -16 * (1 - std::min(t * 5, 1.0)) + 34 * std::max(t * 3 - 2, 0.0), .left = side * 5}};
    }
    const double t = (phase - stands) / gait.flight, ease = t * t * (3 - 2 * t);
    return {{gait.stride * (2 * ease - 1), gait.lift * std::sin(t * round / 2) * (1.25 - 0.5 * t), out},
            {.forward = 34 + 26 * std::sin(t * round / 2) - 50 * ease, .left = side * 5}};
}

Stance goingStance(const Gait& gait, double phase)
{
    const double swing = std::cos(phase * round); // 1: the right foot is in front
    const double twice = std::cos((phase - 0.04) * 2 * round);
    return {.hip = {0, -gait.sink - gait.bounce * twice, -1.6 * std::cos((phase - 0.25) * round)},
            .hips = {.forward = gait.lean * 0.4, .left = gait.sway * swing, .tilt = 2.5 * std::sin(phase * round)},
            .chest = {.forward = gait.lean * 0.6, .left = -1.8 * gait.sway * swing},
            .head = {.forward = -gait.lean * 0.7, .left = 0.8 * gait.sway * swing},
            .right = going(gait, phase, -1),
            .left = going(gait, phase + 0.5, 1),
            .handR = {13 - 5 * swing, -13 + twice, -37},
            .handL = {4 + (6 + gait.stride * 0.45) * swing, -17 + 5 * swing * swing, 33},
            .weapon = {.forward = 10 + gait.lean * 0.8 + 3 * swing, .tilt = -4}};
}

// --- Plain attacks

Keys cleave(const Stance& ready)
{
    const Stance back{.hip = {-10, -9, -4}, // all weight on the rear foot, the blade high behind the shoulder
                      .hips = {.forward = -4, .left = -34},
                      .chest = {.forward = -12, .left = -30},
                      .head = {.forward = 8, .left = 52},
                      .right = {{-16, 0, -9}, {.left = -50}},
                      .left = {{13, 0, 6}, {.forward = 14, .left = 0}},
                      .handR = {4, 42, -24},
                      .handL = {20, 22, 14},
                      .weapon = {.forward = -48, .left = -12, .tilt = -14},
                      .grip = 1,
                      .gripAt = -24};
    Stance over = back; // the step is made, the blade is at its highest
    over.hip = {6, -8, 0};
    over.hips = {.forward = 4, .left = -8};
    over.chest = {.forward = 2, .left = -4};
    over.head = {.forward = 4, .left = 10};
    over.left = {{32, 5, 7}, {.forward = -16, .left = 4}};
    over.handR = {26, 38, -14};
    over.handL = {26, 20, 8};
    over.weapon = {.forward = 30, .left = 4, .tilt = -6};
    Stance hit = over; // body and blade come down together
    hit.hip = {22, -25, 2};
    hit.hips = {.forward = 16, .left = 16};
    hit.chest = {.forward = 26, .left = 22};
    hit.head = {.forward = -30, .left = -24};
    hit.right = {{-20, 3, -10}, {.forward = 36, .left = -30}};
    hit.left = {{42, 0, 8}, {.left = 4}};
    hit.handR = {37, -2, -10};
    hit.handL = {26, -8, 6};
    hit.weapon = {.forward = 101, .left = 12, .tilt = 0};
    Stance sunk = hit; // the weight arrives
    sunk.hip += Point(2, -4, 0);
    sunk.chest.forward += 5;
    sunk.weapon.forward = 104;
    Stance up = ready;
    up.hip = {6, -9, 0};
    up.left = {{22, 4, 7}, {.forward = 10, .left = 6}};
    up.weapon = {.forward = 34, .tilt = -4};
    up.handR = {24, -10, -34};
    return {{0, ready}, {5, back},    {6.4, back}, {8.3, over}, {10, hit},
            {12, sunk}, {14.5, sunk}, {19, up},    {23, ready}};
}

// Both ends of a straight thrust.
std::pair<Stance, Stance> thrusting(double reach)
{
    Stance drawn = stanceWith(Weapon::spear);
    drawn.hip = {-12, -14, -3};
    drawn.hips.left = -42;
    drawn.chest = {.forward = -4, .left = -26};
    drawn.head.left = 60;
    drawn.right.by.x = -20;
    drawn.handR = {8, -2, -36};
    drawn.weapon = {.forward = 84, .left = 6};
    Stance out = drawn;
    out.hip = {reach, -16 - reach * 0.35, 0};
    out.hips = {.forward = 12, .left = 14};
    out.chest = {.forward = 14, .left = 26};
    out.head = {.forward = -22, .left = -34};
    out.right = {{-22, 3, -10}, {.forward = 36, .left = -30}};
    out.left = {{reach + 20, 0, 8}, {.left = 4}};
    out.handR = {46, 26, -42};
    out.handL = {-16, 14, 58};
    out.weapon = {.forward = 90};
    out.grip = 0;
    return {drawn, out};
}

Keys thrust(const Stance& ready)
{
    const auto [drawn, out] = thrusting(24);
    return {{0, ready}, {5, drawn}, {7.5, drawn}, {10, out}, {14, out}, {19, crouched(ready)}, {23, ready}};
}

// A feint from below, and at once the cut from above.
Keys slashes(const Stance& ready)
{
    Stance low = crouched(ready);
    low.chest.left = -24;
    low.handR = {4, -16, -44};
    low.weapon = {.forward = 115, .left = -70};
    Stance high = ready;
    high.hip = {8, -4, 0};
    high.chest = {.forward = -8, .left = 34};
    high.head.left = -18;
    high.left.by = {22, 4, 6};
    high.handR = {26, 56, 4};
    high.weapon = {.forward = -35, .left = -40};
    Stance cut = thrusting(22).second;
    cut.chest = {.forward = 20, .left = -8};
    cut.head.left = -4;
    cut.handR = {44, 12, -30};
    cut.weapon = {.forward = 98, .left = -10};
    Stance through = cut;
    through.chest.left = -32;
    through.head.left = 16;
    through.handR = {20, -4, -58};
    through.weapon = {.forward = 112, .left = -72};
    return {{0, ready}, {3, low}, {6.5, high}, {7.5, high}, {10, cut}, {12, through}, {16, through}, {23, ready}};
}

// Level, from far right to far left.
Keys sweep(const Stance& ready)
{
    const auto at = [](double way) { // -1 to 1
        Stance stance = crouched(upright);
        stance.hip = {6 + 14 * way, -18, 4 * way};
        stance.hips = {.forward = 6, .left = 34 * way};
        stance.chest = {.forward = 8, .left = 38 * way};
        stance.head = {.forward = -10, .left = -50 * way};
        stance.left.by.x = 26 + 8 * way;
        stance.handR = {36, 8, -14};
        stance.weapon = {.forward = 84, .left = 112 * way};
        stance.grip = 1;
        stance.gripAt = -22;
        return stance;
    };
    Stance back = ready;
    back.weapon = {.forward = 20, .left = 30};
    Stance start = ready; // a trailing blade is the same as one that is turned right round
    if (start.weapon.forward < 0) start.weapon = {.forward = -start.weapon.forward, .left = start.weapon.left - 180};
    return {{0, start}, {5, at(-1)}, {7, at(-1)}, {10, at(0)}, {12.5, at(0.9)}, {15, at(1)}, {19, back}, {23, ready}};
}

// He lifts what he holds, and points with it.
Keys command(const Stance& ready)
{
    Stance raised = ready;
    raised.hip.x -= 5;
    raised.chest = {.forward = -9, .left = 24};
    raised.head.left = -14;
    raised.handR = {20, 48, 2};
    raised.weapon = {.forward = -28, .left = 10, .tilt = 24};
    raised.grip = 0;
    Stance sent = raised;
    sent.hip += Point(15, -7, 0);
    sent.chest = {.forward = 12, .left = 16};
    sent.head = {.forward = -8, .left = -12};
    sent.left.by.x = 22;
    sent.handR = {54, 32, -36};
    sent.handL = {-14, 0, 50};
    sent.weapon = {.forward = 78};
    return {{0, ready}, {6, raised}, {8, raised}, {11, sent}, {17, sent}, {23, ready}};
}

Keys plainAttack(Weapon kind, const Stance& ready)
{
    constexpr Keys (*byWeapon[])(const Stance&) = {&cleave, &thrust, &slashes, &sweep, &command};
    return byWeapon[int(kind)](ready);
}

// --- The bow

// Side on, the bow at arm's length. The string is drawn from 0 to 1, and further once it has gone.
Stance aiming(double drawn, double upward = 0)
{
    Stance stance = upright;
    stance.hip = {-2, -6 - upward * 0.15, 0};
    stance.hips = {.left = -48};
    stance.chest = {.left = -30, .tilt = -upward * 0.6};
    stance.head = {.forward = -upward * 0.3, .left = 68};
    stance.right = {{-18, 0, 6}, {.left = -70}};
    stance.left = {{18, 0, -4}, {.left = -20}};
    stance.handL = {16, 32 + upward * 0.35, 77};
    stance.handR = {24 - 6 * drawn, 30 + 8 * drawn, 28 - 46 * drawn};
    stance.bow = {.forward = -upward, .tilt = -8};
    return stance;
}

Keys shot(double upward, double pace)
{
    const Stance nocked = aiming(0), full = aiming(1, upward), loosed = aiming(1.5, upward + 4);
    return {{0, nocked},           {7 * pace, full},    {9.3 * pace, full},
            {10.5 * pace, loosed}, {14 * pace, loosed}, {21 + 15 * (pace - 1), nocked}};
}

// --- Skills

Keys leap()
{
    const Keys plain = cleave(upright);
    Stance air = plain[1].stance, landed = plain[5].stance;
    air.hip = {4, 74, 0};
    air.chest.forward = -22;
    air.right = {{-24, 104, -8}, {.forward = 50, .left = -20}};
    air.left = {{22, 116, 6}, {.forward = 10}};
    landed.hip.y = -40;
    landed.chest.forward = 38;
    landed.weapon.forward = 98;
    return {{0, upright}, {4, crouched(crouched(upright))}, {10, air}, {12.5, air}, {16, landed}, {23, landed},
            {29, upright}};
}

Keys whirl()
{
    const Keys level = sweep(upright);
    const auto turned = [](Stance stance, double spin) {
        stance.spin = spin;
        return stance;
    };
    return {{0, upright},
            {4, level[1].stance},
            {6, turned(level[1].stance, -20)},
            {14, turned(level[3].stance, 340)},
            {17, turned(level[5].stance, 360)},
            {21, turned(level[5].stance, 360)},
            {27, turned(upright, 360)}};
}

Keys lunge()
{
    auto [drawn, out] = thrusting(46);
    drawn.hip += Point(-8, -8, 0);
    out.right.by.x = -14;
    return {{0, upright}, {5, drawn}, {8, drawn}, {11, out}, {17, out}, {23, upright}};
}

Keys summon()
{
    Stance gathered = crouched(upright);
    gathered.chest.forward = 20;
    gathered.handR = {26, 8, -4};
    gathered.handL = {24, 10, 4};
    Stance risen = upright;
    risen.hip = {-3, 1, 0};
    risen.hips = {};
    risen.chest = {.forward = -16};
    risen.head = {.forward = -22};
    risen.handR = {12, 76, -52};
    risen.handL = {12, 76, 52};
    risen.weapon = {.forward = -8, .tilt = -22};
    const Stance sent = command(upright)[3].stance;
    return {{0, upright}, {5, gathered}, {12, risen}, {15, risen}, {18, sent}, {26, sent}, {33, upright}};
}

Keys brace()
{
    Stance firm = crouched(crouched(upright));
    firm.hips.left = 0;
    firm.handR = {34, 24, -22};
    firm.weapon = {.tilt = 72};
    firm.grip = 1;
    firm.gripAt = 40;
    Stance lifted = upright;
    lifted.handR = {22, 30, -30};
    lifted.weapon = {.tilt = 30};
    return {{0, upright}, {5, lifted}, {9, firm}, {16, firm}, {21, upright}};
}

// --- Being struck, and the end

Keys beaten(const Stance& ready)
{
    Stance struck = ready;
    struck.hip = {-13, -8, -3};
    struck.hips = {.forward = -10, .left = -20};
    struck.chest = {.forward = -24, .left = -16, .tilt = -8};
    struck.head = {.forward = -20, .left = 14};
    struck.right = {{-24, 0, -10}, {.left = -36}};
    struck.left = {{10, 3, 8}, {.forward = -18, .left = 8}};
    struck.handR = {14, -2, -42};
    struck.handL = {24, 6, 40};
    struck.weapon = {.forward = -20, .tilt = -16};
    Stance caught = struck; // bent over the blow
    caught.hip = {-12, -13, -2};
    caught.hips = {.forward = 8, .left = -14};
    caught.chest = {.forward = 20, .left = -2};
    caught.head = {.forward = 14, .left = 8};
    caught.left = {{8, 0, 7}, {.left = 8}};
    caught.handR = {14, -18, -40};
    caught.handL = {20, -12, 18};
    caught.weapon = {.forward = 8, .tilt = -6};
    return {{0, ready}, {2, struck}, {3.5, struck}, {7, caught}, {13, ready}};
}

Keys dying(const Stance& ready)
{
    Stance struck = beaten(ready)[1].stance;
    Stance sagging = struck; // the knees give way
    sagging.hip = {-16, -44, -4};
    sagging.hips = {.forward = -8, .left = -14};
    sagging.chest = {.forward = 22, .left = -4, .tilt = -6};
    sagging.head = {.forward = 24, .left = 4};
    sagging.right = {{-20, 0, -12}, {.forward = 30, .left = -30}};
    sagging.left = {{12, 0, 9}, {.left = 14}};
    sagging.handR = {10, -12, -44};
    sagging.handL = {14, -14, 34};
    sagging.weapon = {.forward = -22, .left = 10, .tilt = -20};
    Stance falling = sagging;
    falling.hip = {-30, -70, -4};
    falling.hips = {.forward = -52, .left = -12};
    falling.chest = {.forward = -8, .left = -4};
    falling.head = {.forward = 16, .left = 4};
    falling.right = {{-4, 0, -14}, {.forward = -6, .left = -30}};
    falling.left = {{16, 2, 12}, {.forward = -20, .left = 18}};
    falling.handR = {6, 14, -50};
    falling.handL = {16, 10, 46};
    falling.weapon = {.forward = -64, .left = 18, .tilt = -6};
    Stance lying = falling;
    lying.hip = {-38, -76, -4};
    lying.hips = {.forward = -88, .left = -12};
    lying.chest = {.forward = 0, .left = -2};
    lying.head = {.forward = -2, .left = 10, .tilt = 12};
    lying.right = {{14, 0, -15}, {.forward = -30, .left = -30}};
    lying.left = {{26, 0, 16}, {.forward = -50, .left = 26}};
    lying.handR = {-4, 4, -54};
    lying.handL = {-3, -6, 50};
    lying.weapon = {.forward = -91, .left = 30, .tilt = 0};
    Stance bounced = lying;
    bounced.hip.y += 4;
    bounced.chest.forward = 8;
    bounced.head.forward = 14;
    bounced.weapon.forward = -86;
    return {{0, ready},    {2, struck},   {4, struck}, {9, sagging}, {12.5, falling},
            {14.5, lying}, {16, bounced}, {18, lying}, {22, lying}};
}

Keys winning(const Stance& ready)
{
    Stance low = ready;
    low.hip = {0, -11, -2};
    low.chest = {.forward = 12, .left = -6};
    low.handR = {18, -20, -36};
    low.weapon = {.forward = 12, .tilt = -4};
    Stance high = ready;
    high.hip = {2, -1, 0};
    high.hips = {.left = -6};
    high.chest = {.forward = -10, .left = 10};
    high.head = {.forward = -12, .left = -4};
    high.handR = {16, 72, -34};
    high.handL = {10, -10, 36};
    high.weapon = {.forward = 8, .left = ready.weapon.left, .tilt = -12};
    Stance held = high;
    held.hip.y = -3;
    held.handR.y = 66;
    return {{0, ready}, {8, low}, {16, high}, {21, held}, {39, held}};
}

Keys rally()
{
    const Keys won = winning(upright);
    return {{0, upright}, {6, won[1].stance}, {12, won[2].stance}, {20, won[3].stance}, {27, upright}};
}

// --- Riding: the ground point lies in the saddle

Stance seated(double phase, bool gallops) // a round of the horse's gait, or one breath
{
    const double speed = gallops ? 1 : 0.1, sway = gallops ? 1 : 0.5;
    const double up = sway * std::sin(phase * round), late = sway * std::sin((phase - 0.12) * round);
    const Point saddle(0, -88, 0);
    const auto foot = [&](double side) {
        return Foot{saddle + Point(4, 34 + 2 * late, side * 17), {.forward = -8, .left = side * 14}};
    };
    return {.hip = saddle + Point(-2 - 2 * late, 4 * up, 0),
            .hips = {.forward = 4 + 8 * speed + 4 * late},
            .chest = {.forward = 2 + 10 * speed - 6 * up},
            .head = {.forward = -12 * speed + 4 * up},
            .right = foot(-1),
            .left = foot(1),
            .handR = {10, -8 - 2 * late, -40},
            .handL = {28, -16 - 3 * late, 12},
            .weapon = {.forward = 36 + 40 * speed + 3 * late, .left = -4 * speed, .tilt = -14 + 10 * speed}};
}

// What he does above the belt he does in the saddle too, with less of a turn.
Stance inSaddle(Stance stance)
{
    const Stance seat = seated(0, false);
    stance.hip = seat.hip + Point(std::clamp(stance.hip.x * 0.25, -5.0, 8.0), std::max(stance.hip.y * 0.15, 0.0), 0);
    stance.chest.left += stance.hips.left * 0.7;
    stance.hips = {.forward = std::clamp(stance.hips.forward, -30.0, 12.0), .left = stance.hips.left * 0.3};
    stance.right = seat.right;
    stance.left = seat.left;
    const double ahead = std::clamp(stance.handR.x - 30, 0.0, 18.0);
    stance.handR += Point(0, ahead, -ahead * 1.4); // what he holds out passes beside his horse's head, and is seen
    if (stance.weapon.forward < -100) stance.weapon.left += 15; // clear of the rump
    return stance;
}

Stance slumped() // over the neck of his horse
{
    Stance stance = dazed(0, 0);
    stance.hips.forward = 12;
    stance.chest = {.forward = 58, .tilt = 12};
    stance.weapon = {.forward = 100, .left = -30};
    return stance;
}

// --- By name

using Course = std::function<Stance(double frame)>;

Keys keysOf(std::string_view name, Weapon kind, bool isMounted)
{
    const Stance ready = stanceWith(kind);
    Stance loose = ready; // the left hand lets go of the shaft
    loose.grip = 0;
    if (name == "atk") return plainAttack(kind, ready);
    if (name == "ats") return command(ready);
    if (name == "beaten") return beaten(loose);
    if (name == "die") return isMounted ? Keys{{0, loose}, beaten(loose)[1], {14, slumped()}} : dying(loose);
    if (name == "lie") return {{0, isMounted ? slumped() : dying(loose).back().stance}};
    if (name == "win") return winning(loose);
    if (name == "rAtk" || name == "rAts") return shot(name == "rAts" ? 8 : 0, 1);
    if (name == "volley") return shot(42, 1.4);
    if (name == "leap") return leap();
    if (name == "lunge") return lunge();
    if (name == "summon") return summon();
    if (name == "rally") return rally();
    if (name == "brace") return brace();
    if (!isMounted) return whirl();
    Keys half = sweep(upright); // nobody turns right round in the saddle
    for (Key& key : half)
        key.frame = key.frame <= 10 ? key.frame * 1.4 : key.frame + 4;
    return half;
}

Stance loopOf(std::string_view name, Weapon kind, double phase, bool isMounted)
{
    constexpr Gait walk{.stride = 21, .lift = 11, .sink = 4, .bounce = 1.6, .lean = 5, .sway = 7, .flight = 0.42},
        run{.stride = 34, .lift = 26, .sink = 9, .bounce = 3.5, .lean = 20, .sway = 12, .flight = 0.62};
    const Stance ready = stanceWith(kind);
    if (name == "walk" || name == "run")
        return isMounted ? seated(phase, name == "run") : goingStance(name == "run" ? run : walk, phase);
    if (name == "ready" && isMounted) return seated(phase, false);
    const Stance stance = name == "ready"       ? breathing(ready, phase)
                          : name == "atk_ready" ? breathing(crouched(ready), phase)
                          : name == "ats_ready" ? breathing(between(command(ready), 3), phase)
                          : name == "locked"    ? dazed(phase, 0.15)
                          : name == "vertigo"   ? dazed(phase, 1)
                          : name == "lie"       ? keysOf(name, kind, isMounted).front().stance
                                                : breathing(aiming(0), phase);
    return isMounted ? inSaddle(stance) : stance;
}

Course through(Keys keys, bool isMounted)
{
    for (Key& key : keys)
        if (isMounted) key.stance = inSaddle(key.stance);
    return [keys = std::move(keys)](double frame) { return between(keys, frame); };
}

void add(Clips& clips, std::string_view name, bool isMounted, const Timing& timing, const Course& course)
{
    const std::string whole = std::string(name) + std::string(isMounted ? mounted : "");
    const double speed = timing.mount == gallops ? 420 : timing.mount == walks ? 70 : 0;
    const int pace = timing.mount == falls ? framesPerSecond / 2 : framesPerSecond; // his cape must settle in time
    clips.push_back(humanClip({whole, timing.frames, timing.loops,
                               [&](Posture& pose, double frame) { take(pose, course(frame)); }, speed, pace}));
}

} // namespace

std::span<const Timing> timings() { return allTimings; }

Clips clipsOf(Timing::Pack pack, Weapon kind, bool withMounted)
{
    Clips clips;
    for (const Timing& timing : allTimings) {
        for (const bool isMounted : {false, true}) {
            if (timing.pack != pack || (isMounted && !withMounted)) continue;
            const auto looping = [&](double frame) {
                return loopOf(timing.name, kind, frame / timing.frames, isMounted);
            };
            add(clips, timing.name, isMounted, timing,
                timing.loops ? Course(looping) : through(keysOf(timing.name, kind, isMounted), isMounted));
        }
    }
    return clips;
}

// He sinks into himself, and rises slowly to the very point from which the blow would fall. There he stays until the
// scene ends, so it is never in the air.
Clips gathering(const std::string& name, std::string_view action)
{
    const Timing& timing = *std::ranges::find(allTimings, action, &Timing::name);
    Clips clips;
    for (const bool isMounted : {false, true}) {
        const Keys keys = keysOf(action, Weapon::sabre, isMounted);
        const bool wouldTurnOrFly = action == "whirl" || (action == "leap" && !isMounted);
        const Stance first = keys.front().stance, poised = between(keys, wouldTurnOrFly ? 4 : timing.blow - 4);
        add(clips, name, isMounted, {name, skill, gatheringFrames, 0, stands},
            through(
                {{0, first}, {10, crouched(first)}, {14, crouched(first)}, {22, poised}, {gatheringFrames - 1, poised}},
                isMounted));
    }
    return clips;
}

Stance mountedStance(std::string_view action, Weapon kind, double frame)
{
    const Timing& timing = *std::ranges::find(allTimings, action, &Timing::name);
    return timing.loops ? loopOf(action, kind, frame, true) : through(keysOf(action, kind, true), true)(frame);
}

} // namespace content::model
