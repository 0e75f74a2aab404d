// The arena's ladders and the ennoblement war: their tables, wooden tablets on a wall, a terrace under the night sky,
// and the page of the war log.
#include "content/art/Airs.h"
#include "content/art/Emblems.h"
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Plates.h"
#include "content/features/ledger.h"
#include "content/make/Clips.h"
#include "content/make/Packages.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Ladders

// clang-format off
constexpr std::pair<const char*, const char*> bands[]{
    {"新野三友", "g1001 g1002 g1003"},
    {"市井奇人", "g1004 g1007 g1008 g1031"},
    {"山泽之士", "g1015 g1032 g1033 g1021"},
    {"巾帼不让", "g1102 g1104 g1224 g1374"},
    {"老当益壮", "g1006 g1039 g1105 g1201"},
    {"帷幄运筹", "g1080 g1101 g1342 g1373"},
};

// A ladder's general, and behind "+" those who may fight beside him. With "*" the other players have founded it.
struct Category
{
    int type;
    const char* ladders;
};
constexpr Category categories[]{
    {3, "g1001+g1003 *g1000+g1001 g1006+g1009 *g1035+g1013 *g1105+g1039 g1201+g1000+g1035 *g1205+g1032 g1304+g1201+g1105"},
    {2, "g1003+g1001 *g1031+g1004 g1015+g1021 *g1100+g1103 *g1107+g1037 *g1352+g1134 g1055+g1352+g1107 g1381+g1100"},
    {4, "g1002+g1008 *g1034+g1030 *g1342+g1034 *g1108+g1122 *g1080+g1342 g1373+g1101 g1340+g1202+g1014 g1303+g1109"},
    {5, "g1005+g1020 *g1014+g1038 g1036+g1005 *g1101+g1030 *g1106+g1263 *g1122+g1036 g1204+g1039 g1300+g1106+g1263"},
};
// clang-format on

Value listOf(const std::vector<std::string>& texts) { return rt::array({texts.begin(), texts.end()}); }

Value ladders()
{
    const Value fixed = rt::array(), single = rt::array();
    for (const auto& [title, gids] : bands)
        fixed.push(rt::record({{"type", fixed.size()}, {"title", title}, {"gids", listOf(rt::split(gids, " "))}}));
    for (const Category& category : categories) {
        const Value rows = rt::array();
        for (const std::string& ladder : rt::split(category.ladders, " ")) {
            const bool isFounded = ladder.starts_with('*');
            const Value gids = listOf(rt::split(ladder.substr(isFounded), "+"));
            rows.push(rt::record({{"gid", gids[0]}, {"attachGids", gids.slice(1)}, {"isFounded", int(isFounded)}}));
        }
        single.push(rt::record({{"type", category.type}, {"ladders", rows}}));
    }
    const Value group = rt::array({rt::record({{"type", 0}, {"title", "群英榜"}})});
    return rt::record(
        {{"yanwutaiList", rt::record({{"multiList", group}, {"fixedList", fixed}, {"singleList", single}})}});
}

Value settings()
{
    return rt::record(
        {{"yanwutai", rt::record({{"maxFightIndex", 3}, {"maxSkillTime", 4}})},
         {"fenghou", rt::record({{"week", rt::array({0, 1, 2, 0, 1, 1, 2})},
                                 {"maxBMNum", 20},
                                 {"rounds", 10},
                                 {"fightPScale", rt::array({0.6, 0.65, 0.75, 0.8, 0.9, 1, 1.1, 1.2, 1.3, 1.5})},
                                 {"randomTop", 4},
                                 {"randomChoose", 4},
                                 {"aliveCost", 20},
                                 {"modifyKouHaoCost", 10},
                                 {"limitUpLen", 11}})}});
}

Value costs()
{
    return rt::record({{"selectIndexRankCost", package({money(500)})},
                       {"createYWTRankListCost", package({money(2000), gold(20)})},
                       {"pvpLeader0", package({gold(200), money(30000)})},
                       {"pvpLeader1", package({gold(120), money(20000)})},
                       {"pvpLeader2", package({gold(80), money(12000)})}});
}

