// What stands at the foot of a ground, so that a short list never lies on an empty one. Each scenery is drawn once and
// printed twice: in gold on lacquer, and as a pale wash on paper.
#include "content/art/Bystanders.h"
#include "content/art/Emblems.h"
#include "content/art/Landscape.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/make/With.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using namespace art;

// Of the full sceneries only; the hills are 150 high. meadow() and keptAt() both reckon from this
// foot.
constexpr int height = 460;
constexpr double line = 1.7;

// --- What several of them have

void put(Canvas& canvas, const Box& box, things::Thing thing, int grade)
{
    Ink::fit(canvas, box, line, [&](Ink& ink) { thing(ink, grade); });
}

void farHills(Canvas& canvas, double summit, const std::function<double(double)>& crest)
{
    const double width = canvas.width();
    // The foot stays at 370 whatever the summit, so a smaller `summit` gives taller hills, not
    // higher ones. The count follows the width: 6 mountains at 800 pixels, 13 at 1800.
    range(
        canvas,
        {.room = {-40, summit, width + 80, 370 - summit}, .mountains = int(width / 130), .haze = 0.5, .crest = crest});
}

void meadow(Canvas& canvas, double top)
{
    // Ends 14 above the foot. The number of ripples follows the width, 30 at 800 and 69 at 1800,
    // so that the wide print is not sparser.
    ripples(canvas, {-40, top, double(canvas.width()), height - top - 14}, canvas.width() / 26, 0.4);
}

void tent(Canvas& canvas, Spot foot, double size, const Color& trim)
{
    // Drawn about 200 wide with the foot at 0,0, then scaled, so `size` is roughly the width in
    // pixels. The roof comes after the walls and hangs 14 units over their top.
    Ink::draw(canvas, line, [&](Ink& ink) {
        ink.at({foot.x, foot.y, 0, size / 200}, [&] {
            ink.shape("=-88,-70 88,-70 96,0 -96,0", ivory, [&] {
                ink.both([&] { ink.even("58,-70 63,0", 2, wood); });
                ink.flat("0,-66! 12,-30 34,0! -34,0! -12,-30", hide);
            });
            ink.shape("|0,-150! 36,-108 104,-72! 100,-56! 0,-56!", ivory, [&] {
                ink.even("-110,-63 110,-63", 14, trim);
                ink.both([&] { ink.even("0,-150 18,-104 46,-70", 2, wood); });
            });
            ink.gem(0, -152, 8, brass);
        });
    });
}

// --- The sceneries

void river(Canvas& canvas)
{
    // Also drawn at 1800 pixels for the panorama, so places here are shares of the width or
    // distances from an edge. The other scenes use fixed places for 800.
    const double width = canvas.width();
    farHills(canvas, 60, [](double x) { return 0.4 + 0.6 * valley(x, 0.1); });
    cloudBank(canvas, {0.5 * width, 190}, 260);
    birds(canvas, {0.42 * width, 90}, 5, 11, 34);
    meadow(canvas, 350);
    boat(canvas, {0.5 * width, 388}, 96);
    // The rocks have their own canvas so that groundAt() measures them alone, not the hills
    // behind. Both mountains must be on it before it is asked for a height.
    Canvas rocks(canvas.width(), height, "rocks");
    mountain(rocks, {.foot = {width - 110, 500}, .width = 400, .height = 250, .steep = 0.5, .mist = 0.2});
    mountain(rocks, {.foot = {60, 510}, .width = 380, .height = 200, .steep = 0.5, .mist = 0.2});
    // Set 26 pixels below the rock's outline, then the rocks are put over it and hide its foot.
    // The pine comes after them and stands in front.
    tower(canvas, {.foot = {width - 120, groundAt(rocks, width - 120) + 26}, .width = 96});
    canvas.put(rocks);
    pine(canvas, {96, groundAt(rocks, 96) + 16}, 220, 0.16);
}

void camp(Canvas& canvas)
{
    farHills(canvas, 70, [](double x) { return 1 - 0.55 * x; });
    cloudBank(canvas, {610, 150}, 250);
    // The distant tents are smaller, stand higher and come first. The red one is laid over them,
    // and the meadow then over the feet of the whole camp.
    for (const auto& [x, foot, size] : {std::array{110.0, 372.0, 110.0}, {260, 360, 90}, {700, 368, 110}})
        tent(canvas, {x, foot}, size, palette::azurite);
    banner(canvas, {.foot = {350, 400}, .height = 230, .wind = -1, .sign = "帅"});
    banner(canvas, {.foot = {625, 404}, .height = 190, .sign = "朱"});
    tent(canvas, {490, 412}, 200, palette::vermilion);
    meadow(canvas, 404);
    Ink::fit(canvas, {176, 336, 96, 96}, line, &emblems::warDrum);
}

