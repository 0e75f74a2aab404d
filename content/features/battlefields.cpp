// Where fights are shown: a painted ground inside a ring of ink mountains, with things standing about between the two.
// The player's side stands toward -z and the camera is behind it and to its right, so all that is tall stands at the
// back and on the left.
#include "content/features/battlefields.h"

#include "content/art/Brush.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/effect/Effect.h"
#include "content/make/Atlas.h"
#include "content/make/Films.h"
#include "content/make/Roles.h"
#include "content/model/Props.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using model::Point, model::Prop;
using rt::Value;
using enum model::Prop;

constexpr double pi = std::numbers::pi;
constexpr double rim = 2900, skyHeight = 1000; // of the ring; the middle of the field is the origin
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
    Light light;
    std::vector<Thing> things;
    struct
    {
        int tufts = 0;
        bool river = false, night = false, snows = false;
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
        {"cj_0", rgb(0xD6BF8A), rgb(0x9FB27E), {}, // a plain with banners
         {{warDrum, -900, 150, 0.85, 60}, {warDrum, -880, 420, 0.85, -60}, {pine, -1500, 500, 1.2}, {pine, -1750, 150, 0.9, 80},
          {maple, -1250, 1350, 1.1, 40}, {pine, 620, 1750, 1.15, 200}, {pine, -420, 1900, 0.9, 120}, {rock, -1150, -80},
          {rock, 230, 1500, 0.9, 90}, {rock, -1800, -700, 1.5, 30}, {rock, 900, 1100, 0.6}},
         {.tufts = 26}, {.soldiers = true, .movesIn = true}, "fight_march"},

        {"cj_1", rgb(0xCDB88E), rgb(0xB2AC84), {.mist = rgb(0xF0DDBE), .high = rgb(0x5A6480)}, // before a city's gate
         {{gate, 0, 1250, 5.2}, {brazier, -330, 1040}, {brazier, 330, 1040}, {palisade, -980, 520, 0.8, 70},
          {warDrum, -900, 150, 0.85, 60}, {maple, -1500, 250, 1.1}, {pine, -1800, -350, 1.1, 60}, {rock, -1200, -150, 0.8}},
         {.tufts = 8}, {.soldiers = true, .films = true}, "fight_storm"},

        {"cj_2", rgb(0xD9C9A0), rgb(0x8FB48C), {.mist = rgb(0xE6EADA), .high = rgb(0x3E7C96), .middle = rgb(0x5E9A86)}, // a river bank
         {{boat, -1500, 350, 1.1, 65}, {boat, -350, 1950, 0.9, 20}, {reeds, -900, -200}, {reeds, -860, 480, 1.1, 70},
          {reeds, -620, 980, 1, 140}, {reeds, -60, 1300, 1.2}, {reeds, 480, 1450, 1, 30}, {reeds, -1010, -700, 1.2, 200},
          {rock, -800, 760, 0.6}, {rock, 220, 1330, 0.7, 60}, {pine, 820, 1350, 1.1, 160}},
         {.tufts = 18, .river = true}, {.skillScenes = false, .follows = true}, "fight_march"},

        {"cj_3", rgb(0xC4A678), rgb(0x9A9C68), {.mist = rgb(0xEAD9B8), .middle = rgb(0x5E7A58)}, // a pass with a bandits' camp
         {{cliff, -1650, 150, 1}, {cliff, -1350, 1350, 1.2, 100}, {cliff, 1250, 1750, 1.15, 200}, {cliff, -1900, -900, 0.9, 40},
          {palisade, -480, 1200, 1, -12}, {palisade, 480, 1200, 1, 12}, {lookout, -800, 950, 0.9, 20}, {tent, 60, 1750},
          {brazier, -190, 1130}, {brazier, 190, 1130}, {maple, -1000, 420, 0.9}, {rock, -880, -350, 0.9}},
         {.tufts = 12}, {.turnable = true}, "fight_storm"},

        {"cj_4", rgb(0xEEF1F4), rgb(0xCFDAE4), {.mist = rgb(0xE4E9EE), .high = rgb(0x7C93AC), .middle = rgb(0xB4C2D0), .low = rgb(0xE4E9EE)}, // snow
         {{snowyPine, -1150, 300, 1.1}, {snowyPine, -1500, -150, 0.9, 90}, {snowyPine, -950, 1250, 1.25, 200},
          {snowyPine, 560, 1550, 1.1, 40}, {snowyPine, -250, 1950, 0.9, 140}, {snowyPine, -1750, 850, 1, 10},
          {snowyRock, -900, -380}, {snowyRock, 60, 1350, 1.1, 70}, {snowyRock, -820, 700, 0.6, 20}},
         {.snows = true}, {.soldiers = true, .skillScenes = false, .movesIn = true}, "fight_march"},

        {"cj_5", rgb(0x77706E), rgb(0x56666A), {.mist = rgb(0x3A4660), .high = rgb(0x18223C), .middle = rgb(0x22344A), .low = rgb(0x323E54)}, // a camp at night
         {{tent, -1200, 100, 1, -70}, {tent, -1000, 850, 1.1, -45}, {tent, 0, 1500, 1.35}, {tent, 760, 1400, 1, 30},
          {tent, -1300, -650, 1, -90}, {palisade, -1650, 550, 1, -70}, {palisade, -750, 1650, 1, -30}, {lookout, -1450, 1300},
          {brazier, -660, -330}, {brazier, -660, 430}, {brazier, -330, 1050}, {brazier, 330, 1050}},
         {.night = true}, {.follows = true}, "fight_storm"},
    };
    return all;
}
// clang-format on