Value lock()
{
    return rt::record(
        {{"yanwutaiKaiQi", rt::record({{"storyId", rt::array({"m1005"})}, {"tips", "坐拥三城之后，方可登台演武。"}})}});
}

// --- The wall and its tablets

void fillPath(Canvas& canvas, const Path& path)
{
    for (const Spot& spot : path.traced(true))
        cairo_line_to(canvas, spot.x, spot.y);
    cairo_close_path(canvas);
    cairo_fill(canvas);
}

void fillBox(Canvas& canvas, const Box& box, const Color& color)
{
    canvas.use(color);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_fill(canvas);
}

void disc(Canvas& canvas, Spot middle, double radius, const Color& color)
{
    canvas.use(color);
    fillPath(canvas, oval(middle.x, middle.y, radius));
}

// Old brick between two pillars. What stands at its foot shows below a short list.
void wall(Canvas& canvas)
{
    constexpr int length = 120, course = 46;
    fillBox(canvas, canvas.box(), rgb(0x1E1815));
    for (int row = 0; row * course < canvas.height(); ++row)
        for (int x = -(row % 2) * length / 2; x < canvas.width(); x += length) {
            const Color clay = mix(rgb(0x332A26), rgb(0x453A33), canvas.dice.unit());
            fillBox(canvas, {x + 2.0, row * course + 2.0, length - 3, course - 3}, clay);
            fillBox(canvas, {x + 2.0, row * course + 2.0, length - 3, 2}, lighter(clay, 0.07));
        }
    for (const double x : {0.0, canvas.width() - 14.0})
        fillBox(canvas, {x, 0, 14, double(canvas.height())}, darker(palette::darkVermilion, 0.35));

    const double foot = canvas.height() - 150;
    halo(canvas, {canvas.width() / 2.0, foot - 110}, 330, rgb(0xE08A44, 0.35));
    veil(canvas, {0, foot, double(canvas.width()), 150}, rgb(0x5A3A28), rgb(0x1E1410));
    fillBox(canvas, {0, foot - 3, double(canvas.width()), 3}, palette::darkGold);
    const auto stand = [&](double x, double wide, double high, const std::function<void(Ink&)>& thing) {
        halo(canvas, {x - wide * 0.55, foot - 4, wide * 1.1, 44}, rgb(0, 0.7));
        Ink::fit(canvas, {x - wide / 2, foot + 18 - high, wide, high}, 2, thing);
    };
    stand(canvas.width() / 2.0, 190, 190, &emblems::warDrum);
    stand(150, 190, 230, [](Ink& ink) { emblems::standard(ink, "武", palette::cinnabar); });
    stand(570, 190, 230, [](Ink& ink) { emblems::standard(ink, "艺", palette::azurite); });
}

void tablet(Canvas& canvas, bool isOwn)
{
    const Box box{4, 3, canvas.width() - 8.0, canvas.height() - 10.0};
    const Color timber = isOwn ? rgb(0xF2D795) : rgb(0xDDBF8C);
    notchedPath(canvas, {box.x + 2, box.y + 6, box.width, box.height}, 8);
    canvas.use(palette::ink.faded(0.6));
    cairo_fill(canvas);
    {
        const Saved saved(canvas);
        notchedPath(canvas, box, 8);
        cairo_clip_preserve(canvas);
        gradient(canvas, box,
                 {{0, lighter(timber, 0.3)}, {0.12, timber}, {0.9, darker(timber, 0.06)}, {1, darker(timber, 0.3)}},
                 false);
        cairo_fill(canvas);
        for (int i = 0; i < 46; ++i) {
            const double y = canvas.dice.between(box.y, box.bottom()), x = canvas.dice.between(-200, box.width);
            const double length = canvas.dice.between(160, 460), bend = canvas.dice.between(-3, 3);
            flick(canvas, {x, y}, {x + length, y + bend}, 1.6, wood.faded(0.16), bend / 100);
        }
    }
    notchedPath(canvas, box, 8);
    canvas.use(isOwn ? palette::vermilion : darker(wood, 0.4));
    cairo_set_line_width(canvas, isOwn ? 4 : 2);
    cairo_stroke(canvas);
    for (const double x : {box.x + 15, box.right() - 15}) { // its nails
        disc(canvas, {x, box.y + 17}, 4.5, darker(bronze, 0.4));
        disc(canvas, {x - 1, box.y + 16}, 2.6, brass);
    }
}

