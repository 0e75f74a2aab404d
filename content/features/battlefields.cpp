// Where fights are shown: a painted ground inside a ring of ink mountains, with things standing about between the two.
// The player's side stands toward -z. The scenery is laid out for a camera that stands there too, and is turned as a
// whole to one that stands elsewhere.
#include "content/features/battlefields.h"

#include "content/art/Brush.h"
#include "content/art/Horizon.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Meadow.h"
#include "content/art/Noise.h"
#include "content/effect/Effect.h"
#include "content/make/Atlas.h"
#include "content/make/Films.h"
#include "content/model/Shadows.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using model::addQuad, model::Point, model::Prop;
using rt::Value;
using enum model::Prop;

constexpr double pi = std::numbers::pi;
constexpr double rim = 2900, skyHeight = 900; // of the ring; the middle of the field is the origin
constexpr std::string_view folder = "fight/scene/";

struct Thing
{
    Prop prop;
    int x, z;
    double scale = 1, angle = 0;
};

struct Field
{
    std::string_view key;
    Color earth, growth;
    Horizon air;
    std::vector<Thing> things;
    struct
    {
        int tufts = 0;
        bool river = false, snows = false, walled = false;
    } land;
    struct
    {
        bool soldiers = false, skillScenes = true, movesIn = false, turnable = false, follows = false, films = false;
    } show;
    const char* music;
};

