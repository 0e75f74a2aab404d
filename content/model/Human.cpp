#include "content/model/Human.h"

#include "content/model/Coats.h"

#include <bit>
#include <numbers>

namespace content::model {

namespace {

constexpr double round = 2 * std::numbers::pi;

struct Foot
{
    Point by{};    // from its place in bind pose
    Angles turn{}; // forward: on its toes
};

// A pose as one thinks of it: where the feet stand, where the hips lean, where the hands are.
struct Stance
{
    Point hip{};
    Angles hips{}, chest{}, head{}; // each against the one below
    Foot right{}, left{};
    Point handR{}, handL{}; // from the chest's joint, in the chest's directions
    Angles weapon{};        // upright at 0; forward 90 points ahead
    double grip = 0;        // 1: the left hand holds the shaft, too
    double gripAt = 24;     // how far above the right one
};

using Numbers = std::array<double, sizeof(Stance) / sizeof(double)>;

struct Key
{
    double frame;
    Stance stance;
};

// Smooth from key to key. It never overshoots: what rests in two keys rests between them.
Stance between(const std::vector<Key>& keys, double frame)
{
    if (frame <= keys.front().frame) return keys.front().stance;
    if (frame >= keys.back().frame) return keys.back().stance;
    std::size_t i = 0;
    while (keys[i + 1].frame <= frame)
        ++i;
    const auto numbers = [&](std::size_t k) { return std::bit_cast<Numbers>(keys[k].stance); };
    const auto from = numbers(i), to = numbers(i + 1), before = numbers(i ? i - 1 : 0),
               after = numbers(std::min(i + 2, keys.size() - 1));
    const double length = keys[i + 1].frame - keys[i].frame, t = (frame - keys[i].frame) / length;
    const double lengthBefore = i ? keys[i].frame - keys[i - 1].frame : 1;
    const double lengthAfter = i + 2 < keys.size() ? keys[i + 2].frame - keys[i + 1].frame : 1;
    const auto slope = [](double left, double right) {
        return left * right <= 0 ? 0 : 2 * left * right / (left + right);
    };
    Numbers now;
    for (std::size_t k = 0; k < now.size(); ++k) {
        const double way = (to[k] - from[k]) / length;
        const double start = slope((from[k] - before[k]) / lengthBefore, way),
                     end = slope(way, (after[k] - to[k]) / lengthAfter);
        const double t2 = t * t, t3 = t2 * t;
        now[k] = (2 * t3 - 3 * t2 + 1) * from[k] + (t3 - 2 * t2 + t) * length * start + (3 * t2 - 2 * t3) * to[k] +
                 (t3 - t2) * length * end;
    }
    return std::bit_cast<Stance>(now);
}

void take(Posture& pose, const Stance& stance)
{
    const auto& rig = humanRig();
    const auto bind = [&](std::string_view name) { return rig.bones()[std::size_t(rig[name])].at; };
    pose.move("Bip001", stance.hip);
    pose.turn("Bip001", stance.hips.turn());
    pose.turn("chest", stance.chest.turn());
    pose.turn("head", stance.head.turn());

    const Turn hips = pose.turnOf("Bip001");
    const auto step = [&](const Foot& foot, std::string_view thigh, std::string_view shin, std::string_view end) {
        const Point knee = glm::normalize(hips * Point(1, 0, 0) + foot.turn.turn() * Point(1, 0, 0) + Point(0, 0.2, 0));
        Point ankle = bind(end) + foot.by;
        double sole = 0; // its lowest point under the ankle; who rolls on the toes or the heel rises with them
        for (const Point& edge : {Point(-8, -10, 0), Point(19, -10, 0)})
            sole = std::min(sole, (foot.turn.turn() * edge).y);
        const bool inStirrup = ankle.y < -20;
        if (!inStirrup) ankle.y = std::max(ankle.y, -sole);
        pose.reach(thigh, shin, ankle, knee, {1, 0, 0});
        pose.turnTo(end, foot.turn.turn());
    };
    step(stance.right, "thigh_R", "shin_R", "foot_R");
    step(stance.left, "thigh_L", "shin_L", "foot_L");

    const Turn chest = pose.turnOf("chest");
    const auto hand = [&](const Point& to, double side) {
        const bool isLeft = side > 0;
        pose.reach(isLeft ? "arm_L" : "arm_R", isLeft ? "fore_L" : "fore_R", to, chest * Point(-0.5, -0.55, side * 0.7),
                   {-1, 0, 0});
    };
    hand(pose.at("chest", bind("chest") + stance.handR), -1);
    pose.turnTo("Bone_weapon_R", stance.weapon.turn());

    const Point free = pose.at("chest", bind("chest") + stance.handL);
    hand(free, 1);
    if (stance.grip > 0) { // the palm comes to the shaft, so the wrist stays as far from it as the palm is long
        const Point shaft = pose.at("Bone_weapon_R", bind("Bone_weapon_R") + Point(0, stance.gripAt, 0));
        for (int i = 0; i < 2; ++i) {
            const Point palm = pose.place("Bone_weapon_L") - pose.place("hand_L");
            hand(free + (shaft - palm - free) * stance.grip, 1);
        }
    }
}

Motion keyed(std::string_view name, int frames, std::vector<Key> keys, bool loops = false)
{
    return {.name = name,
            .frames = frames,
            .loops = loops,
            .pose = [keys = std::move(keys)](Posture& pose, double frame) { take(pose, between(keys, frame)); }};
}

// --- Standing

const Stance ready{.hip = {0, -3, -2},
                   .hips = {.left = -12},
                   .chest = {.forward = 2, .left = 4},
                   .head = {.left = 7},
                   .right = {{-9, 0, -7}, {.left = -38}},
                   .left = {{9, 0, 6}, {.left = 8}},
                   .handR = {9, -24, -40},
                   .handL = {7, -14, 33},
                   .weapon = {.forward = 2, .tilt = -3}};

Stance breathing(double phase) // one breath from 0 to 1
{
    const double in = 0.5 - 0.5 * std::cos(phase * round), late = std::sin((phase - 0.15) * round);
    auto stance = ready;
    stance.hip += Point(0, -2.2 * in, 1.6 * late);
    stance.chest.forward -= 5 * in;
    stance.chest.tilt -= 1.5 * late;
    stance.head.forward += 3 * in;
    stance.head.left += 3 * late;
    stance.handL.y += 1.5 * in;
    stance.weapon.tilt += 1.5 * late;
    return stance;
}

Motion standing()
{
    return {"ready", 36, true, [](Posture& pose, double frame) { take(pose, breathing(frame / 36)); }};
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

Motion gait(std::string_view name, int frames, const Gait& kind)
{
    return {.name = name,
            .frames = frames,
            .loops = true,
            .pose = [=](Posture& pose, double frame) { take(pose, goingStance(kind, frame / frames)); },
            .speed = 2 * kind.stride / (1 - kind.flight) / frames * 15};
}

// --- Fighting

std::vector<Key> attack()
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
    return {{0, ready},  {3.6, back},  {4.6, back}, {6, over},  {7.2, hit},
            {8.6, sunk}, {10.5, sunk}, {14, up},    {17, ready}};
}

std::vector<Key> beaten()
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
    return {{0, ready}, {1.6, struck}, {2.4, struck}, {5, caught}, {10, ready}};
}

std::vector<Key> dying()
{
    Stance struck = beaten()[1].stance;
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

std::vector<Key> winning()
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
    high.weapon = {.forward = 8, .tilt = -12};
    Stance held = high;
    held.hip.y = -3;
    held.handR.y = 66;
    return {{0, ready}, {4, low}, {9, high}, {12, held}, {22, held}};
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
            .weapon = {.forward = 6 + 70 * speed + 3 * late, .left = -4 * speed, .tilt = -14 + 10 * speed}};
}

