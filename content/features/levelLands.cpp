// The village and the mountain road. One list of lanes gives the ground on which one can walk, its paint, and the walls
// and fences around it, so the hero stops where he sees them.
#include "content/features/levelLands.h"

#include "content/art/Horizon.h"
#include "content/art/Meadow.h"
#include "content/art/Noise.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/make/Terrain.h"
#include "content/model/Props.h"
#include "content/model/Shadows.h"
#include "content/model/Village.h"
#include "content/sound/Score.h"

#include <numbers>

namespace content {

using namespace art;
using namespace levelLands;
using model::addQuad, model::Point, model::Site;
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
    std::string_view role; // one of the battlefields' things, or of the village's
    int x, z;
    double scale = 1, angle = 0;
    int fadeRadius = 0; // nearer than this to the hero it would hide him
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
constexpr Horizon air{.light = {}, .sky = rgb(0xC4D8D0)};

// clang-format off
const Land& villageLand()
{
    static const Land land{village, {-600, -700, 10800, 1900},
        {{-400, -500, 3100, 900}, {900, 400, 300, 700}, {2000, 400, 300, 700}, // the street and its alleys
         {2700, -300, 200, 600},                                               // the gateway
         {2900, -500, 3000, 1000}, {3700, 500, 1400, 500, high, high}, {3300, 500, 400, 500, 0, high}, {5100, 500, 400, 500, high, 0},
         {5900, -500, 2200, 800}, {6700, 300, 300, 800},
         {8100, -600, 1900, 1300}},
        {{"house", -120, 600}, {"inn", 560, 600}, {"house", 1600, 600}, {"cottage", 2560, 580, 0.9},
         {"cottage", 1050, 1380}, {"ruin", 2150, 1380, 0.9}, {"inn", 4400, 1400, 1.25}, {"house", 3480, 1300},
         {"ruin", 5350, 1330}, {"cottage", 3000, 960, 0.85}, {"ruin", 6280, 490}, {"house", 7360, 500},
         {"cottage", -980, 350, 1, -25}, {"house", 10400, 350, 1, 60},
         {"gateway", 2800, 0, 1, 0, 900}, {"gate", 9050, 1250, 5.2},
         {"peach", -560, 560}, {"elm", -750, 1150, 1.2}, {"bamboo", 200, 1000, 1.2}, {"maple", 1380, 1050, 1.1}, {"willow", 1850, 1150, 1.1},
         {"elm", 2750, 1300, 1.1}, {"peach", 3900, 1150, 0.9}, {"peach", 4950, 1150, 0.9}, {"maple", 5750, 750, 1.1}, {"elm", 6100, 1050, 1.2},
         {"bamboo", 7150, 1000, 1.1}, {"willow", 7900, 520, 0.9}, {"pine", -1400, 700, 1.2}, {"pine", 10700, 800, 1.2},
         {"lookout", 3000, 1500, 1, 20}, {"brazier", 3760, 1060}, {"brazier", 5040, 1060}, {"brazier", 8700, 770}, {"brazier", 9400, 770},
         {"warDrum", 8300, 800, 0.85, 30}, {"warDrum", 9800, 800, 0.85, -30},
         {"stall", 3120, 600}, {"stall", 5680, 610}, {"stores", -510, 0, 1, 90}, {"haystack", -760, -120, 0.8},
         {"stores", 480, -620, 0.7}, {"cart", 1150, -660, 0.9, 12}, {"haystack", 2000, -690, 0.75}, {"stores", 3500, -620, 0.8, 20},
         {"cart", 4700, -660, 0.9, 170}, {"haystack", 6100, -690, 0.75}, {"stores", 7200, -620, 0.8, 20},
         {"bush", -250, -640}, {"bush", 680, -650, 0.8}, {"rock", 780, -700, 0.6}, {"bush", 1600, -640, 0.9}, {"bush", 2550, -600, 1.1},
         {"bush", 3050, -650, 0.8}, {"rock", 3900, -700, 0.7}, {"bush", 4150, -640}, {"bush", 5350, -650, 0.9}, {"rock", 6600, -700, 0.6},
         {"bush", 6780, -640}, {"bush", 7800, -650, 0.9}, {"rock", 8800, -800, 0.7}, {"bush", 9400, -750},
         {"reeds", 0, -1000, 0.8}, {"reeds", 1400, -1020, 0.8}, {"reeds", 2500, -1000, 0.9}, {"reeds", 4300, -1020, 0.8},
         {"reeds", 5600, -1000, 0.9}, {"reeds", 7600, -1020, 0.8}, {"reeds", 9500, -1040, 0.9}},
        -3200, 4, 4000, rgb(0xD2B886), rgb(0x8CAA68), "level_village", "level_villageFight"};
    return land;
}

const Land& roadLand()
{
    static const Land land{road, {-3000, -500, roadLength, 1000}, {{-1e6, -500, 2e6, 1000}},
        {{"cliff", -2300, 1350}, {"cliff", 500, 1500, 1.1}, {"cliff", 1500, 1750, 0.8},
         {"pine", -2650, 900}, {"pine", -1500, 820, 1.15}, {"maple", -900, 1150, 1.05}, {"bamboo", -350, 740}, {"bamboo", -150, 860, 1.1},
         {"pine", 1350, 800, 1.1}, {"maple", 2100, 900, 1.1}, {"elm", 2350, 1400}, {"elm", -1300, 1650, 0.9},
         {"rock", -1950, 700, 0.9}, {"rock", 350, 720, 1.1}, {"rock", 2600, 690, 0.7}, {"bush", 800, 680}, {"bush", -700, 690},
         {"rock", -2200, -720, 0.6}, {"bush", -1700, -660, 0.9}, {"bush", -300, -660}, {"rock", 900, -740, 0.7}, {"bush", 1700, -660, 0.9},
         {"reeds", -1200, -1000, 0.9}, {"reeds", 200, -1020, 0.8}, {"reeds", 2200, -1000, 0.9}},
        -roadStretch / 2, 1, roadStretch, rgb(0xD0B282), rgb(0x88A468), "level_road", "level_roadFight"};
    return land;
}
// clang-format on

std::string roleOf(std::string_view name)
{
    const bool isOwn = std::ranges::count(model::villageThings, name) || name.find('_') != name.npos;
    return rt::textOf(isOwn ? "fight/arpgScene/things/" : "fight/scene/things/", name);
}

bool isHouse(const Thing& thing) { return std::ranges::count(std::span(model::villageThings).first(4), thing.role); }

// --- The ground

using Casters = std::map<std::string, model::Caster, std::less<>>; // by role

Meadow meadowOf(const Land& land, const Casters& casters)
{
    const auto bare = [&land](Spot spot) {
        double away = 1e9;
        for (const auto& lane : land.lanes)
            away = std::min(away, lane.away(spot.x, -spot.y));
        return away > 0 ? 20 - away : std::clamp(520 - spot.y, 20.0, 240.0);
    };
    Meadow meadow{.name = std::string(land.key),
                  .earth = land.earth,
                  .growth = land.growth,
                  .mist = air.light.mist,
                  .bare = bare,
                  .water = [](Spot spot) { return spot.y - 1080; }, // a brook runs along the near side
                  .lost = [](Spot spot) { return smooth(1200, farEdge - 40, -spot.y); },
                  .upright = 1.6};
    if (land.repeats()) {
        for (const double y : {-40.0, 150.0})
            meadow.ruts.push_back({{-3000, y}, {-1500, y + 60}, {0, y}, {1500, y - 60}, {3000, y}});
    } else { // the street, and wider the market and the square
        meadow.paved = [&land](Spot spot) {
            const bool isWide = (spot.x > 3300 && spot.x < 5500) || spot.x > 8300;
            return land.laneAt(spot.x, -spot.y) ? (isWide ? 480 : 300) - std::abs(spot.y + 20) : -1e9;
        };
    }
    meadow.shadows.push_back(casters.at(rt::textOf(land.key, "_walls")).shadow(0, 0));
    for (const auto& [role, x, z, scale, angle, fadeRadius] : land.things) {
        meadow.shadows.push_back(casters.find(role)->second.shadow(x, z, scale, angle));
        if (role == "ruin") meadow.glows.push_back({{double(x), double(-z)}, 620, palette::ink.faded(0.7)});
    }
    return meadow;
}

model::Sculpture::Result groundTile(const Land& land, int tile, const Casters& casters)
{
    constexpr double across = 0.56, along = 0.3; // pixels for a unit; the slant shortens the second
    const double left = land.firstTile + tile * land.tileWidth, right = left + land.tileWidth;
    model::Sculpture::Result made{{},
                                  std::make_unique<Canvas>(int(land.tileWidth * across),
                                                           int((farEdge - nearEdge) * along),
                                                           rt::textOf(land.key, tile))};
    meadowOf(land, casters).paint(*made.texture, {left, -farEdge, right - left, farEdge - nearEdge});
    addQuad(made.geometry, {{{left, -1, farEdge}, {right, -1, farEdge}, {left, -1, nearEdge}, {right, -1, nearEdge}}},
            {0.0002, 0.001, 0.9996, 0.998});
    return made;
}

// One painting, side by side with its mirror image.
model::Sculpture::Result backdrop(const Land& land)
{
    constexpr double width = roadStretch / 2;
    model::Sculpture::Result made{{}, std::make_unique<Canvas>(1500, 420, rt::textOf(land.key, "sky"))};
    horizon(*made.texture, air);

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

// Wherever a lane ends: a fence toward the camera, else a wall or a house.
void enclose(Site& site, const Land& land, const rt::Rect& within)
{
    Dice dice(land.key);
    const auto isOpen = [&](double x, double z) { return land.laneAt(x, z) != nullptr; };
    const auto isBuiltOn = [&](double x, double z) { // a house's front is wall enough
        return std::ranges::any_of(land.things, [&](const Thing& thing) {
            return isHouse(thing) && std::abs(thing.x - x) < 240 * thing.scale && std::abs(thing.z - z) < 170;
        });
    };
    for (double z = within.y + square / 2; z < within.bottom(); z += square)
        for (double x = within.x + square / 2; x < within.right(); x += square) {
            const auto* lane = land.laneAt(x, z);
            if (!lane) continue;
            const double y = lane->heightAt(x), beyond = square / 2 + 20;
            if (!isOpen(x, z - square)) site.fence({x, 0, z - beyond}, square, dice);
            if (!isOpen(x, z + square) && x > laneEnd + square) // a wall would hide the city's gate
                site.fence({x, 0, z + beyond}, square, dice);
            else if (!isOpen(x, z + square) && !isBuiltOn(x, z + square))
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
        all.push(fire(thing.x - 120, 290, thing.z - 130, 2.6));
        all.push(fire(thing.x + 130, 320, thing.z - 90, 2));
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
        objects.push(rt::record({{"id", rt::textOf("land", objects.size())},
                                 {"url", roleOf(thing.role)},
                                 {"x", thing.x},
                                 {"z", thing.z},
                                 {"scale", thing.scale},
                                 {"rotationY", thing.angle}}));
        if (thing.fadeRadius) objects[objects.size() - 1].set("alphaRadius", thing.fadeRadius);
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
         {"camera", rt::record({{"class", "CameraFight"}, {"offsetX", 0}, {"offsetY", -580}, {"offsetZ", 1200}})}});
}

Files files()
{
    Casters casters;
    std::vector<std::function<void(Files&)>> jobs;
    std::vector<std::string> names;
    const auto add = [&](const std::string& name, std::function<model::Sculpture::Result()> make,
                         model::Caster* caster = nullptr) {
        names.push_back(name);
        jobs.push_back([=](Files& made) {
            const auto body = make();
            if (caster) *caster = {body, false};
            made[roleOf(name) + "/thing.kv9"] = {modelFile(body), true};
            made[roleOf(name) + "/pic.atf"] = {encoded(*body.texture, true)};
        });
    };
    const std::array lands{&villageLand(), &roadLand()};
    for (const auto* land : lands) {
        const auto parts = partsOf(*land);
        add(parts.end()[-2], [=] { return backdrop(*land); });
        add(parts.back(), [=] { return walls(*land); }, &casters[parts.back()]);
    }
    for (const auto name : model::villageThings)
        add(std::string(name), [=] { return model::villageThing(name); }, &casters[std::string(name)]);
    for (int i = 0; i < model::propCount; ++i) {
        const auto prop = model::Prop(i);
        jobs.push_back(
            [prop, &caster = casters[std::string(nameOf(prop))]](Files&) { caster = {modelOf(prop), isCutOut(prop)}; });
    }
    Files all = inParallel(std::exchange(jobs, {}));

    for (const auto* land : lands) // now that the shadows are known
        for (int tile = 0; tile < land->tiles; ++tile)
            add(partsOf(*land)[std::size_t(tile)], [=, &casters] { return groundTile(*land, tile, casters); });
    all.merge(inParallel(jobs));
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

// --- Music: for each map a quiet tune of 24 bars, and the same over drums

using namespace sound;

// clang-format off
constexpr auto villageTune = "3 - (56) 5 | 3 (21) 2 - | 1 (6,1) 2 (35) | 3 - - 0 | 5 - (61') 6 | 5 (32) 3 - | 2 (12) 3 (21) | 6, - - 0 |"
                             "6 - (1'6) 5 | 6 - - (56) | 1' (65) 3 5 | 2 - - 0 | 3 - (53) 2 | 1 (23) 6, - | 1 (21) 6, 5, | 6, - - 0 |"
                             "3 - (56) 1' | 6 (53) 5 - | 3 (23) 5 (65) | 3 - - 0 | 5 - (61') 6 | 5 (32) 3 - | 2 (12) 3 (21) | 6, - - 0",
               villageBass = "6, 3 1 5, | 1 5, 2 6, | 1 5, 2 5, | 6, 3 6, 0 | 5, 2 1 5, | 1 5, 6, 3 | 2 6, 1 5, | 6,, 3, 6, 0 |"
                             "6, 3 6, 3 | 6, 3 6, 3 | 1 5, 6, 3 | 2 6, 2 6, | 1 5, 1 5, | 1 5, 6, 3 | 1 5, 6, 3, | 6,, 3, 6, 0 |"
                             "6, 3 1 5, | 6, 3 1 5, | 1 5, 1 5, | 6, 3 6, 0 | 5, 2 1 5, | 1 5, 6, 3 | 2 6, 1 5, | 6,, 3, 6, 0",
               roadTune = "2 - (35) 6 | 5 (65) 3 - | 6 (1'2') 1' (65) | 6 - - (56) | 1' - (2'3') 2' | 6 (1'6) 5 - | 3 (56) 5 (31) | 2 - - 0 |"
                          "6 - (56) 3 | 5 6 1' - | 6 (56) 3 5 | 6 - - 0 | 3' - (2'1') 6 | 5 (53) 2 - | 1 (23) 5 3 | 2 - - 0 |"
                          "2 - (35) 6 | 1' (65) 6 - | 5 (61') 2' (1'6) | 5 - - (56) | 1' - (2'3') 2' | 6 (1'6) 5 - | 3 (56) 5 (31) | 2 - - 0",
               roadBass = "2, 6, 6, 3 | 5, 2 6, 3 | 6, 3 1 5, | 2, 6, 2 0 | 1 5, 2 6, | 6, 3 5, 2 | 6, 3 5, 1 | 2, 6, 2, 0 |"
                          "6, 3 1 3 | 1 5, 1 5, | 6, 3 6, 3 | 2, 6, 2 0 | 1 5, 5, 2 | 1 5, 2 6, | 1 5, 5, 2 | 2, 6, 2, 0 |"
                          "2, 6, 6, 3 | 1 5, 6, 3 | 5, 2 5, 2 | 5, 2 5, 0 | 1 5, 2 6, | 6, 3 5, 2 | 6, 3 5, 1 | 2, 6, 2, 0",
               stamping = "6 (66) 6 (06) | 6 (66)(06) 6 | 6 (66) 6 (06) | (66)(66)(6666) 6 | 6 (66) 6 (06) | 6 (66)(06) 6 | (66)(06)(06)(66) | (6666)(6666) 6 0",
               galloping = "(6066)(6066)(6066) 6 | (6066)(6066)(66) 6 | (6066)(6066)(6066) 6 | (6666)(66) 6 0 | (6066)(6066)(6066) 6 | (6066)(6066)(66) 6 | (6066)(6066)(6066)(6066) | (6666)(6666) 6 0",
               clappers = "0 3 0 3 | 0 3 0 (33) | 0 3 0 3 | 0 (33) 0 0 | (03)(03)(03)(03) | 0 3 0 (33) | (03)(03)(03)(33) | 0 0 0 0",
               chimes = "6 - 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 5 - 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0";

constexpr Part villageQuiet[]{{&flute, villageTune, 0.36, 0.25, 0, 1}, {&zither, villageBass, 0.4, -0.25, 1.2}};
constexpr Part villageFight[]{{&warDrum, stamping, 0.4, 0, 0.4, -2, 3}, {&wood, clappers, 0.1, -0.5, 0, 1, 3}, {&flute, villageTune, 0.36, 0.3, 0, 1},
                              {&zither, villageBass, 0.45, -0.2, 0.3}, {&bell, chimes, 0.13, 0.5, 2.5, -1, 3}};
constexpr Part roadQuiet[]{{&zither, roadTune, 0.5, 0.2, 1.2, 1}, {&zither, roadBass, 0.36, -0.3, 1.2}, {&bell, chimes, 0.08, 0.5, 3, 0, 3}};
constexpr Part roadFight[]{{&warDrum, galloping, 0.38, 0, 0.3, -2, 3}, {&wood, clappers, 0.1, 0.5, 0, 1, 3}, {&zither, roadTune, 0.55, -0.25, 0.4, 1},
                           {&flute, roadTune, 0.22, 0.3, 0, 1}, {&zither, roadBass, 0.36, 0.1, 0.3}};

constexpr Score scores[]{{"level_village", 196, 0.85, 96, villageQuiet, 0.55}, {"level_villageFight", 196, 0.46, 96, villageFight, 0.3},
                         {"level_road", 175, 0.8, 96, roadQuiet, 0.55}, {"level_roadFight", 175, 0.44, 96, roadFight, 0.3}};
// clang-format on

std::vector<Sound> sounds()
{
    std::vector<Sound> all;
    for (const auto& score : scores)
        all.push_back({score.name, [&score] { return play(score); }, sound::Kind::music});
    return all;
}

} // namespace

Value levelLands::flames() { return rt::record({{"particle", fires(villageLand(), true)}}); }

extern const Feature levelMaps;
const Feature levelMaps{.name = "levelMaps", .sounds = &sounds, .files = &files};

} // namespace content