// clang-format off
const std::vector<Field>& fields()
{
    static const std::vector<Field> all = {
        {"cj_0", rgb(0xD8BC84), rgb(0x8FAC66), {.light = {}, .sun = 0.535}, // a plain with banners
         {{warDrum, -430, 1330, 0.8, 25}, {catapult, -1010, 1020, 0.9, 70}, {tent, -1400, 1500, 0.95, -20}, {tent, -1900, 1300, 0.9, -40},
          {spikes, 620, 1150, 0.9, 15}, {spikes, 1000, 1020, 0.9, 30}, {tent, 1500, 1650, 0.9, 25},
          {pine, -900, 1750, 1.1}, {elm, -1500, 2000, 1.05}, {maple, 1050, 1600, 1.05}, {elm, 760, 2050, 0.8}, {pine, 1500, 900, 1.2},
          {peach, -300, 2150, 0.7}, {elm, 2000, 1250, 1.1}, {maple, 2200, 150, 1.1}, {pine, 2050, -650, 1.1},
          {bush, 1280, 880}, {rock, -1300, 800, 0.9},
          {bush, -700, -540, 0.7}, {rock, 620, -550, 0.5}, {bush, 740, -530, 0.6}},
         {.tufts = 14}, {.soldiers = true, .movesIn = true, .follows = true}, "fight_march"},

        {"cj_1", rgb(0xD2B686), rgb(0xA2A868), {.light = {.mist = rgb(0xF2DCB8), .high = rgb(0x5A6480)}, .sky = rgb(0xE2B48E)}, // before a city's gate
         {{gate, 0, 1250, 5.2}, {brazier, -400, 1120}, {brazier, 400, 1120}, {spikes, -900, 940, 1, -8}, {spikes, 900, 940, 1, 8},
          {spikes, -1260, 880, 1, -14}, {spikes, 1260, 880, 1, 14}, {willow, -1500, 1050, 0.95}, {willow, 1560, 1050, 0.9},
          {catapult, -1000, 520, 0.9, 40}, {catapult, 1040, 520, 0.9, -40}, {bush, -620, 1150, 0.8}, {bush, 700, 1150, 0.7}},
         {.tufts = 6, .walled = true}, {.soldiers = true, .films = true}, "fight_storm"},

        {"cj_2", rgb(0xDCC896), rgb(0x86B07A), {.light = {.mist = rgb(0xE6EADA), .high = rgb(0x3E7C96), .middle = rgb(0x5E9A86)}, .sun = 0.47}, // a river bank
         {{boat, -160, 1900, 0.75, 8}, {boat, 420, 2400, 0.5, -15}, {reeds, -760, 1130}, {reeds, -590, 1180, 0.8}, {reeds, 330, 1170, 0.9},
          {reeds, 500, 1130, 1.1}, {reeds, -1250, 1000, 1.2}, {reeds, 1400, 950, 1.2}, {rock, 660, 1080, 0.7}, {willow, 1020, 900, 1.15},
          {willow, -1080, 880, 1.05}, {peach, 1500, 600}, {bamboo, 1900, -100, 1.1}, {bamboo, 1850, -550}, {willow, 2100, 350},
          {reeds, -690, -540, 0.7}, {reeds, 700, -540, 0.65}},
         {.tufts = 14, .river = true}, {.skillScenes = false, .follows = true}, "fight_march"},

        {"cj_3", rgb(0xCCA870), rgb(0x98A05C), {.light = {.mist = rgb(0xEAD9B8), .middle = rgb(0x5E7A58)}, .sky = rgb(0xD8CCA8)}, // a pass with a bandits' camp
         {{cliff, -1550, 1450, 0.9}, {cliff, -950, 2250, 0.7}, {cliff, 1500, 1600, 0.9}, {cliff, 900, 2350, 0.65},
          {palisade, -480, 1200, 1, -12}, {palisade, 480, 1200, 1, 12}, {lookout, -800, 1300, 0.9, 20}, {tent, 60, 1750},
          {brazier, -305, 1130}, {brazier, 305, 1130}, {maple, -1200, 900}, {pine, 1020, 900, 1.05}, {rock, -880, 250, 0.9},
          {bush, 900, 620}, {spikes, -720, 800, 0.9, -20}},
         {.tufts = 12}, {.soldiers = true, .turnable = true}, "fight_storm"},

        {"cj_4", rgb(0xD2D6DC), rgb(0xEEF3F8), {.light = {.mist = rgb(0xE4E9EE), .high = rgb(0x6C86A4), .middle = rgb(0x94A8BC), .low = rgb(0xE4E9EE)}, .sky = rgb(0xAEBECE), .sun = 0.46}, // snow
         {{snowyPine, -950, 1250, 1.15}, {snowyPine, -1500, 1000, 1.05}, {snowyPine, -620, 2050, 0.8}, {snowyPine, 760, 1700, 1},
          {snowyPine, 1400, 1050, 1.2}, {snowyPine, 2000, 100, 1.1}, {snowyPine, 1950, -650}, {peach, 480, 1250, 0.8},
          {tent, -1350, 1800, 0.9, -20}, {snowyRock, -480, 1300}, {snowyRock, 1000, 950, 1.1}, {snowyRock, -680, -540, 0.55}},
         {.snows = true}, {.soldiers = true, .skillScenes = false, .movesIn = true}, "fight_march"},

        {"cj_5", rgb(0x7C7470), rgb(0x465E60), {.light = {.mist = rgb(0x3A4660), .high = rgb(0x18223C), .middle = rgb(0x1C2C42), .low = rgb(0x323E54)}, .sky = rgb(0x1A2440), .sun = 0.47, .isNight = true}, // a camp at night
         {{tent, -1150, 1050, 1, -35}, {tent, -720, 1700, 1, -15}, {tent, 420, 1600, 1.25}, {tent, 1150, 1100, 1, 30}, {tent, 1750, 350, 1, 70},
          {tent, 1750, -450, 1, 90}, {palisade, -1600, 1500, 1, -30}, {palisade, 1150, 1850, 1, 20}, {lookout, -1350, 1900},
          {brazier, -900, 1250}, {brazier, 760, 620}, {brazier, -260, 1150}, {brazier, 160, 1420}, {warDrum, -480, 1250, 0.8, 20}},
         {}, {.soldiers = true, .follows = true}, "fight_storm"},
    };
    return all;
}
// clang-format on

// --- The ground

using Casters = std::array<model::Caster, model::propCount>;

