// What stands on the world map: cities, larger with their level, passes and other places, the flags of their lords,
// and the rider who goes from one to the next.
#include "content/art/Brush.h"
#include "content/art/Ink.h"
#include "content/art/Lettering.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/model/Buildings.h"
#include "content/model/Coats.h"
#include "content/model/Props.h"
#include "content/model/Still.h"

#include <numbers>

namespace content {

namespace {

using namespace model;
using art::mix, art::rgb;
namespace palette = art::palette;

// --- Cities. The gate looks toward the player.

struct Plan
{
    double wide, deep, wall; // within the walls, and how high they are
    int gateStoreys, cornerStoreys;
    double gate; // the gate tower's width
    double hall; // that of the lord's hall
    int hallStoreys;
    int rows, columns; // of houses
};
constexpr std::array<Plan, 10> plans{{
    {270, 210, 26, 0, 0, 76, 116, 1, 2, 3}, // a stockade
    {290, 225, 32, 1, 0, 88, 118, 1, 2, 3},
    {310, 240, 35, 1, 0, 96, 112, 2, 2, 3},
    {325, 250, 38, 1, 1, 100, 116, 2, 2, 4},
    {340, 265, 40, 1, 1, 104, 122, 2, 3, 4},
    {360, 280, 43, 2, 1, 108, 126, 2, 3, 4},
    {380, 295, 46, 2, 2, 112, 128, 3, 3, 4},
    {400, 310, 49, 2, 2, 118, 134, 3, 3, 5},
    {425, 330, 52, 2, 2, 124, 142, 3, 4, 5},
    {450, 350, 56, 3, 2, 130, 150, 4, 4, 5}, // a capital
}};
constexpr int passes = 4;

// Whose they are shows on the roofs.
struct Side
{
    const char *city, *pass;
    art::Color tiles;
};
constexpr Side sides[]{{"city", "guan", rgb(0x2A7CB0)}, {"enemyCity", "enemyGuan", rgb(0xA8542E)}};

// The map looks steeply down, and would show roofs alone. So a place is a picture that lies on it, of what a painter
// would see from a hill before its corner.
constexpr Angle fromAHill{.turned = 27, .above = 36, .density = 0.68};
constexpr double mapSlant = 0.88; // the sine of the camera's pitch

// Things on a patch of ground.
class Site
{
public:
    void put(const Point& foot, const Point& size, Bodies bodies)
    {
        std::ranges::move(bodies, std::back_inserter(all_));
        standing_.emplace_back(foot, size);
    }

