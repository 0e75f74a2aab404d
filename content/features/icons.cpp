// What icons and cards are made of: grounds in the colours of the qualities, bars, and the marks that stand on them.
// Marks keep to the edges, so that a face or a thing stays clear at the smallest size.
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Plates.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::gold, palette::lightGold, palette::vermilion, palette::deepLacquer;

constexpr double turn = 2 * std::numbers::pi;
constexpr int side = 153, cardWidth = 190, cardHeight = 249;
constexpr Color plain = rgb(0x5C4D40), white = rgb(0xFFFFFF);

struct Quality
{
    const char *frame, *clip;
    Color color;
};
constexpr Quality qualities[]{
    {"shangdian_green", "suipian_green", palette::pine},   {"shangdian_blue", "suipian_blue", palette::azurite},
    {"shangdian_purple", "suipian_violet", palette::plum}, {"shangdian_golden", "suipian_yellow", palette::amber},
    {"shangdian_red", "suipian_red", palette::cinnabar},
};

void fill(Canvas& canvas, const Color& color)
{
    canvas.use(color);
    cairo_fill_preserve(canvas);
}

void edge(Canvas& canvas, const Color& color, double width)
{
    canvas.use(color);
    cairo_set_line_width(canvas, width);
    cairo_stroke(canvas);
}

void circle(Canvas& canvas, double inset)
{
    cairo_new_sub_path(canvas);
    cairo_arc(canvas, canvas.width() / 2.0, canvas.height() / 2.0, canvas.width() / 2.0 - inset, 0, turn);
}

// Fills the present path with a colour that is lightest above the middle.
void fillLit(Canvas& canvas, const Color& color)
{
    Canvas light(canvas.width(), canvas.height(), "light");
    light.shade(light.box(), [&](double x, double y) {
        const double away = std::hypot(x / light.width() - 0.46, y / light.height() - 0.4);
        return mix(lighter(color, 0.22), darker(color, 0.5), smooth(0.05, 0.72, away));
    });
    const Saved saved(canvas);
    cairo_clip_preserve(canvas);
    canvas.put(light);
}

void drawn(Canvas& canvas, const std::function<void(Ink&)>& drawing)
{
    Ink::fit(canvas, canvas.box().inset(1), std::max(0.9, canvas.width() / 70.0), drawing);
}

// --- Grounds

// The higher the worth, the more gold: a thin line, a double one, and at last studs.
void ground(Canvas& canvas, Color color, int worth)
{
    const Box box = canvas.box().inset(2);
    notchedPath(canvas, box, 7);
    fillLit(canvas, color);
    canvas.use(rgb(0x120B08));
    cairo_set_line_width(canvas, 4);
    cairo_stroke_preserve(canvas);
    gild(canvas, worth < 0 ? 1.5 : 2.4, worth < 0 ? 0.55 : 1);
    if (worth < 2) return;
    notchedPath(canvas, box.inset(5), 7);
    gild(canvas, 1.2, 0.9);
    if (worth < 3) return;
    for (const double x : {box.x + 4, box.right() - 4})
        for (const double y : {box.y + 4, box.bottom() - 4})
            diamond(canvas, {x, y}, worth < 4 ? 8 : 11);
}

void skillPlace(Canvas& canvas) // where there is none yet
{
    notchedPath(canvas, canvas.box().inset(3), 7);
    canvas.use(rgb(0x120B08, 0.4));
    cairo_fill_preserve(canvas);
    gild(canvas, 1.6, 0.5);
}

void cardGround(Canvas& canvas) // a head without a strip under it shows only the upper part
{
    ground(canvas, palette::lacquer, 0);
    notchedPath(canvas, Box{0, 0, double(canvas.width()), canvas.width() * 32 / 27.0}.inset(2), 7);
    gild(canvas, 2.4, 1);
}

void border(Canvas& canvas) { goldFrame(canvas, canvas.box().inset(2), {.notch = 7}); }

