// The ceremonies of the reward pop-up. In each film rays open, a seal stamps the word, a bell answers a drum, and all
// comes to rest.
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"
#include "runtime/value/Convert.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::amber, palette::azurite, palette::cinnabar, palette::pine, palette::plum;

// --- The table

enum Stage
{
    emblem,
    emblemWithLevel,
    twoCards,   // and four lines
    hisPortrait // which the window lays over the film
};
// One row gives a clip called `name` and the pictures `name` plus _title, _seal and _emblem.
// pictures() makes them and ceremony() asks for them by the same text, so both must agree on these
// endings.
struct Film
{
    // Four characters for the title and one for the seal. At a size of 66, four take about 264 of
    // the title's 300 pixels, so a longer title would need a wider picture.
    const char *name, *title, *seal;
    Color color;
    // May be null only where the stage is twoCards. There pictures() makes no emblem and
    // ceremony() lays none; on another stage the clip would name a picture that does not exist.
    void (*thing)(Ink& ink);
    Stage stage = emblem;
};

// Declared ahead because the table below takes its address.
void gate(Ink& ink);

// Each medallion keeps a pointer to its row until it is drawn, so this table has to outlive the
// list of pictures.
constexpr Film films[]{
    {"upLevel_vip", "贵宾晋级", "贵", cinnabar, [](Ink& ink) { things::medal(ink, 4, "尊"); }},
    {"upLevel_chengchi_new", "城池升级", "升", azurite, &gate, emblemWithLevel},
    {"upLevel_danlu", "丹炉升级", "升", plum, [](Ink& ink) { things::cauldron(ink, 3); }},
    {"upLevel_jineng", "技能精进", "悟", azurite, [](Ink& ink) { things::artOfWar(ink, 3); }},
    {"upLevel_jiufang", "酒坊升级", "升", pine, [](Ink& ink) { things::wineJar(ink, 3); }},
    {"upLevel_liangcang", "粮仓升级", "丰", pine, [](Ink& ink) { things::sack(ink, 2); }},
    {"upLevel_qianku", "钱库升级", "盈", azurite, [](Ink& ink) { things::chest(ink, 3); }},
    {"upLevel", "更上一层", "升", amber, [](Ink& ink) { things::tally(ink, 4, "晋"); }},
    {"upLevel_zhuangbei", "装备升级", "锐", plum,
     [](Ink& ink) { ink.at({.degrees = 40}, [&] { held(ink, Held::sword, {.quality = 4}); }); }},
    {"city_get", "城池归附", "定", cinnabar, &gate},
    {"gen_grade_up_new", "武将突破", "破", amber, nullptr, twoCards},
    {"gen_fengguan", "加官进爵", "封", cinnabar, [](Ink& ink) { things::hangingScroll(ink, 3, "敕"); }},
    {"gen_changearea", "转战四方", "征", pine, [](Ink& ink) { things::horse(ink, 3); }},
    {"gen_juexing_1", "初窥门径", "醒", pine, [](Ink& ink) { things::soul(ink, 1); }},
    {"gen_juexing_2", "豁然顿悟", "悟", plum, [](Ink& ink) { things::soul(ink, 2); }},
    {"gen_juexing_3", "炉火纯青", "成", cinnabar, [](Ink& ink) { things::soul(ink, 4); }},
    {"tj_dianliang", "图鉴点亮", "录", azurite, [](Ink& ink) { things::book(ink, 3, "鉴"); }, hisPortrait},
    {"lz_zhanyiwanchang", "列传告成", "传", plum, [](Ink& ink) { things::book(ink, 4, "传"); }, hisPortrait},
};

struct Heading // of the list of rewards
{
    const char *name, *title, *seal;
};
// These have neither thing nor colour: clips() sets a crest behind the words where a film has its
// emblem.
constexpr Heading headings[]{
    {"prop_get", "恭喜获得", "赏"},    {"fight_win_0", "险中得胜", "胜"}, {"fight_win_1", "旗开得胜", "胜"},
    {"fight_win_2", "大获全胜", "捷"}, {"fight_win", "凯歌而还", "捷"},
};