void placeSeal(Canvas& canvas, Color metal, const char* number)
{
    const Box box = canvas.box().inset(4);
    notchedPath(canvas, box, 7);
    gradient(canvas, box, {{0, lighter(metal, *number ? 0.5 : 0.08)}, {0.5, metal}, {1, darker(metal, 0.3)}}, false);
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    if (!*number) return;
    notchedPath(canvas, box.inset(5), 5);
    canvas.use(darker(metal, 0.45));
    cairo_stroke(canvas);
    write(canvas, number, box.middle(), {.size = 44, .color = darker(metal, 0.75), .bold = true, .rough = 0.4});
}

void stamp(Canvas& canvas, const char* words, bool isRound)
{
    seal(canvas, canvas.box().inset(2), words,
         {.round = isRound, .wear = 0.25, .color = isRound ? palette::pine : palette::vermilion});
}

void band(Canvas& canvas)
{
    gradient(canvas, canvas.box(),
             {{0, palette::ink.faded(0)}, {0.24, palette::ink.faded(0.92)}, {1, palette::ink.faded(0.95)}}, false);
    cairo_paint(canvas);
}

// --- Flags and banners

// It hangs from a rod, and ends in a swallow's tail.
void hangingFlag(Canvas& canvas, Color cloth, const char* words)
{
    Ink::fit(canvas, canvas.box().inset(3), 1.8, [&](Ink& ink) {
        ink.shape("=-44,8 44,8 44,190 0,164 -44,190", cloth,
                  [&] { ink.even("=-36,18 36,18 36,175 0,154 -36,175 -36,18", 2, brass); });
        ink.cord("=-54,8 54,8", 7, wood);
        ink.both([&] { ink.gem(55, 8, 5.5, brass); });
        const auto signs = rt::toCodePoints(words);
        for (std::size_t i = 0; i < signs.size(); ++i) {
            std::string sign;
            rt::appendCodePoint(sign, signs[i]);
            ink.write(sign, 0, 58 + 56.0 * double(i), 50, palette::paper);
        }
    });
}

void flagTitle(Canvas& canvas)
{
    gildedLetters(canvas, "积分", canvas.box().middle(), {.size = 44, .bold = true, .upright = true});
}

// On its pole, which stands in the middle of the picture's lower edge; the cloth flies to one side.
void warBanner(Canvas& canvas, Color cloth, double side)
{
    Ink::draw(canvas, 1.8, [&](Ink& ink) {
        ink.warped([&](Spot spot) { return Spot{canvas.width() / 2.0 + side * spot.x, spot.y}; },
                   [&] {
                       ink.shape(ragged("0,34! 40,40 76,56 108,84! 74,108 38,122 0,136!", 7), brass);
                       ink.shape("0,42! 36,48 66,62 92,84! 66,102 34,114 0,126!", cloth,
                                 [&] { cloudCurl(ink, {36, 84, 0, 0.75}, palette::lightGold); });
                       ink.cord("=0,26 0,252", 7, wood);
                       ink.metal("=0,3 7,22 0,32 -7,22", steel);
                   });
    });
}

void clash(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    halo(canvas, canvas.box(), palette::lightGold.faded(0.8));
    disc(canvas, middle, 54, palette::gold);
    disc(canvas, middle, 50, palette::vermilion);
    disc(canvas, middle, 41, palette::paper);
    write(canvas, "战", middle,
          {.size = 62, .color = palette::darkVermilion, .bold = true}); // as on the drum of fights
}

// --- The war