Meadow meadowOf(const Field& field, const Casters& casters)
{
    const bool isNight = field.air.isNight;
    const auto bare = [isWalled = field.land.walled](Spot spot) { // where they fight, and a road that leads away
        const double bend = isWalled ? 0 : 260 * std::sin(spot.y / 520 - 0.6);
        return std::max(640 - std::hypot(spot.x * 0.82, spot.y + 60), 110 - std::abs(spot.x - bend));
    };
    Meadow meadow{.name = std::string(field.key),
                  .earth = field.earth,
                  .growth = field.growth,
                  .mist = field.air.light.mist,
                  .bare = bare,
                  .lost = [](Spot spot) { return smooth(1600, rim * 0.99, std::hypot(spot.x, spot.y)); },
                  .upright = 2.7,
                  .blooms = !isNight && !field.land.snows};
    if (field.land.river) meadow.water = [](Spot spot) { return -spot.y - 1180 + spot.x * spot.x / 11000; };
    if (field.land.walled) meadow.paved = [](Spot spot) { return std::min(330 - std::abs(spot.x), -spot.y - 420); };
    for (const double aside : {-70.0, 70.0})
        meadow.ruts.push_back({{-1100, 240 + aside}, {-400, 60 + aside}, {250, -120 + aside}, {1100, -150 + aside}});
    for (const auto& [prop, x, z, scale, angle] : field.things) {
        meadow.shadows.push_back(casters[std::size_t(prop)].shadow(x, z, scale, angle));
        if (prop == brazier && isNight) meadow.glows.push_back({{double(x), double(-z)}, 700, rgb(0xF0A850, 0.62)});
    }
    return meadow;
}

// What is near the fighters has a finer picture of its own, for which that of the whole leaves a hole.
struct Patch
{
    const char* name;
    Box part;
    int width, height;
    double level;
};
constexpr Patch near{"Near", {-1350, -1300, 2700, 2900}, 1792, 1000, -1},
    whole{"Ground", {-rim, -rim, 2 * rim, 2 * rim}, 1280, 640, -3};

model::Sculpture::Result ground(const Meadow& meadow, const Patch& patch)
{
    const Box all = patch.part, hole = near.part.inset(30);
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(patch.width, patch.height, meadow.name)};
    meadow.paint(*made.texture, all);
    const auto lay = [&](double left, double top, double right, double bottom) {
        const double y = patch.level;
        addQuad(made.geometry, {{{left, y, -top}, {right, y, -top}, {left, y, -bottom}, {right, y, -bottom}}},
                {(left - all.x) / all.width, (top - all.y) / all.height, (right - left) / all.width,
                 (bottom - top) / all.height});
    };
    if (&patch == &near) {
        lay(all.x, all.y, all.right(), all.bottom());
        return made;
    }
    const std::array across{all.x, hole.x, hole.right(), all.right()}, down{all.y, hole.y, hole.bottom(), all.bottom()};
    for (std::size_t column = 0; column < 3; ++column)
        for (std::size_t row = 0; row < 3; ++row)
            if (column != 1 || row != 1) lay(across[column], down[row], across[column + 1], down[row + 1]);
    return made;
}

// --- The mountains: one painting round the far half, and its mirror image round the near one

model::Sculpture::Result sky(const Field& field)
{
    constexpr int pieces = 16; // of a half
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(3200, 380, std::string(field.key) + "sky")};
    horizon(*made.texture, field.air);
    for (int i = 0; i < 2 * pieces; ++i) {
        const auto at = [](int step, double y) {
            const double angle = step * pi / pieces;
            return Point(-rim * std::cos(angle), y, rim * std::sin(angle));
        };
        const auto share = [](int step) { return 0.999 - 0.998 * std::abs(step - pieces) / pieces; };
        const double from = share(i), width = share(i + 1) - from;
        addQuad(made.geometry, {at(i, skyHeight), at(i + 1, skyHeight), at(i, -4), at(i + 1, -4)},
                {from, 0.004, width, 0.992});
        addQuad(made.geometry, {at(i, 6000), at(i + 1, 6000), at(i, skyHeight), at(i + 1, skyHeight)},
                {from, 0.004, width, 0});
    }
    return made;
}

// --- Where everybody stands, and from where it is seen

struct Layout
{
    double spacing, front, back;            // between two of a side; from the middle to its two lines
    double right, up, distance, lookHeight; // of the camera; degrees
    double fieldOfView, soldierSize;
    double fanning = 1;                // the far side stands wider apart, or its bars would touch
    double ownSlant = 0, farSlant = 0; // seen from the side the lines open toward the camera, so nobody is hidden
    double facing = 90;                // less, and they show it their faces
    double turn = 0, nearer = 0;       // of the scenery
    double beyond = 0;                 // the far side stands further off

