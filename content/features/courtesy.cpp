// The quiz about courtesy names: its time limits and boxes, its slips, its verdicts and its tunes.
#include "basic/usrdtsystem/rules/Training.h"
#include "basic/usrdtsystem/rules/Workshops.h"
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/make/Loops.h"
#include "content/make/Packages.h"
#include "content/sound/Score.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
namespace rules = game::rules;

constexpr int secondsByGrade[]{12, 10, 8, 6};

struct Verdict
{
    const char *clip, *words, *sound, *tune;
    bool isPraise = false;
};
constexpr Verdict verdicts[]{{"ririkao_4", "对答如流", "sou_caizi_4", "(12)(35)(61')(2'3')5' -", true},
                             {"ririkao_3", "博闻强识", "sou_caizi_3", "(13)(56)1' -", true},
                             {"ririkao_2", "略知一二", "sou_caizi_2", "(23)5 -", true},
                             {"ririkao_1", "一知半解", "sou_caizi_1", "3 2 -"},
                             {"ririkao_5", "一字未中", "sou_caizi_0", "(32)(16,)5, -"}};

struct Chest
{
    const char *clip, *title, *words;
    Color color;
    int gold, strong, normal; // its price, and how many of either kind it holds
    double margin;            // around its picture: the dearer, the larger
};
constexpr Chest chests[]{{"baoxiang_chaoji", "atv_qa_w_superbox", "超级宝箱", palette::cinnabar, 60, 12, 20, 8},
                         {"baoxiang_da", "atv_qa_w_bigbox", "大宝箱", palette::plum, 40, 6, 12, 20},
                         {"baoxiang_putong", "atv_qa_w_normalbox", "普通宝箱", palette::azurite, 20, 3, 6, 32},
                         {"baoxiang_xiao", "atv_qa_w_smbox", "小宝箱", palette::pine, 8, 1, 3, 44}};

// By the number of their pictures. The last two serve both workshops.
constexpr std::pair<const char*, const char*> favours[]{
    {"从头再来", "今日次数清零"},       {"趁热打铁", "冷却全消，次数加一"}, {"好事成双", "这一批再得一份"},
    {"事半功倍", "冷却减半，次数加一"}, {"再接再厉", "今日次数加一"},       {"锦上添花", "这一批再得一半"},
    {"立等可取", "冷却全消"},           {"指日可待", "冷却减半"},           {"来日方长", "下回再考，必有所得"}};

Value settings()
{
    const Value all = rt::record();
    for (int grade = 0; const int seconds : secondsByGrade)
        all.set(rt::textOf("maxWineDrugGameTime", grade++), seconds);
    return all;
}

Value boxes()
{
    const Value all = rt::record();
    for (int grade = 0; const Chest& chest : chests) {
        all.set(rules::boxCosts[grade], package({gold(chest.gold)}));
        for (const auto& [product, fares] : {std::pair{"drug", rules::pills.data()}, {"wine", rules::wines.data()}})
            all.set(rt::textOf("winedrugBox", grade, "_", product),
                    package({item(fares[0].normal, chest.normal), item(fares[0].super, chest.strong),
                             sometimes(50, item(fares[1].normal, chest.strong))}));
        ++grade;
    }
    return all;
}

// --- Pictures

void sheet(Canvas& canvas, const Box& box)
{
    paper(canvas, box);
    canvas.use(palette::vermilion.faded(0.75));
    cairo_set_line_width(canvas, 2);
    notchedPath(canvas, box.inset(12), 8);
    cairo_stroke(canvas);
}

void examination(Canvas& canvas)
{
    const Box box = canvas.box();
    sheet(canvas, box);
    range(canvas, {.room = {30, 150, box.width - 60, 120}, .mountains = 7, .haze = 0.8});
    write(canvas, "名以正体，字以表德", {box.width / 2, 206}, {.size = 34, .color = palette::ink});
    write(canvas, "答对越多，宝箱越大", {box.width / 2, 252}, {.size = 27, .color = palette::darkVermilion});
}

void roller(Canvas& canvas)
{
    Ink::draw(canvas, 2, [](Ink& ink) {
        ink.metal("=11,4 29,4 29,336 11,336", brass);
        ink.metal("=4,18 36,18 36,322 4,322", rgb(0x8C2620));
    });
}

Draw slip(Color dye)
{
    return [dye](Canvas& canvas) {
        paper(canvas, canvas.box().inset(2), {.stains = 0.4});
        cairo_rectangle(canvas, 2, 2, canvas.width() - 4, canvas.height() - 4);
        canvas.use(dye);
        cairo_fill(canvas);
        goldFrame(canvas, canvas.box().inset(3), {.notch = 5});
    };
}