void night(Canvas& canvas)
{
    const Box all = canvas.box();
    gradient(canvas, all, {{0, rgb(0x0E1428)}, {0.45, rgb(0x22304F)}, {0.75, rgb(0x3A4563)}, {1, rgb(0x151A2A)}},
             false);
    cairo_paint(canvas);
    for (int i = 0; i < 260; ++i) {
        const Spot star{canvas.dice.unit() * all.width, canvas.dice.unit() * all.height * 0.7};
        const double size = std::pow(canvas.dice.unit(), 5);
        disc(canvas, star, 0.7 + 1.5 * size, palette::paper.faded(0.35 + 0.6 * size));
    }
    const Light moonlit{
        .mist = rgb(0x3A4563), .high = rgb(0x182440), .middle = rgb(0x1D2C42), .low = rgb(0x2A3650), .ink = 0.7};
    range(canvas, {.room = {-60, all.height * 0.5, all.width + 120, all.height * 0.3}, .haze = 0.5}, moonlit);
    const Box court{all.width * 0.17, all.height * 0.575, all.width * 0.66, 150}; // where titles are given
    Canvas town(canvas.width(), canvas.height(), "town");
    city(town, court);
    cairo_set_operator(town, CAIRO_OPERATOR_ATOP);
    town.use(rgb(0x18233E, 0.72));
    cairo_paint(town);
    canvas.put(town);
    for (int i = 0; i < 9; ++i) {
        const Spot lamp{court.x + court.width * (i + 0.5) / 9, court.bottom() - 46};
        halo(canvas, {lamp.x - 26, lamp.y - 26, 52, 52}, palette::amber.faded(0.7));
        disc(canvas, lamp, 3, rgb(0xFFE2A0));
    }
    range(canvas, {.room = {-80, all.height * 0.68, all.width + 160, all.height * 0.32}, .mountains = 5, .haze = 0.15},
          moonlit);
    gradient(canvas, all, {{0.72, rgb(0x10131F, 0)}, {1, rgb(0x10131F, 0.95)}}, false);
    cairo_paint(canvas);
}

void throne(Ink& ink)
{
    ink.metal("|0,-84 14,-78 22,-68 38,-70! 34,-48 32,-26! 0,-26!", brass, [&] {
        ink.shape("|0,-70 22,-58! 22,-30! 0,-30!", palette::vermilion);
        ink.write("侯", 0, -48, 26, palette::lightGold);
    });
    ink.both([&] { ink.metal("=30,-40 44,-44 44,0 32,0", brass); });
    ink.shape("=-32,-28 32,-28 34,-16 -34,-16", palette::vermilion);
    ink.metal("=-34,-16 34,-16 34,0 -34,0", brass);
}

// Nine steps from the lower left, each with room for the mark of its round, and the throne's landing.
void terrace(Canvas& canvas)
{
    halo(canvas, {470, -30, 220, 220}, palette::lightGold.faded(0.45));
    disc(canvas, {586, 66}, 62, rgb(0xF3E7CF, 0.92));
    Ink::draw(canvas, 1.4, [](Ink& ink) {
        const Color stone = rgb(0x56607A);
        for (int i = 9; i >= 0; --i) {
            const double left = 24 + 56 * i, right = left + (i == 9 ? 112 : 56), top = 258 - 19 * i;
            ink.tile(Path(Line{{left, top}, {right, top}, {right, 339}, {left, 339}}, true),
                     darker(stone, 0.25 + 0.06 * (i % 2)));
            ink.tile(Path(Line{{left - 4, top - 3}, {right, top - 3}, {right, top + 5}, {left - 4, top + 5}}, true),
                     lighter(stone, 0.55));
            if (i < 9 && i % 2 == 0) {
                ink.glow(left + 26, top - 22, 26, palette::amber.faded(0.55));
                flame(ink, {left + 26, top - 13, 0, 0.36}, palette::cinnabar);
                ink.at({left + 26, top - 3}, [&] { ink.metal("=-11,-12 11,-12 6,-4 8,0 -8,0 -6,-4", bronze); });
            }
            if (i > 3) cloudCurl(ink, {left + (right - left) / 2, top + 100 + 4.0 * i, 0, 0.6}, lighter(stone, 0.25));
        }
        ink.at({584, 84, 0, 0.92}, [&] { throne(ink); });
    });
    canvas.thin(canvas.box(), [](double, double y) { return std::clamp((339 - y) / 26, 0.0, 1.0); });
}