// A drum, and so many notes up the scale from the tonic, on which the bell closes.
struct Fanfare
{
    const char* name;
    // play() compares this with the flute's address to choose the length of a note, so a function
    // wrapped round the flute would be timed like a struck instrument.
    sound::Wave (*instrument)(Dice& dice, double pitch, double seconds);
    double tonic;
    // play() spreads the notes over half a second, so more of them run faster: 8 follow each other
    // at 0.0625 seconds, 2 at 0.25.
    int notes;
    sound::Kind kind = sound::Kind::ceremony;
};
constexpr Fanfare fanfares[]{
    {"sou_vipup", &sound::bell, 1047, 5},
    {"sou_cityup", &sound::zither, 294, 4},
    {"sou_Danup", &sound::bell, 660, 5},
    {"sou_Skillup", &sound::flute, 588, 4},
    {"sou_tavernup", &sound::zither, 494, 4},
    {"sou_granaryup", &sound::wood, 392, 4},
    {"sou_moneyup", &sound::bell, 1568, 4},
    {"sou_currencyup", &sound::zither, 392, 4},
    {"sou_equipmentup", &sound::bell, 784, 3},
    {"sou_Getthecity", &sound::drum, 98, 5},
    {"ext_gen_gradeUp", &sound::zither, 440, 6},
    {"sou_Generals", &sound::flute, 392, 6},
    {"sou_Generals_1", &sound::zither, 330, 5},
    {"sou_Generals_2", &sound::zither, 330, 8},
    {"win1", &sound::flute, 440, 6},
    {"ext_sou_Get_1", &sound::wood, 588, 2, sound::Kind::faint}, // these three sound together
    {"ext_sou_Get_2", &sound::bell, 1176, 3, sound::Kind::faint},
    {"sou_Prop", &sound::zither, 588, 5, sound::Kind::interface},
};

// --- Pictures. Those of films are drawn larger than they are shown, since a film fills the stage.

constexpr double turn = 2 * std::numbers::pi, fine = 1.6;
// At the thirty frames a second that play() reckons with, 108,000 frames are 3,600 seconds.
constexpr int filmWidth = 450, filmHeight = 800, anHour = 108'000;
constexpr double middle = filmWidth / 2.0;

// Later shapes cover earlier ones, so the gate is built downwards: upper wall and roof, lower wall
// and roof, the stone base, and last the doorway upon it.
void gate(Ink& ink)
{
    const Color stone = rgb(0xA39A88), tiles = rgb(0x3F5566);
    const auto roof = [&](double y, double scale) {
        ink.at({0, y, 0, scale}, [&] { ink.shape("|0,-20! 30,-20! 42,-7 62,-6! 50,4! 0,4!", tiles); });
    };
    ink.shape("=-26,-52 26,-52 26,-26 -26,-26", palette::vermilion);
    roof(-52, 0.8);
    ink.shape("=-40,-24 40,-24 40,4 -40,4", palette::vermilion, [&] {
        for (const double x : {-24, 0, 24})
            ink.flat(oval(x, -7, 5, 7), palette::lightGold);
    });
    // Scaled by 1.05, this roof reaches from about -45 to -20 and so hides the foot of the upper
    // wall, which ends at -26.
    roof(-24, 1.05);
    ink.shape("=-62,2 62,2 72,58 -72,58", stone, [&] {
        for (const double y : {16, 30, 44})
            ink.even(Path(Line{{-72, y}, {72, y}}), 1, darker(stone, 0.35));
    });
    ink.shape("-17,58! -17,34 0,20 17,34 17,58!", palette::darkVermilion);
}

void sunRays(Canvas& canvas, int count)
{
    const Spot centre = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        // Distance in half widths: 0 in the centre, 1 at the left and right edges. The canvases
        // used here are square, so it is 1 at the top and bottom too.
        const double away = std::hypot(x - centre.x, y - centre.y) / centre.x;
        // The cosine peaks `count` times in one turn. Since the count is whole, the rays also join
        // where atan2 jumps from pi to minus pi. Light begins at -0.1 rather than 0, which makes
        // rays a little broader than gaps.
        const double ray = smooth(-0.1, 0.5, std::cos(std::atan2(y - centre.y, x - centre.x) * count));
        const Color light = mix(rgb(0xFFF0B4), rgb(0xF09A30), smooth(0.1, 0.7, away));
        // Two lights are added, the rays and a glow round the centre. At the centre a ray has 0.42
        // + 0.4 = 0.82; at a distance of 1 nothing is left, so the square of the picture does not
        // show when it turns.
        return light.faded(smooth(1, 0.15, away) * (0.42 * ray + 0.4 * smooth(0.85, 0, away)));
    });
}