    // The seats in their order along the line. The other side is the same, turned round.
    Point seat(int index, bool isOwn) const
    {
        const double x = (index - 1.5) * spacing * (isOwn ? 1 : -fanning), z = index == 1 || index == 2 ? front : back;
        return {x, 0, isOwn ? -z - ownSlant * x : z + farSlant * x + beyond};
    }
    Point inScenery(double x, double z) const
    {
        const double sine = std::sin(turn * pi / 180), cosine = std::cos(turn * pi / 180);
        return {x * cosine - (z - nearer) * sine, 0, x * sine + (z - nearer) * cosine};
    }
    Point look() const { return {0, lookHeight, 0}; }
    Point camera(const Point& at, double share = 1, double higher = 0, double further = 0) const
    {
        const double a = (up + higher) * pi / 180, b = (right + further) * pi / 180;
        return at + Point(std::cos(a) * std::sin(b), std::sin(a), -std::cos(a) * std::cos(b)) * (distance * share);
    }
};

// One that the player may turn must begin within the angles that he can reach.
Layout layoutOf(const Field& field, bool isWide)
{
    if (!isWide && field.land.walled) return {205, 420, 500, 0, 19, 2650, 95, 42, 1.15, 1.3, 0, 0, 90, 0, 180};
    if (!isWide) return {190, 470, 590, 0, 21, 2650, 10, 42, 1.15, 1.35, 0, 0, 90, 0, 60};
    if (field.show.turnable) return {270, 360, 400, 30, 15, 2150, 0, 31, 1.35, 1.15, 0, 0, 90, 18, 150};
    if (field.land.walled) return {400, 190, 150, 4, 14, 2300, 175, 33, 1.45, 0.9, 0, 0, 90, 0, 400, 230};
    if (field.show.soldiers) return {350, 320, 320, 80, 15, 2000, 105, 34, 1.5, 1, 0.31, 0.1, 74, 80, 280};
    return {290, 370, 370, 80, 15, 2000, 115, 34, 1.35, 1, 0.45, 0.16, 70, 80, 280};
}

constexpr int positions[] = {0, 3, 5, 6};

Value pointOf(const Point& at)
{
    return rt::record({{"x", std::round(at.x)}, {"y", std::round(at.y)}, {"z", std::round(at.z)}});
}
Value shotOf(const Point& from, const Point& at)
{
    const auto three = [](const Point& p) { return rt::array({std::round(p.x), std::round(p.y), std::round(p.z)}); };
    return rt::array({three(from), three(at)});
}

void addCameras(const Value& data, const Field& field, const Layout& layout)
{
    for (const bool isOwn : {true, false}) {
        const char* side = isOwn ? "Self" : "Other";
        for (int i = 0; i < 4; ++i) {
            const Point seat = layout.seat(i, isOwn), head = seat + Point(0, 150, 0);
            const double between = layout.right > 0 ? 390 : 660; // the lines, so that no head of the other one is near
            data.set(rt::textOf("talk", side, positions[i]),
                     shotOf(head + Point(layout.right > 0 ? 640 : 520, 70, isOwn ? between : -between), head));
            const Point toward = layout.look() + layout.seat(3 - i, !isOwn) * 0.22;
            if (field.show.follows)
                data.set(rt::textOf("atk", side, positions[i]),
                         shotOf(layout.camera(toward, layout.right > 45 ? 0.87 : 0.9, -1), toward));
        }
    }
    if (field.show.turnable)
        data.set("canMoveCamera", true);
    else
        data.set("postionArr", rt::array({pointOf(layout.camera(layout.look()))}));
}

// The camera comes down in an arc while both sides run up.
Value moveIn(const Layout& layout)
{
    constexpr int frames = 48, running = 40, from = 900;
    const auto shot = [&](int frame, double share, double higher, double further) {
        return rt::record({{"frame", frame},
                           {"type", 0},
                           {"pos", pointOf(layout.camera(layout.look(), share, higher, further))},
                           {"look", pointOf(layout.look())}});
    };
    const Value script = rt::record({{"totleFrame", frames + 1},
                                     {"camera", rt::array({shot(0, 1.08, -7, 26), shot(20, 1.04, -3, 11),
                                                           shot(36, 1.01, -1, 3), shot(frames, 1, 0, 0)})}});
    for (const int team : {0, 1}) {
        const auto key = [&](int frame, int away, const char* action) {
            return rt::record(
                {{"frame", frame}, {"type", 1}, {"team", team}, {"pos", team ? away : -away}, {"action", action}});
        };
        script.set(rt::textOf("team", team), rt::array({key(0, from, "run"), key(running, 0, "ready")}));
    }
    return script;
}

