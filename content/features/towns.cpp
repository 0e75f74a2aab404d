// What stands on the world map: cities, larger with their level, and the flags of their lords.
#include "content/art/Brush.h"
#include "content/art/Lettering.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/model/Buildings.h"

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
constexpr std::array<Plan, 3> plans{{
    {250, 180, 26, 1, 0, 74, 84, 1, 2, 4},
    {350, 250, 36, 2, 1, 92, 104, 2, 3, 5},
    {470, 340, 46, 2, 2, 120, 128, 3, 4, 6},
}};

// Whose they are shows on the roofs.
const std::pair<const char*, art::Color> sides[]{{"city", rgb(0x3F6470)}, {"enemyCity", rgb(0x6E4A3C)}};

Sculpture::Result city(const Plan& plan, const art::Color& tiles)
{
    Sculpture city("city", 1.6, 512);
    city.line = 1.8;
    city.sun = glm::normalize(Point(-0.55, 0.8, -0.1));
    const Builder builder(tiles);

    // Everything by the row in which it stands, the farthest first; in a row from the outer sides to the middle.
    std::vector<std::pair<Point, Bodies>> all;
    std::vector<std::pair<Point, Point>> standing;
    const auto put = [&](const Point& foot, const Point& size, Bodies bodies) {
        all.emplace_back(foot, std::move(bodies));
        standing.emplace_back(foot, size);
    };
    const double x = plan.wide / 2, z = plan.deep / 2, thick = plan.wall * 0.55, merlon = 9 + plan.wall * 0.16;
    const auto wall = [&](const Point& foot, double wide, double deep) {
        put(foot, {wide, plan.wall, deep}, builder.wall(foot, {wide, deep, plan.wall, merlon}));
    };
    wall({0, 0, z}, plan.wide, thick);
    constexpr int pieces = 3;
    for (const double side : {-1.0, 1.0}) {
        for (int i = 0; i < pieces; ++i)
            wall({side * x, 0, z - plan.deep * (i + 0.5) / pieces}, thick, plan.deep / pieces);
        const double half = (x - plan.gate * 0.55);
        wall({side * (x - half / 2), 0, -z}, half, thick);
        for (const double end : {-1.0, 1.0}) {
            const Point foot(side * x, 0, end * z);
            const double size = plan.wall * 1.15;
            auto corner = builder.wall(foot, {size, size, plan.wall * 1.2, 0});
            if (plan.cornerStoreys > 0 && (end < 0 || plan.cornerStoreys > 1))
                std::ranges::move(builder.tower(foot + Point(0, plan.wall * 1.2, 0), size * 0.82, size * 0.82, 1),
                                  std::back_inserter(corner));
            put(foot, {size, plan.wall * (1.2 + (corner.size() > 1)), size}, std::move(corner));
        }
    }
    const Point gate(0, 0, -z - thick * 0.3);
    auto gateHouse = builder.wall(gate, {plan.gate * 1.15, thick * 1.9, plan.wall * 1.22, 0, plan.gate * 0.4});
    std::ranges::move(
        builder.tower(gate + Point(0, plan.wall * 1.22, 0), plan.gate * 0.86, thick * 1.5, plan.gateStoreys),
        std::back_inserter(gateHouse));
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
                std::abs(foot.x) < plan.hall * 0.6 + stepX * 0.3 && std::abs(foot.z - hall.z) < plan.hall * 0.62;
            if (inHall || std::abs(foot.x) < stepX * 0.55) continue; // the road leads to the hall
            const double wide = std::min(stepX * 0.74, 54.0) * dice.between(0.85, 1.08);
            if (dice.unit() < 0.17)
                put(foot, {wide * 0.6, wide, wide * 0.6}, builder.pine(foot, wide * 1.5));
            else
                put(foot, {wide, wide * 0.8, wide * 0.6}, builder.house(foot, wide, wide * 0.6, dice.unit() < 0.15));
        }
    }
    std::ranges::stable_sort(all, [](const auto& a, const auto& b) {
        return std::pair(-std::round(a.first.z / 6), -std::abs(a.first.x)) <
               std::pair(-std::round(b.first.z / 6), -std::abs(b.first.x));
    });
    city.add(builder.ground(plan.wide * 1.4, plan.deep * 1.5, standing));
    for (const auto& [foot, bodies] : all)
        for (const auto& body : bodies)
            city.add(body);
    return city.finish();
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
    const char *key, *sign;
    art::Color color;
};
const Silk silks[]{{"pic", "朱", palette::vermilion},
                   {"azurite", "沧", palette::azurite},
                   {"plum", "岚", palette::plum},
                   {"pine", "松", palette::pine}};

Sculpture::Result flag(const Silk& silk)
{
    Sculpture flag("flag", 2.2, 256);
    flag.line = 1.5;
    const auto& rig = flagRig();
    const auto paint = [silk](art::Canvas& canvas, const art::Box& box) {
        canvas.use(silk.color);
        cairo_paint(canvas);
        for (int i = 0; i < 5; ++i) {
            const double x = box.width * (i + 0.6) / 5;
            art::flick(canvas, {x, 0}, {x + 3, box.height}, 9, mix(silk.color, palette::ink, 0.5).faded(0.5), 3);
            art::flick(canvas, {x + 9, 0}, {x + 11, box.height}, 6, mix(silk.color, palette::cream, 0.5).faded(0.4), 2);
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
    std::vector<std::function<void(Files&)>> jobs;
    for (const auto& [name, tiles] : sides)
        for (std::size_t i = 0; i < plans.size(); ++i)
            jobs.push_back([=](Files& made) {
                const auto body = city(plans[i], tiles);
                const auto role = folder + name + std::to_string(i + 1);
                made[role + "/city.kv9"] = {modelFile(body), true};
                made[role + "/pic.atf"] = {encoded(*body.texture, false)};
            });
    for (const auto& silk : silks)
        jobs.push_back([&](Files& made) {
            const auto body = flag(silk);
            if (&silk == silks) made[folder + "flag/flag.kv9"] = {modelFile(body, &flagRig(), flagClips()), true};
            made[folder + "flag/" + silk.key + ".atf"] = {encoded(*body.texture, true)};
        });
    auto files = inParallel(jobs);

    const auto softGround = rt::record({{"pic", rt::record({{"url", "pic.atf"}, {"alphaBlending", true}})}});
    for (const auto& [name, tiles] : sides)
        for (std::size_t i = 1; i <= plans.size(); ++i)
            files[folder + name + std::to_string(i) + "/data"] =
                descriptor({.mesh = "city.kv9", .textures = {{"pic", "pic.atf"}}, .more = {{"texture", softGround}}});
    Role waving{.mesh = folder + "flag/flag.kv9", .more = {{"skeletonJoints", 3}, {"dfAniDataList", 1}}};
    for (const auto& silk : silks)
        waving.textures.emplace_back(silk.key, folder + "flag/" + silk.key + ".atf");
    for (const char* name : {"flag/data", "flag1/data"}) // those of lords and those of kingdoms
        files[folder + name] = descriptor(waving);
    return files;
}

} // namespace

extern const Feature towns;
const Feature towns{.name = "towns", .files = &files};

} // namespace content