void goldCloud(Ink& ink, const Ink::Place& place)
{
    constexpr Color cloud = rgb(0xF8DC92), curl = rgb(0xA8702A);
    ink.at(place, [&] {
        ink.shape("-50,20! -40,-4 -16,-10! -4,-32 24,-36 40,-14! 62,-14 74,4! 100,2 132,-8! 112,16 60,26", cloud, [&] {
            ink.line("-18,14 -30,10 -26,0 -16,-8", 2.6, curl);
            ink.line("12,-4 4,-12 14,-22 28,-12 22,6 0,8", 2.6, curl);
            ink.line("52,10 46,2 56,-4 68,8 96,10", 2.6, curl);
        });
    });
}

// What stands behind the ribbon: banners, a fan of gold, and clouds to both sides.
void crest(Canvas& canvas)
{
    // The drawing has coordinates of its own round 0,0, and the fit brings them into the box.
    // Anything added far outside the present outline would therefore shrink the rest.
    Ink::fit(canvas, canvas.box().inset(2), 2, [](Ink& ink) {
        ink.both([&] {
            for (const auto& [degrees, silk] : {std::pair{64.0, azurite}, {40.0, cinnabar}})
                ink.at({30, 10, degrees}, [&] {
                    ink.cord("0,0 0,-200", 6, wood);
                    ink.metal("=0,-232 9,-208 0,-196 -9,-208", steel);
                    ink.shape("2,-192! 34,-186 70,-160! 52,-152! 62,-132! 42,-126! 46,-104! 2,-92!", silk,
                              [&] { ink.even("4,-182 30,-177 54,-160", 4, brass); });
                });
        });
        // From the outermost blade at 68 degrees inwards to the upright one at 0, so each lies
        // over its outer neighbour. With their mirror images they make a fan of nine.
        for (int i = 4; i >= 0; --i)
            ink.both([&] {
                ink.at({0, 10, i * 17.0},
                       [&] { ink.metal("0,-140! 19,-108 13,-40! -13,-40! -19,-108", i % 2 ? bronze : brass); });
            });
        // Covers the feet of the blades, which end 40 from their pivot, well within this radius of
        // 84. It has to follow the fan and precede the face.
        ink.shape(oval(0, -4, 84), palette::darkVermilion);
        beastFace(ink, {0, -58, 0, 1.25}, brass);
        ink.both([&] {
            goldCloud(ink, {205, 4, -8, 0.95});
            goldCloud(ink, {118, -14, -10, 0.8});
        });
    });
}

void wings(Canvas& canvas) // of a medallion
{
    Ink::fit(canvas, canvas.box().inset(2), 2, [](Ink& ink) {
        ink.both([&] {
            // Six feathers to a side, from 32 degrees to 97, shrinking from 1.12 to 0.77 as they
            // sink. Here the lower ones lie on top, the reverse of the fan in the crest.
            for (int i = 0; i < 6; ++i)
                ink.at({50, 30, 32.0 + i * 13, 1.12 - i * 0.07},
                       [&] { ink.metal("8,-210! 24,-150 14,-40! -14,-40! -16,-150", i % 2 ? rgb(0xF4D680) : brass); });
            goldCloud(ink, {125, 84, -6, 0.85});
        });
    });
}

void coin(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(1), 1, [](Ink& ink) {
        ink.metal(oval(0, 0, 20), brass);
        ink.tile("=-6,-6 6,-6 6,6 -6,6", palette::darkGold);
    });
}

// Takes a pointer rather than a copy, so the film must still exist when the picture is drawn. Its
// thing must not be null; pictures() sees to that.
void medallion(Canvas& canvas, const Film* film)
{
    const Spot centre = canvas.box().middle();
    // Drawn in the canvas's own pixels, unlike the thing below. At 330 pixels the gold has a
    // radius of 157 and the coloured face 145, which leaves a rim of 12.
    Ink::draw(canvas, 2, [&](Ink& ink) {
        ink.metal(oval(centre.x, centre.y, centre.x - 8), brass);
        ink.shape(oval(centre.x, centre.y, centre.x - 20), film->color,
                  [&] { brocade(ink, canvas.box(), 56, lighter(film->color, 0.18)); });
        for (const double side : {-1, 1})
            cloudCurl(ink, {centre.x + side * centre.x * 0.68, centre.y * 1.66, side * 20, 1.1}, palette::lightGold);
    });
    // The inset of 0.36 half widths leaves a square of about 211 pixels out of 330 for the thing,
    // whatever coordinates it uses itself.
    Ink::fit(canvas, canvas.box().inset(centre.x * 0.36), 2.6, film->thing);
}