std::uint32_t codeOf(const Color& color)
{
    const auto byte = [](double share) { return std::uint32_t(std::lround(share * 255)); };
    return byte(color.red) << 16 | byte(color.green) << 8 | byte(color.blue);
}

// The camera of a victory stands toward -z, so cut-outs look a little that way too.
void addThing(ShowScene& scene, const Layout& layout, const Thing& thing)
{
    const auto& [prop, across, away, scale, angle] = thing;
    const Point at = layout.inScenery(across, away);
    const int x = int(at.x), z = int(at.z);
    const double turned = prop == bush || prop == grass ? 0.5 : 0.75; // they are seen beside the winners too
    const double facing = across > 1700 ? 0 : -layout.right * turned;
    scene.items.push_back({.role = roleOf(nameOf(prop)),
                           .x = x,
                           .z = z,
                           .angle = isCutOut(prop) ? facing : angle - layout.turn,
                           .scale = scale});
    if (prop == maple) scene.items.push_back({.effect = "fieldLeaves", .x = x, .z = z});
    if (prop == brazier) scene.items.push_back({.effect = "fieldFire", .x = x, .y = 135, .z = z});
}

// Each side's stands behind its line, and on a wall fly the defender's.
void addBanners(ShowScene& scene, const Field& field, const Layout& layout)
{
    const auto add = [&](const char* owner, const Point& at, double scale) {
        scene.items.push_back({.role = "fight/map/city/flag",
                               .x = int(at.x),
                               .y = int(at.y),
                               .z = int(at.z),
                               .angle = 90 - layout.right,
                               .scale = scale,
                               .more = {{"action", "ready3"}, {"flagOf", owner}}});
    };
    if (layout.right > 2) // on a tall stage it would hide the enemy
        add("self", layout.seat(0, true) + Point(-170, 0, -layout.turn * 5.5), 1.8);
    if (!field.land.walled) return add("other", layout.seat(3, false) + Point(-170, 0, 300), 1.8);
    for (const double x : {-1500, -800, -480, 400, 720, 1400})
        add("other", layout.inScenery(x, 1290) + Point(0, 270, 0), 1);
}

// A tall stage shows much ground before the winners, and much sky above them. What stands on the ground is low, since
// the camera may come near.
void addTriumph(ShowScene& scene, const Field& field, const Layout& layout)
{
    const auto add = [&](const std::string& role, const Point& at, double angle, double scale, Fields more) {
        more.emplace_back("win", 1);
        scene.items.push_back({.role = role,
                               .x = int(at.x),
                               .y = int(at.y),
                               .z = int(at.z - layout.front),
                               .angle = angle,
                               .scale = scale,
                               .more = std::move(more)});
    };
    const Point besideAll{2.2 * layout.spacing, 0, 210};
    add("fight/map/city/flag", besideAll, 90, 1.3, {{"action", "ready3"}, {"flagOf", "self"}});
    for (const auto& [x, y, scale] : {std::array{-430.0, 1190.0, 1.15}, {470, 1010, 1.3}, {-60, 930, 0.6}})
        add(roleOf(nameOf(cloud)), {x, y, 2700}, 0, scale, {});
    if (field.land.snows) return;
    constexpr std::pair<Prop, double> growth[]{{grass, 0.7}, {rock, 0.2}, {grass, 0.55}, {bush, 0.3}, {grass, 0.8}};
    for (int i = 0; i < 15; ++i) {
        const auto& [prop, scale] = growth[i % 5];
        if (field.air.isNight && prop != rock) continue;                  // leaves are painted in daylight
        const double nearer = 170 + 75 * i, across = i * 5 % 7 / 3.0 - 1; // no two in a row stand one behind the other
        add(roleOf(nameOf(prop)), {0.2 * across * (1950 - nearer), 0, -nearer}, 0, scale, {});
    }
}