// --- The ground

constexpr int groundPixels = 1400;

// Above 0 in the water.
double depthAt(const Noise& noise, double x, double z)
{
    return std::hypot(std::min(x - 500, 0.0), std::max(z + 100, 0.0) * 0.92) - 1480 +
           70 * noise.layers(x / 300, z / 300, 3);
}

void paintGround(Canvas& canvas, const Field& field)
{
    const Noise noise(canvas.dice);
    const double unit = 2 * rim / groundPixels;
    canvas.shade(canvas.box(), [&](double across, double down) {
        const double x = across * unit - rim, z = rim - down * unit;
        const double trodden = smooth(950, 350, std::hypot(x * 1.2, z * 0.8));
        Color color = mix(field.earth, field.growth,
                          smooth(-0.25, 0.3, noise.layers(x / 520, z / 520, 4) + 0.15 - 0.5 * trodden));
        color = mix(color, palette::ink, 0.035 + 0.05 * noise.layers(x / 46, z / 30, 3));
        if (const double depth = field.land.river ? depthAt(noise, x, z) : -1e9; depth > -120) {
            const double ripple = smooth(0.42, 0.6, noise.at((x + z) / 230, (z - x) / 24));
            const Color water =
                mix(mix(rgb(0xB4D2CC), rgb(0x6FA3B2), smooth(0, 500, depth)), palette::paper, 0.5 * ripple);
            color = mix(mix(color, rgb(0xA89A78), 0.6 * smooth(-120, 0, depth)), water, smooth(-6, 10, depth));
        }
        for (const Thing& thing : field.things) {
            const double away = std::hypot(x - thing.x, z - thing.z) / thing.scale;
            if (thing.prop == brazier) {
                color = mix(color, rgb(0xF0B060), (field.land.night ? 0.6 : 0.2) * std::pow(smooth(520, 0, away), 2));
            } else if (thing.prop != gate && thing.prop != palisade) {
                const double size = thing.prop == cliff   ? 620
                                    : thing.prop == tent  ? 300
                                    : thing.prop <= maple ? 220
                                                          : 130;
                color = mix(color, rgb(0x2A2838), 0.24 * smooth(size, size * 0.4, away));
            }
        }
        return mix(color, field.light.mist, smooth(1500, rim * 0.97, std::hypot(x, z)));
    });
}

model::Sculpture::Result ground(const Field& field)
{
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(groundPixels, groundPixels, field.key)};
    paintGround(*made.texture, field);
    addQuad(made.geometry, {{{-rim, -1, rim}, {rim, -1, rim}, {-rim, -1, -rim}, {rim, -1, -rim}}}, {0, 0, 1, 1});
    return made;
}

// --- The mountains: one painting, four times round, every second time mirrored