void ribbon(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(2), 2, [](Ink& ink) {
        // The tails and the dark folds come first. They begin at 200 while the band reaches 236,
        // so the band covers where they join.
        ink.both([&] {
            ink.shape("=200,-22 300,-18 276,16 302,52 200,50", palette::darkVermilion);
            ink.flat("=200,36 236,36 200,50", palette::ink);
        });
        ink.shape("-236,-44! 0,-52 236,-44! 236,38! 0,32 -236,38!", palette::vermilion, [&] {
            brocade(ink, {-236, -52, 472, 90}, 44, lighter(palette::vermilion, 0.14));
            ink.even("-236,-37 0,-45 236,-37", 2.5, brass);
            ink.even("-236,31 0,25 236,31", 2.5, brass);
        });
    });
}

void title(Canvas& canvas, const char* text)
{
    outlined(canvas, text, canvas.box().middle(), {66, rgb(0xFFFBEA), rgb(0xF0C660), rgb(0x4A1210), 5});
}

void stamp(Canvas& canvas, const char* word)
{
    // The paper is laid first and named again as the seal's ground, so worn places in the red
    // match the border round it.
    cairo_rectangle(canvas, 1, 1, canvas.width() - 2, canvas.height() - 2);
    canvas.use(palette::paper);
    cairo_fill(canvas);
    seal(canvas, canvas.box().inset(5), word, {.wear = 0.2, .ground = palette::paper});
}

void mote(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(2), 0.6, [](Ink& ink) { sparkle(ink, {}); });
}

void shade(Canvas& canvas, Color color, double top, double bottom)
{
    // The opacity has reached `bottom` at 0.7 of the height and stays there to the foot. With
    // equal values, as for film_shade, the picture is one even tone and can be stretched without
    // showing it.
    canvas.shade(canvas.box(), [&](double, double y) {
        return color.faded(std::lerp(top, bottom, smooth(0, 0.7, y / canvas.height())));
    });
}

void plaque(Canvas& canvas, Color color)
{
    // The notch of 9 has to be the same here and in the frame below, or the colour would stick out
    // past the gold at the corners.
    notchedPath(canvas, canvas.box().inset(2), 9);
    canvas.use(color);
    cairo_fill(canvas);
    goldFrame(canvas, canvas.box().inset(2), {.notch = 9});
}

void office(Canvas& canvas, const char* word, Color color)
{
    seal(canvas, canvas.box().inset(1), word, {.round = true, .wear = 0.1, .color = color, .ground = palette::paper});
}

void cloudBand(Canvas& canvas)
{
    canvas.use(palette::gold.faded(0.1));
    cairo_set_line_width(canvas, 2);
    // One cloud to each 80 pixels, with 40 left free before the first. At a width of 960 that
    // makes twelve, the last 40 from the right edge, so copies of the band join at an even
    // distance.
    for (double x = 40; x < canvas.width(); x += 80) {
        cloudPath(canvas, {x, canvas.height() / 2.0}, 56);
        cairo_stroke(canvas);
    }
}