void cardBack(Canvas& canvas, double fold) // with its upper left corner turned down so far
{
    const Box box = canvas.box().inset(2);
    {
        const Saved saved(canvas);
        notchedPath(canvas, box, 9);
        cairo_clip(canvas);
        lacquer(canvas, box, {.depth = 0.15, .clouds = 0.1, .size = 48});
    }
    goldFrame(canvas, box, {.notch = 9, .line = 1.8, .alpha = 0.9});
    if (fold == 0) return;
    Ink::draw(canvas, 1, [&](Ink& ink) { ink.metal(Path(Line{{4, fold}, {fold, 4}, {fold, fold}}, true), brass); });
    canvas.thin({0, 0, fold + 4, fold + 4}, [&](double x, double y) { return smooth(fold + 1, fold + 3, x + y); });
}

void slip(Canvas& canvas) // of paper
{
    const Box box = canvas.box().inset(1);
    Canvas sheet(canvas.width(), canvas.height(), "slip");
    paper(sheet, sheet.box(), {.age = 0.5, .stains = 0.4});
    notchedPath(canvas, box, 4);
    {
        const Saved saved(canvas);
        cairo_clip_preserve(canvas);
        canvas.put(sheet);
    }
    edge(canvas, palette::darkGold, 1.4);
}

void bar(Canvas& canvas, Color color, double ends) // which fades over that share at either end
{
    canvas.shade(canvas.box(), [&](double x, double) {
        const double along = x / canvas.width();
        return color.faded(smooth(0, ends, along) * smooth(1, 1 - ends, along));
    });
}

// It is tinted in pure colours. So it is dark, and the colour only wells up from its foot.
void nameStrip(Canvas& canvas)
{
    constexpr Color glow = rgb(0xA8709C); // yellow shall be amber
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double down = y / canvas.height(),
                     ends = smooth(0, 0.1, std::min(x, canvas.width() - x) / canvas.width());
        const double light = y > canvas.height() - 3 ? 1 : 0.12 + 0.34 * down * down;
        return mix(rgb(0x0C0808), glow, light).faded(0.9 * ends);
    });
}

void ruledBar(Canvas& canvas, Color color)
{
    bar(canvas, color, 0.06);
    for (const double y : {1.0, canvas.height() - 1.0})
        goldRule(canvas, {0, y}, {double(canvas.width()), y}, 1.8);
}

void label(Canvas& canvas)
{
    cairo_rectangle(canvas, -2, 0.5, canvas.width() + 1, canvas.height() + 2);
    fill(canvas, deepLacquer.faded(0.85));
    gild(canvas, 1, 0.6);
}

void disc(Canvas& canvas, Color color)
{
    circle(canvas, 2);
    fillLit(canvas, color);
    edge(canvas, rgb(0x120B08), 3);
}

void ring(Canvas& canvas)
{
    circle(canvas, 4.5);
    edge(canvas, rgb(0x120B08), 7);
    circle(canvas, 4.5);
    gild(canvas, 4);
}

void roundButton(Canvas& canvas)
{
    disc(canvas, rgb(0x6A2A22));
    ring(canvas);
}

// --- Signs of level and grade

void square(Canvas& canvas, Color color)
{
    cairo_rectangle(canvas, 1, 1, canvas.width() - 2, canvas.height() - 2);
    fillLit(canvas, color);
    cairo_new_path(canvas);
}

void rim(Canvas& canvas)
{
    cairo_rectangle(canvas, 2, 2, canvas.width() - 4, canvas.height() - 4);
    canvas.use(rgb(0x120B08));
    cairo_set_line_width(canvas, 4);
    cairo_stroke_preserve(canvas);
    gild(canvas, 2.2);
}

void blaze(Canvas& canvas, Color color, int times) // more tongues with each transformation
{
    drawn(canvas, [&](Ink& ink) {
        for (int i = 0, tongues = 6 + 2 * times; i < tongues; ++i)
            ink.at({.degrees = 360.0 * i / tongues},
                   [&] { ink.tile("-9,-14! -7,-24 3,-32! 3,-24 9,-14!", lighter(color, 0.1 + 0.15 * times)); });
        ink.metal(oval(0, 0, 20), times == 2 ? brass : bronze);
        ink.flat(oval(0, 0, 17), darker(color, 0.45));
    });
}