void stepMark(Canvas& canvas, Color face, Color rim)
{
    disc(canvas, canvas.box().middle(), canvas.width() / 2.0 - 1, rim);
    disc(canvas, canvas.box().middle(), canvas.width() / 2.0 - 3.5, face);
}

void warTitle(Canvas& canvas)
{
    halo(canvas, canvas.box(), palette::lightGold.faded(0.22));
    gildedLetters(canvas, "封侯战", {canvas.width() / 2.0, 150},
                  {.size = 88, .bold = true, .upright = true, .rough = 0.6});
    seal(canvas, {canvas.width() / 2.0 - 22, 296, 44, 44}, "爵");
}

void panel(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.7, .size = 48});
    for (const double y : {2.0, 72.0, canvas.height() - 2.0})
        goldRule(canvas, {y == 72 ? 120.0 : -200, y}, {canvas.width() + (y == 72 ? -120.0 : 200), y}, 2.5);
}

void card(Canvas& canvas)
{
    {
        const Saved saved(canvas);
        notchedPath(canvas, canvas.box().inset(1), 7);
        cairo_clip(canvas);
        paper(canvas, canvas.box());
    }
    goldFrame(canvas, canvas.box().inset(2), {.notch = 7});
}

// Its tail points at the other side.
void sideBanner(Canvas& canvas, Color cloth, bool isLeft)
{
    if (!isLeft) cairo_translate(canvas, canvas.width(), 0), cairo_scale(canvas, -1, 1);
    useGold(canvas, canvas.box());
    fillPath(canvas, "=0,2 349,2 314,60 349,118 0,118");
    gradient(canvas, canvas.box(), {{0, darker(cloth, 0.45)}, {1, cloth}});
    fillPath(canvas, "=0,6 341,6 309,60 341,114 0,114");
}

void arrow(Canvas& canvas, const char* strokes)
{
    plate(canvas, canvas.box().inset(2), {.lacquer = palette::lacquer, .notch = 6});
    sign(canvas, canvas.box().inset(10), strokes);
}

std::vector<Picture> pictures()
{
    const Look stretched{.grid = {30, 30, 600, 60}};
    return {{"textures/other/ywt_wall.atf", 720, 1280, &wall, {.painting = true}},
            {"yw_di", 660, 124, with(&tablet, false), stretched},
            {"yw_di_own", 660, 124, with(&tablet, true), stretched},
            {"ywt_seal_gold", 80, 80, with(&placeSeal, rgb(0xE6B93E), "壹")},
            {"ywt_seal_silver", 80, 80, with(&placeSeal, rgb(0xC4CBD2), "贰")},
            {"ywt_seal_bronze", 80, 80, with(&placeSeal, rgb(0xC98552), "叁")},
            {"ywt_seal_plain", 80, 80, with(&placeSeal, rgb(0x54392B), "")},
            {"ywt_sign_own", 68, 68, with(&stamp, "我", true)},
            {"ywt_sign_reach", 72, 72, with(&stamp, "战", false)},
            {"ywt_band", 16, 272, &band},
            {"ywt_flag_score", 124, 200, with(&hangingFlag, palette::azurite, "积分")},
            {"yw_lj", 124, 200, with(&hangingFlag, palette::vermilion, "领赏")},
            {"flag_back", 124, 200, with(&hangingFlag, palette::azurite, "")},
            {"yw_jf", 64, 120, &flagTitle},

            {"textures/other/fh_bg.atf", 720, 1280, &night, {.painting = true}},
            {"fh_title", 170, 350, &warTitle},
            {"fh_terrace", 664, 340, &terrace},
            {"fh_step", 44, 44, with(&stepMark, rgb(0x252B3D), rgb(0x6C7690))},
            {"fh_step_won", 44, 44, with(&stepMark, palette::lightGold, palette::darkGold)},
            {"fh_step_next", 52, 52, with(&stepMark, palette::vermilion, palette::lightGold)},
            {"fh_panel", 720, 390, &panel},
            {"fh_card", 430, 130, &card, {.grid = {20, 20, 390, 90}}},
            {"fh_side_own", 350, 120, with(&sideBanner, palette::vermilion, true)},
            {"fh_side_other", 350, 120, with(&sideBanner, palette::azurite, false)},
            {"fh_previous", 64, 64, with(&arrow, "=15,4 7,12 15,20")},
            {"fh_next", 64, 64, with(&arrow, "=9,4 17,12 9,20")},
            {"fh_banner_own", 236, 256, with(&warBanner, palette::vermilion, -1.0)},
            {"fh_banner_other", 236, 256, with(&warBanner, palette::azurite, 1.0)},
            {"fh_clash", 150, 150, &clash}};
}