void walls(Canvas& canvas)
{
    farHills(canvas, 50, [](double x) { return 0.45 + 0.55 * valley(x, 0); });
    cloudBank(canvas, {400, 120}, 280);
    city(canvas, {70, 200, 660, 190});
    meadow(canvas, 394);
    banner(canvas, {.foot = {180, 436}, .height = 190, .wind = -1, .sign = "义"});
    banner(canvas, {.foot = {620, 436}, .height = 190, .sign = "盟"});
}

void postRoad(Canvas& canvas)
{
    farHills(canvas, 80, [](double x) { return 0.4 + 0.6 * x; });
    birds(canvas, {130, 110}, 7, 15, 42);
    tower(canvas, {.foot = {640, 384}, .width = 150});
    banner(canvas, {.foot = {530, 390}, .height = 170, .wind = -1, .sign = "驿"});
    pine(canvas, {752, 410}, 210, -0.12);
    meadow(canvas, 386);
    // Added last, since the rider passes in front of the grass.
    Ink::fit(canvas, {110, 236, 290, 190}, line, [](Ink& ink) { rider(ink, ivory, palette::vermilion); });
}

void friends(Canvas& canvas)
{
    farHills(canvas, 90, [](double x) { return 0.4 + 0.6 * x; });
    cloudBank(canvas, {470, 140}, 240);
    meadow(canvas, 390);
    pine(canvas, {130, 424}, 380, 0.2);
    Ink::fit(canvas, {270, 286, 150, 140}, line, [](Ink& ink) { seatedScholar(ink, {ivory, palette::azurite}, true); });
    // Mirrored, so that the two face each other. Their boxes end at 420 and begin at 530, and the
    // board fills exactly the space between.
    Ink::fit(canvas, {530, 286, 150, 140}, line, [](Ink& ink) {
        mirrored(ink, [&] { seatedScholar(ink, {.robe = ivory, .trim = palette::pine, .hasBeard = true}, false); });
    });
    Ink::fit(canvas, {420, 356, 110, 80}, line, &emblems::goBoard);
    put(canvas, {690, 356, 70, 76}, &things::wineJar, 1);
}

void wares(Canvas& canvas)
{
    farHills(canvas, 100, [](double x) { return 1 - 0.5 * x; });
    birds(canvas, {330, 100}, 3, 11, 34);
    tower(canvas, {.foot = {610, 376}, .width = 240});
    banner(canvas, {.foot = {430, 390}, .height = 200, .wind = -1, .sign = "市"});
    meadow(canvas, 396);
    Ink::fit(canvas, {50, 250, 190, 170}, line, &emblems::stall);
    // The boxes of sack and bolt overlap by ten pixels, so the order decides which lies in front.
    put(canvas, {240, 340, 90, 90}, &things::sack, 1);
    put(canvas, {320, 360, 96, 76}, &things::bolt, 1);
    put(canvas, {470, 344, 110, 92}, &things::chest, 2);
    put(canvas, {590, 354, 74, 82}, &things::wineJar, 1);
    put(canvas, {676, 330, 70, 106}, &things::vase, 1);
}

void arms(Canvas& canvas)
{
    farHills(canvas, 90, [](double x) { return 0.45 + 0.55 * x; });
    cloudBank(canvas, {420, 130}, 230);
    meadow(canvas, 398);
    Ink::draw(canvas, line, [](Ink& ink) {
        // Weapons stand at 96, 148, 200 and 252, between the posts at 56 and 292. The rack is
        // drawn after them, so its rails pass in front.
        for (double x = 96; const Held what : {Held::spear, Held::halberd, Held::glaive, Held::spear}) {
            ink.at({x, 340, 0, 0.42}, [&] { held(ink, what, {.quality = 2, .above = 170, .below = 190}); });
            x += 52;
        }
        for (const double x : {56, 292})
            ink.cord(Line{{x, 316}, {x, 428}}, 11, wood);
        for (const double y : {330, 408})
            ink.cord(Line{{44, y}, {304, y}}, 9, wood);
    });
    Ink::fit(canvas, {350, 300, 150, 134}, line, &emblems::anvil);
    put(canvas, {510, 366, 90, 70}, &things::ironBars, 2);
    put(canvas, {610, 280, 140, 154}, &things::armour, 2);
}