// What hangs on a figure stays behind its back and legs, and above the ground.
void behindTheBack(Point& point, const Posture& pose)
{
    constexpr std::pair<std::string_view, double> parts[]{
        {"chest", 18}, {"Bip001", 19}, {"thigh_R", 17}, {"thigh_L", 17}};
    for (const auto& [name, thick] : parts) {
        const auto& bone = humanRig().bones()[std::size_t(humanRig()[name])];
        const Point from = pose.place(name), way = pose.at(name, bone.end) - from;
        const double along = glm::dot(point - from, way) / glm::dot(way, way);
        if (along < -0.2 || along > 1.2) continue;
        const Point back = pose.turnOf(name) * Point(-1, 0, 0);
        const double away = glm::dot(point - from - way * along, back);
        if (away < thick) point += back * (thick - away);
    }
    point.y = std::max(point.y, pose.place("ground").y + 2);
}

const std::vector<Strand>& strands()
{
    static const std::vector<Strand> all{
        {.bones = {"cape1", "cape2", "cape3"}, .stiff = 20, .air = 0.13, .keepOut = &behindTheBack},
        {.bones = {"plume1", "plume2"}, .stiff = 160, .weight = 0.5, .air = 0.1},
        {.bones = {"beard"}, .stiff = 150, .air = 0.12},
    };
    return all;
}

} // namespace