ShowScene sceneOf(const Field& field, const Layout& layout)
{
    const bool isNight = field.air.isNight;
    ShowScene scene{
        .items = {},
        .fog = {{codeOf(field.air.light.mist), layout.distance + (isNight ? -300 : 700), isNight ? 4600.0 : 7500.0}},
        .music = rt::textOf("res/public/fight/bgm/", field.music, ".mp3")};
    const Point middle = layout.inScenery(0, 0);
    for (const char* part : {near.name, whole.name, "Sky"})
        scene.items.push_back({.role = roleOf(rt::textOf(field.key, part)),
                               .x = int(middle.x),
                               .z = int(middle.z),
                               .angle = -layout.turn,
                               .more = {{"noMethod", 1}, {"bothside", 1}}});
    for (const Thing& thing : field.things)
        addThing(scene, layout, thing);
    Dice dice(field.key);
    for (int i = 0; i < field.land.tufts; ++i) {
        const double angle = dice.between(0, 2 * pi), away = dice.between(1, 1.2);
        addThing(scene, layout,
                 {grass, int(900 * away * std::sin(angle)), int(130 + 760 * away * std::cos(angle)),
                  dice.between(0.6, 0.9)});
    }
    addBanners(scene, field, layout);
    if (layout.right == 0) addTriumph(scene, field, layout);
    for (const int x : {-420, 420})
        for (const int z : {-700, 0, 700})
            if (field.land.snows) scene.items.push_back({.effect = "fieldSnow", .x = x, .z = z});
    return scene;
}

File fileOf(const Field& field, bool isWide)
{
    const Layout layout = layoutOf(field, isWide);
    const Value data = sceneData(sceneOf(field, layout)), own = rt::array(), other = rt::array();
    for (int i = 0; i < 4; ++i) {
        own.push(pointOf(layout.seat(i, true)));
        other.push(pointOf(layout.seat(i, false)));
    }
    data.set("selfPos", own);
    data.set("otherPos", other);
    data.set("selfAngle", -layout.facing + (90 - layout.facing) * 0.6); // a guard stance turns its back to that side
    data.set("otherAngle", layout.facing);
    data.set("look", pointOf(layout.look()));
    data.set("postion", pointOf(layout.camera(layout.look())));
    data.set("fieldOfView", layout.fieldOfView);
    data.set("overLookZ", -layout.front);
    if (field.air.isNight) data.set("light", rt::record({{"color", 0xDCDEEC}}));
    data.set("showSkillAni", field.show.skillScenes);
    if (field.show.soldiers) {
        data.set("showBing", true);
        data.set("extendBingSc", layout.soldierSize);
    }
    if (field.show.movesIn) {
        data.set("noEnterMove", true);
        data.set("moveToObj", moveIn(layout));
    }
    if (field.show.films) {
        data.set("video", rt::textOf("fight/siege", isWide ? "Wide" : "Tall", ".mp4"));
        data.set("winvideo", rt::textOf("fight/taken", isWide ? "Wide" : "Tall", ".mp4"));
    }
    addCameras(data, field, layout);
    return dataFile(data);
}

// --- Films: a word is brushed over the mountains, and sealed

Film title(const std::string& name, bool isWide, const char* word, const char* sealed, const Color& color)
{
    const int width = isWide ? 960 : 540, height = isWide ? 540 : 960;
    const auto scroll = [](Canvas& canvas) {
        const double wide = canvas.width(), high = canvas.height();
        paper(canvas, canvas.box());
        range(canvas, {.room = {-80, high - 330, wide + 160, 330}, .mountains = 7, .haze = 0.5});
    };
    const auto writing = [=](Canvas& canvas, double seconds) {
        const Spot middle{width / 2.0, height * 0.42};
        const double drawn = smooth(0.05, 0.5, seconds), stamped = smooth(0.7, 0.85, seconds),
                     size = 84 * (2.4 - 1.4 * stamped);
        cairo_save(canvas);
        cairo_rectangle(canvas, 0, 0, middle.x - 270 + 540 * drawn, height);
        cairo_clip(canvas);
        stroke(canvas, curve({{middle.x - 255, middle.y + 18}, {middle.x, middle.y - 6}, {middle.x + 255, middle.y}}),
               {.width = 215, .color = color, .dry = 0.35, .swell = 0.3, .tip = 0.6});
        write(canvas, word, middle, {.size = 150, .color = palette::paper, .bold = true, .rough = 1.2});
        cairo_restore(canvas);
        if (stamped > 0)
            seal(canvas, {middle.x + 190 - size / 2, middle.y + 120 - size / 2, size, size}, sealed,
                 {.color = palette::vermilion.faded(stamped)});
    };
    return {rt::textOf("fight/", name, isWide ? "Wide" : "Tall", ".mp4"), width, height, 1.5, scroll, writing};
}