    Sculpture::Result finish(double wide, double deep)
    {
        Sculpture site("city", 1.4, 1024);
        site.line = 2;
        site.sun = glm::normalize(Point(-0.45, 0.65, -0.6));
        site.add(Builder().ground(wide, deep, standing_));
        for (const Body& body : all_)
            site.add(body);

        auto [picture, box] = stillOf(site.finish(), fromAHill);
        Sculpture::Result card{{}, std::move(picture)};
        const double north = box.bottom() / mapSlant, south = box.y / mapSlant;
        addQuad(card.geometry,
                {{{box.x, 0, north}, {box.right(), 0, north}, {box.x, 0, south}, {box.right(), 0, south}}},
                {0, 0, 1, 1});
        return card;
    }

private:
    Bodies all_;
    std::vector<std::pair<Point, Point>> standing_;
};

Bodies stacked(Bodies lower, Bodies upper)
{
    std::ranges::move(upper, std::back_inserter(lower));
    return lower;
}

// A fence of pointed logs.
Bodies palisade(const Point& foot, double wide, double deep, double high)
{
    const Coat log = [] {
        Coat coat = plain("log", rgb(0xDDB070));
        coat.shade = Shade::byFace;
        coat.ink = 0.8;
        return coat;
    }();
    const int count = int(std::max(wide, deep) / 16);
    Bodies all;
    for (int i = 0; i < count; ++i) {
        const double way = 0.5 - (i + 0.5) / count, top = high * (1.3 + 0.12 * (i % 3));
        const Point at = foot + (wide > deep ? Point(way * wide, 0, 0) : Point(0, 0, way * deep));
        all.push_back(dressed({turned(at, {{top + 4, 0}, {top - 8, 7}, {0, 7}}, {.sides = 6})}, log));
    }
    return all;
}

Sculpture::Result city(const Plan& plan, const art::Color& tiles)
{
    const Builder builder(tiles);
    Site site;
    const auto put = [&](const Point& foot, const Point& size, Bodies bodies) {
        site.put(foot, size, std::move(bodies));
    };

    const double x = plan.wide / 2, z = plan.deep / 2, thick = plan.wall * 0.55, merlon = 9 + plan.wall * 0.16;
    const auto wall = [&](const Point& foot, double wide, double deep) {
        put(foot, {wide, plan.wall, deep},
            plan.gateStoreys ? builder.wall(foot, {wide, deep, plan.wall, merlon})
                             : palisade(foot, wide, deep, plan.wall));
    };
    const double size = plan.gateStoreys ? plan.wall * 1.15 : 0; // of the corners, at which the walls end
    wall({0, 0, z}, plan.wide - size, thick);
    for (const double side : {-1.0, 1.0}) {
        wall({side * x, 0, 0}, thick, plan.deep - size);
        const double half = x - size / 2 - plan.gate * 0.55;
        wall({side * (x - size / 2 - half / 2), 0, -z}, half, thick);
        for (const double end : {-1.0, 1.0}) {
            if (!plan.gateStoreys) break;
            const Point foot(side * x, 0, end * z);
            auto corner = builder.wall(foot, {size, size, plan.wall * 1.2, 0});
            if (plan.cornerStoreys > 0 && (end < 0 || plan.cornerStoreys > 1))
                std::ranges::move(builder.tower(foot + Point(0, plan.wall * 1.2, 0), size * 0.82, size * 0.82, 1),
                                  std::back_inserter(corner));
            put(foot, {size, plan.wall * (1.2 + (corner.size() > 1)), size}, std::move(corner));
        }
    }
    const Point gate(0, 0, -z - thick * 0.3);
    auto gateHouse = builder.wall(gate, {plan.gate * 1.15, thick * 1.9, plan.wall * 1.22, 0, plan.gate * 0.4});
    const Point upon = gate + Point(0, plan.wall * 1.22, 0);
    std::ranges::move(builder.tower(upon, plan.gate * 0.72, thick * 1.5, plan.gateStoreys),
                      std::back_inserter(gateHouse));
    if (!plan.gateStoreys) gateHouse.push_back(builder.roof(upon, {plan.gate * 1.4, thick * 3.2, 22, 0.6, 7}));
    put(gate, {plan.gate, plan.wall * 2.2, thick * 2}, std::move(gateHouse));

    const Point hall(0, 0, z * 0.38);
    const double terrace = 7;
    auto palace = builder.wall(hall, {plan.hall * 1.2, plan.hall * 0.84, terrace, 0});
    std::ranges::move(builder.tower(hall + Point(0, terrace, 0), plan.hall, plan.hall * 0.62, plan.hallStoreys),
                      std::back_inserter(palace));
    put(hall, {plan.hall * 1.1, plan.hall * (0.45 + 0.3 * plan.hallStoreys), plan.hall * 0.75}, std::move(palace));

    art::Dice dice("city " + std::to_string(plan.wide));
    const double stepX = (plan.wide - thick * 3) / plan.columns, stepZ = (plan.deep - thick * 3) / plan.rows;
    for (int row = 0; row < plan.rows; ++row) {
        for (int column = 0; column < plan.columns; ++column) {
            const double aside = dice.between(-3, 3), ahead = dice.between(-3, 3);
            const Point foot(-x + thick * 1.5 + stepX * (column + 0.5) + aside, 0,
                             z - thick * 1.6 - stepZ * (row + 0.5) + ahead);
            const bool inHall =
                std::abs(foot.x) < plan.hall * 0.6 + stepX * 0.1 && std::abs(foot.z - hall.z) < plan.hall * 0.62;
            if (inHall || std::abs(foot.x) < stepX * 0.4) continue; // the road leads to the hall
            const double wide = std::min(stepX * 0.7, 56.0) * dice.between(0.85, 1.08);
            if (dice.unit() < 0.12)
                put(foot, {wide * 0.6, wide, wide * 0.6}, builder.pine(foot, wide * 1.6));
            else
                put(foot, {wide, wide * 0.8, wide * 0.6}, builder.house(foot, wide, wide * 0.6, dice.unit() < 0.15));
        }
    }
    return site.finish(plan.wide * 1.5, plan.deep * 1.6);
}

// --- Other places

Bodies crag(const Point& foot, double wide, double high, const art::Color& top)
{
    const auto paint = [top](art::Canvas& canvas, const art::Box& box) {
        for (int i = 0; i < 12; ++i) {
            canvas.use(mix(top, rgb(0xB49A62), i / 11.0));
            cairo_rectangle(canvas, 0, box.height * i / 12, box.width, box.height);
            cairo_fill(canvas);
        }
        for (int i = 0; i < 40; ++i) {
            const double x = canvas.dice.between(0, box.width), y = canvas.dice.between(0, box.height);
            art::flick(canvas, {x, y}, {x + 4, y + 26}, 2.4, palette::ink.faded(0.45), 3);
        }
    };
    const auto flank = sheet(10, 4, [&](double u, double v) {
        const double angle = -2 * std::numbers::pi * (u < 1 ? u : 0);
        const double out = wide / 2 * std::pow(v, 0.7) * (1 + 0.2 * std::sin(angle * 3 + foot.x + v * 4));
        return foot + Point(std::sin(angle) * out, high * (1 - v), std::cos(angle) * out * 0.7);
    });
    return {dressed({flank}, {.name = "crag", .draw = paint, .shade = Shade::byFace, .size = {0, 0, 200, 110}})};
}

// A wall from crag to crag.
Sculpture::Result pass(int grade, const art::Color& tiles)
{
    const Builder builder(tiles);
    const double high = 34 + 8 * grade, gate = 84 + 10 * grade;
    Site site;
    for (const double side : {-1.0, 1.0}) {
        site.put({side * 170, 0, 60}, {90, 120, 60}, crag({side * 170, 0, 60}, 170, 180, rgb(0x35708A)));
        site.put({side * 105, 0, -20}, {110, high, 24}, builder.wall({side * 105, 0, -20}, {110, 24, high}));
        if (grade > 0) site.put({side * 50, 0, 70}, {46, 36, 28}, builder.house({side * 50, 0, 70}, 46, 28));
        if (grade > 2) site.put({side * 150, 0, -30}, {44, 80, 44}, builder.tower({side * 150, 0, -30}, 44, 44, 2));
    }
    site.put({0, 0, -30}, {gate, high * 2, 46},
             stacked(builder.wall({0, 0, -30}, {gate * 1.2, 46, high * 1.2, 0, gate * 0.4}),
                     builder.tower({0, high * 1.2, -30}, gate * 0.86, 38, 1 + (grade + 1) / 2)));
    return site.finish(520, 320);
}

// Tents behind a fence, on the small maps.
Sculpture::Result camp(const art::Color& top)
{
    const Coat cloth = plain("cloth", rgb(0xEADCB8), rgb(0xA8946A)),
               roof = plain("top", top, mix(top, palette::ink, 0.5));
    Site site;
    site.put({0, 0, 85}, {300, 22, 10}, palisade({0, 0, 85}, 300, 10, 22));
    for (const auto& [x, z, size] : {std::array{0.0, 25.0, 58.0}, {-108.0, 10.0, 40.0}, {108.0, 10.0, 40.0}}) {
        const Point foot(x, 0, z);
        site.put(foot, {size * 2, size * 1.5, size * 2},
                 {dressed({turned(foot, {{size * 0.9, size * 0.85}, {0, size * 0.9}}, {.sides = 8})}, cloth),
                  dressed({turned(foot, {{size * 2, 0}, {size * 1.3, size * 0.4}, {size * 0.85, size}}, {.sides = 8})},
                          roof)});
    }
    for (const double x : {-160.0, 160.0})
        site.put({x, 0, 20}, {10, 22, 130}, palisade({x, 0, 20}, 10, 130, 22));
    return site.finish(460, 320);
}

// Raiders sit on the mine.
Sculpture::Result lair()
{
    const Builder builder(rgb(0x9A7C40));
    Site site;
    for (const auto& [x, z, high] : {std::array{-30.0, 100.0, 250.0}, {120.0, 60.0, 190.0}, {-150.0, 40.0, 160.0}})
        site.put({x, 0, z}, {100, 110, 70}, crag({x, 0, z}, high * 0.8, high, rgb(0x8A5A3C)));
    site.put({0, 0, 10}, {80, 50, 30}, builder.wall({0, 0, 10}, {90, 26, 56, 0, 50}));
    for (const double x : {-95.0, 95.0}) {
        site.put({x, 0, -55}, {64, 50, 40}, builder.house({x, 0, -55}, 64, 40));
        site.put({x * 1.1, 0, -115}, {130, 24, 10}, palisade({x * 1.1, 0, -115}, 130, 10, 26));
    }
    return site.finish(560, 420);
}

// A hermit keeps the forest.
Sculpture::Result grove()
{
    const Builder builder(rgb(0x3F7F66));
    Site site;
    site.put({0, 0, -20}, {80, 130, 70}, builder.tower({0, 0, -20}, 84, 66, 3));
    for (int i = 0; i < 11; ++i) {
        const double angle = (i - 5) * 0.5, out = 150 + 36 * (i % 2);
        const Point foot(std::sin(angle) * out, 0, std::cos(angle) * out * 0.75);
        site.put(foot, {60, 90, 50}, builder.pine(foot, 130 + 22 * (i % 3)));
    }
    return site.finish(560, 440);
}

// A terrace between two drum towers. The map shows it twice as large.
Sculpture::Result arena()
{
    const Builder builder(rgb(0xB88A30));
    Site site;
    site.put({0, 0, 62}, {80, 70, 34}, builder.tower({0, 0, 62}, 78, 34, 2));
    Coat carpet = plain("carpet", palette::vermilion, palette::gold, 5);
    carpet.size = {0, 0, 104, 66};
    carpet.shade = Shade::none;
    site.put({0, 0, -10}, {130, 14, 90},
             stacked(builder.wall({0, 0, -10}, {136, 92, 14, 0}), {dressed(box({0, 14, -10}, {104, 2, 66}), carpet)}));
    for (const double x : {-92.0, 92.0})
        site.put({x, 0, -30}, {28, 50, 28}, builder.tower({x, 0, -30}, 28, 28, 2));
    return site.finish(290, 230);
}

void cloud(art::Ink& ink, double far) // as woodcutters draw it
{
    const art::Color white = mix(rgb(0xFBF6E8), rgb(0x9FB8BC), far), curl = rgb(0x7F8C8C);
    ink.shape("-104,30! -128,22 -112,4 -88,4! -92,-24 -62,-38 -42,-24! -40,-56 0,-70 28,-48! 56,-62 82,-40 74,-14! "
              "104,-18 124,6 104,30!",
              white, [&] {
                  ink.line("-24,-18 -34,-34 -14,-50 6,-38 2,-20 -10,-22", 3.4, curl);
                  ink.line("40,-8 34,-26 50,-40 64,-28 58,-16", 3, curl);
                  ink.line("-78,14 -84,-4 -66,-16 -54,-4 -60,6", 3, curl);
                  ink.line("84,18 82,4 96,-2 106,8", 2.6, curl);
              });
}

// Cloud over what the player does not know yet: one picture that leans back towards the camera.
Sculpture::Result veil()
{
    const auto paint = [](art::Canvas& canvas, const art::Box& box) {
        art::tower(canvas, {{box.width * 0.52, box.height * 0.52}, 150, 3, 0.25});
        art::Ink::draw(canvas, 1.7, [&](art::Ink& ink) {
            for (const auto& [x, y, size, far] : {std::array{0.33, 0.47, 0.9, 0.34},
                                                  {0.69, 0.49, 0.95, 0.34},
                                                  {0.5, 0.6, 1.15, 0.2},
                                                  {0.27, 0.66, 1.0, 0.1},
                                                  {0.74, 0.68, 1.05, 0.1},
                                                  {0.5, 0.8, 1.2, 0.0}})
                ink.at({x * box.width, y * box.height, 0, size}, [&, far = far] { cloud(ink, far); });
        });
    };
    Sheet flat(1, 1);
    flat.points = {{-300, 60, 190}, {300, 60, 190}, {-300, 0, -190}, {300, 0, -190}};
    Sculpture cloud("veil", 0.7, 512);
    cloud.add({{flat, {.name = "cloud", .draw = paint, .shade = Shade::none, .ink = 0}}});
    return cloud.finish();
}

// One who sits in a saddle, which is his origin. He is small on the map, so he is drawn broadly, in his lord's colour.
Sculpture::Result rider(const art::Color& dye)
{
    const Coat armour = plates("armour", {mix(dye, rgb(0x56626C), 0.25), mix(dye, palette::cream, 0.65), 9, 11});
    Sculpture man("rider", 1.2, 256);
    man.line = 2.2;
    man.add({{loft({{{12, 78, 0}, 12, 20}, {{10, 62, 0}, 21, 31}, {{3, 26, 0}, 17, 22}, {{0, -2, 0}, 24, 30}},
                   {.closedTop = true}),
              armour}});
    man.add({{turned({15, 76, 0}, {{30, 14}, {14, 17}, {0, 10}}), face("face", {.moustache = 1})}});
    man.add({{turned({14, 98, 0}, {{26, 0}, {18, 12}, {0, 20}}), plain("helmet", palette::gold, palette::darkGold)}});
    man.add({{turned({12, 122, 0}, {{24, 0}, {14, 9}, {0, 2}}), plain("plume", dye)}});
    for (const Sheet& limb : {loft({{{6, 6, -20}, 15, 12}, {{28, -20, -33}, 12, 10}, {{16, -66, -32}, 10, 8}}),
                              loft({{{10, 70, -29}, 12, 11}, {{24, 42, -33}, 9, 9}, {{50, 30, -14}, 7, 7}})})
    {
        man.add({{limb, armour}});
        man.add({{mirrored(limb), armour}});
    }
    const auto cape =
        sheet(3, 3, [](double u, double v) { return Point(-6 - 84 * v, 74 - 34 * v * v, (u - 0.5) * (44 + 40 * v)); });
    const Coat silk = cloth("cape", {.color = mix(dye, palette::cream, 0.12), .hem = palette::gold});
    man.add(lined(cape, silk, silk));
    return man.finish();
}

// --- Flags. They look along +x like figures; the cloth flies toward +z.

constexpr double pole = 200, length = 112, drop = 72; // of the cloth
constexpr int joints = 5;

const Rig& flagRig()
{
    static const Rig rig = [] {
        static constexpr std::array<std::string_view, joints + 1> names{"Bip001", "cloth1", "cloth2",
                                                                        "cloth3", "cloth4", "cloth5"};
        std::vector<Bone> bones{{"ground", "", {}, {}}, {names[0], "ground", {0, 96, 0}, {0, pole, 0}}};
        for (int i = 0; i < joints; ++i) {
            const Point at(0, pole - drop / 2, 2 + length * i / joints),
                end(0, pole - drop / 2, 2 + length * (i + 1) / joints);
            bones.push_back({names[std::size_t(i) + 1], names[std::size_t(i)], at, end});
        }
        return Rig(bones);
    }();
    return rig;
}

std::vector<rt::scene::SkeletonClip::Data> flagClips()
{
    struct Wind
    {
        const char* name;
        int frames;
        double swing, hang; // degrees at each joint
    };
    constexpr Wind winds[]{{"ready", 22, 22, 3}, {"ready2", 16, 27, 1}, {"ready3", 30, 17, 7}};
    std::vector<rt::scene::SkeletonClip::Data> clips;
    for (const auto& wind : winds) {
        const auto wave = [&](Posture& pose, double frame) {
            const double phase = frame / wind.frames * 2 * std::numbers::pi;
            for (int i = 0; i < joints; ++i) {
                const double late = phase - i * 1.25;
                pose.turn(flagRig().bones()[std::size_t(i) + 2].name,
                          Angles{.left = wind.swing * std::sin(late) * (0.55 + 0.15 * i),
                                 .tilt = -wind.hang * (i ? 0.6 : 1) + 2 * std::sin(late + 1)}
                              .turn());
            }
        };
        clips.push_back(clip(flagRig(), {wind.name, wind.frames, true, wave}));
    }
    return clips;
}

struct Silk
{
    const char *key, *sign; // the key is its owner's, or the number of a kingdom's flag
    std::uint32_t dye;
};
constexpr Silk silks[]{
    {"uid", "朱", 0xB5302A},    {"uG1013", "", 0x9A9488},   {"uG1001", "韩", 0x2E6A9E}, {"uG1002", "公", 0xB8862A},
    {"uG1003", "田", 0x3E7B4F}, {"uG1004", "岑", 0x1F8A94}, {"uG1005", "贺", 0x7B4A9A}, {"uG1006", "秦", 0x34303A},
    {"flag1", "龙", 0x2E6A9E},  {"flag2", "虎", 0xB8862A},  {"flag3", "松", 0x3E7B4F},  {"flag4", "沧", 0x1F8A94},
    {"flag5", "岚", 0x7B4A9A},  {"flag6", "玄", 0x34303A},  {"flag7", "鹰", 0x7A5232},  {"flag8", "霞", 0xB85C86},
    {"flag9", "霜", 0x5E7E9C},  {"flag10", "麟", 0x7C8A2E}, {"flag11", "星", 0x3A4290}, {"flag12", "烽", 0xD0701E},
    {"flag13", "金", 0xE3B428}, {"flag14", "竹", 0x6FB03C}, {"flag15", "云", 0x4AB4D6}, {"flag16", "朱", 0xB5302A},
    {"flag17", "雷", 0x8A50E0}, {"flag18", "梅", 0xD23C78}, {"flag19", "石", 0xA29C90}, {"flag20", "杉", 0x1C5440},
    {"flag21", "桃", 0xEE9070}, {"flag22", "海", 0x2448C8}, {"flag23", "枫", 0x7A1E34}, {"flag24", "露", 0x8CCFB0},
    {"flag25", "兰", 0xC05CCC}, {"flag26", "茶", 0x9A6A10}, // as many as cities that somebody can hold
    {"en", "敌", 0x2E6A9E}};                                // and of the other side of a battle on a small map

bool isKingdoms(const Silk& silk) { return std::string_view(silk.key).starts_with("flag"); }

// The file of the first one has the usual name.
std::string textureOf(const Silk& silk) { return &silk == silks ? "pic" : silk.key; }

// Flags stand on the right corner of the wall. The client lowers them by 155.
rt::Value flagRows()
{
    const rt::Value owners = rt::record(), places = rt::record();
    for (const Silk& silk : silks)
        owners.set(silk.key, rt::record({{"texture", textureOf(silk)}, {"color", silk.dye}}));
    for (int level = 1; const Plan& plan : plans) {
        const art::Spot corner = fromAHill.of({plan.wide / 2, 0, plan.deep * 0.3});
        places.set(rt::textOf("lv", level++),
                   rt::record({{"x", int(corner.x)}, {"y", 155 + 10}, {"z", int(corner.y / mapSlant)}}));
    }
    return rt::record({{"flagCfg", owners}, {"flagHeightCfg", places}});
}

Sculpture::Result flag(const Silk& silk)
{
    Sculpture flag("flag", 1, 256);
    flag.line = 1.5;
    const auto& rig = flagRig();
    const auto paint = [silk](art::Canvas& canvas, const art::Box& box) {
        canvas.use(rgb(silk.dye));
        cairo_paint(canvas);
        for (int i = 0; i < 5; ++i) {
            const double x = box.width * (i + 0.6) / 5;
            art::flick(canvas, {x, 0}, {x + 3, box.height}, 9, mix(rgb(silk.dye), palette::ink, 0.5).faded(0.5), 3);
            art::flick(canvas, {x + 9, 0}, {x + 11, box.height}, 6, mix(rgb(silk.dye), palette::cream, 0.5).faded(0.4),
                       2);
        }
        for (const double y : {3.0, box.height - 5.5}) {
            canvas.use(palette::gold);
            cairo_rectangle(canvas, 0, y, box.width, 2.5);
            cairo_fill(canvas);
        }
        art::write(canvas, silk.sign, {box.width * 0.44, box.height * 0.5},
                   {.size = box.height * 0.62, .color = palette::paper, .bold = true, .rough = 0.6});
    };
    const auto cloth = sheet(10, 6, [](double u, double v) { // its free edge is cut into tongues
        const int tongue = int(std::lround(v * 6)) % 2;
        return Point(0, pole - 3 - drop * v, 2 + length * u * (u < 1 ? 1 : tongue ? 1.1 : 0.94));
    });
    const Coat coat{.name = "silk", .draw = paint, .shade = Shade::none};
    flag.add(lined(cloth, coat, coat), rig.follow({"Bip001", "cloth1", "cloth2", "cloth3", "cloth4", "cloth5"}, 4));
    const Coat wood{.name = "pole", .draw = [](art::Canvas& canvas, const art::Box&) {
                        canvas.use(rgb(0x6A2E22));
                        cairo_paint(canvas);
                    }};
    flag.add({{turned({0, 0, 0}, {{pole + 4, 2}, {0, 2.6}}, {.sides = 6}), wood}}, follow(rig["Bip001"]));
    const Coat gold{.name = "tip", .draw = [](art::Canvas& canvas, const art::Box&) {
                        canvas.use(palette::gold);
                        cairo_paint(canvas);
                    }};
    flag.add({{turned({0, pole, 0}, {{20, 0}, {9, 4.5}, {2, 2.4}}, {.sides = 6}), gold}}, follow(rig["Bip001"]));
    return flag.finish(rig.joints());
}

Files files()
{
    const std::string folder = "fight/map/city/";
    std::map<std::string, std::function<Sculpture::Result()>> places{
        {"shanzei", &lair}, {"shenxian", &grove}, {"yanwutai1", &arena}, {"hide", &veil}};
    places["camp"] = [] { return camp(rgb(0xB5483A)); };
    places["enemyCamp"] = [] { return camp(rgb(0x3C6A94)); };
    for (const Side& side : sides) {
        for (int level = 1; const Plan& plan : plans)
            places[rt::textOf(side.city, level++)] = [&] { return city(plan, side.tiles); };
        for (int grade = 0; grade < passes; ++grade)
            places[rt::textOf(side.pass, grade + 1)] = [&side, grade] { return pass(grade, side.tiles); };
    }

    std::vector<std::function<void(Files&)>> jobs;
    const auto addModel = [&](const std::string& role, const std::string& file, const auto& make) {
        jobs.push_back([=](Files& made) {
            const auto body = make();
            made[role + "/" + file] = {modelFile(body), true};
            made[role + "/pic.atf"] = {encoded(*body.texture, false)};
        });
    };
    for (const auto& [name, make] : places)
        addModel(folder + name, "city.kv9", make);
    const std::string man = "fight/map/rider/";
    for (const auto& silk : silks)
        jobs.push_back([&](Files& made) {
            const auto body = flag(silk);
            if (!isKingdoms(silk)) {
                const auto horseman = rider(rgb(silk.dye));
                if (&silk == silks) made[man + "rider.kv9"] = {modelFile(horseman), true};
                made[man + textureOf(silk) + ".atf"] = {encoded(*horseman.texture, false)};
            }
            if (&silk == silks) made[folder + "flag/flag.kv9"] = {modelFile(body, &flagRig(), flagClips()), true};
            made[folder + "flag/" + textureOf(silk) + ".atf"] = {encoded(*body.texture, true)};
        });
    auto files = inParallel(jobs);

    const auto softGround = rt::record({{"pic", rt::record({{"url", "pic.atf"}, {"alphaBlending", true}})}});
    for (const auto& [name, make] : places)
        files[folder + name + "/data"] =
            descriptor({.mesh = "city.kv9", .textures = {{"pic", "pic.atf"}}, .more = {{"texture", softGround}}});

    Role riding{.mesh = "rider.kv9"},
        waving{.mesh = folder + "flag/flag.kv9", .more = {{"skeletonJoints", 3}, {"dfAniDataList", 1}}};
    for (const auto& silk : silks)
        if (!isKingdoms(silk)) {
            waving.textures.emplace_back(textureOf(silk), folder + "flag/" + textureOf(silk) + ".atf");
            riding.textures.emplace_back(textureOf(silk), textureOf(silk) + ".atf");
        }
    files[man + "data"] = descriptor(riding);
    files[folder + "flag/data"] = descriptor(waving);
    waving.textures.resize(1); // a kingdom's is put on it
    files[folder + "flag1/data"] = descriptor(waving);
    return files;
}

} // namespace

extern const Feature towns;
const Feature towns{.name = "towns", .tables = {{"fight", &flagRows}}, .files = &files};

} // namespace content
