// The scene behind the arena's entry: a tilting ground between stands, with drums and banners, in a low sun. The camera
// comes up the lane along +z and later turns to the left, so the sun stands ahead on the left.
#include "content/art/Glow.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/effect/Effect.h"
#include "content/features/battlefields.h"
#include "content/make/Atlas.h"
#include "content/model/Buildings.h"
#include "content/model/Coats.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using model::Point;

constexpr double rim = 4300, middleZ = -700;
constexpr Color haze = rgb(0xF4D3A0);
constexpr int leftStands = -1150, rightStands = 1350, leftFence = -700, rightFence = 900;
constexpr int firstRow = -2300, lastRow = 700, rowPitch = 750;

// --- Ground and sky

// Raked sand in the lane, a ring where they fight, and the long shadows of all that stands on the left.
void paintGround(Canvas& canvas)
{
    const Noise noise(canvas.dice);
    const double unit = 2 * rim / canvas.width();
    canvas.shade(canvas.box(), [&](double across, double down) {
        const double x = across * unit - rim, z = middleZ + rim - down * unit,
                     rough = noise.layers(x / 420, z / 420, 4);
        const double lane = smooth(leftFence - 90, leftFence, x + 90 * rough) * smooth(rightFence + 90, rightFence, x);
        Color color = mix(mix(rgb(0x9A9A58), rgb(0xB8A668), 0.5 + rough), rgb(0xE0B97E), lane);
        color = mix(color, rgb(0x8A5A34),
                    0.09 + 0.11 * noise.layers(x / 16, z / 150, 2) * lane + 0.07 * noise.at(x / 9, z / 9));
        const double ring = std::hypot(x + 110, z + 480);
        color = mix(color, palette::vermilion,
                    0.55 * smooth(16, 8, std::abs(ring - 470)) * (0.8 + noise.at(x / 30, z / 30)));
        color = mix(color, palette::paper, 0.5 * smooth(9, 3, std::abs(ring - 430)));

        const double reach = x - leftStands, row = z + 0.55 * reach - firstRow; // along the light
        const double beside = std::abs(row - rowPitch * std::round(row / rowPitch));
        if (reach > -200 && row > -rowPitch / 2 && row < lastRow - firstRow + rowPitch / 2)
            color = mix(color, rgb(0x4A3458), 0.32 * smooth(310, 280, beside) * smooth(900, 720, reach));
        return mix(color, haze, smooth(2300, rim * 0.97, std::hypot(x, z - middleZ)));
    });
}

model::Sculpture::Result ground()
{
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(1600, 1600, "tiltyard")};
    paintGround(*made.texture);
    const double back = middleZ + rim, front = middleZ - rim;
    model::addQuad(made.geometry, {{{-rim, -1, back}, {rim, -1, back}, {-rim, -1, front}, {rim, -1, front}}},
                   {0, 0, 1, 1});
    return made;
}

