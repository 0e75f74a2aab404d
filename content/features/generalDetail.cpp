// The screens of one general: the wash before which he stands, quiet paper below him, and a small sign for each gain.
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Plants.h"
#include "content/art/Plates.h"
#include "content/art/Scatter.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"
#include "runtime/value/Convert.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using namespace palette;

constexpr Color qualities[] = {palette::pine, azurite, plum, amber, cinnabar};
constexpr int washWidth = 1000, washHeight = 500;

// --- The ground behind him

// Each quality has its hour and its tree.
struct Scenery
{
    Color top, horizon, disc;
    Leaves leaves;
};
constexpr Scenery sceneries[]{
    {rgb(0x1E4E48), rgb(0xB4D0A0), rgb(0xF6F0C8), {rgb(0x1F4636), rgb(0x4C8450), rgb(0xB4CC74)}},
    {rgb(0x16305C), rgb(0x8CBCD4), rgb(0xF4F0D8), {rgb(0x16383C), rgb(0x2E6A64), rgb(0x86B8A0)}},
    {rgb(0x2C1C50), rgb(0xD49CC0), rgb(0xFCE8D0), {rgb(0x8C3C66), rgb(0xDC8CAC), rgb(0xFFE4EA)}},
    {rgb(0x7A3C1C), rgb(0xF8CC6C), rgb(0xFFF4CC), {rgb(0x8A4416), rgb(0xDC962A), rgb(0xFCE07C)}},
    {rgb(0x4C1218), rgb(0xF08C4C), rgb(0xFFE0A0), {rgb(0x5C1418), rgb(0xB8302A), rgb(0xF48448)}}};

// A disc stands behind his head, where the widest and the tallest stage put it.
void wash(Canvas& canvas, int quality)
{
    const auto& [top, horizon, disc, leaves] = sceneries[quality];
    constexpr Spot sun{345, 205};
    const Noise noise(canvas.dice);
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - sun.x, y - sun.y), wisps = noise.layers(x / 240, y / 40, 4);
        const Color sky =
            mix(top, horizon, std::min(0.85 * smooth(-40, 380, y + 50 * wisps) + 0.4 * smooth(380, 100, away), 1.0));
        return mix(sky, disc, std::max(smooth(129, 127, away) * (0.9 + 0.12 * wisps), 0.26 * smooth(170, 128, away)));
    });
    for (const auto& [x, y, wide] : {std::array{470.0, 118.0, 250.0}, {185.0, 175.0, 200.0}, {800.0, 210.0, 230.0}})
        cloudBank(canvas, {x, y}, wide, 0.55);
    birds(canvas, {300, 42}, 5, 8, 19);

    const Color color = qualities[quality];
    const Light light{
        .mist = mix(horizon, color, 0.2), .high = darker(color, 0.5), .middle = darker(color, 0.2), .low = color};
    const auto valley = [](double along) { return 0.45 + 0.55 * smooth(0.05, 0.26, std::abs(along - 0.35)); };
    range(canvas, {.room = {-40, 150, washWidth + 80, 310}, .mountains = 8, .haze = 0.5, .crest = valley}, light);
    range(canvas, {.room = {-40, 290, washWidth + 80, 240}, .mountains = 6, .haze = 0.08, .mist = 0.3, .crest = valley},
          light);
    Canvas tree(440, 560, "tree");
    quality < 2 ? oldPine(tree, leaves) : leafyTree(tree, leaves);
    tree.shade(tree.box(), [&](double x, double y) {
        return top.faded(0.45 * tree.coverAt(int(x), int(y)));
    }); // buttons stand before it
    canvas.put(tree, 560, -40);
    canvas.shade(canvas.box(),
                 [&](double, double y) { return darker(top, 0.5).faded(0.75 * smooth(360, washHeight, y)); });
}

void petal(Canvas& canvas, int quality)
{
    const Leaves& leaves = sceneries[quality].leaves;
    flick(canvas, {1, 11}, {17, 3}, 8, leaves.body, 1);
    flick(canvas, {3, 9}, {16, 3}, 4.5, leaves.light, -1);
}

void haze(Canvas& canvas)
{
    const Noise noise(canvas.dice);
    const Box box = canvas.box();
    canvas.shade(box, [&](double x, double y) {
        const double body = 1 - smooth(0.2, 1, std::hypot(2 * x / box.width - 1, 2 * y / box.height - 1));
        return palette::paper.faded(0.42 * body * smooth(-0.4, 0.6, noise.layers(x / 110, y / 22, 3)));
    });
}

// --- Grounds of panels

void namePlate(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(2), 9);
    canvas.use(deepLacquer.faded(0.93));
    cairo_fill(canvas);
    goldFrame(canvas, canvas.box().inset(2), {.notch = 9, .line = 1.6, .alpha = 0.85});
}

