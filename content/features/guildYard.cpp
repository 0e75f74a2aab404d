// The courtyard of the guilds under its pennants, the five things that stand in it, and the paper of the guilds' lists.
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Looks.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/features/ledger.h"
#include "content/make/Clips.h"
#include "content/make/Sounds.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

constexpr double turn = 2 * std::numbers::pi;
constexpr int width = 900, height = 1350, loop = 120;
constexpr double middle = width / 2.0, terraceTop = 690, yardTop = 760;
constexpr Color stone = rgb(0xB9AE98), paleStone = rgb(0xD9CDB2), tiles = rgb(0x4C7F8C);

// --- The courtyard

void fillCorners(Canvas& canvas, const Line& corners, const Color& color, double line = 2)
{
    for (const Spot corner : corners)
        cairo_line_to(canvas, corner.x, corner.y);
    cairo_close_path(canvas);
    fillOutlined(canvas, color, line);
}

// Half the width at which something on the ground is seen that is so wide at the terrace.
double spread(double half, double y) { return half * (y - 420) / (yardTop - 420); }

void pavement(Canvas& canvas)
{
    const Noise wear(canvas.dice);
    canvas.shade({0, yardTop - 20, width, height - yardTop + 20}, [&](double x, double y) {
        return mix(rgb(0xDCCBA4), rgb(0x8F7B5C),
                   smooth(yardTop, height, y) * 0.9 + 0.14 * wear.layers(x / 90, y / 30, 4));
    });
    const Color joint = palette::ink.faded(0.3);
    int row = 0;
    for (double y = yardTop, depth = 18; y < height; y += depth, depth *= 1.17, ++row) {
        flick(canvas, {-60, y}, {width + 60, y}, 2.2, joint);
        for (double half = row % 2 ? -490 : -455; half < 500; half += 70)
            flick(canvas, {middle + spread(half, y), y}, {middle + spread(half, y + depth), y + depth}, 2.2, joint);
    }
    for (const auto& [half, color] : {std::pair{64.0, palette::gold}, {58.0, palette::darkVermilion}})
        fillCorners(canvas,
                    {{middle - half, yardTop},
                     {middle + half, yardTop},
                     {middle + spread(half, height), height},
                     {middle - spread(half, height), height}},
                    color, 1.5);
}

void terrace(Canvas& canvas)
{
    fillCorners(
        canvas,
        {{middle - 300, terraceTop}, {middle + 300, terraceTop}, {middle + 308, yardTop}, {middle - 308, yardTop}},
        stone);
    for (double x = -290; x <= 290; x += 58) { // the posts of its rail
        if (std::abs(x) < 80) continue;
        const double at = middle + x, top = terraceTop - 34;
        fillCorners(canvas, {{at - 5, top}, {at + 5, top}, {at + 5, terraceTop}, {at - 5, terraceTop}}, paleStone, 1.5);
    }
    for (const double side : {-1, 1}) {
        const double from = middle + side * 110, to = middle + side * 296, y = terraceTop - 24;
        fillCorners(canvas, {{from, y}, {to, y}, {to, y + 7}, {from, y + 7}}, paleStone, 1.5);
    }
    for (int step = 0; step < 7; ++step) {
        const double y = terraceTop + step * 10, half = 88 + step * 5;
        for (const auto& [reach, color] : {std::pair{half, paleStone}, {46 + step * 2.0, palette::vermilion}})
            fillCorners(canvas,
                        {{middle - reach, y}, {middle + reach, y}, {middle + reach, y + 10}, {middle - reach, y + 10}},
                        color, 1.2);
    }
}

void courtyard(Canvas& canvas)
{
    sky(canvas, {690, 250}, 520);
    range(canvas, {.room = {-80, 150, width + 160, 520}, .mountains = 5, .haze = 0.7});
    mist(canvas, {0, 430, width, 220}, 0.8);
    range(canvas, {.room = {-80, 260, width + 160, 440}, .mountains = 6, .haze = 0.4, .crest = [](double x) {
                       return 0.4 + 1.2 * std::abs(x - 0.5);
                   }});
    mist(canvas, {0, 560, width, 160}, 0.8);
    birds(canvas, {640, 330}, 5, 9, 26);
    for (const double side : {-1, 1})
        pine(canvas, {middle + side * 385, 700}, 300, -side * 0.12, 0.15);
    wall(canvas, {{-10, 655, width + 20, 90}, 0.15});
    pavement(canvas);
    for (const double side : {-1, 1})
        tower(canvas, {{middle + side * 235, terraceTop}, 130, 1, 0.08});
    tower(canvas, {{middle, terraceTop}, 350, 2, 0, rgb(0x3E7B5F)});
    terrace(canvas);
    for (const double side : {-1, 1}) {
        banner(canvas, {{middle + side * 190, 815}, 190, side * 0.8, side < 0 ? "同" : "心", palette::azurite});
        banner(canvas, {{middle + side * 275, 890}, 290, side * 0.7, side < 0 ? "聚" : "义"});
    }
    canvas.shade({0, 900, width, height - 900},
                 [](double, double y) { return rgb(0x2A1A10, 0.5 * smooth(900, height, y)); });
}