void moonrise(Canvas& canvas) // behind a new general
{
    const double width = canvas.width(), height = canvas.height();
    // The sky, the rays and the clouds are all placed from this point, while distances are
    // measured in heights, so the moon stays round on the wide canvas.
    const Spot moon{width / 2, 0.36 * height};
    constexpr Light dusk{.mist = rgb(0xE0A070), .high = rgb(0x2C3C66), .middle = rgb(0x5E5674), .low = rgb(0xB07A66)};
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - moon.x, y - moon.y) / height;
        const double ray =
            smooth(0.1, 0.9, std::cos(std::atan2(y - moon.y, x - moon.x) * 18)) * smooth(0.9, 0.25, away);
        const Color sky =
            mix(mix(rgb(0xF6C07C), rgb(0x8C5A6C), smooth(0.22, 0.5, away)), rgb(0x1E2748), smooth(0.42, 0.95, away));
        // Inside 0.228 of the height there is only the pale disc, outside 0.234 only sky; between
        // them lies a soft edge. At a height of 800 the moon has a radius of about 185 pixels.
        return mix(rgb(0xFFF6DA), lighter(sky, 0.16 * ray), smooth(0.228, 0.234, away));
    });
    // Lowest in the middle, 0.25, and rising to 1 at both ends, so the mountains leave the moon
    // open. The hazier range is drawn first and the clearer one before it.
    const auto valley = [](double along) { return 0.25 + 1.5 * std::abs(along - 0.5); };
    range(canvas, {.room = {0, 0.2 * height, width, 0.42 * height}, .mountains = 14, .haze = 0.5, .crest = valley},
          dusk);
    range(canvas, {.room = {0, 0.36 * height, width, 0.32 * height}, .mountains = 11, .haze = 0.15, .crest = valley},
          dusk);
    for (const auto& [x, y, wide] :
         {std::array{-178.0, 0.5, 170.0}, {190, 0.54, 200}, {-420, 0.44, 260}, {470, 0.46, 260}})
        cloudBank(canvas, {moon.x + x, y * height}, wide);
    // Darkness starts at 0.47 of the height and is complete at 0.66, pixel 528 of 800. It falls on
    // the mountains and cloud banks, but not on the sea laid over it afterwards.
    canvas.shade(canvas.box(), [&](double, double y) { return rgb(0x1C1A26).faded(smooth(0.47, 0.66, y / height)); });

    // On a canvas of its own, because thinning the clouds on the main one would thin the sky with
    // them.
    Canvas sea(canvas.width(), canvas.height(), "sea of clouds"); // under his dais
    for (int row = 0; row < 3; ++row)
        for (double x = -60 + row * 130; x < width + 100; x += sea.dice.between(250, 360)) {
            // Rows lie at 568, 612 and 656 on a height of 800, give or take 8, and each starts 130
            // further right, so that the clouds do not stand in columns.
            const double y = (0.71 + 0.055 * row) * height + sea.dice.between(-8, 8), size = sea.dice.between(190, 300);
            cloudBank(sea, {x, y}, size);
        }
    // Keeps a fifth of the clouds' strength down to 0.78 of the height and nothing from 0.92 on.
    sea.thin(sea.box(), [&](double, double y) { return 0.2 * smooth(0.92, 0.78, y / height); });
    canvas.put(sea);
}

void dais(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(2), 2, [](Ink& ink) {
        ink.shape("-200,0! 200,0! 200,22! 130,48 0,56 -130,48 -200,22!", palette::darkVermilion);
        ink.metal(oval(0, 0, 200, 36), brass);
        ink.flat(oval(0, -1, 188, 31), palette::lacquer);
    });
}

std::vector<Picture> pictures()
{
    // The clips find these pictures by name alone. A film_ or wjhd_ name changed here has to be
    // changed in the functions that build the layers too.
    std::vector<Picture> all{
        {"film_shade", 32, 32, with(&shade, rgb(0x140D0A), 0.95, 0.95)},
        {"film_rays", 480, 480, with(&sunRays, 14)},
        {"film_thin_rays", 480, 480, with(&sunRays, 23)},
        {"film_ribbon", 610, 116, &ribbon},
        {"film_crest", 640, 230, &crest},
        {"film_wings", 680, 400, &wings},
        {"film_halo", 128, 64, [](Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xF8B850, 0.85)); }},
        {"film_coin", 36, 36, &coin},
        {"film_mote", 36, 36, &mote},
        {"film_plaque", 150, 84, with(&plaque, palette::deepLacquer)},
        {"film_arrow", 64, 64, [](Canvas& canvas) { nextArrow(canvas, canvas.box()); }},
        {"wjhd_moonrise", 1920, filmHeight, &moonrise, {.painting = true}},
        {"wjhd_dais", 420, 104, &dais},
        {"renwu_di_5", 64, 60, with(&shade, rgb(0x34251E), 0.0, 1.0)},
        {"renwu_tuan0", 960, 100, &cloudBand},
        {"b_back", 64, 100, with(&shade, rgb(0x140D0A), 0.0, 0.8)},
        {"huodewujiang_di", 98, 230, with(&plaque, palette::deepLacquer.faded(0.88))},
        {"wj_wuguan", 46, 46, with(&office, "武", palette::vermilion)},
        {"wj_wenguan", 46, 46, with(&office, "文", azurite)},
    };
    const auto addWords = [&](const char* name, const char* words, const char* word) {
        all.push_back({rt::textOf(name, "_title"), 300, 86, with(&title, words)});
        all.push_back({rt::textOf(name, "_seal"), 84, 84, with(&stamp, word)});
    };
    // The loop variable must stay a reference. Its address goes into the medallion, and that of a
    // copy would point nowhere once the loop had moved on.
    for (const Film& film : films) {
        addWords(film.name, film.title, film.seal);
        if (film.thing) all.push_back({rt::textOf(film.name, "_emblem"), 330, 330, with(&medallion, &film)});
    }
    for (const auto& [name, words, word] : headings)
        addWords(name, words, word);
    return all;
}