// Passed by value, so each picture holds its own copy and needs no row to outlive it.
struct Scenery
{
    const char* name;
    void (*draw)(Canvas&);
    int width = 800;
};
// The panorama is the river once more, on a wider canvas.
constexpr Scenery all[]{{"river", &river},     {"camp", &camp},   {"walls", &walls}, {"postRoad", &postRoad},
                        {"friends", &friends}, {"wares", &wares}, {"arms", &arms},   {"panorama", &river, 1800}};

// --- The two prints. Neither has an edge: they fade out at the foot.

double keptAt(double y) { return smooth(height, height - 36, y); }

// What is ink in the drawing becomes gold, and what is pale stays lacquer.
void gilt(Canvas& canvas, Scenery scenery)
{
    Canvas drawing(canvas.width(), canvas.height(), scenery.name);
    scenery.draw(drawing);
    const rt::Bytes pixels = drawing.pixels();
    canvas.shade(canvas.box(), [&](double x, double y) {
        // Four bytes to a pixel, row after row. Casting to int drops any fraction, which would
        // otherwise point between pixels.
        const auto* pixel = &pixels[4 * std::size_t(int(y) * canvas.width() + int(x))];
        // The weights add up to 1, so white gives 0 and black 1.
        const double dark = 1 - (0.3 * pixel[0] + 0.55 * pixel[1] + 0.15 * pixel[2]) / 255;
        // Two steps, so faint strokes stay faint: below 0.1 there is no gold, middling ink gets
        // about 0.2, and the darkest reaches 0.54.
        const double gold = 0.2 * smooth(0.1, 0.55, dark) + 0.34 * smooth(0.5, 0.88, dark);
        // The pixel's own alpha has to be a factor. An untouched pixel is all zeros and would
        // count as black, and the bare ground would turn to gold.
        return mix(palette::gold, palette::lightGold, smooth(0.6, 0.9, dark)).faded(gold * pixel[3] / 255 * keptAt(y));
    });
}

void wash(Canvas& canvas, Scenery scenery)
{
    Canvas drawing(canvas.width(), canvas.height(), scenery.name);
    scenery.draw(drawing);
    canvas.put(drawing);
    // Strength grows from 0.3 above pixel 120 to 0.66 below 380, so the distance is paler than the
    // foreground. keptAt() then takes it to nothing over the last 36 pixels.
    canvas.thin(canvas.box(), [](double, double y) { return (0.3 + 0.36 * smooth(120, 380, y)) * keptAt(y); });
}

void hills(Canvas& canvas)
{
    // Wrapped as a scenery of its own to go through the same gilding. At 150 high it ends far
    // above the place where keptAt() begins to fade. The ranges run 30 pixels past both edges, so
    // no slope ends inside the picture.
    gilt(canvas, {"hills", [](Canvas& drawing) {
                      const auto crest = [](double x) { return 0.4 + 0.6 * valley(x, 0.2); };
                      range(drawing, {.room = {-30, 0, 860, 150}, .mountains = 9, .haze = 0.45, .crest = crest});
                      range(drawing, {.room = {-30, 60, 860, 130}, .mountains = 8, .haze = 0.15, .crest = crest});
                  }});
    canvas.thin(canvas.box(), [](double, double) { return 0.6; });
}

std::vector<Picture> pictures()
{
    // The hills exist in gold only. Eight sceneries in two materials follow, seventeen pictures in
    // all, with names like textures/scenery/river_wash.png.
    std::vector<Picture> prints{{"textures/scenery/hills_gilt.png", 800, 150, &hills}};
    for (const Scenery& one : all)
        for (const auto& [material, print] : {std::pair{"gilt", &gilt}, {"wash", &wash}})
            prints.push_back({rt::textOf("textures/scenery/", one.name, "_", material, ".png"), one.width, height,
                              with(print, one)});
    return prints;
}

} // namespace

// Lets other files link to the constant below, which would otherwise be private to this one.
extern const Feature sceneries;
const Feature sceneries{.name = "sceneries", .pictures = &pictures};

} // namespace content