void star(Canvas& canvas, Color color)
{
    Line points;
    for (int i = 0; i < 10; ++i) {
        const double reach = i % 2 ? 5 : 10;
        points.push_back({reach * std::sin(i * turn / 10), -reach * std::cos(i * turn / 10)});
    }
    drawn(canvas, [&](Ink& ink) { ink.tile(Path(points, true), color); });
}

void shard(Canvas& canvas, Color color) // a broken ring of jade
{
    drawn(canvas, [&](Ink& ink) {
        ink.metal("-20,14! -17,-6 -3,-18 17,-20! 12,-12! 19,-6! 14,-1! 4,2 0,12! -6,9! -10,17!", ivory);
        ink.gem(-4, -5, 6, color);
    });
}

// --- Marks

void goldSign(Canvas& canvas, const char* strokes)
{
    for (const auto& [x, y] : {Spot{1.5, 2}, {-1, -1}, {1, -1}, {-1, 1.5}})
        sign(canvas, {x, y, double(canvas.width()), double(canvas.height())}, strokes, palette::ink);
    sign(canvas, canvas.box(), strokes);
}

void tick(Canvas& canvas)
{
    drawn(canvas, [](Ink& ink) { ink.metal("=-30,0 -20,-9 -8,4 24,-28 33,-20 -8,25", jadeGreen); });
}

void pencil(Canvas& canvas) { goldSign(canvas, "19,2 10,11; @10,10 12,12 8,17 3,18 5,14; 4,22 21,22"); }

void padlock(Canvas& canvas)
{
    drawn(canvas, [](Ink& ink) {
        ink.cord("-12,-4 -12,-18 0,-27 12,-18 12,-4", 6, iron);
        ink.metal("=-20,-6 20,-6 22,18 -22,18", brass);
        ink.flat(oval(0, 3, 4), palette::ink);
        ink.flat("=-1.5,3 1.5,3 3,13 -3,13", palette::ink);
    });
}

void word(Canvas& canvas, const char* text, Color color)
{
    circle(canvas, 2.5);
    fill(canvas, color);
    gild(canvas, 2);
    write(canvas, text, canvas.box().middle(), {.size = canvas.height() * 0.66, .color = palette::paper, .bold = true});
}

// In the corner, where it hides no face. Half of all contrast is lost, since it is shown half transparent.
void shout(Canvas& canvas, const char* text)
{
    const Box plate{canvas.width() - 88.0, 1, 87, canvas.height() - 2.0};
    notchedPath(canvas, plate, 5);
    fill(canvas, rgb(0x000000));
    gild(canvas, 2);
    write(canvas, text, plate.middle(), {.size = 25, .color = white, .bold = true});
}

void banner(Canvas& canvas, const char* text, Box box) // hangs from the top, with a swallow's tail
{
    const Line cloth{{box.x, box.y},
                     {box.right(), box.y},
                     {box.right(), box.bottom()},
                     {box.middle().x, box.bottom() - 8},
                     {box.x, box.bottom()}};
    Ink::draw(canvas, 1, [&](Ink& ink) { ink.shape(Path(cloth, true), vermilion); });
    write(canvas, text, {box.middle().x, box.middle().y - 3},
          {.size = box.width * 0.78, .color = palette::paper, .bold = true, .upright = true});
}

void halo(Canvas& canvas, Color color)
{
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        const double rays = 0.7 + 0.3 * std::cos(std::atan2(y - middle.y, x - middle.x) * 12);
        return color.faded(smooth(rays, 0.1, away));
    });
}

void spark(Canvas& canvas, Color color)
{
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y) / middle.x;
        return mix(white, lighter(color, 0.3), smooth(0.05, 0.4, away)).faded(std::pow(smooth(1, 0, away), 2));
    });
}