void leaf(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(2), 7);
    canvas.use(palette::paper);
    cairo_fill_preserve(canvas);
    canvas.use(darkGold.faded(0.65));
    cairo_set_line_width(canvas, 1.5);
    cairo_stroke(canvas);
}

// A faint landscape along its foot, under what is written on it.
void ground(Canvas& canvas)
{
    const double wide = canvas.width(), high = canvas.height();
    art::paper(canvas, canvas.box(), {.age = 0.7, .stains = 0.7});
    Canvas land(canvas.width(), canvas.height(), "land");
    const auto rising = [](double along) { return 0.3 + 0.7 * smooth(0.35, 0.9, along); };
    range(land, {.room = {-30, high - 210, wide + 60, 230}, .mountains = 7, .haze = 0.1, .crest = rising});
    canvas.put(land, 0, 0, 0.3);
    canvas.shade({0, 0, wide, 26},
                 [](double, double y) { return deepLacquer.faded(0.3 * std::pow(smooth(26, 0, y), 2)); });
}

void gauge(Canvas& canvas, Color color)
{
    canvas.use(color);
    cairo_paint(canvas);
}

void band(Canvas& canvas, Color color) { plate(canvas, canvas.box().inset(1), {.lacquer = color, .notch = 6}); }

void rule(Canvas& canvas)
{
    const Box box = canvas.box();
    const Spot middle = box.middle();
    if (box.width > box.height) return goldRule(canvas, {0, middle.y}, {box.width, middle.y}, 2);
    goldRule(canvas, {middle.x, 0}, {middle.x, box.height}, 2);
}

// --- Signs

void disc(Canvas& canvas, Color color)
{
    const Box box = canvas.box();
    cairo_arc(canvas, box.middle().x, box.middle().y, box.width / 2 - 2.5, 0, 2 * std::numbers::pi);
    canvas.use(color);
    cairo_fill_preserve(canvas);
    useGold(canvas, box);
    cairo_set_line_width(canvas, 2.5);
    cairo_stroke(canvas);
}

void roundSign(Canvas& canvas, Color color, const char* strokes)
{
    disc(canvas, color);
    sign(canvas, canvas.box().inset(canvas.width() * 0.19), strokes);
}

// Its ink parts word and ground even under the brown tint of what is out of reach.
void printed(Canvas& canvas, const char* word, double size)
{
    outlined(canvas, word, canvas.box().middle(), {size, rgb(0xFFFFFF), palette::cream, ink, 3.2});
}

void roundWord(Canvas& canvas, Color color, const char* word)
{
    disc(canvas, color);
    printed(canvas, word, canvas.width() * 0.6);
}

void stamp(Canvas& canvas, Color color, const char* word)
{
    plate(canvas, canvas.box().inset(2), {.lacquer = color});
    printed(canvas, word, 30);
}

void label(Canvas& canvas, const char* word)
{
    outlined(canvas, word, canvas.box().middle(), {.size = 29, .top = lightGold, .bottom = gold, .outline = ink});
}

void bareSign(Canvas& canvas, const char* strokes) { sign(canvas, canvas.box(), strokes); }

void symbol(Canvas& canvas, void (*draw)(Canvas&, const Box&)) { draw(canvas, canvas.box().inset(2)); }

void thing(Canvas& canvas, void (*draw)(Ink&, int))
{
    Ink::fit(canvas, canvas.box().inset(3), 2, [&](Ink& pen) { draw(pen, 1); });
}

void pointer(Canvas& canvas)
{
    cairo_move_to(canvas, 1, 3);
    cairo_line_to(canvas, canvas.width() / 2.0, canvas.height() - 1);
    cairo_line_to(canvas, canvas.width() - 1, 3);
    canvas.use(palette::paper);
    cairo_fill_preserve(canvas);
    canvas.use(darkGold.faded(0.65));
    cairo_set_line_width(canvas, 1.5);
    cairo_stroke(canvas);
}

void glow(Canvas& canvas, bool isRing)
{
    const Box box = canvas.box();
    canvas.shade(box, [&](double x, double y) {
        const double far = std::hypot(2 * x / box.width - 1, 2 * y / box.height - 1);
        return lightGold.faded(isRing ? smooth(0.55, 0.85, far) * (1 - smooth(0.85, 1, far)) : 1 - smooth(0, 1, far));
    });
}

// Night around him, and a light behind him.
void limelight(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double far = std::hypot(2 * x / canvas.width() - 1, 2 * y / canvas.height() - 1);
        const Color light = mix(rgb(0xFFE2A0, 0.62), rgb(0xC87838, 0.42), smooth(0, 0.26, far));
        return mix(light, rgb(0x140C0A, 0.72), smooth(0.14, 0.48, far));
    });
}