const Rig& humanRig()
{
    static const Rig rig = [] {
        std::vector<Bone> bones{
            {"ground", "", {0, 0, 0}, {0, 0, 0}},
            {"Bip001", "ground", {0, 96, 0}, {0, 112, 0}},
            {"chest", "Bip001", {0, 112, 0}, {0, 146, 0}},
            {"head", "chest", {0, 150, 0}, {1, 182, 0}},
        };
        for (const double side : {-1.0, 1.0}) {
            const bool isLeft = side > 0;
            const Point down(0, -0.819, side * 0.574), shoulder(0, 143, side * 23);
            const Point elbow = shoulder + down * 30.0, wrist = elbow + down * 28.0, palm = wrist + down * 6.0;
            bones.push_back({isLeft ? "arm_L" : "arm_R", "chest", shoulder, elbow});
            bones.push_back({isLeft ? "fore_L" : "fore_R", isLeft ? "arm_L" : "arm_R", elbow, wrist});
            bones.push_back({isLeft ? "hand_L" : "hand_R", isLeft ? "fore_L" : "fore_R", wrist, palm});
            bones.push_back({isLeft ? "Bone_weapon_L" : "Bone_weapon_R", isLeft ? "hand_L" : "hand_R", palm, palm});
            const Point hip(0, 94, side * 10), knee(1, 52, side * 11), ankle(0, 10, side * 12);
            bones.push_back({isLeft ? "thigh_L" : "thigh_R", "Bip001", hip, knee});
            bones.push_back({isLeft ? "shin_L" : "shin_R", isLeft ? "thigh_L" : "thigh_R", knee, ankle});
            bones.push_back(
                {isLeft ? "foot_L" : "foot_R", isLeft ? "shin_L" : "shin_R", ankle, ankle + Point(18, -6, 0)});
        }
        const Bone hanging[]{
            {"cape1", "chest", {-14, 146, 0}, {-19, 108, 0}},   {"cape2", "cape1", {-19, 108, 0}, {-22, 68, 0}},
            {"cape3", "cape2", {-22, 68, 0}, {-24, 26, 0}},     {"plume1", "head", {-1, 196, 0}, {-13, 192, 0}},
            {"plume2", "plume1", {-13, 192, 0}, {-22, 176, 0}}, {"beard", "head", {11, 154, 0}, {15, 132, 0}},
        };
        bones.insert(bones.end(), std::begin(hanging), std::end(hanging));
        return Rig(bones);
    }();
    return rig;
}