void paintSky(Canvas& canvas, const Field& field)
{
    const Light& light = field.light;
    const double wide = canvas.width(), high = canvas.height();
    canvas.shade(canvas.box(),
                 [&](double, double y) { return mix(light.mist, light.high, 0.14 * smooth(high * 0.7, 0, y)); });
    if (field.land.night) {
        for (int i = 0; i < 160; ++i) {
            const Spot star{canvas.dice.between(0, wide), canvas.dice.between(8, high * 0.6)};
            flick(canvas, star, {star.x + 2, star.y + 2}, 2.2, palette::paper.faded(0.7));
        }
    }
    const auto rolling = [](double x) { return 0.62 + 0.38 * std::sin(x * 17 + 1) * std::cos(x * 5); };
    range(canvas,
          {.room = {-60, high * 0.16, wide + 120, high * 0.72}, .mountains = 15, .haze = 0.62, .crest = rolling},
          light);
    mist(canvas, {0, high * 0.66, wide, high * 0.34}, 0.8, light.mist);
    range(canvas,
          {.room = {-60, high * 0.52, wide + 120, high * 0.5},
           .mountains = 19,
           .haze = 0.34,
           .steep = 0.55,
           .mist = 0.35,
           .crest = rolling},
          light);
    if (!field.land.night) birds(canvas, {wide * 0.42, high * 0.56}, 6, 9, 24);
    canvas.shade(canvas.box(),
                 [&](double, double y) { return light.mist.faded(smooth(high * 0.88, high * 0.985, y)); });
}