Files films()
{
    std::vector<Film> all;
    for (const bool isWide : {false, true}) {
        all.push_back(title("siege", isWide, "城下", "战", palette::ink));
        all.push_back(title("taken", isWide, "大捷", "朱", palette::darkVermilion));
    }
    return makeFilms(all);
}

// --- Files

Files files()
{
    Casters casters;
    std::vector<std::function<void(Files&)>> jobs;
    for (std::size_t i = 0; i < casters.size(); ++i)
        jobs.push_back([&casters, i](Files& made) {
            const auto body = modelOf(Prop(i));
            casters[i] = {body, isCutOut(Prop(i))};
            made[roleOf(nameOf(Prop(i))) + "/thing.kv9"] = {modelFile(body), true};
            made[roleOf(nameOf(Prop(i))) + "/pic.atf"] = {encoded(*body.texture, !isCutOut(Prop(i)))};
        });
    Files files = inParallel(std::exchange(jobs, {}));
    for (int i = 0; i < model::propCount; ++i) {
        const auto picture = rt::record({{"url", "pic.atf"}, {"alphaBlending", isCutOut(Prop(i))}});
        files[roleOf(nameOf(Prop(i))) + "/data"] = descriptor({.mesh = "thing.kv9",
                                                               .textures = {{"pic", "pic.atf"}},
                                                               .more = {{"texture", rt::record({{"pic", picture}})}}});
    }

    const auto add = [&](const std::string& name, auto make) {
        files[roleOf(name) + "/data"] = descriptor({.mesh = "thing.kv9", .textures = {{"pic", "pic.atf"}}});
        jobs.push_back([=](Files& made) { addModel(made, name, make()); });
    };
    for (const Field& field : fields()) {
        for (const Patch* patch : {&near, &whole})
            add(rt::textOf(field.key, patch->name), [&, patch] { return ground(meadowOf(field, casters), *patch); });
        add(rt::textOf(field.key, "Sky"), [&field] { return sky(field); });
    }
    files.merge(inParallel(jobs));
    for (const auto& [name, silk] : {std::pair{"ownBanner", "pic"}, {"otherBanner", "en"}})
        files[roleOf(name) + "/data"] =
            descriptor({.mesh = "fight/map/city/flag/flag.kv9",
                        .textures = {{"pic", rt::textOf("fight/map/city/flag/", silk, ".atf")}},
                        .more = {{"skeletonJoints", 3}, {"dfAniDataList", 1}}});
    for (const Field& field : fields())
        for (const bool isWide : {false, true})
            files[rt::textOf(folder, isWide ? "h_" : "", field.key, "/data")] = fileOf(field, isWide);
    files.merge(films());
    return files;
}

std::vector<effect::Effect> effects()
{
    using namespace effect;
    // clang-format off
    return {
        {"fieldFire",
         {{pillar, Sprite::flame, {fire, fire, ember}, {.count = 3, .size = 105, .grows = {0.5, 1}, .radius = 12, .life = 0.6}},
          {rising, Sprite::flake, {gold, fire}, {.count = 5, .size = 12, .radius = 24, .reach = 190, .height = 40, .life = 1.4}}},
         {.loops = true}},
        {"fieldSnow", {{falling, Sprite::flake, {0xFFFFFF}, {.count = 40, .size = 17, .radius = 400, .reach = 520, .life = 3.6}}}, {.loops = true}},
        {"fieldLeaves", {{falling, Sprite::leaf, {fire, gold}, {.count = 6, .size = 28, .radius = 170, .reach = 340, .life = 4, .turns = 0.4}}}, {.loops = true}},
    };
    // clang-format on
}

} // namespace

std::string roleOf(std::string_view name) { return rt::textOf(folder, "things/", name); }

void addModel(Files& files, const std::string& name, const model::Sculpture::Result& body)
{
    files[roleOf(name) + "/thing.kv9"] = {modelFile(body), true};
    files[roleOf(name) + "/pic.atf"] = {encoded(*body.texture, true)};
}

extern const Feature battlefields;
const Feature battlefields{.name = "battlefields", .effects = &effects, .files = &files};

} // namespace content