// --- Motion and sound

// About the rod from which it hangs.
Clip swaying(const char* name, const char* picture, int frames)
{
    const auto at = [](double share) {
        const double turn = 0.035 * std::sin(share * 2 * std::numbers::pi);
        return Pose{.x = 62 - 92 * turn, .y = 100, .rotation = turn};
    };
    return {.name = name, .width = 124, .height = 200, .loop = frames, .layers = {{"", picture, along(frames, 3, at)}}};
}

// Two banners draw back, strike together, and stand crossed.
Clip versus()
{
    constexpr int frames = 96, strike = 8;
    const auto banner = [](const char* picture, double side) {
        const auto at = [=](double frame, double x, double turn) {
            return Pose{frame, 200 + side * x, 130, 1, 1, side * turn};
        };
        return Layer{"",
                     picture,
                     {at(0, 92, -0.05), at(strike, 14, 0.56), at(strike + 4, 20, 0.48), at(48, 20, 0.52),
                      at(frames - 14, 20, 0.48), at(frames, 92, -0.05)}};
    };
    const auto sign = [](double frame, double scale, double alpha) {
        return Pose{frame, 200, 168, scale, scale, 0, alpha};
    };
    return {.name = "fh_vs",
            .width = 400,
            .height = 260,
            .loop = frames,
            .layers = {banner("fh_banner_own", -1),
                       banner("fh_banner_other", 1),
                       {"",
                        "fh_clash",
                        {sign(0, 1.8, 0), sign(strike - 3, 1.8, 0), sign(strike + 1, 0.95, 1), sign(strike + 4, 1, 1),
                         sign(frames - 14, 1, 1), sign(frames - 6, 1, 0), sign(frames, 1.8, 0)}}}};
}

std::vector<Clip> clips()
{
    return {swaying("yanwutai_qizhijifen", "ywt_flag_score", 72), swaying("yanwutai_qizhi", "yw_lj", 60), versus()};
}

sound::Tape gong()
{
    Dice dice("gong");
    sound::Tape tape(2.6);
    tape.add(sound::gong(dice, 140, 2.6), 0);
    tape.add(sound::drum(dice, 70, 0.5), 0, 0.4);
    return tape;
}

sound::Tape warDrum()
{
    Dice dice("war drum");
    sound::Tape tape(1.4);
    for (const auto& [at, volume] : {std::pair{0.0, 0.4}, {0.13, 0.5}, {0.27, 1.0}})
        tape.add(sound::warDrum(dice, volume < 1 ? 92 : 64, 1), at, volume);
    return tape;
}

std::vector<Sound> sounds()
{
    return {{"ywt_gong", &gong, sound::Kind::ceremony}, {"fh_drum", &warDrum, sound::Kind::ceremony}};
}

// --- The war log

constexpr std::string_view logPage = R"(<div class="ledger">@pvplog@</div>
<script type="application/json">{"tips": @loginfo@, "uid": "@uid@"}</script>
)";

Files files() { return {{"pvplog/pvplog.htm", ledgerPage(logPage)}}; }

} // namespace

extern const Feature arena;
const Feature arena{
    .name = "arena",
    .tables = {{"yanwutaiList", &ladders}, {"basicPub", &settings}, {"consumeCon", &costs}, {"moduleOpening", &lock}},
    .pictures = &pictures,
    .clips = &clips,
    .sounds = &sounds,
    .files = &files};

} // namespace content