model::Sculpture::Result sky(const Field& field)
{
    constexpr int pieces = 8; // of a quarter
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(2200, 560, std::string(field.key) + "sky")};
    paintSky(*made.texture, field);
    for (int i = 0; i < 4 * pieces; ++i) {
        const auto at = [](int step, double y) { // no seam stands straight ahead
            const double angle = (step + 5) * pi / 2 / pieces;
            return Point(rim * std::sin(angle), y, rim * std::cos(angle));
        };
        const auto share = [](int step) { return 0.001 + 0.998 * std::abs(step % (2 * pieces) - pieces) / pieces; };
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
    double fanning = 1; // the far side stands wider apart, or its bars would touch

    // The seats in their order along the line. The other side is the same, turned round.
    Point seat(int index, bool isOwn) const
    {
        const Point own((index - 1.5) * spacing, 0, index == 1 || index == 2 ? -front : -back);
        return isOwn ? own : Point(-own.x * fanning, 0, -own.z);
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
    if (!isWide) return {175, 500, 600, 2, 23, 2650, -10, 38, 1.15, 1.4};
    if (field.show.turnable) return {235, 380, 420, 30, 19, 2350, -30, 28, 1.35, 1.15};
    if (field.show.soldiers) return {240, 330, 345, 58, 16, 2400, -15, 27, 1.3, 1.12}; // more from the side, past them
    return {235, 400, 420, 50, 16, 2350, -10, 27, 1.35, 1.12};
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
            data.set(rt::textOf("talk", side, positions[i]), shotOf(head + Point(430, 130, isOwn ? 720 : -720), head));
            const Point toward = layout.look() + layout.seat(3 - i, !isOwn) * 0.22;
            if (field.show.follows)
                data.set(rt::textOf("atk", side, positions[i]), shotOf(layout.camera(toward, 0.9, -2), toward));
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

ShowScene sceneOf(const Field& field)
{
    ShowScene scene{
        .items = {},
        .fog = {{codeOf(field.light.mist), field.land.night ? 2300.0 : 2900.0, field.land.night ? 5200.0 : 7000.0}},
        .music = rt::textOf("res/public/fight/bgm/", field.music, ".mp3")};
    for (const char* part : {"Ground", "Sky"})
        scene.items.push_back(
            {.role = roleOf(rt::textOf(field.key, part)), .more = {{"noMethod", 1}, {"bothside", 1}}});
    for (const auto& [prop, x, z, scale, angle] : field.things) {
        scene.items.push_back({.role = roleOf(nameOf(prop)), .x = x, .z = z, .angle = angle, .scale = scale});
        if (prop == maple) scene.items.push_back({.effect = "fieldLeaves", .x = x, .z = z});
        if (prop == brazier) scene.items.push_back({.effect = "fieldFire", .x = x, .y = 135, .z = z});
    }
    Dice dice(field.key);
    for (int i = 0; i < field.land.tufts; ++i) {
        const double angle = dice.between(0, 2 * pi), away = dice.between(1, 1.45);
        scene.items.push_back({.role = roleOf("grass"),
                               .x = int(560 * away * std::sin(angle)),
                               .z = int(820 * away * std::cos(angle)),
                               .angle = i * 47.0});
    }
    for (const int x : {-620, 620}) {
        for (const int side : {-1, 1}) {
            if (x > 0 && side < 0) continue; // it would stand before the camera
            scene.items.push_back({.role = roleOf(side < 0 ? "ownBanner" : "otherBanner"),
                                   .x = x,
                                   .z = side < 0 ? -600 : 880,
                                   .angle = 60,
                                   .scale = 1.7,
                                   .more = {{"action", "ready3"}}});
        }
    }
    for (const int x : {-420, 420})
        for (const int z : {-700, 0, 700})
            if (field.land.snows) scene.items.push_back({.effect = "fieldSnow", .x = x, .z = z});
    return scene;
}

File fileOf(const Field& field, bool isWide)
{
    const Layout layout = layoutOf(field, isWide);
    const Value data = sceneData(sceneOf(field)), own = rt::array(), other = rt::array();
    for (int i = 0; i < 4; ++i) {
        own.push(pointOf(layout.seat(i, true)));
        other.push(pointOf(layout.seat(i, false)));
    }
    data.set("selfPos", own);
    data.set("otherPos", other);
    data.set("look", pointOf(layout.look()));
    data.set("postion", pointOf(layout.camera(layout.look())));
    data.set("fieldOfView", layout.fieldOfView);
    data.set("overLookZ", -layout.front);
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
        all.push_back(title("siege", isWide, "攻城", "战", palette::ink));
        all.push_back(title("taken", isWide, "城破", "捷", palette::darkVermilion));
    }
    return makeFilms(all);
}

// --- Files

Files files()
{
    std::vector<std::function<void(Files&)>> jobs;
    std::vector<std::string> names;
    const auto add = [&](const std::string& name, auto make) {
        names.push_back(name);
        jobs.push_back([=](Files& made) { addModel(made, name, make()); });
    };
    for (const Field& field : fields()) {
        add(rt::textOf(field.key, "Ground"), [&field] { return ground(field); });
        add(rt::textOf(field.key, "Sky"), [&field] { return sky(field); });
    }
    for (int i = 0; i < model::propCount; ++i)
        add(std::string(nameOf(Prop(i))), [i] { return modelOf(Prop(i)); });

    Files files = inParallel(jobs);
    for (const std::string& name : names)
        files[roleOf(name) + "/data"] = descriptor({.mesh = "thing.kv9", .textures = {{"pic", "pic.atf"}}});
    for (const auto& [name, silk] : {std::pair{"ownBanner", "pic"}, {"otherBanner", "flag1"}})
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

void addQuad(rt::scene::Geometry::Data& data, const std::array<Point, 4>& corners, const Box& part)
{
    const auto first = std::uint32_t(data.points());
    for (std::size_t i = 0; i < corners.size(); ++i)
        data.addPoint({corners[i].x, corners[i].y, corners[i].z}, {0, 1, 0}, i % 2 ? part.right() : part.x,
                      i / 2 ? part.bottom() : part.y);
    for (const std::uint32_t corner : {0, 1, 2, 1, 3, 2})
        data.indexes.push_back(first + corner);
}

std::string roleOf(std::string_view name) { return rt::textOf(folder, "things/", name); }

void addModel(Files& files, const std::string& name, const model::Sculpture::Result& body)
{
    files[roleOf(name) + "/thing.kv9"] = {modelFile(body), true};
    files[roleOf(name) + "/pic.atf"] = {encoded(*body.texture, true)};
}

extern const Feature battlefields;
const Feature battlefields{.name = "battlefields", .effects = &effects, .files = &files};

} // namespace content