std::vector<rt::scene::SkeletonClip::Data> humanClips()
{
    const auto riding = [](std::string_view name, int frames, double speed) {
        return Motion{name, frames, true,
                      [=](Posture& pose, double frame) { take(pose, seated(frame / frames, speed > 0)); }, speed};
    };
    const Motion motions[]{
        standing(),
        gait("walk", 16, {.stride = 21, .lift = 11, .sink = 4, .bounce = 1.6, .lean = 5, .sway = 7, .flight = 0.42}),
        gait("run", 10, {.stride = 34, .lift = 26, .sink = 9, .bounce = 3.5, .lean = 20, .sway = 12, .flight = 0.62}),
        keyed("atk", 18, attack()),
        keyed("beaten", 11, beaten()),
        keyed("die", 23, dying()),
        keyed("win", 23, winning()),
        riding("ready_fightHorse", 40, 0),
        riding("run_fightHorse", 9, 500),
    };
    std::vector<rt::scene::SkeletonClip::Data> clips;
    for (const auto& motion : motions)
        clips.push_back(clip(humanRig(), motion, strands()));
    return clips;
}

void Person::wearPair(const std::vector<Ring>& rings, const Coat& coat, Bones bones, const Loft& kind)
{
    const auto right = loft(rings, kind);
    wear({{right, coat}}, bones);
    static constexpr std::pair<std::string_view, std::string_view> sides[]{{"arm_R", "arm_L"},   {"fore_R", "fore_L"},
                                                                           {"hand_R", "hand_L"}, {"thigh_R", "thigh_L"},
                                                                           {"shin_R", "shin_L"}, {"foot_R", "foot_L"}};
    for (auto& bone : bones)
        for (const auto& [ofRight, ofLeft] : sides)
            if (bone == ofRight) bone = ofLeft;
    wear({{mirrored(right), coat}}, bones);
}

void Person::addBoots(double thick, const Coat& leg, const art::Color& shoe)
{
    const auto ring = [=](const Point& at, double deep, double across) {
        return Ring{at, deep * thick, across * thick};
    };
    wearPair({ring({-0.4, 34, -11.4}, 7.2, 7.2), ring({-0.7, 18, -11.7}, 6.4, 6.4), ring({-1, 3, -12}, 6.5, 6)}, leg,
             {"shin_R"}, {.sides = 7});
    wearPair({ring({-7, 5.5, -12}, 4.7, 5), ring({2, 6, -12}, 6, 6), ring({11, 4.5, -12.5}, 4.4, 6),
              ring({20, 4, -13}, 2.8, 3.6)},
             plain("shoe", shoe), {"foot_R"},
             {.sides = 6, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true});
}

void Person::addArms(double thick, const Coat& sleeve, const Coat& cuff, const art::Color& skin)
{
    const auto ring = [=](double way, double size) { return Ring{alongArm(way), size * thick, size * thick * 0.95}; };
    wearPair({ring(-6, 5), ring(3, 8.8), ring(19, 9), ring(33, 8.6), ring(43, 7)}, sleeve, {"arm_R", "fore_R"},
             {.sides = 7});
    wearPair({ring(38, 7.9), ring(56, 5.7)}, cuff, {"fore_R"}, {.sides = 7});
    wearPair({ring(55, 3.8), ring(60, 5.9), ring(67.5, 5.3)}, plain("hand", skin), {"hand_R"},
             {.sides = 5, .closedBottom = true});
}

void Person::addCape(const art::Color& color)
{
    const auto cape = sheet(8, 5, [](double u, double v) { // seen from behind; it lies around the shoulders
        const double side = 1 - 2 * u, wide = 20 + 20 * std::pow(v, 0.7), fold = std::sin(side * 9.5) * 3 * v;
        return Point(-15 - 12 * v + 15 * side * side * (1 - v * 0.6) + fold, 151 - 125 * v - 4 * side * side * (1 - v),
                     wide * side);
    });
    wear(lined(cape, cloth("cape", {.color = color, .folds = 8, .hem = art::palette::gold, .hemWidth = 5}),
               cloth("cape inside", {.color = art::mix(color, art::palette::ink, 0.45), .folds = 5})),
         {"cape1", "cape2", "cape3"});
}

Point Person::alongArm(double way) { return Point(0, 143, -23) + Point(0, -0.819, -0.574) * way; }

} // namespace content::model