void beam(Canvas& canvas) // shines up from the middle of its lower edge
{
    const double wide = canvas.width(), high = canvas.height();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double aside = std::abs(x / wide - 0.5) * 2, up = 1 - y / high;
        const double fan = std::pow(1 - smooth(0, 1, std::hypot(aside, up)), 2), edge = smooth(high - 4, high - 2, y);
        return rgb(0xFFC866, std::max(0.7 * fan, edge * (1 - smooth(0.2, 1, aside))));
    });
}

void band(Canvas& canvas)
{
    const Box box = canvas.box();
    canvas.shade(box,
                 [&](double x, double) { return rgb(0x5A1A16, smooth(0.5, 0.22, std::abs(x / box.width - 0.5))); });
    for (const double y : {2.0, box.height - 2})
        goldRule(canvas, {0, y}, {box.width, y}, 3);
}

void chest(Ink& ink, const Color& color)
{
    ink.shape("=70,-6 104,-30 104,46 70,76", darker(color, 0.4));
    ink.shape("-96,-6! -88,-50 -58,-76! 76,-76 104,-30! 70,-6!", darker(color, 0.2));
    ink.metal("-96,-6! -90,-40 -72,-58! 46,-58! 64,-40 70,-6!", lighter(color, 0.1));
    ink.metal("=-96,-6 70,-6 70,76 -96,76", color, [&] { brocade(ink, {-96, -6, 166, 82}, 26, brass.faded(0.5)); });
    ink.at({-13, 0}, [&] {
        ink.both([&] { ink.cord("42,-58 54,-34 56,-6! 56,76", 13, brass); });
        ink.cord("-83,-6 83,-6", 8, brass);
        beastFace(ink, {0, 8, 0, 0.8}, brass);
    });
    sparkle(ink, {84, -76, 0, 0.6});
}

Draw favour(std::size_t index, things::Thing thing)
{
    return [=](Canvas& canvas) {
        sheet(canvas, canvas.box());
        goldFrame(canvas, canvas.box().inset(2), {.notch = 0, .line = 4});
        Ink::fit(canvas, {34, 44, 170, 172}, 2.4, [&](Ink& ink) { thing(ink, 2); });
        write(canvas, favours[index].first, {400, 100},
              {.size = 76, .color = palette::darkVermilion, .bold = true, .rough = 0.8});
        write(canvas, favours[index].second, {400, 186}, {.size = 36});
    };
}

Draw gilded(const char* words, double size, Color fill = palette::paper)
{
    return [=](Canvas& canvas) {
        gildedLetters(canvas, words, canvas.box().middle(), {.size = size, .bold = true}, fill);
    };
}

std::vector<Picture> pictures()
{
    const Look stretches{.grid = {16, 16, 128, 40}};
    std::vector<Picture> all{
        {"ririkao_sheet", 580, 296, &examination},
        {"ririkao_roller", 40, 340, &roller},
        {"ririkao_words", 380, 130,
         [](Canvas& canvas) {
             write(canvas, "日日考", canvas.box().middle(), {.size = 112, .bold = true, .rough = 1.2, .dry = 0.15});
         }},
        {"ririkao_seal", 64, 64, [](Canvas& canvas) { seal(canvas, canvas.box().inset(2), "字", {.wear = 0.25}); }},
        {"ririkao_rays", 256, 256, [](Canvas& canvas) { rays(canvas, rgb(0xFFD27A, 0.8)); }},
        {"caizi_slip", 160, 72, slip({0, 0, 0, 0}), stretches},
        {"caizi_slip_right", 160, 72, slip(palette::pine.faded(0.92)), stretches},
        {"caizi_slip_wrong", 160, 72, slip(palette::vermilion.faded(0.92)), stretches},
        {"atv_qa_guang", 720, 200, &beam},
        {"shuxing_backbar", 520, 68, &band}};
    for (const Verdict& verdict : verdicts)
        all.push_back({rt::textOf(verdict.clip, "_words"), 600, 170,
                       gilded(verdict.words, 132, verdict.isPraise ? rgb(0xFFE9A8) : rgb(0xD8D0C4))});
    for (const Chest& row : chests) {
        all.push_back({row.title, 260, 64, gilded(row.words, 46)});
        all.push_back({rt::textOf(row.clip, "_body"), 290, 240, [&row](Canvas& canvas) {
                           Ink::fit(canvas, canvas.box().inset(row.margin), 3,
                                    [&](Ink& ink) { chest(ink, row.color); });
                       }});
    }
    for (std::size_t i = 0; i < std::size(favours); ++i) {
        const bool isShared = i + 2 >= std::size(favours);
        all.push_back(
            {rt::textOf("nj_0", i + 1), 600, 260, favour(i, isShared ? &things::artOfWar : &things::wineJar)});
        if (!isShared) all.push_back({rt::textOf("ld_0", i + 1), 600, 260, favour(i, &things::cauldron)});
    }
    return all;
}