// --- Pennants on two ropes across the sky

constexpr Color pennantSilks[] = {dye::red, dye::yellow, dye::teal, dye::white, dye::blue};

double ropeAt(int rope, double x)
{
    return 70 + 46 * rope + (rope ? -0.09 : 0.07) * (x - middle) + 70 * (1 - std::pow(x / middle - 1, 2));
}

void yard(Canvas& canvas)
{
    courtyard(canvas);
    for (const int rope : {0, 1}) {
        Line line;
        for (double x = -30; x <= width + 30; x += 60)
            line.push_back({x, ropeAt(rope, x)});
        stroke(canvas, curve(line), {.width = 3.5, .dry = 0, .tip = 0.8});
    }
}

void pennant(Canvas& canvas, Color silk) // it hangs from the middle of its picture, about which it turns
{
    Ink::draw(canvas, 1.4, [&](Ink& ink) {
        ink.at({32, 84}, [&] { ink.shape("|=0,0 26,0 0,78", silk, [&] { ink.even("-26,9 26,9", 5, brass); }); });
    });
}

Clip yardScene()
{
    std::vector<Layer> layers{{"", "banghui_yard", {{0, middle, height / 2.0}}}};
    for (const int rope : {0, 1})
        for (int i = 0; i < 12; ++i) {
            const double x = 20 + 38 * rope + 76.0 * i, size = rope ? 0.95 : 0.75;
            const double slope = std::atan(ropeAt(rope, x + 1) - ropeAt(rope, x));
            layers.push_back({"", rt::textOf("banghui_pennant", (i + 2 * rope) % std::ssize(pennantSilks)),
                              along(loop, 5, [=](double share) {
                                  const double gust = std::sin((2 * share - i / 7.0) * turn);
                                  return Pose{
                                      0, x, ropeAt(rope, x), size, size * (0.92 + 0.08 * gust), slope + 0.07 * gust};
                              })});
        }
    return {.name = "banghui_bg", .width = width, .height = height, .loop = loop, .layers = layers, .cut = true};
}

// --- What stands in it

void tiledRoof(Ink& ink, const Ink::Place& place, const Color& color)
{
    ink.at(place, [&] {
        ink.shape("|0,-34! 52,-34! 68,-10 102,-16! 86,8! 0,8!", color, [&] {
            for (double x = -78; x <= 78; x += 13)
                ink.even(Line{{x * 0.66, -34}, {x, 8}}, 2, darker(color, 0.4));
        });
        ink.cord("-60,-42 -50,-35 50,-35 60,-42", 7, brass);
    });
}

void plinth(Ink& ink, double y, double half)
{
    ink.shape(Path(Line{{-half, y}, {half, y}, {half + 4, y + 16}, {-half - 4, y + 16}}, true), stone);
}

void altar(Ink& ink)
{
    ink.both([&] {
        ink.cord("72,-24 72,30", 7, brass);
        ink.shape("=66,-58 78,-58 78,-24 66,-24", coral);
        flame(ink, {72, -58, 0, 0.42}, dye::yellow);
    });
    for (const double x : {-14, 0, 14}) {
        ink.cord(Line{{x * 0.6, -40}, {x, -92}}, 4, dye::red);
        ink.flat(oval(x, -93, 3.5), dye::yellow);
    }
    ink.both([&] { ink.cord("38,-34 46,-62 30,-62 28,-42", 7, bronze), ink.cord("28,4 36,30", 11, bronze); });
    ink.metal("|0,-44! 46,-44! 42,-32! 48,-10 30,12 0,16", brass, [&] { beastFace(ink, {0, -14, 0, 0.62}, bronze); });
    plinth(ink, 96, 92);
    ink.shape("|=0,30 88,30 84,96 0,96", wood);
    ink.shape("|=0,30 50,30 50,84 0,100", dye::red, [&] { ink.write("誓", 0, 66, 46, palette::lightGold); });
    ink.cord("-96,22 -86,31 86,31 96,22", 10, darker(wood, 0.2));
}

