// The village and the mountain road. One list of lanes gives the ground on which one can walk, its paint, and the walls
// and fences around it, so the hero stops where he sees them.
#include "content/features/levelLands.h"

#include "content/art/Ink.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/make/Terrain.h"
#include "content/model/Buildings.h"
#include "content/model/Coats.h"
#include "content/model/Props.h"
#include "content/sound/Score.h"

#include <numbers>

namespace content {

using namespace art;
using namespace levelLands;
using model::Point;
using rt::Value;

namespace {

// --- What they are made of

struct Lane
{
    double x, z, width, depth;
    double left = 0, right = 0; // its height at both ends

    bool has(double px, double pz) const { return px >= x && px < x + width && pz >= z && pz < z + depth; }
    double heightAt(double px) const { return std::lerp(left, right, (px - x) / width); }
    double away(double px, double pz) const
    {
        return std::hypot(std::max({x - px, px - x - width, 0.0}), std::max({z - pz, pz - z - depth, 0.0}));
    }
};

struct Thing
{
    std::string_view role; // one of the battlefields' things, or of the models here
    int x, z;
    double scale = 1, angle = 0;
};

struct Land
{
    std::string_view key;
    rt::Rect range; // that can be walked on
    std::vector<Lane> lanes;
    std::vector<Thing> things;
    int firstTile, tiles, tileWidth; // of the painted ground; one alone repeats
    Color earth, growth;
    const char *music, *fightMusic;

    bool repeats() const { return tiles == 1; }