void slotSign(Canvas& canvas, Color color)
{
    drawn(canvas,
          [&](Ink& ink) { ink.tile("=0,-22 8,-20 20,-8 22,0 20,8 8,20 0,22 -8,20 -20,8 -22,0 -20,-8 -8,-20", color); });
}

void hourglass(Canvas& canvas)
{
    drawn(canvas, [](Ink& ink) {
        ink.tile("=-9,-12 9,-12 2,0 9,12 -9,12 -2,0", ivory);
        ink.both([&] { ink.tile("=0,-16 12,-16 12,-12 0,-12", brass), ink.tile("=0,16 12,16 12,12 0,12", brass); });
    });
}

void sweat(Canvas& canvas)
{
    drawn(canvas, [](Ink& ink) { ink.metal("0,-16! 8,-2 9,7 0,13 -9,7 -8,-2", rgb(0x7FC0E8)); });
}

void morale(Canvas& canvas)
{
    drawn(canvas, [](Ink& ink) { flame(ink, {}, coral); });
}

void bubble(Canvas& canvas)
{
    notchedPath(canvas, canvas.box().inset(4), 8);
    fill(canvas, deepLacquer.faded(0.88));
    gild(canvas, 1.6);
}

// --- Pictures of features, of empty slots, and of nobody

void thing(Canvas& canvas, things::Thing draw, int grade)
{
    Ink::fit(canvas, canvas.box().inset(12), 2, [&](Ink& ink) { draw(ink, grade); });
}

template <void (*draw)(Ink&, int, std::string_view), char32_t character>
void bearing(Ink& ink, int grade)
{
    draw(ink, grade, rt::fromCodePoints(std::u32string(1, character)));
}

template <Held what>
void weapon(Ink& ink, int grade)
{
    ink.at({.degrees = 40}, [&] { held(ink, what, {.quality = grade}); });
}

void crossedSwords(Ink& ink, int grade)
{
    ink.both([&] { ink.at({.x = -34, .degrees = 40}, [&] { held(ink, Held::sword, {.quality = grade}); }); });
}

void eye(Ink& ink, int)
{
    ink.shape("-40,0! -20,-17 0,-22 20,-17 40,0! 20,16 0,20 -20,16", ivory,
              [&] { ink.gem(0, 0, 16, palette::azurite); });
}

void turningArrow(Ink& ink, int)
{
    ink.cord("20,14 0,25 -22,12 -23,-10 -4,-25 16,-18", 9, brass);
    ink.metal("=8,-8 24,-30 32,-3", brass);
}

void onButton(Canvas& canvas, things::Thing draw, int grade) // above its caption
{
    Ink::fit(canvas, {20, 9, 60, 60}, 1.3, [&](Ink& ink) { draw(ink, grade); });
}

void shadowOf(Canvas& canvas, things::Thing draw)
{
    Canvas whole(canvas.width(), canvas.height(), "thing");
    thing(whole, draw, 0);
    canvas.shade(canvas.box(),
                 [&](double x, double y) { return palette::agedPaper.faded(0.4 * whole.coverAt(int(x), int(y))); });
    canvas.put(whole, 0, 0, 0.26);
}

void stranger(Canvas& canvas) // under a wide hat
{
    square(canvas, rgb(0x77808A));
    Ink::draw(canvas, 2, [](Ink& ink) {
        ink.at({80, 80}, [&] {
            ink.shape("|0,22 24,28 58,48 70,90! 0,90!", rgb(0x39414C));
            ink.shape(oval(0, 6, 24, 29), rgb(0x2A2422));
            ink.shape("=-26,14 26,14 20,40 0,52 -20,40", rgb(0x565F6B));
            ink.shape("|0,-52! 30,-26 66,-4! 30,2 0,4", rgb(0xC8A868), [&] {
                for (const double x : {-44, -22, 0, 22, 44})
                    ink.line(Path(Line{{0, -52}, {x, 4}}), 1.2, wood);
            });
        });
    });
}