// --- Motions. A clip starts over only after an hour, so it stands for as long as the player looks.

std::vector<Pose> springUp(double frame, double x, double y, double size = 1)
{
    // A pose runs frame, x, y, the two scales, rotation, alpha. It starts unseen at 0.3 of its
    // size, overshoots to 1.05 after 6 frames and rests after 10.
    return {{frame, x, y, 0.3 * size, 0.3 * size, 0, 0},
            {frame + 6, x, y, 1.05 * size, 1.05 * size},
            {frame + 10, x, y, size, size}};
}

std::vector<Pose> slideIn(double frame, double x, double y, double size = 1)
{
    return {{frame, x - 40, y, size, size, 0, 0}, {frame + 8, x, y, size, size}};
}

Layer openingRays(const char* picture, double x, double y, double size, double way)
{
    // The turning slows in steps: 0.02 radians a frame while the rays open, about 0.009 up to
    // frame 26, then 0.004, which is one turn in some 52 seconds. A `way` of -1 turns them against
    // the others.
    return {"",
            picture,
            {{0, x, y, 0, 0},
             {10, x, y, size, size, 0.2 * way},
             {26, x, y, size, size, 0.34 * way},
             {anHour, x, y, size, size, anHour * 0.004 * way}}};
}

// The ribbon unrolls, its words appear, and the seal comes down on its end.
Layer banner(const char* name, double x, double y, double size)
{
    // Measured from the ribbon's middle, before `size` scales the whole group. At 0.7 the seal
    // comes to lie 137 pixels to the right. It strikes at frame 20, the moment play() and
    // addMotes() are timed to, so the three must be moved together.
    constexpr double sealX = 196, sealY = -16, tilt = 0.14;
    return {"",
            "",
            {{0, x, y, size, size}},
            {{"", "film_ribbon", {{2, 0, 0, 0, 1, 0, 0}, {9, 0, 0, 1.04}, {12}}},
             {"", rt::textOf(name, "_title"), springUp(7, 0, -10)},
             {"",
              rt::textOf(name, "_seal"),
              {{15, sealX, sealY - 30, 2.6, 2.6, -0.2, 0},
               {20, sealX, sealY, 0.82, 0.82, tilt},
               {23, sealX, sealY, 0.88, 0.88, tilt}}}}};
}

void addMotes(Clip& clip, double y) // that fly out as the seal strikes
{
    // Thrown from the clip's name, so the name has to be set before this is called.
    Dice dice(clip.name);
    for (int i = 0; i < 14; ++i) {
        // Each mote gets one fourteenth of the circle and a chance place within it, so they
        // scatter unevenly but never all to one side.
        const double angle = turn * (i + dice.unit()) / 14, far = dice.between(130, 215), size = dice.between(0.4, 0.8);
        // `way` is the share of the distance covered and also the rotation in radians. With a
        // `far` of 200 a mote is 100 out at frame 19, still unseen, 124 at frame 21, and 200 at
        // frame 46, where it has faded.
        const auto at = [&](double frame, double way, double alpha) {
            return Pose{
                frame, clip.width / 2.0 + way * far * std::cos(angle), y + way * far * std::sin(angle), size, size, way,
                alpha};
        };
        clip.layers.push_back(
            {"", i % 3 ? "film_mote" : "film_coin", {at(19, 0.5, 0), at(21, 0.62, 1), at(32, 0.92, 1), at(46, 1, 0)}});
    }
}