void paintSky(Canvas& canvas)
{
    const double wide = canvas.width(), high = canvas.height();
    gradient(canvas, canvas.box(),
             {{0, rgb(0x4F6C9A)}, {0.3, rgb(0x8C94B2)}, {0.58, rgb(0xEBB28C)}, {0.8, rgb(0xF8D08E)}, {1, haze}}, false);
    cairo_paint(canvas);
    const Spot sun{wide * 0.6, high * 0.66};
    halo(canvas, {sun.x - 420, sun.y - 300, 840, 600}, rgb(0xFFE9B0, 0.85));
    canvas.use(rgb(0xE2542E));
    cairo_arc(canvas, sun.x, sun.y, 66, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    for (int i = 0; i < 13; ++i) {
        const double y = canvas.dice.between(0.2, 0.56) * high, width = canvas.dice.between(170, 330);
        cloudBank(canvas, {wide * (i + 0.5) / 13, y}, width, 0.75);
    }
    birds(canvas, {sun.x + 110, sun.y - 70}, 7, 9, 24);
    const Light evening{.mist = haze, .high = rgb(0x5A5680), .middle = rgb(0x7A7070)};
    range(canvas, {.room = {-60, high * 0.7, wide + 120, high * 0.29}, .mountains = 20, .haze = 0.5}, evening);
    range(canvas, {.room = {-60, high * 0.83, wide + 120, high * 0.18}, .mountains = 24, .haze = 0.25, .steep = 0.55},
          evening);
    canvas.shade(canvas.box(), [&](double, double y) { return haze.faded(smooth(high * 0.95, high * 0.995, y)); });
}

// The painting covers the 200 degrees that the camera sees, from its left; its edges go on behind and above.
model::Sculpture::Result sky()
{
    constexpr int pieces = 36, painted = 20;
    constexpr double height = 5600;
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(2400, 900, "tiltyard sky")};
    paintSky(*made.texture);
    const auto at = [](int step, double y, double radius = rim) {
        const double angle = glm::radians(-150.0 + 10 * step);
        return Point(radius * std::sin(angle), y, middleZ + radius * std::cos(angle));
    };
    for (int i = 0; i < pieces; ++i) {
        const double from = 0.001 + 0.998 * std::min(i, painted) / painted, width = i < painted ? 0.998 / painted : 0;
        model::addQuad(made.geometry, {at(i, height), at(i + 1, height), at(i, -4), at(i + 1, -4)},
                       {from, 0.004, width, 0.992});
        model::addQuad(made.geometry, {at(i, height, 0), at(i + 1, height, 0), at(i, height), at(i + 1, height)},
                       {from, 0.004, width, 0});
    }
    return made;
}

// --- A stand: three benches full of people under a roof

model::Coat flat(const std::string& name, const Color& color)
{
    model::Coat coat = model::plain(name, color);
    coat.shade = model::Shade::byFace;
    coat.size = {0, 0, 8, 8};
    return coat;
}

void addOnlooker(model::Sculpture& stand, const Point& foot, Dice& dice)
{
    constexpr Color robes[]{palette::vermilion, palette::azurite, palette::pine,
                            palette::agedPaper, palette::amber,   palette::plum};
    const int robe = dice.below(int(std::size(robes)));
    const double high = dice.between(62, 80);
    const model::Loft few{.sides = 5};
    stand.add({{model::turned(foot, {{high, 7}, {high - 12, 21}, {0, 26}}, few),
                flat(rt::textOf("robe", robe), robes[robe])}});
    stand.add({{model::turned(foot, {{high + 22, 13}, {high - 2, 10}}, few), flat("face", rgb(0xE8BE94))},
               {model::turned(foot, {{high + 36, 1}, {high + 21, robe % 2 ? 14.0 : 24.0}}, few),
                robe % 2 ? flat("hair", palette::ink) : flat("straw", rgb(0xC9A862))}});
}

model::Sculpture::Result stand()
{
    constexpr double wide = 600, deep = 100, rise = 70, eaves = 440;
    model::Sculpture made("stand", 0.8, 1024);
    made.line = 1.8;
    Dice dice("onlookers");
    for (int tier = 0; tier < 3; ++tier) {
        const double top = rise * (tier + 1), z = deep * (tier - 1);
        made.add(model::dressed(model::box({0, 0, z}, {wide, top, deep}), flat("benches", rgb(0x8B5E3C))));
        for (double x = -wide / 2 + 50 + 30 * (tier % 2); x < wide / 2 - 40; x += dice.between(56, 84))
            addOnlooker(made, {x, top, z}, dice);
    }
    model::Coat hanging =
        model::cloth("hanging", {.color = palette::vermilion, .folds = 14, .hem = palette::gold, .hemWidth = 8});
    hanging.shade = model::Shade::none;
    made.add(
        {{model::sheet(1, 1, [](double u, double v) { return Point(wide * (u - 0.5), 96 - 86 * v, -1.5 * deep - 6); }),
          hanging}});
    for (const double x : {-wide / 2, wide / 2})
        for (const double z : {-1.5 * deep, 1.5 * deep})
            made.add({{model::turned({x, 0, z}, {{eaves, 11}, {0, 13}}, {.sides = 5}),
                       flat("column", palette::darkVermilion)}});
    made.add(model::dressed(model::box({0, eaves - 22, 0}, {wide + 40, 22, 3 * deep + 40}),
                            flat("beam", palette::darkVermilion)));
    made.add(
        {{model::sheet(1, 1,
                       [](double u, double v) { return Point((wide + 40) * (u - 0.5), eaves - 22, 340 * (v - 0.5)); }),
          flat("ceiling", rgb(0x5A3A2A))}});
    made.add(model::Builder().roof(
        {0, eaves, 0}, {.wide = wide + 130, .deep = 3 * deep + 150, .high = 130, .ridge = 0.7, .lift = 26}));
    return made.finish();
}