std::vector<Picture> pictures()
{
    constexpr Look card{.grid = {20, 20, 40, 40}}, strip{.grid = {16, 14, 48, 16}};
    std::vector<Picture> all{
        {"wjbj_haze", 520, 130, &haze},
        {"gen_plate", 80, 80, &namePlate, card},
        {"gen_gauge", 8, 8, with(&gauge, gold)},
        {"gen_ground", 760, 440, &ground, {.painting = true}},
        {"skill_unselected", 80, 80, &leaf, card},
        {"gen_bubble_tip", 30, 20, &pointer},
        {"wake_back", 80, 44, with(&band, palette::lacquer), strip},
        {"biaoqian1", 80, 44, with(&band, darkVermilion), strip},
        {"iconbk_skill_sign1", 46, 46, with(&disc, palette::lacquer)},
        {"line_fenge3", 400, 4, &rule},
        {"line_fenge4", 4, 200, &rule},
        {"line_fenge5", 400, 4, &rule},
        {"line_cut_sign2", 400, 4, &rule},
        {"xiangqing", 84, 58, with(&stamp, azurite, "详情")},
        {"tupo", 84, 58, with(&stamp, vermilion, "突破")},
        {"shengguan", 84, 58, with(&stamp, vermilion, "升官")},
        {"tupo_word", 84, 58, with(&printed, "突破", 30.0)},
        {"shengguan_word", 84, 58, with(&printed, "升官", 30.0)},
        {"xiuzheng", 44, 44, with(&roundWord, vermilion, "休")},
        {"jianjie", 44, 44, with(&roundWord, azurite, "览")},
        {"new_mengdongqi", 40, 40, with(&roundWord, palette::pine, "萌")},
        {"new_chengzhangqi", 40, 40, with(&roundWord, azurite, "长")},
        {"new_dunwuqi", 40, 40, with(&roundWord, plum, "悟")},
        {"new_chengshuqi", 40, 40, with(&roundWord, cinnabar, "熟")},
        {"page_switch", 54, 54, with(&roundSign, palette::lacquer, "=9,4 17,12 9,20")},
        {"gen_arrow", 30, 30, with(&bareSign, "=8,5 16,12 8,19")},
        {"skill_lock", 42, 42, with(&bareSign, "@=5,11 19,11 19,21 5,21; 8,11 8,6 12,3 16,6 16,11")},
        {"skill_unlock", 42, 42, with(&bareSign, "=5,11 19,11 19,21 5,21 5,11; 8,11 8,5 12,2 16,5")},
        {"icon_combatEft", 42, 42, with(&symbol, &swords)},
        {"icon_actIn0", 42, 42, with(&symbol, &flag)},
        {"gen_rename", 32, 32, with(&symbol, &writingBrush)},
        {"word_zhanli", 66, 40, with(&label, "战力")},
        {"word_xingdongli", 66, 40, with(&label, "体力")},
        {"gen_glow", 96, 96, with(&glow, false)},
        {"gen_ring", 96, 96, with(&glow, true)},
        {"gen_limelight", 256, 256, &limelight},
        {"gen_jar", 96, 96, with(&thing, &things::wineJar)},
        {"gen_pill", 72, 72, with(&thing, &things::pill)},
    };
    for (int quality = 0; quality < std::ssize(qualities); ++quality) {
        all.push_back(
            {rt::textOf("wjbj_wash", quality), washWidth, washHeight, with(&wash, quality), {.painting = true}});
        all.push_back({rt::textOf("wjbj_petal", quality), 18, 14, with(&petal, quality)});
    }
    return all;
}

// --- Clips

Clip movingWash(int quality)
{
    constexpr int loop = 600;
    Clip clip{
        .name = rt::textOf("wjbj_0", quality), .width = washWidth, .height = washHeight, .loop = loop, .cut = true};
    clip.layers.push_back({"", rt::textOf("wjbj_wash", quality), {{0, washWidth / 2.0, washHeight / 2.0}}});
    for (int i = 0; i < 3; ++i)
        clip.layers.push_back({"", "wjbj_haze", along(loop, 20, [i](double share) {
                                   const double sway = std::sin(2 * std::numbers::pi * (share + i / 3.0));
                                   return Pose{.x = 280 + 220 * i + 110 * sway, .y = 410.0 - 45 * i, .scaleX = 1.3};
                               })});
    Dice dice(clip.name);
    for (int i = 0; i < 9; ++i) { // each falls twice in a loop, and is unseen when it goes back up
        const double from = dice.between(420, 900), late = i / 9.0;
        clip.layers.push_back({"", rt::textOf("wjbj_petal", quality), along(loop, 6, [=](double share) {
                                   const double way = std::fmod(2 * share + late, 1);
                                   return Pose{.x = from - 330 * way + 22 * std::sin(way * 14 + i),
                                               .y = 40 + 440 * way,
                                               .rotation = std::sin(way * 11 + i),
                                               .alpha = smooth(0.03, 0.14, way) * smooth(0.96, 0.8, way)};
                               })});
    }
    return clip;
}