    const Lane* laneAt(double x, double z) const
    {
        const auto lane = std::ranges::find_if(lanes, [&](const Lane& one) { return one.has(x, z); });
        return lane == lanes.end() ? nullptr : &*lane;
    }
};

constexpr double nearEdge = -1900, farEdge = 2100, skyHeight = 900, skyTop = 2400, high = terraceHeight;
constexpr int square = 100, wallPiece = 200;
constexpr double houseScale = 7;
const Light light;

// clang-format off
const Land& villageLand()
{
    static const Land land{village, {-600, -700, 10800, 1900},
        {{-400, -500, 3100, 900}, {900, 400, 300, 700}, {2000, 400, 300, 700}, // the street and its alleys
         {2700, -300, 200, 600},                                               // the gateway
         {2900, -500, 3000, 1000}, {3700, 500, 1400, 500, high, high}, {3300, 500, 400, 500, 0, high}, {5100, 500, 400, 500, high, 0},
         {5900, -500, 2200, 800}, {6700, 300, 300, 800},
         {8100, -600, 1900, 1300}},
        {{"cottage", -150, 680}, {"cottage", 500, 700, 1.05}, {"ruin", 1600, 690}, {"cottage", 2620, 720, 0.9},
         {"cottage", 1050, 1420, 0.95}, {"ruin", 2150, 1380, 0.9}, {"hall", 4400, 1400, 1.25}, {"cottage", 3480, 1330, 0.9},
         {"ruin", 5350, 1330}, {"cottage", 3050, 900, 0.7}, {"ruin", 6280, 600}, {"cottage", 7400, 600, 1.05},
         {"cottage", 6850, 1420}, {"cottage", 7900, 1150, 0.9}, {"cottage", -950, 250, 1, 70}, {"hall", 10500, 250, 1, -80},
         {"gate", 9050, 950, 5.2},
         {"maple", 170, 1150, 1.1}, {"pine", -700, 1150, 1.2}, {"pine", 1600, 1300, 1.1, 90}, {"maple", 2850, 1350, 1, 60},
         {"maple", 5750, 850, 1.1, 140}, {"pine", 6250, 1300, 1.2, 30}, {"maple", 7450, 1250, 1, 200}, {"pine", 7900, 520, 0.9},
         {"pine", -1400, 700, 1.3, 40}, {"pine", 10900, 1000, 1.2}, {"lookout", 3000, 1500, 1, 20},
         {"brazier", 3760, 1060}, {"brazier", 5040, 1060}, {"brazier", 8700, 770}, {"brazier", 9400, 770},
         {"warDrum", 8300, 800, 0.85, 30}, {"warDrum", 9800, 800, 0.85, -30},
         {"stores", 250, -610}, {"stores", 1900, -620, 0.9, 120}, {"stores", 3150, 580, 1, 40}, {"stores", 4700, -620, 1, 200},
         {"stores", 5650, 590, 1.1, 70}, {"stores", 7200, -620, 0.9, 20}, {"stores", -490, 0, 1.1, 90},
         {"rock", 1100, -820, 0.6}, {"rock", 3700, -860, 0.7, 80}, {"rock", 6300, -800, 0.55, 30}, {"rock", 8800, -920, 0.7, 140},
         {"reeds", 600, -1150, 0.8}, {"reeds", 2500, -1100, 0.9, 50}, {"reeds", 4300, -1200, 0.8, 90}, {"reeds", 5600, -1100, 0.9},
         {"reeds", 7600, -1150, 0.8, 30}, {"reeds", 9500, -1200, 0.9, 70}},
        -3200, 4, 4000, rgb(0xD6C096), rgb(0xA3B184), "level_village", "level_villageFight"};
    return land;
}

const Land& roadLand()
{
    static const Land land{road, {-3000, -500, roadLength, 1000}, {{-1e6, -500, 2e6, 1000}},
        {{"cliff", -2300, 1350, 0.8, 20}, {"cliff", 500, 1500, 0.95, 130}, {"cliff", 1500, 1750, 0.7, 250},
         {"pine", -2800, 760, 1.1}, {"pine", -1500, 820, 1.25, 70}, {"maple", -900, 1150, 1.05, 30}, {"pine", -350, 740, 0.9, 160},
         {"pine", 1350, 800, 1.2, 220}, {"maple", 2100, 900, 1.15, 100}, {"pine", 2550, 1400, 1, 10}, {"pine", -1300, 1650, 0.9, 50},
         {"rock", -1950, 700, 0.9}, {"rock", 350, 720, 1.1, 60}, {"rock", 2600, 690, 0.7, 150}, {"rock", -2200, -780, 0.6, 40},
         {"rock", 900, -820, 0.7, 100}, {"reeds", -1200, -1080, 0.9}, {"reeds", 200, -1150, 0.8, 60}, {"reeds", 2200, -1100, 0.9, 120}},
        -roadStretch / 2, 1, roadStretch, rgb(0xCDB68C), rgb(0x93A57C), "level_road", "level_roadFight"};
    return land;
}
// clang-format on

constexpr std::string_view ownModels[] = {"cottage", "ruin", "hall", "stores", "barricade"};

std::string roleOf(std::string_view name)
{
    const bool isOwn = std::ranges::count(ownModels, name) || name.find('_') != name.npos;
    return rt::textOf(isOwn ? "fight/arpgScene/things/" : "fight/scene/things/", name);
}

bool isHouse(const Thing& thing) { return thing.role == "cottage" || thing.role == "ruin" || thing.role == "hall"; }

// --- The ground

// Chance over the ground that comes round again with each stretch of the road.
struct Grain
{
    Grain(Dice& dice, int cells) : noise(dice, cells), cell(double(roadStretch) / cells) {}
    double at(double x, double z, int layers = 3) const
    {
        return noise.layers(x / cell + 1000, z / cell + 1000, layers);
    }