// --- The scene

ShowScene scene()
{
    ShowScene all{.items = {}, .fog = {{0xF4D3A0, 2200, 9000}}};
    const auto put = [&](const char* name, int x, int z, double angle = 0, double scale = 1, const Fields& more = {}) {
        all.items.push_back({.role = roleOf(name), .x = x, .z = z, .angle = angle, .scale = scale, .more = more});
    };
    for (const char* part : {"ywtGround", "ywtSky"})
        put(part, 0, 0, 0, 1, {{"noMethod", 1}, {"bothside", 1}});
    put("gate", -330, 1750, 0, 6);
    for (int z = firstRow; z <= lastRow; z += rowPitch) {
        put("ywtStand", leftStands, z, -90);
        if (z > firstRow) put("ywtStand", rightStands, z, 90);
        put("ownBanner", leftFence - 110, z + rowPitch / 2, 60, 2.8, {{"action", "ready3"}});
        if (z > -1000) put("otherBanner", rightFence, z + rowPitch / 2, 60, 2.8, {{"action", "ready3"}});
    }
    for (const auto& [x, z, angle] :
         {std::tuple{-760, -780, 80}, {-760, -80, 80}, {-720, 1250, 10}, {120, 1250, -10}, {760, 300, -70}})
        put("warDrum", x, z, angle);
    for (const int x : {-560, -60}) {
        put("brazier", x, 1150);
        all.items.push_back({.effect = "fieldFire", .x = x, .y = 135, .z = 1150});
    }
    for (const auto& [x, z] : {std::pair{-1800, -1200}, {-1900, -350}, {-1750, 1100}, {1300, 1700}})
        put("maple", x, z, x < 0 ? -45 : 0, 1.6);
    return all;
}

Files files()
{
    constexpr std::pair<const char*, model::Sculpture::Result (*)()> things[]{
        {"ywtGround", &ground}, {"ywtSky", &sky}, {"ywtStand", &stand}};
    std::vector<std::function<void(Files&)>> jobs;
    for (const auto& thing : things)
        jobs.push_back([thing](Files& made) { addModel(made, thing.first, thing.second()); });
    Files files = inParallel(jobs);
    for (const auto& [name, make] : things)
        files[roleOf(name) + "/data"] = descriptor({.mesh = "thing.kv9", .textures = {{"pic", "pic.atf"}}});
    files["fight/scene/ywt/data"] = sceneFile(scene());
    return files;
}

std::vector<effect::Effect> effects()
{
    using namespace effect;
    // clang-format off
    return {{"qmlz202", // two blades meet
             {{sign, Sprite::blot, {ink}, {.size = 110, .grows = {0.4, 1}, .life = 0.45, .alpha = 0.7}},
              {sign, Sprite::rays, {gold, fire}, {.size = 150, .grows = {0.5, 1}, .life = 0.35}},
              {sign, Sprite::circle, {vermilion}, {.size = 150, .grows = {0.2, 1}, .life = 0.5, .turns = 0.8}},
              {burst, Sprite::spark, {gold, fire}, {.count = 18, .size = 36, .grows = {1, 0.3}, .radius = 20, .reach = 130, .life = 0.7}}}}};
    // clang-format on
}

} // namespace

extern const Feature tiltyard;
const Feature tiltyard{.name = "tiltyard", .effects = &effects, .files = &files};

} // namespace content
