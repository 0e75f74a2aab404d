// The quiz: scholars in a bamboo grove, the scroll that opens a round, and the wood block of its last seconds.
#include "content/art/Airs.h"
#include "content/art/Bystanders.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/make/EventLook.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- The grove

constexpr double width = EventLook::width, height = EventLook::height;

void bamboo(Canvas& canvas, Spot foot, double girth, const Color& color)
{
    Dice& dice = canvas.dice;
    const double lean = dice.between(-0.07, 0.07), joint = girth * 4 + 46;
    for (double y = foot.y, length = joint * dice.between(0.4, 1); y > -joint; y -= std::exchange(length, joint)) {
        const auto at = [&](double high) { return Spot{foot.x + lean * (foot.y - high), high}; };
        const Spot top = at(y - length + 4);
        stroke(canvas, curve({at(y), at(y - length / 2), top}),
               {.width = girth, .color = color, .dry = 0.12, .tip = 0.92, .shake = 0.3});
        flick(canvas, {top.x - girth * 0.7, top.y - 2}, {top.x + girth * 0.7, top.y - 2}, girth * 0.25 + 1,
              darker(color, 0.5), 2);
        if (top.y > 470 || dice.below(3) == 0) continue;
        const double side = dice.below(2) ? 1 : -1, reach = girth * 2 + 34;
        const Spot twig{top.x + side * reach, top.y - reach * 0.4};
        flick(canvas, top, twig, 2.2, color);
        for (int leaf = 0; leaf < 5; ++leaf) {
            const double angle = -0.1 + 0.42 * leaf + dice.between(-0.15, 0.15), size = reach * dice.between(0.8, 1.2);
            flick(canvas, twig, {twig.x + side * size * std::cos(angle), twig.y + size * std::sin(angle)}, size * 0.17,
                  darker(color, 0.15), 3);
        }
    }
}

void grove(Canvas& canvas)
{
    sky(canvas, {820, 300}, 700);
    veil(canvas, canvas.box(), rgb(0x9CC0A0, 0.45), rgb(0xE8E6C0, 0.2));
    for (double x = 10; x < width; x += canvas.dice.between(34, 70))
        bamboo(canvas, {x, 640}, 8, rgb(0x8FB49A, 0.7));
    mist(canvas, {0, 380, width, 380}, 0.9);
    veil(canvas, {0, 600, width, height - 600}, rgb(0xA8B478, 0), rgb(0x74905A));
    for (const double x : {90.0, 250.0, 420.0, 520.0, 700.0, 985.0, 1090.0, 1200.0})
        bamboo(canvas, {x, 660 + canvas.dice.between(0, 24)}, 15, rgb(0x5E9468));
    rock(canvas, {.foot = {1200, 790}, .width = 300, .height = 210, .steep = 0.5});
    Ink::draw(canvas, 2.4, [](Ink& ink) {
        ink.shape("=600,690 1060,690 1130,790 530,790", dye::hemp,
                  [&] { ink.cord("534,784 1126,784", 12, dye::teal); });
        ink.at({835, 712, 0, 1.3}, [&] { seatedScholar(ink, {dye::ochre, dye::brown, ivory, true}, false); });
        ink.at({650, 768, 0, 1.45}, [&] { seatedScholar(ink, {dye::white, dye::blue}, true); });
        ink.at({1020, 770, 0, 1.45},
               [&] { mirrored(ink, [&] { seatedScholar(ink, {dye::sky, dye::navy, dye::black, true}, false); }); });
        ink.at({836, 748}, [&] { // a zither between them
            ink.shape("-84,-8! 70,-14 86,-2 72,14 -84,12!", dye::wine, [&] {
                for (const double y : {-5.0, 0.0, 5.0})
                    ink.even(Line{{-80, y + 2}, {78, y}}, 1, ivory);
            });
        });
        ink.at({520, 752, 0, 0.5}, [&] { things::wineJar(ink, 1); });
    });
    for (const double x : {30.0, 1140.0, 1255.0})
        bamboo(canvas, {x, height + 20}, 25, rgb(0x2F6248));
}

constexpr EventLook look{"shishuoxinyu", "世说新语", &grove};

// --- The scroll

constexpr int scrollWidth = 360, scrollHeight = 200, rollerWidth = 26, sheetWidth = scrollWidth - 2 * rollerWidth;

void sheet(Canvas& canvas)
{
    const Box all = canvas.box();
    veil(canvas, all, dye::teal, darker(dye::teal, 0.25));
    paper(canvas, {10, 14, all.width - 20, all.height - 28});
}

void roller(Canvas& canvas)
{
    Ink::draw(canvas, 1.6, [](Ink& ink) {
        ink.metal("=8,3 18,3 18,197 8,197", brass);
        ink.shape("=3,17 23,17 23,183 3,183", dye::teal);
    });
}

void invitation(Canvas& canvas)
{
    write(canvas, "请君作答", {116, 45}, {.size = 54, .bold = true, .rough = 0.8, .dry = 0.1});
    seal(canvas, {232, 44, 30, 30}, "问");
}

std::vector<Clip> clips()
{
    constexpr double x = scrollWidth / 2.0, y = scrollHeight / 2.0, reach = (sheetWidth + rollerWidth) / 2.0 - 4;
    const auto rolling = [&](double side) {
        return Layer{"", "ssxy_roller", {{0, x + side * 11, y}, {4, x + side * 11, y}, {16, x + side * reach, y}}};
    };
    const Layer unrolling{"", "ssxy_sheet", {{0, x, y, 0.04}, {4, x, y, 0.04}, {16, x, y}}};
    const Layer words{"", "ssxy_words", {{0, x, y, 1, 1, 0, 0}, {14, x, y, 1, 1, 0, 0}, {22, x, y}}};
    return {{.name = "ssxy_ani0",
             .width = scrollWidth,
             .height = scrollHeight,
             .frames = 44,
             .layers = {unrolling, words, rolling(-1), rolling(1)}}};
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"ssxy_sheet", sheetWidth, 160, &sheet},
                             {"ssxy_roller", rollerWidth, scrollHeight, &roller},
                             {"ssxy_words", 266, 90, &invitation}};
    look.addPictures(all);
    return all;
}

sound::Tape tick()
{
    Dice dice("ssxy_tick");
    sound::Tape tape(0.25);
    tape.add(sound::wood(dice, 880, 0.2), 0, 0.8);
    return tape;
}

Value settings()
{
    constexpr int questions = 5, seconds = 20, slack = 30;
    return look.settingsWith({{"roundTimes", 3},
                              {"typeCost", rt::array({0, 20})},
                              {"questionNum", questions},
                              {"answerTime", seconds},
                              {"overtime", questions * seconds + slack}});
}

} // namespace

extern const Feature quiz;
const Feature quiz{.name = "quiz",
                   .tables = {{"basicPub", &settings}, {"atvImgCoord", [] { return look.placesRow(); }}},
                   .pictures = &pictures,
                   .clips = &clips,
                   .sounds = [] { return std::vector<Sound>{{"ssxy_tick", &tick, sound::Kind::faint}}; }};

} // namespace content