void tablet(Ink& ink)
{
    plinth(ink, 96, 84);
    ink.shape("|=0,72 64,72 70,96 0,96", paleStone, [&] { ink.both([&] { cloudCurl(ink, {32, 85, 0, 0.5}, iron); }); });
    ink.shape("|=0,-70 52,-70 52,72 0,72", stone);
    ink.shape("|=0,-54 38,-54 38,62 0,62", rgb(0x39484E), [&] { ink.write("帮规", 0, 4, 52, palette::lightGold); });
    ink.shape("|0,-116 36,-108 62,-84 64,-62! 0,-62!", paleStone,
              [&] { beastFace(ink, {0, -88, 0, 0.72}, jadeGreen); });
    ink.both([&] { ink.ribbon("56,-62 72,-30 64,4 78,40", 13, dye::red); });
}

void storehouse(Ink& ink)
{
    plinth(ink, 84, 88);
    ink.shape("|=0,-34 76,-34 76,84 0,84", ivory, [&] { ink.flat("=-80,58 80,58 80,86 -80,86", iron); });
    ink.both([&] { ink.cord("72,-30 72,82", 10, dye::red); });
    ink.shape("|=0,10 32,10 32,84 0,84", wood, [&] { ink.even("0,10 0,84", 3, palette::ink); });
    ink.metal("|=0,38 11,38 11,54 0,54", brass);
    tiledRoof(ink, {0, -36, 0, 1.04}, tiles);
    tiledRoof(ink, {0, -84, 0, 0.56}, tiles);
    ink.shape("|=0,-40 30,-12 0,16", dye::red, [&] { ink.write("库", 0, -12, 30, palette::lightGold); });
    ink.at({-66, 78, 0, 0.42}, [&] { things::sack(ink, 1); });
    ink.at({64, 82, 0, 0.42}, [&] { things::chest(ink, 3); });
}

void gate(Ink& ink)
{
    ink.flat("|=0,-30 60,-30 60,96 0,96", rgb(0xFFE7A8));
    ink.both([&] {
        ink.shape("=28,-8 60,-24 60,96 28,84", coral, [&] {
            for (const double x : {38, 50})
                for (double y = 4; y < 80; y += 18)
                    ink.tile(oval(x, y, 3), brass);
        });
        ink.cord("67,-40 67,92", 15, dye::red);
    });
    plinth(ink, 94, 86);
    ink.shape("|=0,-62 76,-62 76,-24 0,-24", dye::teal);
    tiledRoof(ink, {0, -68}, rgb(0xC8952E));
    ink.shape("|=0,-56 36,-56 36,-20 0,-20", dye::navy, [&] {
        ink.write("聚", -16, -38, 28, palette::lightGold);
        ink.write("贤", 16, -38, 28, palette::lightGold);
    });
    ink.both([&] { ink.cord("91,-62 91,-40", 3, brass), ink.metal(oval(91, -26, 13, 16), dye::orange); });
}

void rollOfNames(Ink& ink)
{
    ink.both([&] { ink.cord("78,-76 78,96", 11, wood), ink.shape("=62,92 94,92 98,110 58,110", stone); });
    ink.shape("|=0,-62 68,-62 68,66 0,66", dye::red);
    ink.shape("|=0,-52 58,-52 58,56 0,56", palette::paper, [&] {
        ink.write("群英榜", 38, 2, 31, palette::darkVermilion);
        const char* names[] = {"凌烟高阁", "燕云铁骑", "江左风流"};
        for (int i = 0; i < 3; ++i)
            ink.write(names[i], 8 - 24 * i, -2, 19, palette::ink);
    });
    ink.cord("-72,68 72,68", 10, jadeGreen);
    tiledRoof(ink, {0, -74}, tiles);
    ink.both([&] { tassel(ink, {48, 72, 0, 0.5}, coral); });
}

struct Stand
{
    const char *name, *label;
    void (*draw)(Ink&);
};
constexpr Stand stands[] = {
    {"banghui_chuangjian", "创建帮会", &altar},     {"banghui_xingxi", "我的帮会", &tablet},
    {"banghui_chengyuan", "帮会库房", &storehouse}, {"banghui_jiaru", "加入帮会", &gate},
    {"banghui_liebiao", "天下帮会", &rollOfNames},
};
constexpr int standWidth = 236, thingHeight = 270, labelHeight = 64;

void thing(Canvas& canvas, void (*draw)(Ink&))
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        return rgb(0x140C08,
                   0.55 * smooth(1, 0.6, std::hypot((x - standWidth / 2.0) / 118, (y - thingHeight + 24) / 24)));
    });
    Ink::fit(canvas, {10, 8, standWidth - 20, thingHeight - 26}, 2, draw);
}

void label(Canvas& canvas, const char* words)
{
    const Box box = canvas.box().inset(3);
    notchedPath(canvas, box, 8);
    fillOutlined(canvas, palette::deepLacquer, 3);
    goldFrame(canvas, box.inset(2), {.notch = 7});
    write(canvas, words, box.middle(), {.size = 37, .color = rgb(0xFFF0C8), .bold = true, .spacing = 2});
}