std::vector<Picture> grounds()
{
    std::vector<Picture> all{
        {"shangdian_gray", side, side, with(&ground, plain, -1)},
        {"PropBack_Square", side, side, with(&ground, palette::agedPaper, 0)},
        {"Equip_PropBack_Square", side, side, with(&ground, plain, 0)},
        {"HeadBk0_Square", side, side, with(&ground, palette::lacquer, 0)},
        {"HeadBk0_Rec", side, side * 38 / 27, &cardGround},
        {"HeadBd0_Square", side, side, &border},
        {"HeadBd0_Rec", side, side * 32 / 27, &border},
        {"HeadNameBk", side, 32, &nameStrip},
        {"HeadProperBk0", side, 30, with(&bar, rgb(0x000000, 0.3), 0.1)},
        {"fk_card16_name", 60, 32, &label, {.grid = {4, 4, 52, 24}}},
        {"icon_num_shade", 60, 30, with(&bar, rgb(0x120B08, 0.7), 0.14), {.grid = {12, 4, 36, 22}}},
        {"djt_onMissionTextBack", side, 34, with(&ruledBar, deepLacquer.faded(0.9))},
        {"djt_missionComTextBack", side, 34, with(&ruledBar, palette::darkVermilion.faded(0.95))},
        {"shangdian_dibu", cardWidth, cardHeight, with(&cardBack, 0.0)},
        {"card_folded", cardWidth, cardHeight, with(&cardBack, 34.0)},
        {"shangdian_biaoti", 150, 32, &slip},
        {"iconbk_skill_sign0", 55, 110, with(&ground, rgb(0x645E70), 0)}, // half transparent until it is learnt
        {"skill_place", 52, 110, &skillPlace},
        {"cirIconBack", 100, 100, &roundButton},
        {"UsrIconBack", 100, 100, with(&disc, palette::agedPaper)},
        {"UsrIconHighLight", 100, 100, &ring},
        {"moji", 90, 60, &bubble, {.grid = {20, 20, 50, 20}}},
        {"textures/userIcon/chat_sysHead_ano.atf", 160, 160, &stranger},
        {"textures/userIcon/chat_sysHead_ano_cir.atf", 160, 160,
         [](Canvas& canvas) {
             stranger(canvas);
             canvas.thin(canvas.box(), [](double x, double y) { return smooth(80, 78.5, std::hypot(x - 80, y - 80)); });
         }},
    };
    for (int worth = 0; const auto& [frame, clip, color] : qualities) {
        all.push_back({frame, side, side, with(&ground, color, worth)});
        all.push_back({rt::textOf("pieceSign", worth), 46, 46, with(&shard, color)});
        all.push_back({rt::textOf(clip, "_spark"), 40, 40, with(&spark, color)});
        ++worth;
    }
    return all;
}