    Noise noise;
    double cell;
};

Color withShadows(Color color, const std::vector<Thing>& things, double x, double z)
{
    for (const auto& thing : things) {
        const double size = (isHouse(thing)          ? 380
                             : thing.role == "cliff" ? 620
                             : thing.role == "reeds" ? 1
                                                     : 170) *
                            thing.scale;
        const double away = std::hypot(x - thing.x - 50, (z - thing.z) * 1.2);
        if (away > size * 1.6 || thing.role == "gate") continue;
        color = thing.role == "ruin" ? mix(color, palette::ink, 0.42 * smooth(size * 1.6, size * 0.5, away))
                                     : mix(color, rgb(0x2A2838), 0.22 * smooth(size, size * 0.4, away));
    }
    return color;
}

void paintGround(Canvas& canvas, const Land& land, double left)
{
    Dice dice(land.key); // the same for all tiles
    const Grain patches(dice, 12), mottle(dice, 120), streaks(dice, 8);
    const double unit = double(land.tileWidth) / canvas.width();
    std::vector<Thing> near;
    std::ranges::copy_if(land.things, std::back_inserter(near), [&](const Thing& thing) {
        return thing.x > left - 900 && thing.x < left + land.tileWidth + 900;
    });

    canvas.shade(canvas.box(), [&](double across, double down) {
        const double x = left + across * unit, z = farEdge - down * unit, patch = patches.at(x, z, 4);
        double away = 1e9;
        for (const auto& lane : land.lanes)
            away = std::min(away, lane.away(x, z));

        const double verge = smooth(260, 560, std::abs(z + 40) + 260 * patch) * 0.45;
        Color color = mix(land.earth, land.growth, std::max(verge, smooth(-30, 150, away + 150 * patch)));
        const double rut = std::abs(std::abs(z + 60 + 70 * streaks.at(x, 0, 1)) - 95);
        color = mix(color, rgb(0x8F7650),
                    (away == 0 ? 0.3 : 0) * smooth(24, 4, rut) * smooth(-0.5, 0.3, patches.at(x, z * 6, 2)));
        color = mix(color, palette::ink, 0.03 + 0.045 * mottle.at(x, z * 1.4) + 0.035 * streaks.at(x, z * 14, 2));

        const double depth = -1330 - z + 150 * streaks.at(x, 500, 2); // a brook runs along the near side
        const Color water = mix(mix(rgb(0xB4D2CC), rgb(0x7FAAB4), smooth(0, 300, depth)), palette::paper,
                                0.5 * smooth(0.3, 0.5, patches.at(x, z * 16, 1)));
        color = mix(mix(color, rgb(0xA89A78), 0.6 * smooth(-120, 0, depth)), water, smooth(-6, 10, depth));
        return mix(withShadows(color, near, x, z), light.mist, smooth(1350, farEdge - 40, z));
    });

    for (int i = 0; i < land.tileWidth / 5; ++i) { // tufts, and pebbles on the way
        const double x = canvas.dice.between(20, canvas.width() - 20),
                     y = canvas.dice.between(300, canvas.height() - 250);
        if (land.laneAt(left + x * unit, farEdge - y * unit)) {
            flick(canvas, {x, y}, {x + canvas.dice.between(3, 9), y + 1}, 3, palette::ink.faded(0.2), 1);
            continue;
        }
        for (const double lean : {-5.0, 0.0, 6.0})
            flick(canvas, {x + lean / 3, y}, {x + lean, y - canvas.dice.between(12, 24)}, 1.8, rgb(0x3F5A3C, 0.5),
                  lean / 4);
    }
}

void addQuad(rt::scene::Geometry::Data& data, const std::array<Point, 4>& corners, const Box& part)
{
    const auto first = std::uint32_t(data.points());
    for (std::size_t i = 0; i < corners.size(); ++i)
        data.addPoint({corners[i].x, corners[i].y, corners[i].z}, {0, 1, 0}, i % 2 ? part.right() : part.x,
                      i / 2 ? part.bottom() : part.y);
    for (const std::uint32_t corner : {0, 1, 2, 1, 3, 2})
        data.indexes.push_back(first + corner);
}

model::Sculpture::Result groundTile(const Land& land, int tile)
{
    constexpr double density = 0.36;
    const double left = land.firstTile + tile * land.tileWidth, right = left + land.tileWidth;
    model::Sculpture::Result made{{},
                                  std::make_unique<Canvas>(int(land.tileWidth * density),
                                                           int((farEdge - nearEdge) * density),
                                                           rt::textOf(land.key, tile))};
    paintGround(*made.texture, land, left);
    addQuad(made.geometry, {{{left, -1, farEdge}, {right, -1, farEdge}, {left, -1, nearEdge}, {right, -1, nearEdge}}},
            {0.0004, 0.001, 0.9992, 0.998});
    return made;
}

// One painting, side by side with its mirror image.
model::Sculpture::Result backdrop(const Land& land)
{
    constexpr double width = roadStretch / 2;
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(1800, 540, rt::textOf(land.key, "sky"))};
    auto& canvas = *made.texture;
    const double wide = canvas.width(), tall = canvas.height();
    const auto rolling = [](double x) { return 0.62 + 0.38 * std::sin(x * 13 + 1) * std::cos(x * 4); };
    canvas.shade(canvas.box(), [](double, double) { return light.mist; });
    range(canvas,
          {.room = {-60, tall * 0.12, wide + 120, tall * 0.76}, .mountains = 12, .haze = 0.55, .crest = rolling},
          light);
    mist(canvas, {0, tall * 0.66, wide, tall * 0.34}, 0.8, light.mist);
    range(canvas,
          {.room = {-60, tall * 0.5, wide + 120, tall * 0.52},
           .mountains = 15,
           .haze = 0.28,
           .steep = 0.55,
           .mist = 0.35,
           .crest = rolling},
          light);
    canvas.shade(canvas.box(),
                 [&](double, double y) { return light.mist.faded(smooth(tall * 0.88, tall * 0.985, y)); });