Layer spark(double from, double x, double y, double toX, double toY, double size)
{
    return {"",
            "gen_glow",
            {{0, x, y, size, size, 0, 0},
             {from, x, y, size, size, 0, 0},
             {from + 2, x, y, size, size},
             {from + 12, toX, toY, size / 2, size / 2, 0, 0}}};
}

Clip powerFlash()
{
    Clip clip{.name = "dz_jn", .width = 260, .height = 100, .frames = 24};
    clip.layers.push_back(
        {"", "gen_glow", {{0, 130, 50, 1, 0.5, 0, 0}, {4, 130, 50, 3.2, 1.1, 0, 0.9}, {22, 130, 50, 3.6, 0.6, 0, 0}}});
    for (int i = 0; i < 7; ++i)
        clip.layers.push_back(spark(1 + i * 3 % 8, 30 + 33 * i, 55, 30 + 33 * i, -25, 0.25));
    return clip;
}

// A light runs down over so many lists.
Clip redrawing(int lists)
{
    const double height = 141.0 * lists, frames = 14 + 4 * lists;
    return {.name = rt::textOf("get_skill_refresh", lists),
            .width = 600,
            .height = int(height),
            .frames = int(frames),
            .layers = {{"",
                        "gen_glow",
                        {{0, 300, 0, 8, 1.6, 0, 0},
                         {4, 300, 40, 8, 1.6},
                         {frames - 4, 300, height - 40, 8, 1.6},
                         {frames, 300, height, 8, 1.6, 0, 0}}}}};
}

std::vector<Clip> clips()
{
    Clip pouring{.name = "gen_pour", .width = 200, .height = 200, .frames = 26};
    pouring.layers.push_back(
        {"",
         "gen_jar",
         {{0, 140, 70, 1, 1, 0, 0}, {7, 130, 50, 1, 1, -1.7}, {19, 130, 50, 1, 1, -2}, {26, 135, 50, 1, 1, -1, 0}}});
    for (int i = 0; i < 7; ++i)
        pouring.layers.push_back(spark(5 + i, 88, 66, 70 + i % 3 * 5, 170, 0.24));
    std::vector<Clip> all{
        powerFlash(),
        pouring,
        {.name = "gen_swallow",
         .width = 200,
         .height = 200,
         .frames = 22,
         .layers = {{"",
                     "gen_ring",
                     {{0, 100, 100, 0.3, 0.3, 0, 0}, {10, 100, 100, 0.3, 0.3}, {22, 100, 100, 2, 2, 0, 0}}},
                    {"", "gen_pill", {{0, 100, 190, 1, 1, 0, 0}, {7, 100, 100}, {14, 100, 100, 0.2, 0.2, 0, 0}}}}},
        {.name = "dianjishifang",
         .width = 100,
         .height = 100,
         .frames = 10,
         .layers = {{"", "gen_ring", {{0, 50, 50, 0.55, 0.55}, {10, 62, 50, 1.1, 1.1, 0, 0}}}}},
    };
    for (int quality = 0; quality < int(std::size(qualities)); ++quality)
        all.push_back(movingWash(quality));
    for (int lists = 2; lists <= 4; ++lists)
        all.push_back(redrawing(lists));
    return all;
}

// --- Sounds: a few notes of one instrument

struct Run
{
    const char* name;
    sound::Wave (*instrument)(Dice&, double, double);
    std::vector<double> pitches;
    double apart, each; // seconds
};

std::vector<Sound> sounds()
{
    static const Run runs[] = {{"sou_accelerate", &sound::wood, {520, 590, 660, 780, 880, 1040}, 0.055, 0.15},
                               {"Skillslit", &sound::bell, {880, 1320}, 0.12, 0.9},
                               {"sou_rxql_1", &sound::zither, {294, 330, 392, 440, 587}, 0.08, 0.7},
                               {"sou_power", &sound::zither, {587, 880}, 0.07, 0.4}};
    std::vector<Sound> all;
    for (const Run& run : runs)
        all.push_back({run.name, [&run] {
                           sound::Tape tape(run.apart * double(run.pitches.size()) + run.each);
                           Dice dice(run.name);
                           for (int i = 0; const double pitch : run.pitches)
                               tape.add(run.instrument(dice, pitch, run.each), run.apart * i++);
                           return tape;
                       }});
    return all;
}

} // namespace

extern const Feature generalDetail;
const Feature generalDetail{.name = "generalDetail", .pictures = &pictures, .clips = &clips, .sounds = &sounds};

} // namespace content