std::vector<Picture> marks()
{
    constexpr Color frenzy = rgb(0xE0702A), demon = rgb(0xA0306A);
    return {
        {"IconLvBk0", 35, 35, with(&square, rgb(0x8FA8E0))}, // tinted green, but for secretaries
        {"IconLvBk1", 35, 35, with(&square, rgb(0x5080FF))},
        {"IconLvBk2", 35, 35, with(&square, rgb(0xFFFF90))},
        {"icon_lv_rim", 35, 35, &rim},
        {"icon_mo0", 56, 56, with(&blaze, demon, 0)},
        {"icon_mo1", 56, 56, with(&blaze, demon, 1)},
        {"icon_mo2", 56, 56, with(&blaze, demon, 2)},
        {"icon_kuang0", 56, 56, with(&blaze, frenzy, 0)},
        {"icon_kuang1", 56, 56, with(&blaze, frenzy, 1)},
        {"icon_kuang2", 56, 56, with(&blaze, frenzy, 2)},
        {"Icon_Star0", 24, 24, with(&star, rgb(0xFFD860))},
        {"Icon_Star1", 24, 24, with(&star, rgb(0x8FE0FF))},
        {"Icon_Star2", 24, 24, with(&star, rgb(0xE8A0FF))},
        {"Icon_Star3", 24, 24, with(&star, rgb(0xFF6040))},

        {"Gen_Tick", 76, 66, &tick},
        {"icon_plusSign", 62, 62, with(&goldSign, "=12,3 12,21; =3,12 21,12")},
        {"icon_editSign", 62, 62, &pencil},
        {"atv_lock", 62, 62, &padlock},
        {"icon_lock", 28, 28, &padlock},
        {"icon_word_gu", 46, 46, with(&word, "固", palette::azurite)},
        {"icon_word_shu", 46, 46, with(&word, "熟", palette::pine)},
        {"icon_word_tong", 40, 40, with(&word, "通", palette::plum)},
        {"icon_word_jian", 40, 40, with(&word, "鉴", palette::azurite)},
        {"icon_new", 56, 56, with(&word, "新", vermilion)},
        {"icon_equ_yl_sign", 116, 116, with(&halo, lightGold)},
        {"icon_rays", 230, 230, with(&halo, white.faded(0.55))},
        {"goodXianLiang", 62, 92, with(&banner, "限量", Box{26, 3, 28, 62})},
        {"GenCard_SltNumBack", 44, 62, with(&banner, "", Box{3, 2, 34, 52})},
        {"fk_card12_grid", 50, 50, with(&ground, vermilion, 0)},
        {"newTop_new", 52, 52, [](Canvas& canvas) { write(canvas, "预", {26, 26}, {34, palette::paper, true}); }},
        {"dj_tupo", side - 12, 32, with(&shout, "可突破")},
        {"dj_shengguan", side - 12, 32, with(&shout, "可升官")},
        {"dj_fudan", side - 12, 32, with(&shout, "待服丹")},

        {"pilaodu", 24, 26, &sweat},
        {"icon_SQ", 36, 36, &morale},
        {"GenProperBar_CDIcon", 26, 26, &hourglass},
        {"DJT_ComMission", 30, 26, &tick},
        {"DJT_Appoint", 28, 28, with(&word, "任", palette::darkGold)},
        {"iconbk_equ_sign0", 44, 44, with(&slotSign, lightGold)},
        {"iconbk_equ_sign1", 44, 44, with(&slotSign, rgb(0xB9AFA2))}, // under black letters
        {"iconbk_equ_sign2", 44, 44, with(&slotSign, rgb(0xEDE3CB))},
        {"skill_max_dot", 18, 18, with(&star, lightGold)},
        {"skill_list_chosen", 64, 64, with(&word, "用", vermilion)},
        {"skill_list_idle", 60, 60, with(&word, "备", plain)},
    };
}

std::vector<Picture> emblems()
{
    using namespace things;
    const auto icon = [](const char* name, Thing draw, int grade) {
        return Picture{name, 140, 140, with(&thing, draw, grade)};
    };
    const auto slot = [](const char* name, Thing draw) { return Picture{name, 140, 140, with(&shadowOf, draw)}; };
    const auto button = [](const char* name, Thing draw, int grade = 3) {
        return Picture{name, 100, 100, with(&onButton, draw, grade)};
    };
    return {
        icon("icon_zhaoxian_qiuxian", &bearing<&letter, U'贤'>, 1),
        icon("icon_zhaoxian_weicai", &bearing<&hangingScroll, U'才'>, 2),
        icon("icon_zhaoxian_sangu", &bearing<&tally, U'顾'>, 3),
        icon("jiu", &wineJar, 3),
        icon("dan", &cauldron, 3),
        icon("icon_mainbtn_pvp", &crossedSwords, 3),

        slot("equ_slot_glaive", &weapon<Held::glaive>),
        slot("equ_slot_spear", &weapon<Held::spear>),
        slot("equ_slot_sword", &weapon<Held::sword>),
        slot("equ_slot_halberd", &weapon<Held::halberd>),
        slot("equ_slot_fan", &weapon<Held::fan>),
        slot("equ_slot_bow", &weapon<Held::bow>),
        slot("equ_slot_crossbow", &crossbow),
        slot("equ_slot_armour", &armour),
        slot("equ_slot_robe", &robe),
        slot("equ_slot_horse", &horse),
        slot("equ_slot_jewel", &pendant),
        slot("equ_slot_book", &artOfWar),

        button("btn_gobattle", &crossedSwords),
        button("cityDetail_general", &armour),
        button("btn_spy", &bearing<&letter, U'探'>, 1),
        button("btn_resource", &sack, 1),
        button("sendsoldiers", &bearing<&tally, U'令'>),
        button("icon_pvpbtn_movecity", &horse),
        button("icon_pvpbtn_watching", &eye),
        button("pvp_gang", &bearing<&medal, U'盟'>),
        button("icon_pvp_xuanzhan", &bearing<&hangingScroll, U'战'>, 4),
        button("icon_pvp_qixi", &crossbow),
        button("pvp_refresh", &turningArrow),
        button("btn_yanwutai", &weapon<Held::halberd>),
        button("btn_fenghou", &bearing<&medal, U'侯'>, 4),
    };
}