void halo(Canvas& canvas)
{
    const Spot centre = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        return rgb(0xFFE2A0, 0.8 * smooth(1, 0.2, std::hypot(x - centre.x, y - centre.y) / centre.x));
    });
}

Clip standScene(const Stand& stand)
{
    const double x = standWidth / 2.0, y = thingHeight / 2.0;
    const std::string name = stand.name;
    const auto glow = along(loop, 8, [=](double share) {
        return Pose{.x = x, .y = y, .scaleX = 2.4, .scaleY = 2.7, .alpha = 0.6 + 0.35 * std::sin(share * turn)};
    });
    return {.name = name,
            .width = standWidth,
            .height = thingHeight + labelHeight,
            .loop = loop,
            .layers = {{"", "banghui_halo", glow},
                       {"", name + "_thing", {{0, x, y}}},
                       {"", name + "_label", {{0, x, thingHeight + labelHeight / 2.0 - 8}}}}};
}

// --- Lists and panels

void slip(Canvas& canvas, bool isOwn)
{
    const Box box = canvas.box().inset(3);
    Canvas sheet(canvas.width(), canvas.height(), "a slip of a list");
    paper(sheet, sheet.box(), {.age = isOwn ? 0.9 : 0.3, .stains = 0.2});
    if (isOwn) sheet.shade(sheet.box(), [](double, double) { return palette::lightGold.faded(0.5); });
    {
        const Saved saved(canvas);
        notchedPath(canvas, box, 8);
        cairo_clip(canvas);
        canvas.put(sheet);
    }
    notchedPath(canvas, box, 8);
    canvas.use(isOwn ? palette::vermilion : palette::darkGold);
    cairo_set_line_width(canvas, isOwn ? 4 : 2);
    cairo_stroke(canvas);
}

void noticeBoard(Canvas& canvas)
{
    const Box box = canvas.box().inset(3);
    notchedPath(canvas, box, 10);
    canvas.use(palette::deepLacquer.faded(0.92));
    cairo_fill(canvas);
    goldFrame(canvas, box, {.alpha = 0.8});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"banghui_yard", width, height, &yard, {.painting = true}},
        {"banghui_halo", 128, 128, &halo},
        {"rw_di_2", 480, 124, with(&slip, false), {.grid = {24, 24, 432, 76}}},
        {"rw_di_3", 480, 124, with(&slip, true), {.grid = {24, 24, 432, 76}}},
        {"gang_board", 96, 96, &noticeBoard, {.grid = {32, 32, 32, 32}}},
    };
    for (int i = 0; const Color& silk : pennantSilks)
        all.push_back({rt::textOf("banghui_pennant", i++), 64, 168, with(&pennant, silk)});
    for (const Stand& stand : stands) {
        all.push_back({rt::textOf(stand.name, "_thing"), standWidth, thingHeight, with(&thing, stand.draw)});
        all.push_back({rt::textOf(stand.name, "_label"), 204, labelHeight, with(&label, stand.label)});
    }
    return all;
}

// Nobody is to be seen in them, so review servers show the same.
std::vector<Clip> clips()
{
    std::vector<Clip> all{yardScene()};
    for (const Stand& stand : stands)
        all.push_back(standScene(stand));
    for (Clip clip : std::vector(all)) {
        clip.name = "replace_" + clip.name;
        all.push_back(std::move(clip));
    }
    return all;
}

rt::Value plans()
{
    const auto plan = [](const char* picture, const char* across, int down) {
        return rt::record({{"textureName", picture}, {"width", across}, {"height", down}});
    };
    return rt::record({{"Gang_ListFrame", plan("rw_di_2", "gangListWidth", 124)},
                       {"Gang_NoticeBk", plan("gang_board", "bottomBarWid", 196)}});
}

// --- The ledger: what stands on its sheet. The client puts the rows at the first marker, and its texts at the second.

constexpr std::string_view ledger = R"(<div class="ledger">@ganglog@</div>
<script type="application/json">@loginfo@</script>
)";

Files files() { return {{"ganglog/ganglog.htm", ledgerPage(ledger)}}; }

// --- Sounds

constexpr sound::Strokes effects[]{
    {"sou_gang_gong", {{{&sound::gong, 116, 3.2, 0, 1}, {&sound::drum, 62, 0.9, 0, 0.6}}}, sound::Kind::ceremony},
    {"sou_gang_clap", {{{&sound::wood, 880, 0.09, 0, 0.8}, {&sound::wood, 660, 0.16, 0.11, 1}}}},
};

std::vector<Sound> sounds() { return soundsOf(effects); }

} // namespace

extern const Feature guildYard;
const Feature guildYard{
    .name = "guildYard", .pictures = &pictures, .clips = &clips, .plans = &plans, .sounds = &sounds, .files = &files};

} // namespace content