    const int pieces = land.repeats() ? 2 : 6;
    for (int piece = 0; piece < pieces; ++piece) {
        const double left = land.repeats() ? (piece - 1) * width : piece * width - 4200, right = left + width;
        addQuad(made.geometry,
                {{{left, skyHeight, farEdge}, {right, skyHeight, farEdge}, {left, -4, farEdge}, {right, -4, farEdge}}},
                {piece % 2 ? 0.999 : 0.001, 0.004, piece % 2 ? -0.998 : 0.998, 0.992});
        addQuad(made.geometry, // a tall stage sees more sky, and in a fog of another colour the edge would show
                {{{left, skyTop, farEdge},
                  {right, skyTop, farEdge},
                  {left, skyHeight, farEdge},
                  {right, skyHeight, farEdge}}},
                {0.001, 0.003, 0.998, 0.001});
    }
    return made;
}

// --- What is built

// A wash with dry strokes across it. Joints: the lines between its stones or boards.
model::Coat washed(std::string name, const Color& color, int rows, int joints, const Box& size)
{
    const auto draw = [=](Canvas& canvas, const Box& box) {
        canvas.use(color);
        cairo_paint(canvas);
        for (int i = 0; i < 30; ++i) {
            const Spot from{box.x + canvas.dice.between(0, box.width), box.y + canvas.dice.between(0, box.height)};
            flick(canvas, from, {from.x + canvas.dice.between(20, 70), from.y}, 9, palette::ink.faded(0.05));
        }
        for (int row = 0; row < rows; ++row) {
            const double top = box.y + box.height * row / rows, bottom = top + box.height / rows;
            flick(canvas, {box.x - 20, bottom}, {box.right() + 20, bottom}, 2.2, palette::ink.faded(0.4));
            for (int joint = 0; joint < joints; ++joint) {
                const double x = box.x + box.width * (joint + 0.25 + 0.5 * (row % 2)) / joints;
                flick(canvas, {x, top - 3}, {x, bottom + 3}, 2.2, palette::ink.faded(0.4));
            }
        }
    };
    return {.name = std::move(name), .draw = draw, .shade = model::Shade::byFace, .size = size};
}

struct Site
{
    model::Sculpture sculpture;
    const model::Coat mud = washed("mud", rgb(0xDCCBA6), 3, 0, {0, 0, 200, 130}),
                      tiles = washed("tiles", rgb(0x55666C), 1, 9, {0, 0, 200, 30}),
                      stone = washed("stone", rgb(0xB3AD9C), 3, 3, {0, 0, 200, 110}),
                      paving = washed("paving", rgb(0xCFC7B0), 4, 2, {0, 0, 200, 250}),
                      timber = washed("timber", rgb(0x8A6844), 0, 0, {0, 0, 60, 60}),
                      charred = washed("charred", rgb(0x3A322E), 0, 0, {0, 0, 60, 60}),
                      red = washed("red", rgb(0x9C4434), 0, 0, {0, 0, 60, 60});