// --- Clips

constexpr int holds = 18000; // frames before one that only comes in would begin again

Clip unrolling()
{
    const auto rolls = [](double x) { return Layer{"", "ririkao_roller", {{0, 320, 170}, {10, x, 170}}}; };
    return {.name = "jiudan_ririkao",
            .width = 640,
            .height = 340,
            .loop = holds,
            .layers = {{"", "ririkao_sheet", {{0, 320, 170, 0.02}, {10, 320, 170}}},
                       rolls(24),
                       rolls(616),
                       stamped("ririkao_words", 300, 118, 10),
                       stamped("ririkao_seal", 516, 136, 24)}};
}

std::vector<Clip> clips()
{
    std::vector<Clip> all{unrolling()};
    for (const Verdict& verdict : verdicts)
        all.push_back({.name = verdict.clip,
                       .width = 600,
                       .height = 180,
                       .loop = holds,
                       .layers = {stamped(rt::textOf(verdict.clip, "_words"), 300, 85)}});
    constexpr int loop = 60;
    const Layer turning{
        "", "ririkao_rays", {{0, 180, 140, 1.8, 1.8}, {loop, 180, 140, 1.8, 1.8, 2 * std::numbers::pi / 14}}};
    for (const Chest& row : chests)
        all.push_back({.name = row.clip,
                       .width = 360,
                       .height = 280,
                       .loop = loop,
                       .layers = {turning, hovering(rt::textOf(row.clip, "_body"), 180, 140, loop, 6)}});
    return all;
}

// --- Sounds

using Instrument = sound::Wave (*)(Dice&, double, double);

Sound note(std::string_view name, Instrument instrument, double pitch, double at, sound::Kind kind = sound::Kind::faint)
{
    return {name,
            [=] {
                constexpr double rings = 0.9;
                Dice dice(name);
                sound::Tape tape(at + rings);
                tape.add(instrument(dice, pitch, rings), at);
                return tape;
            },
            kind};
}

// A run up the strings while the scroll opens, then drum and bells as the words come down.
std::vector<Sound> sounds()
{
    using namespace sound;
    std::vector<Sound> all{note("sou_guangshu_1", &zither, 294, 0),
                           note("sou_guangshu_2", &zither, 330, 0.06),
                           note("sou_guangshu_3", &zither, 392, 0.12),
                           note("sou_guangshu_4", &zither, 440, 0.18),
                           note("sou_guangshu_5", &zither, 494, 0.24),
                           note("sou_guangshu_6", &zither, 588, 0.3),
                           note("sou_guangshu_7", &zither, 660, 0.36),
                           note("ext_sou_Get_3", &drum, 98, 0.56),
                           note("ext_sou_Get_4", &bell, 784, 0.56),
                           note("ext_sou_Get_5", &bell, 880, 0.72),
                           note("ext_sou_Get_6", &bell, 988, 0.88),
                           note("ext_sou_Get_7", &sound::wood, 392, 1.04),
                           note("ext_sou_Get_8", &bell, 1176, 1.04),
                           note("ext_sou_Get_9", &zither, 196, 1.04),
                           note("sou_caizi_right", &bell, 1176, 0, Kind::interface),
                           note("sou_caizi_wrong", &sound::wood, 165, 0, Kind::interface)};
    for (const Verdict& verdict : verdicts)
        all.push_back({verdict.sound,
                       [&verdict] {
                           const Part parts[]{{&zither, verdict.tune, 1, 0, 0.8}, {&drum, "1,", 0.5, 0, 0.5, -1}};
                           return play(Score{verdict.sound, 392, 0.2, 12, parts, 0.3});
                       },
                       Kind::ceremony});
    return all;
}

} // namespace

extern const Feature courtesy;
const Feature courtesy{.name = "courtesy",
                       .tables = {{"basicPub", &settings}, {"consumeCon", &boxes}},
                       .pictures = &pictures,
                       .clips = &clips,
                       .sounds = &sounds};

} // namespace content
