// Horses: their bones, their gaits and their looks. The rider hangs on "Bone_Saddle".
#include "content/art/Brush.h"
#include "content/features/skills.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/model/Coats.h"
#include "content/model/Joust.h"
#include "content/model/Motions.h"

#include <numbers>

namespace content {

namespace {

using namespace model;
using art::mix, art::rgb;
namespace palette = art::palette;

constexpr double turnOf = 2 * std::numbers::pi;

// --- Bones

struct Leg
{
    const char *upper, *lower, *hoof;
    Point top, knee, fetlock;
    double bend; // 1: the knee points ahead, -1: the hock points back
    double beat; // when in a gallop's round it comes down
    double step; // and in a walk's
};
const Leg legs[]{
    {"hind_R", "hock_R", "hoof_HR", {-56, 132, -13}, {-76, 73, -14}, {-69, 22, -14}, -1, 0.00, 0.00},
    {"hind_L", "hock_L", "hoof_HL", {-56, 132, 13}, {-76, 73, 14}, {-69, 22, 14}, -1, 0.14, 0.50},
    {"fore_R", "knee_R", "hoof_FR", {48, 122, -13}, {52, 68, -13}, {50, 22, -13}, 1, 0.44, 0.25},
    {"fore_L", "knee_L", "hoof_FL", {48, 122, 13}, {52, 68, 13}, {50, 22, 13}, 1, 0.60, 0.75},
};

const Rig& rig()
{
    static const Rig made = [] {
        std::vector<Bone> bones{
            {"ground", "", {0, 0, 0}, {0, 0, 0}},
            {"Bip001", "ground", {-30, 142, 0}, {-70, 146, 0}},
            {"chest", "Bip001", {0, 142, 0}, {55, 146, 0}},
            {"neck", "chest", {58, 156, 0}, {94, 208, 0}},
            {"head", "neck", {96, 210, 0}, {138, 184, 0}},
            {"Bone_Saddle", "chest", {2, 174, 0}, {2, 174, 0}},
            {"tail1", "Bip001", {-86, 160, 0}, {-108, 142, 0}},
            {"tail2", "tail1", {-108, 142, 0}, {-118, 106, 0}},
            {"tail3", "tail2", {-118, 106, 0}, {-122, 66, 0}},
        };
        for (const auto& leg : legs) {
            bones.push_back({leg.upper, leg.bend < 0 ? "Bip001" : "chest", leg.top, leg.knee});
            bones.push_back({leg.lower, leg.upper, leg.knee, leg.fetlock});
            bones.push_back({leg.hoof, leg.lower, leg.fetlock, leg.fetlock + Point(8, -20, 0)});
        }
        return Rig(bones);
    }();
    return made;
}

// --- Gaits

struct Gait
{
    double reach, lift, stands; // how far a hoof swings, how high, and for which share of a round it stands
    double Leg::* beat;
};

void step(Posture& pose, const Leg& leg, const Gait& gait, double phase)
{
    phase -= leg.*gait.beat;
    phase -= std::floor(phase);
    Point to = leg.fetlock;
    double fold; // of the hoof
    if (phase < gait.stands) {
        const double t = phase / gait.stands;
        to.x += gait.reach * (1 - 2 * t);
        fold = 30 * std::max(t * 3 - 2, 0.0);
    } else {
        const double t = (phase - gait.stands) / (1 - gait.stands), ease = t * t * (3 - 2 * t);
        to.x += gait.reach * (2 * ease - 1);
        to.y += gait.lift * std::pow(std::sin(t * turnOf / 2), 0.8) * (leg.bend > 0 ? 1.15 : 0.9);
        fold = 30 + 55 * std::sin(t * turnOf / 2) - 40 * ease;
    }
    to.y += 0.27 * std::clamp(fold, 0.0, 30.0); // a hoof that tips stands on its toe
    pose.reach(leg.upper, leg.lower, to, {leg.bend, 0, 0}, {leg.bend, 0, 0});
    pose.turnTo(leg.hoof, Angles{.forward = fold}.turn());
}

// With less effort he comes nearer to standing. Aside: how far he looks to the side, in degrees; his head sinks with
// it, so that from the front it does not hide his rider's.
void gallop(Posture& pose, double phase, double effort = 1, double aside = 0)
{
    const double up = std::cos((phase - 0.9) * turnOf);     // 1 while no hoof touches the ground
    const double pitch = std::cos((phase - 0.42) * turnOf); // 1: down on the fore legs
    const double reach = std::cos((phase - 0.98) * turnOf); // 1: stretched, -1: gathered
    pose.move("Bip001", {0, (7 * up - 8) * effort, 0});
    pose.turn("Bip001", Angles{.forward = (5 * pitch - 3 * reach) * effort}.turn());
    pose.turn("chest", Angles{.forward = 6 * reach * effort}.turn());
    pose.turn("neck", Angles{.forward = (17 - 9 * pitch + aside) * effort, .left = aside}.turn());
    pose.turn("head", Angles{.forward = (-8 + 6 * pitch) * effort, .left = aside * 0.6}.turn());
    for (const auto& leg : legs)
        step(pose, leg, {62 * effort, 46 * effort, 0.24, &Leg::beat}, phase);
}

void walk(Posture& pose, double phase)
{
    const double nod = std::cos((phase - 0.1) * 2 * turnOf);
    pose.move("Bip001", {0, 1.2 * nod - 3, 1.5 * std::sin(phase * turnOf)});
    pose.turn("neck", Angles{.forward = 7 + 4 * nod}.turn());
    pose.turn("head", Angles{.forward = -3 - 2 * nod}.turn());
    for (const auto& leg : legs)
        step(pose, leg, {26, 15, 0.62, &Leg::step}, phase);
}

// He never stands or rears quite straight: from the front and from behind he would hide his rider, or be hidden by him.
void stand(Posture& pose, double phase)
{
    const double breath = std::sin(phase * turnOf), look = std::sin((phase - 0.1) * turnOf);
    pose.move("Bip001", {0, 0.7 * breath - 1.5, 0});
    pose.turn("neck", Angles{.forward = 4 + 3 * look, .left = 10 + 4 * look}.turn());
    pose.turn("head", Angles{.forward = 2 - 3 * breath, .left = 3 * look}.turn());
    for (const auto& leg : legs) {
        const bool rests = leg.upper == legs[1].upper; // on the tip of one hoof
        pose.reach(leg.upper, leg.lower, leg.fetlock + (rests ? Point(12, 8, 0) : Point{}), {leg.bend, 0, 0},
                   {leg.bend, 0, 0});
        pose.turnTo(leg.hoof, Angles{.forward = rests ? 30.0 : 0.0}.turn());
    }
    pose.turn("ground", Angles{.left = 20}.turn());
}

// Up on his hind legs, by a share of the whole way.
void rear(Posture& pose, double up)
{
    pose.move("Bip001", {-6 * up, -1.5 + 6 * up, 0});
    pose.turn("Bip001", Angles{.forward = -30 * up}.turn());
    pose.turn("neck", Angles{.forward = 2 + 10 * up, .left = 16 * up}.turn());
    pose.turn("head", Angles{.forward = 2 + 12 * up}.turn());
    for (const auto& leg : legs) {
        const bool isFore = leg.bend > 0;
        const Point folded = pose.at("chest", leg.fetlock + Point(leg.top.z > 0 ? 26 : 8, 44, 0));
        pose.reach(leg.upper, leg.lower, isFore ? glm::mix(leg.fetlock, folded, up) : leg.fetlock, {leg.bend, 0, 0},
                   {leg.bend, 0, 0});
        pose.turnTo(leg.hoof, Angles{.forward = isFore ? 70 * up : 0}.turn());
    }
    pose.turn("ground", Angles{.left = 20 + 8 * up}.turn());
}

// His legs fold under him, the fore legs first.
void sink(Posture& pose, double down)
{
    const double ahead = std::sin(down * turnOf / 2);
    pose.move("Bip001", {0, -1.5 - 100 * down * down, 0});
    pose.turn("Bip001", Angles{.forward = 16 * ahead, .tilt = 14 * down * down}.turn());
    pose.turn("neck", Angles{.forward = 50 * down, .left = 20 * down}.turn());
    for (const auto& leg : legs)
        pose.reach(leg.upper, leg.lower, leg.fetlock + Point(leg.bend > 0 ? -12 : 26, 0, 0) * down,
                   {leg.bend, 0.4 * down, 0}, {leg.bend, 0, 0});
}

void carry(Posture& pose, const Timing& timing, double frame)
{
    const double phase = frame / timing.frames, share = frame / (timing.frames - 1);
    const double landing = timing.blow ? timing.blow + 1 : timing.frames - 1; // he comes down with the blow
    switch (timing.mount) {
    case Timing::stands: return stand(pose, timing.name == "ready" ? phase : 0);
    case Timing::walks: return walk(pose, phase);
    case Timing::gallops: return gallop(pose, phase);
    case Timing::rears:
        return rear(pose, (timing.name == "atk" ? 0.5 : 1) *
                              std::pow(std::sin(std::min(frame / landing, 1.0) * turnOf / 2), 2));
    case Timing::shies: return rear(pose, 0.3 * std::pow(std::sin(std::sqrt(share) * turnOf / 2), 2));
    case Timing::falls: return sink(pose, std::min(share * 1.3, 1.0));
    case Timing::lies: return sink(pose, 1);
    }
}

void joust(Posture& pose, const Ride& ride)
{
    ride.rearing > 0.02 ? rear(pose, ride.rearing) : gallop(pose, ride.phase, ride.effort, 16);
    pose.move("ground", ride.at);
    pose.turn("ground", ride.turn);
}

// In the joust the rider is a model of his own, whose clip keeps him in the saddle.
void seat(Posture& rider, const Ride& ride)
{
    Posture horse(rig());
    joust(horse, ride);
    rider.move("ground", horse.place("Bone_Saddle"));
    rider.turn("ground", horse.turnOf("Bone_Saddle"));
}

// One for each of his rider's, and as long.
Clips clips()
{
    const auto belowTheRump = [](Point& point, const Posture& pose) {
        point.y = std::min(point.y, pose.at("Bip001", {-88, 172, 0}).y);
    };
    const std::vector<Strand> strands{
        {.bones = {"tail1", "tail2", "tail3"}, .stiff = 45, .weight = 0.8, .air = 0.08, .keepOut = belowTheRump}};
    std::vector<Timing> wanted(timings().begin(), timings().end());
    for (const Skill& skill : allSkills())
        if (skill.more.scene) wanted.push_back({skill.id, Timing::skill, gatheringFrames, 0, Timing::rears});
    Clips all;
    for (const Timing& timing : wanted) {
        const double speed = timing.mount == Timing::gallops ? 500 : timing.mount == Timing::walks ? 75 : 0;
        const auto pose = [&](Posture& at, double frame) { carry(at, timing, frame); };
        all.push_back(clip(rig(), {timing.name, timing.frames, timing.loops, pose, speed, 30}, strands));
    }
    for (std::size_t rider = 0; rider < joustClips.size(); ++rider) {
        const auto pose = [=](Posture& at, double frame) { joust(at, rideAt(rider, frame)); };
        all.push_back(clip(rig(), {joustClips[rider], joustFrames, false, pose}, strands));
    }
    return all;
}

// --- Looks

struct Look
{
    art::Color coat, mane, cloth;
};

Coat hide(std::string name, const Look& look, double dark = 0) // dark: how much of the lower part is
{
    return {.name = std::move(name), .draw = [=](art::Canvas& canvas, const art::Box& box) {
                canvas.use(look.coat);
                cairo_paint(canvas);
                auto* fall = cairo_pattern_create_linear(0, 0, 0, box.height);
                cairo_pattern_add_color_stop_rgba(fall, 1 - dark, look.mane.red, look.mane.green, look.mane.blue, 0);
                cairo_pattern_add_color_stop_rgba(fall, std::min(1 - dark * 0.4, 1.0), look.mane.red, look.mane.green,
                                                  look.mane.blue, dark > 0 ? 1 : 0);
                cairo_set_source(canvas, fall);
                cairo_pattern_destroy(fall);
                cairo_paint(canvas);
                for (int i = 0; i < int(box.width / 5); ++i) {
                    const double x = canvas.dice.between(0, box.width), y = canvas.dice.between(0, box.height);
                    art::flick(canvas, {x, y}, {x + canvas.dice.between(-4, 4), y + canvas.dice.between(7, 16)}, 1.2,
                               mix(look.coat, palette::ink, 0.5).faded(0.3));
                }
            }};
}

// Flat at the cheeks, narrow at the nose, and round again at the lips. Each takes as much of the paint's height.
const std::vector<Ring> headRings{{{91, 225, 0}, 8, 8.5, 2, 11},      {{103, 215, 0}, 11.5, 11, 2.3, 18},
                                  {{120, 200, 0}, 9.7, 9.2, 2.2, 12}, {{134, 187, 0}, 7.9, 7.2, 2, 8},
                                  {{147, 175, 0}, 8.2, 7.7, 2, 8.7},  {{155, 167, 0}, 4.8, 5.2, 2, 5.4}};

Coat horseHead(const Look& look)
{
    auto coat = hide("head", look);
    coat.detail = 1.8;
    coat.draw = [look, skin = coat.draw](art::Canvas& canvas,
                                         const art::Box& box) { // unrolled; the forehead in the middle
        skin(canvas, box);
        const double middle = box.width / 2, wide = box.width, high = box.height;
        const auto row = [&](double ring) { return high * (ring + 1) / double(headRings.size() + 1); };
        art::flick(canvas, {middle, row(0.8)}, {middle, row(3.9)}, 5, rgb(0xF3E7CF), 0); // the blaze
        auto* dark = cairo_pattern_create_linear(0, row(2.9), 0, row(4.1));
        const art::Color muzzle = mix(look.mane, rgb(0x6A5048), 0.4);
        cairo_pattern_add_color_stop_rgba(dark, 0, muzzle.red, muzzle.green, muzzle.blue, 0);
        cairo_pattern_add_color_stop_rgba(dark, 1, muzzle.red, muzzle.green, muzzle.blue, 0.85);
        cairo_set_source(canvas, dark);
        cairo_pattern_destroy(dark);
        cairo_paint(canvas);
        const auto spot = [&](double x, double y, double across, double down, const art::Color& color) {
            const art::Saved saved(canvas);
            cairo_translate(canvas, x, y);
            cairo_scale(canvas, across, down);
            cairo_arc(canvas, 0, 0, 1, 0, turnOf);
            canvas.use(color);
            cairo_fill(canvas);
        };
        for (const double side : {-1.0, 1.0}) {
            const double x = middle + side * wide * 0.165, y = row(1.45);
            spot(x, y, 3.6, 3.6, mix(look.coat, palette::ink, 0.45));
            spot(x, y, 2.6, 2.4, palette::ink);
            spot(x - side * 0.8, y - 0.9, 0.8, 0.8, rgb(0xFFF6E0));
            spot(middle + side * wide * 0.1, row(4.35), 1.5, 2.1, palette::ink); // nostrils
            art::flick(canvas, {middle + side * wide * 0.27, row(4)}, {middle + side * wide * 0.3, row(5)}, 1.1,
                       palette::ink);
            canvas.use(look.cloth); // the bridle
            cairo_set_line_width(canvas, 2.4);
            cairo_move_to(canvas, middle + side * wide * 0.25, row(0.3));
            cairo_line_to(canvas, middle + side * wide * 0.25, row(3.1));
            cairo_stroke(canvas);
        }
        for (const double y : {row(0.75), row(2.95)}) {
            canvas.use(look.cloth);
            cairo_rectangle(canvas, 0, y, wide, 2.6);
            cairo_fill(canvas);
            canvas.use(palette::gold);
            cairo_rectangle(canvas, 0, y + 0.8, wide, 0.9);
            cairo_fill(canvas);
        }
    };
    return coat;
}

// --- The body, part by part

const Point up(0, 1, 0);

// From the tail to the chest; deep is half its height.
const std::vector<Ring> barrel{{{-94, 159, 0}, 8, 8},     {{-83, 152, 0}, 24, 20},  {{-64, 149, 0}, 31, 25.5},
                               {{-22, 142, 0}, 29.5, 26}, {{10, 139, 0}, 32, 26.5}, {{36, 141, 0}, 34, 25},
                               {{60, 148, 0}, 30, 20},    {{77, 150, 0}, 16, 11}};

Ring around(double x, double out) // the barrel there, with something on it
{
    std::size_t i = 1;
    while (i + 1 < barrel.size() && barrel[i].at.x < x)
        ++i;
    const Ring &behind = barrel[i - 1], &ahead = barrel[i];
    const double share = (x - behind.at.x) / (ahead.at.x - behind.at.x);
    return {glm::mix(behind.at, ahead.at, share), std::lerp(behind.deep, ahead.deep, share) + out,
            std::lerp(behind.across, ahead.across, share) + out};
}

void addTrunk(Sculpture& horse, const Look& look)
{
    const auto& bones = rig();
    auto trunk = hide("barrel", look);
    trunk.draw = [look, skin = trunk.draw](art::Canvas& canvas, const art::Box& box) { // unrolled from rump to chest
        skin(canvas, box);
        for (const auto& [wide, color] :
             {std::pair{7.0, palette::ink}, std::pair{5.6, look.cloth}, std::pair{1.4, palette::gold}})
        {
            canvas.use(color); // the breast strap
            cairo_rectangle(canvas, 0, box.height * 0.8 - wide / 2, box.width, wide);
            cairo_fill(canvas);
        }
    };
    horse.add({{loft(barrel, {.sides = 10, .front = up, .closedTop = true, .closedBottom = true}), trunk}},
              bones.follow({"Bip001", "chest"}, 3));
    horse.add({{loft({{{101, 217, 0}, 11, 8.5},
                      {{88, 197, 0}, 17, 11},
                      {{71, 173, 0}, 26, 15},
                      {{57, 156, 0}, 32, 18},
                      {{46, 142, 0}, 28, 16}},
                     {.sides = 8}),
                hide("neck", look)}},
              bones.follow({"neck", "chest"}, 4));
    horse.add({{loft(headRings, {.sides = 9, .front = up, .closedTop = true, .closedBottom = true}), horseHead(look)}},
              follow(bones["head"]));
}

// From the shoulder or the hip down to the knee or the hock, and from there to the fetlock. The rings' fronts are
// ahead; a hock has its point behind.
const std::vector<Ring> forearm{{{46, 152, -12}, 18, 7},   {{47.5, 121, -15.5}, 15, 9.5},
                                {{50, 94, -14}, 9.8, 7.4}, {{52, 77, -13.5}, 6.6, 5.8},
                                {{52.5, 66, -13}, 7, 6.2}, {{52.5, 60, -13}, 4.5, 4.2}},
    foreCannon{{{53, 74, -13}, 4.4, 4.2},
               {{53, 68, -13}, 6.8, 6.2},
               {{51.5, 48, -13}, 4.6, 4.2},
               {{51, 33, -13}, 4.9, 4.5},
               {{50.5, 22, -13}, 5.7, 5.7, 2, 7.6}},
    thigh{{{-57, 158, -11}, 24, 11},
          {{-55, 122, -17}, 22, 12},
          {{-60, 97, -15.5}, 13.5, 8.6},
          {{-69, 82, -14.5}, 8.4, 6.6},
          {{-75, 68, -14}, 6.2, 6, 2, 8}},
    hindCannon{{{-75.5, 75, -14}, 6.4, 6.2, 2, 10.5},
               {{-73.5, 54, -14}, 5.1, 4.6, 2, 6},
               {{-70.5, 34, -14}, 5, 4.6},
               {{-69, 22, -14}, 5.8, 5.8, 2, 7.8}};

void addLegs(Sculpture& horse, const Look& look)
{
    const auto& bones = rig();
    for (const auto& leg : legs) {
        if (leg.top.z > 0) continue;
        const bool hind = leg.bend < 0;
        const auto both = [&](const Sheet& sheet, const Coat& coat, std::vector<std::string> names) {
            for (const bool left : {false, true}) {
                for (auto& name : names)
                    if (left && name.back() == 'R') name.back() = 'L';
                horse.add({{left ? mirrored(sheet) : sheet, coat}}, bones.follow({names.begin(), names.end()}, 5));
            }
        };
        const auto skin = [&](const char* part, double dark) {
            Coat coat = hide(std::string(hind ? "hind " : "fore ") + part, look, dark);
            coat.shadows = 0.35; // or a bent joint would show how dark it is inside
            return coat;
        };
        // Each ends inside the other, so that the joint bends without an edge.
        both(loft(hind ? thigh : forearm, {.sides = 6, .closedTop = true, .closedBottom = true}), skin("thigh", 0),
             {leg.upper, hind ? "Bip001" : "chest"});
        both(loft(hind ? hindCannon : foreCannon, {.sides = 6, .closedTop = true}), skin("shin", 0.6), {leg.lower});
        const Point foot = leg.fetlock;
        const auto pasternAndHoof = [look](art::Canvas& canvas, const art::Box& box) {
            canvas.use(mix(look.coat, look.mane, 0.75));
            cairo_paint(canvas);
            canvas.use(rgb(0x3E322E));
            cairo_rectangle(canvas, 0, box.height * 0.52, box.width, box.height);
            cairo_fill(canvas);
        };
        both(loft({{foot + Point(0, 3, 0), 5, 5, 2, 6.2},
                   {foot + Point(5, -8, 0), 4.9, 4.9},
                   {foot + Point(7, -12, 0), 7, 6.8},
                   {foot + Point(9.5, -22, 0), 10.2, 8.8}},
                  {.sides = 6, .closedBottom = true}),
             {.name = "hoof", .draw = pasternAndHoof}, {leg.hoof});
    }
}

void addEarsManeAndTail(Sculpture& horse, const Look& look)
{
    const auto& bones = rig();
    const auto ear = loft({{{95, 247, -9}, 0.4, 0.4}, {{95, 237, -9}, 3.8, 3}, {{96, 225, -6}, 3.4, 3}}, {.sides = 5});
    horse.add({{ear, plain("ear", look.coat)}}, follow(bones["head"]));
    horse.add({{mirrored(ear), plain("ear", look.coat)}}, follow(bones["head"]));

    // Over the crest, down both sides, in locks.
    static constexpr art::Spot crest[]{{99, 231}, {91, 229}, {81, 219}, {69, 206}, {56, 192}, {43, 181}, {30, 174}};
    constexpr int across = 4, locks = 8;
    const auto mane = sheet(across, locks, [](double u, double v) {
        const double along = v * (std::size(crest) - 1), side = 2 * u - 1;
        const auto i = std::min(std::size_t(along), std::size(crest) - 2);
        const double share = along - double(i);
        const Point top(std::lerp(crest[i].x, crest[i + 1].x, share), std::lerp(crest[i].y, crest[i + 1].y, share), 0);
        const double away = std::abs(side), thick = 10 + 6 * v;
        const double falls = away * away * (std::lround(v * locks) % 2 ? 26 : 17) * std::min(v * 6 + 0.4, 1.0);
        return top + Point(falls * 0.25, 3 - falls, thick * std::copysign(std::pow(away, 0.6), side));
    });
    horse.add({{reversed(mane), hair("mane", look.mane)}}, bones.follow({"neck", "head", "chest"}, 5));
    Coat forelock = hair("forelock", look.mane);
    forelock.ink = 0;
    horse.add(
        {{loft({{{97, 236, 0}, 3, 5}, {{107, 229, 0}, 3.5, 5.5}, {{118, 211, 0}, 0.6, 1}}, {.sides = 5, .front = up}),
          forelock}},
        follow(bones["head"]));
    horse.add({{loft({{{-88, 163, 0}, 5, 5},
                      {{-101, 157, 0}, 7, 6.5},
                      {{-113, 134, 0}, 11, 9},
                      {{-122, 92, 0}, 11.5, 9.5},
                      {{-127, 47, 0}, 0.8, 0.8}},
                     {.sides = 6, .closedTop = true}),
                hair("tail", look.mane)}},
              bones.follow({"tail1", "tail2", "tail3"}, 4));
}

void addSaddle(Sculpture& horse, const Look& look)
{
    const auto& bones = rig();
    horse.add(
        lined(
            loft({around(-34, 2), around(-6, 2.2), around(31, 2)}, {.sides = 9, .front = up, .from = -112, .to = 112}),
            cloth("saddlecloth", {.color = look.cloth, .folds = 0, .hem = palette::gold, .hemWidth = 4, .collar = 4}),
            plain("lining", palette::ink)),
        follow(bones["chest"]));
    horse.add({{loft({{{-24, 177, 0}, 9, 13},
                      {{-16, 172, 0}, 5, 16},
                      {{2, 171, 0}, 4, 17},
                      {{16, 173, 0}, 6, 14},
                      {{22, 178, 0}, 9, 7}},
                     {.sides = 6, .front = up, .closedTop = true, .closedBottom = true}),
                plain("saddle", rgb(0x4A3226), palette::gold)}},
              follow(bones["chest"]));
}

Sculpture::Result horse(const Look& look)
{
    Sculpture horse("horse", 1.9, 1024);
    horse.line = 1.8; // a finer one falls apart into dots in fights
    addTrunk(horse, look);
    addLegs(horse, look);
    addEarsManeAndTail(horse, look);
    addSaddle(horse, look);
    return horse.finish(rig().joints());
}

Files files()
{
    const Look red{rgb(0x98492C), rgb(0x33211D), rgb(0xA8352A)}, white{rgb(0xE6DCC8), rgb(0x6E6660), rgb(0x2E5F8E)};
    const std::string folder = "fight/role/hongma/", jousters = "fight/animation/b1000/ywt/";
    auto files = inParallel({
        [&](Files& made) {
            const auto body = horse(red);
            made[folder + "horse.kv9"] = {modelFile(body, &rig(), clips())};
            made[folder + "pic.png"] = {encoded(*body.texture, true)};
        },
        [&](Files& made) { made[folder + "pic1.png"] = {encoded(*horse(white).texture, true)}; },
        [&](Files& made) { made[jousters + "ywt.kv9anim"] = {clipsFile(joustingRiders(&seat)), true}; },
    });
    files[jousters + "data"] = descriptor({.mesh = "ywt.kv9anim", .more = {{"onlyAnimations", 1}}});
    files[folder + "data"] = descriptor({.mesh = "horse.kv9",
                                         .textures = {{"PIC.PNG", "pic.png"}, {"PIC1.PNG", "pic1.png"}},
                                         .more = {{"skeletonJoints", 3}, {"dfAniDataList", 1}}});
    return files;
}

} // namespace

extern const Feature horses;
const Feature horses{.name = "horses", .files = &files};

} // namespace content