    Site(const std::string& name, double density, double line) : sculpture(name, density, 1024)
    {
        sculpture.line = line;
    }

    void block(const Point& foot, const Point& size, const model::Coat& coat, double taper = 1)
    {
        sculpture.add(model::dressed(model::box(foot, size, taper), coat));
    }

    void beam(const Point& from, const Point& to, double radius, const model::Coat& coat, double tip = 1)
    {
        const bool isUpright = std::abs(to.y - from.y) > std::abs(to.x - from.x);
        sculpture.add(
            {{model::loft({{to, radius * tip, radius * tip}, {from, radius, radius}},
                          {.sides = 5, .front = isUpright ? Point(1, 0, 0) : Point(0, 1, 0), .closedTop = true}),
              coat}});
    }

    void add(const model::Bodies& bodies)
    {
        for (const auto& body : bodies)
            sculpture.add(body);
    }

    void wall(const Point& middle, double length, bool alongX)
    {
        const auto size = [&](double tall, double thick) {
            return alongX ? Point(length, tall, thick) : Point(thick, tall, length);
        };
        block({middle.x, 0, middle.z}, size(middle.y + 112, 34), mud);
        block(middle + Point(0, 112, 0), size(16, 54), tiles);
    }

    // It hides nobody's feet.
    void fence(const Point& middle, double length, Dice& dice)
    {
        const Point half(length / 2, 0, 0);
        beam(middle - half, middle - half + Point(dice.between(-5, 5), dice.between(68, 84), 0), 7, timber);
        for (const double y : {26.0, 54.0})
            block(middle + Point(0, y + dice.between(-3, 3), 0), {length, 8, 6}, timber);
    }
};

// Wherever a lane ends: a fence toward the camera, else a wall.
void enclose(Site& site, const Land& land, const rt::Rect& within)
{
    Dice dice(land.key);
    const auto isOpen = [&](double x, double z) { return land.laneAt(x, z) != nullptr; };
    for (double z = within.y + square / 2; z < within.bottom(); z += square)
        for (double x = within.x + square / 2; x < within.right(); x += square) {
            const auto* lane = land.laneAt(x, z);
            if (!lane) continue;
            const double y = lane->heightAt(x), beyond = square / 2 + 20;
            if (!isOpen(x, z - square)) site.fence({x, 0, z - beyond}, square, dice);
            if (!isOpen(x, z + square))
                land.repeats()
                    ? site.block({x, 0, z + beyond + 10}, {square, dice.between(36, 60), 60}, site.stone, 0.85)
                    : site.wall({x, y, z + beyond}, square, true);
            for (const double side : {-1, 1})
                if (!isOpen(x + side * square, z)) site.wall({x + side * beyond, y, z}, square, false);
        }
}

void raise(Site& site, const Lane& lane)
{
    const double piece = lane.left == lane.right ? wallPiece : 50; // a ramp shows as steps
    for (double x = lane.x + piece / 2; x < lane.x + lane.width; x += piece)
        for (const double share : {0.25, 0.75}) {
            auto body = model::dressed(
                model::box({x, 0, lane.z + lane.depth * share}, {piece, lane.heightAt(x), lane.depth / 2}), site.stone);
            body.back().coat = site.paving;
            for (auto& part : body) {
                part.coat.part.width = piece / wallPiece;
                part.coat.ink = 0.4;
            }
            site.sculpture.add(body);
        }
}

model::Sculpture::Result walls(const Land& land)
{
    Site site(std::string(land.key), 0.9, 1.6);
    enclose(site, land,
            land.repeats() ? rt::Rect{double(land.firstTile), -500, double(land.tileWidth), 1000} : land.range);
    for (const auto& lane : land.lanes)
        if (lane.left + lane.right > 0) raise(site, lane);
    if (!land.repeats()) { // the gateway
        for (const double z : {-340.0, 340.0})
            site.beam({2800, 0, z}, {2800, 430, z}, 20, site.red);
        site.block({2800, 350, 0}, {26, 34, 800}, site.red);
        site.block({2800, 420, 0}, {150, 44, 900}, site.tiles, 0.55);
    }
    return site.sculpture.finish();
}

model::Sculpture::Result ownModel(std::string_view name)
{
    const bool isSmall = name == "cottage" || name == "hall"; // built as those of the map are, and shown larger
    Site site(std::string(name), isSmall ? 5 : 0.9, isSmall ? 0.35 : 2);
    Dice dice(name);
    if (name == "cottage") site.add(model::Builder(rgb(0x66757A)).house({}, 66, 44));
    if (name == "hall") site.add(model::Builder().house({}, 84, 50, true));
    if (name == "ruin") {
        for (int i = -2; i <= 2; ++i) {
            site.block({i * 92.0, 0, 140}, {92, dice.between(150, 260), 30}, site.mud);
            if (i != 0) site.block({i * 92.0, 0, -140}, {92, dice.between(70, 190), 30}, site.mud);
            site.beam({i * 100.0, 0, -120}, {i * 100 + dice.between(-20, 20), dice.between(230, 340), -120}, 11,
                      site.charred, 0.6);
            site.beam({i * 90.0 + 30, 120, -150}, {i * 80 + dice.between(-70, 70), dice.between(300, 400), 60}, 9,
                      site.charred, 0.5);
        }
        for (const double side : {-215, 215})
            site.block({side, 0, 0}, {30, dice.between(190, 270), 280}, site.mud, 0.9);
        site.block({-90, 268, -120}, {300, 18, 18}, site.charred);
    }
    if (name == "stores") { // what the plunderers have left
        site.block({-60, 0, 0}, {84, 70, 76}, site.timber);
        site.block({-48, 70, 4}, {56, 44, 54}, site.timber);
        for (const Point& foot : {Point(30, 0, 10), Point(84, 0, -18)})
            site.sculpture.add(
                {{model::turned(foot, {{76, 0}, {76, 18}, {66, 15}, {50, 32}, {20, 30}, {0, 18}}), site.charred}});
    }
    if (name == "barricade") { // across the widest lane
        site.block({0, 52, 0}, {20, 20, 1060}, site.timber);
        for (double z = -490; z <= 490; z += 82)
            for (const double side : {-1, 1})
                site.beam({-side * 50, 0, z + side * 9}, {side * 66, dice.between(135, 160), z + side * 9}, 10,
                          site.timber, 0.15);
    }
    return site.sculpture.finish();
}

// --- Files

Ground groundOf(const Land& land)
{
    const auto height = [&land](double x, double z) {
        const auto* lane = land.laneAt(x, z);
        return lane ? lane->heightAt(x) : 0;
    };
    return {.range = land.range,
            .floors = {{[&land](double x, double z) { return land.laneAt(x, z) != nullptr; }, height}},
            .square = land.repeats() ? 250 : square,
            .pixel = land.repeats() ? 50 : 10};
}

Value fire(double x, double y, double z, double scale)
{
    return rt::record({{"url", "fieldFire"}, {"x", x}, {"y", y}, {"z", z}, {"scale", scale}});
}

Value fires(const Land& land, bool burns)
{
    const auto all = rt::array();
    for (const auto& thing : land.things) {
        if (thing.role == "brazier") all.push(fire(thing.x, 135, thing.z, 1));
        if (thing.role == "ruin") all.push(fire(thing.x + 40, 90, thing.z, burns ? 3.4 : 1.6));
        if (!burns || !isHouse(thing) || thing.role == "ruin") continue;
        all.push(fire(thing.x - 120, 250, thing.z - 130, 2.6));
        all.push(fire(thing.x + 130, 280, thing.z - 90, 2));
    }
    return all;
}

std::vector<std::string> partsOf(const Land& land)
{
    std::vector<std::string> names;
    for (int tile = 0; tile < land.tiles; ++tile)
        names.push_back(rt::textOf(land.key, "_ground", tile));
    names.insert(names.end(), {rt::textOf(land.key, "_backdrop"), rt::textOf(land.key, "_walls")});
    return names;
}

Value dataOf(const Land& land)
{
    const auto objects = rt::array();
    const auto place = [&](const Thing& thing) {
        const bool isSmall = thing.role == "cottage" || thing.role == "hall";
        objects.push(rt::record({{"id", rt::textOf("land", objects.size())},
                                 {"url", roleOf(thing.role)},
                                 {"x", thing.x},
                                 {"z", thing.z},
                                 {"scale", thing.scale * (isSmall ? houseScale : 1)},
                                 {"rotationY", thing.angle}}));
    };
    for (const auto& name : partsOf(land))
        place({name, 0, 0});
    for (const auto& thing : land.things)
        place(thing);

    const auto terrian = terrianRecord(groundOf(land));
    terrian.set("mainId", "land0");
    if (land.repeats()) terrian.set("repeat", rt::record({{"objNum", 3}, {"offsetX", roadStretch}}));
    return rt::record(
        {{"terrian", terrian},
         {"object", objects},
         {"particle", fires(land, false)},
         {"music", land.music},
         {"fightMusic", land.fightMusic},
         {"master", rt::record({{"x", 100}, {"y", 0}, {"z", -60}})},
         {"camera", rt::record({{"class", "CameraFight"}, {"offsetX", 0}, {"offsetY", -700}, {"offsetZ", 1280}})}});
}

Files files()
{
    std::vector<std::function<void(Files&)>> jobs;
    std::vector<std::string> names;
    const auto add = [&](const std::string& name, std::function<model::Sculpture::Result()> make) {
        names.push_back(name);
        jobs.push_back([=](Files& made) {
            const auto body = make();
            made[roleOf(name) + "/thing.kv9"] = {modelFile(body), true};
            made[roleOf(name) + "/pic.atf"] = {encoded(*body.texture, true)};
        });
    };
    const std::array lands{&villageLand(), &roadLand()};
    for (const auto* land : lands) {
        const auto parts = partsOf(*land);
        for (int tile = 0; tile < land->tiles; ++tile)
            add(parts[std::size_t(tile)], [=] { return groundTile(*land, tile); });
        add(parts.end()[-2], [=] { return backdrop(*land); });
        add(parts.back(), [=] { return walls(*land); });
    }
    for (const auto name : ownModels)
        add(std::string(name), [=] { return ownModel(name); });

    Files all = inParallel(jobs);
    for (const auto& name : names)
        all[roleOf(name) + "/data"] = descriptor({.mesh = "thing.kv9", .textures = {{"pic", "pic.atf"}}});
    for (const auto* land : lands) {
        const auto folder = rt::textOf("fight/arpgScene/", land->key, "/");
        all[folder + "data"] = dataFile(dataOf(*land));
        for (auto& [name, bytes] : terrainFiles(groundOf(*land)))
            all[folder + name] = {std::move(bytes), true};
    }
    return all;
}

// --- Music: for each map a quiet tune, and the same over drums

using namespace sound;

// clang-format off
constexpr auto villageTune = "3 - (56) 5 | 3 (21) 2 - | 1 (6,1) 2 (35) | 3 - - 0 | 5 - (61') 6 | 5 (32) 3 - | 2 (12) 3 (21) | 6, - - 0",
               villageBass = "6, 3 6, 3 | 1 5, 2 6, | 1 5, 2 5, | 6, 3 6, 0 | 5, 2 1 5, | 1 5, 6, 3 | 2 6, 1 5, | 6,, 3, 6, 0",
               roadTune = "2 - (35) 6 | 5 (65) 3 - | 6 (1'2') 1' (65) | 6 - - (56) | 1' - (2'3') 2' | 6 (1'6) 5 - | 3 (56) 5 (31) | 2 - - 0",
               roadBass = "2, 6, 2 6, | 5, 2 6, 3 | 6, 3 1 5, | 2, 6, 2 0 | 1 5, 2 6, | 6, 3 5, 2 | 6, 3 5, 1 | 2, 6, 2, 0",
               stamping = "6 (66) 6 (06) | 6 (66)(06) 6 | 6 (66) 6 (06) | (66)(66)(6666) 6 | 6 (66) 6 (06) | 6 (66)(06) 6 | (66)(06)(06)(66) | (6666)(6666) 6 0",
               galloping = "(6066)(6066)(6066) 6 | (6066)(6066)(66) 6 | (6066)(6066)(6066) 6 | (6666)(66) 6 0 | (6066)(6066)(6066) 6 | (6066)(6066)(66) 6 | (6066)(6066)(6066)(6066) | (6666)(6666) 6 0",
               clappers = "0 3 0 3 | 0 3 0 (33) | 0 3 0 3 | 0 (33) 0 0 | (03)(03)(03)(03) | 0 3 0 (33) | (03)(03)(03)(33) | 0 0 0 0",
               chimes = "6 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 3 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0";

constexpr Part villageQuiet[]{{&flute, villageTune, 0.36, 0.25, 0, 1}, {&zither, villageBass, 0.4, -0.25, 1.2}};
constexpr Part villageFight[]{{&drum, stamping, 0.8, 0, 0.4, -2}, {&wood, clappers, 0.1, -0.5, 0, 1}, {&flute, villageTune, 0.36, 0.3, 0, 1},
                              {&zither, villageBass, 0.45, -0.2, 0.3}, {&bell, chimes, 0.13, 0.5, 2.5, -1}};
constexpr Part roadQuiet[]{{&zither, roadTune, 0.5, 0.2, 1.2, 1}, {&flute, roadBass, 0.2, -0.3}, {&bell, chimes, 0.08, 0.5, 3}};
constexpr Part roadFight[]{{&drum, galloping, 0.75, 0, 0.3, -2}, {&wood, clappers, 0.1, 0.5, 0, 1}, {&zither, roadTune, 0.55, -0.25, 0.4, 1},
                           {&flute, roadTune, 0.22, 0.3, 0, 1}, {&zither, roadBass, 0.36, 0.1, 0.3}};

constexpr Score scores[]{{"level_village", 196, 0.85, 32, villageQuiet, 0.55}, {"level_villageFight", 196, 0.46, 32, villageFight, 0.3},
                         {"level_road", 175, 0.8, 32, roadQuiet, 0.55}, {"level_roadFight", 175, 0.44, 32, roadFight, 0.3}};
// clang-format on

std::vector<Sound> sounds()
{
    std::vector<Sound> all;
    for (const auto& score : scores)
        all.push_back({score.name, [&score] { return play(score); }, 0.6, true});
    return all;
}

} // namespace

Value levelLands::flames() { return rt::record({{"particle", fires(villageLand(), true)}}); }

extern const Feature levelMaps;
const Feature levelMaps{.name = "levelMaps", .sounds = &sounds, .files = &files};

} // namespace content