std::vector<Picture> pictures()
{
    auto all = grounds();
    for (const auto& more : {marks(), emblems()})
        all.insert(all.end(), more.begin(), more.end());
    all.push_back({"17574_1745447126", 140, 140, with(&square, plain)}); // the icon puts its own ground in this place
    return all;
}

// --- Clips

Clip runningLight(const Quality& quality) // two comets along the edge
{
    constexpr int loop = 96, tail = 7;
    constexpr double near = 4, far = side - near;
    constexpr Spot corners[]{{near, near}, {far, near}, {far, far}, {near, far}, {near, near}};
    Clip clip{.name = quality.clip, .width = side, .height = side, .loop = loop};
    for (const int begin : {0, loop / 2})
        for (int i = tail - 1; i >= 0; --i) {
            const auto at = [&](double share) {
                const double way = std::fmod(share + double(begin + loop - i) / loop, 1.0) * 4,
                             past = std::fmod(way, 1.0);
                const Spot from = corners[int(way)], to = corners[int(way) + 1];
                const double size = 1 - 0.1 * i;
                return Pose{0, std::lerp(from.x, to.x, past), std::lerp(from.y, to.y, past), size, size, 0, size};
            };
            clip.layers.push_back({"", rt::textOf(quality.clip, "_spark"), along(loop, 1, at)});
        }
    return clip;
}

std::vector<Clip> films()
{
    const std::vector<Pose> beat{{0, 0, 0, 0.75, 0.75}, {6, 0, 0, 0.86, 0.86}, {14, 0, 0, 0.75, 0.75}};
    const std::vector<Pose> flash{{0, 26, 26, 0, 0}, {8, 26, 26, 1.3, 1.3}, {20, 26, 26, 0, 0}};
    std::vector<Clip> all{
        {.name = "btnciricon_gth4", .width = 56, .height = 56, .loop = 45, .layers = {{"", "icon_new", beat}}},
        {.name = "gen_head_back",
         .width = 140,
         .height = 140,
         .loop = 90,
         .layers = {{"", "17574_1745447126", {{0, 70, 70}}},
                    {"", "icon_rays", {{0, 70, 60}, {90, 70, 60, 1, 1, turn / 12}}}},
         .cut = true},
        {.name = "zhejiao",
         .width = cardWidth,
         .height = cardHeight,
         .loop = 110,
         .layers = {{"", "card_folded", {{0, cardWidth / 2.0, cardHeight / 2.0}}},
                    {"", "suipian_yellow_spark", flash}}},
    };
    for (const auto& quality : qualities)
        all.push_back(runningLight(quality));
    return all;
}

} // namespace

extern const Feature icons;
const Feature icons{.name = "icons", .pictures = &pictures, .clips = &films};

} // namespace content