Clip ceremony(const Film& film)
{
    // Emblem, wings, plaque and arrow are drawn 1.6 times too large, so 0.625 brings them back:
    // the emblem's 330 pixels show as 206.
    constexpr double y = 300, shown = 1 / fine;
    Clip clip{.name = film.name, .width = filmWidth, .height = filmHeight, .loop = anHour};
    // Layers lie in the order they are added, the shade at the bottom. Its 32 pixels are stretched
    // to 2240 by 832, more than the stage, so no edge of it shows above or below.
    clip.layers = {{"1426_2885203561", "film_shade", {{0, middle, 400, 70, 26, 0, 0}, {5, middle, 400, 70, 26}}},
                   openingRays("film_rays", middle, y, 1.6, 1),
                   openingRays("film_thin_rays", middle, y, 1, -1)};
    const auto add = [&](Layer layer) { clip.layers.push_back(std::move(layer)); };
    const std::string picture = rt::textOf(film.name, "_emblem");
    if (film.stage == twoCards) {
        // Old card, arrow and new card come in turn at frames 6, 10 and 14. The cards are 115 wide
        // at 130 and 320, which leaves 75 between them for an arrow of 40.
        add({"head0", "", slideIn(6, middle - 95, y - 20), {}, 115, 162});
        add({"", "film_arrow", slideIn(10, middle, y - 20, shown)});
        add({"head1", "", springUp(14, middle + 95, y - 20), {}, 115, 162});
        // The lines follow 4 frames and 36 pixels apart. Scaled by 0.86 they are about 29 high, so
        // they do not touch.
        for (int i = 0; i < 4; ++i)
            add({rt::textOf("zi", i), "", slideIn(22 + 4 * i, middle, 410 + 36 * i, 0.86), {}, 400, 34});
    } else if (film.stage == hisPortrait) {
        add({"", picture, springUp(2, middle - 45, y - 15, shown)});
    } else {
        // Added before the emblem, which therefore covers the place where the wings meet. Only
        // their width grows, so they seem to unfold.
        add({"",
             "film_wings",
             {{6, middle, y, 0.2, shown, 0, 0}, {13, middle, y, 1.04 * shown, shown}, {17, middle, y, shown, shown}}});
        add({"", picture, springUp(2, middle, y, shown)});
    }
    // The plaque shows as about 94 by 52 pixels and so frames the level's 81 by 47. It sits across
    // the lower rim of the emblem and must be added after it.
    if (film.stage == emblemWithLevel)
        add({"",
             "",
             springUp(12, middle, y + 92),
             {{"", "film_plaque", {{0, 0, 0, shown, shown}}}, {"level", "", {{}}, {}, 81, 47}}});
    // With two cards the ribbon goes to the top, because the four lines, from 410 to 518, take its
    // usual place at 475. At 0.7 its 610 pixels fill 427 of the stage's 450.
    add(banner(film.name, middle, film.stage == twoCards ? 135 : 475, 0.7));
    addMotes(clip, y);
    return clip;
}

// Behind the list of rewards: rays turn by one of them in a loop, and gold sinks through them.
Clip glory()
{
    constexpr int loop = 180, side = 1200;
    Clip clip{.name = "reward_glory", .width = side, .height = side, .loop = loop};
    // The loop closes unseen because film_rays has 14 rays and turns by a fourteenth. Another
    // count in pictures() needs the same number here. At four times its size the picture covers
    // even the corners.
    clip.layers = {{"", "film_rays", {{0, side / 2, side / 2, 4, 4}, {loop, side / 2, side / 2, 4, 4, turn / 14}}}};
    Dice dice(clip.name);
    for (int i = 0; i < 22; ++i) {
        const double angle = turn * (i + dice.unit()) / 22, far = dice.between(420, 640), late = dice.unit();
        clip.layers.push_back({"", i % 3 ? "film_mote" : "film_coin", along(loop, 4, [=](double share) {
                                   // `late` gives each mote its own start, and fmod brings it from
                                   // the end back to the beginning somewhere within the loop. That
                                   // leap is hidden, as alpha is 0 at both ends. A share of 0 and
                                   // of 1 give the same pose.
                                   const double way = std::fmod(share + late, 1);
                                   return Pose{.x = side / 2 + far * std::cos(angle) + 14 * std::sin(way * 7 + i),
                                               .y = side / 2 + far * 0.85 * std::sin(angle) + 150 * (way - 0.5),
                                               .scaleX = i % 3 ? 1 : 0.2 + 0.8 * std::abs(std::cos(way * 8)),
                                               .rotation = way * 2 + i,
                                               .alpha = smooth(0.04, 0.25, way) * smooth(0.96, 0.7, way)};
                               })});
    }
    return clip;
}

std::vector<Clip> clips()
{
    std::vector<Clip> all;
    for (const Film& film : films)
        all.push_back(ceremony(film));
    for (const auto& heading : headings) {
        Clip clip{.name = heading.name, .width = 600, .height = 200, .loop = anHour};
        clip.layers = {{"", "film_crest", springUp(0, 300, 38, 0.92)}, banner(heading.name, 300, 122, 1.08)};
        addMotes(clip, 100);
        // A copy is stored, since the next line may still need the clip. The second one is renamed
        // after its motes were thrown, so both show the same ones.
        all.push_back(clip);
        if (clip.name == "prop_get") all.emplace_back(clip).name = "replace_prop_get"; // for review servers
    }
    all.push_back(glory());
    Clip newcomer{.name = "wjhd", .width = filmWidth, .height = filmHeight, .loop = anHour};
    newcomer.layers = {{"", "wjhd_moonrise", {{0, middle, 400, 1.06, 1.06}, {24, middle, 400}}},
                       {"", "wjhd_dais", {{0, middle, 545, 0.72, 0.72}}}};
    addMotes(newcomer, 330);
    all.push_back(newcomer);
    return all;
}

// --- Sounds

sound::Tape play(const Fanfare& fanfare)
{
    // Five steps to the octave, as ratios to the tonic.
    constexpr std::array scale{1.0, 9.0 / 8, 5.0 / 4, 3.0 / 2, 5.0 / 3};
    constexpr double sealStrikes = 20.0 / 30; // seconds
    // The closing bell starts at about 0.71 seconds and is asked for 1.7, so it ends near 2.41,
    // within the tape's 2.57.
    sound::Tape tape(sealStrikes + 1.9);
    Dice dice(fanfare.name);
    tape.add(sound::drum(dice, 82, 0.7), 0, 0.8);
    const double pace = 0.5 / fanfare.notes;
    for (int i = 0; i < fanfare.notes; ++i) {
        // After five notes the scale begins again at double the pitch: from a tonic of 330 the
        // sixth note is 660, the seventh 742.5. The factor would be three from the eleventh on,
        // which is no octave; the longest run here has eight.
        const double pitch = fanfare.tonic * scale[std::size_t(i) % scale.size()] * (1 + i / int(scale.size()));
        const bool isBlown = fanfare.instrument == &sound::flute; // so it ends where the next one begins
        const double seconds = !isBlown ? 0.4 : i + 1 < fanfare.notes ? pace : 0.9;
        // The last note starts before 0.62 seconds however many there are, and so ahead of the
        // seal's drum at 0.67.
        tape.add(fanfare.instrument(dice, pitch, seconds), 0.12 + pace * i, 0.55, 0.1 * i - 0.3);
    }
    tape.add(sound::drum(dice, 65, 0.9), sealStrikes);
    // Moves the tonic by whole octaves to the one nearest 900, so that high and low fanfares close
    // in one range. 294 rises by two to 1176, and 1568 falls by one to 784.
    tape.add(sound::bell(dice, fanfare.tonic * std::exp2(std::round(std::log2(900 / fanfare.tonic))), 1.7),
             sealStrikes + 0.04, 0.6);
    return tape;
}

std::vector<Sound> sounds()
{
    std::vector<Sound> all;
    // The closure keeps a reference to the table's own row, which lasts as long as the program.
    // Looping over copies would leave it dangling by the time the sound is played.
    for (const Fanfare& fanfare : fanfares)
        all.push_back({fanfare.name, [&fanfare] { return play(fanfare); }, fanfare.kind});
    return all;
}

} // namespace

// A const at namespace scope is private to its file unless it was declared extern first, so
// without this line other files could not link to it.
extern const Feature rewards;
const Feature rewards{.name = "rewards", .pictures = &pictures, .clips = &clips, .sounds = &sounds};

} // namespace content
