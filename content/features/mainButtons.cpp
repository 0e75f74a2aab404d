// The buttons of the main screen, great and small, as one family: a telling object on a medallion of lacquer with a rim
// of gold, and a brushed label.
#include "content/art/Emblems.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Looks.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/make/Clips.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using namespace art::emblems;
using namespace art::things;
using Object = void (*)(Ink&);

constexpr double turn = 2 * std::numbers::pi;

template <Thing draw, int grade>
void graded(Ink& ink)
{
    draw(ink, grade);
}

// The light behind the object tells the kind: war, the realm, learning, wealth, feasts.
constexpr Color war = rgb(0x9A3A2A), realm = rgb(0x2F6F66), learning = rgb(0x35598C), wealth = rgb(0x9A7426),
                feast = rgb(0x74448C);

struct Button
{
    const char *key, *label;
    Color light;
    Object object;
};
// clang-format off
constexpr Button smallButtons[]{
    {"zhandoujiaoxue",   "练兵",     war,      &target},
    {"btlRwd",           "登录礼",   wealth,   [](Ink& ink) { gift(ink, coral); }},
    {"cityMissions",     "任务",     realm,    [](Ink& ink) { tally(ink, 4, "令"); }},
    {"diaobing",         "调兵",     war,      [](Ink& ink) { standard(ink, "兵", dye::blue); }},
    {"zhucheng",         "主城",     realm,    &gateTower},
    {"help",             "帮助",     realm,    [](Ink& ink) { book(ink, 1, "问"); }},
    {"mail",             "书信",     learning, [](Ink& ink) { letter(ink, 4, "信"); }},
    {"shiji",            "史记",     learning, &graded<artOfWar, 0>},
    {"zhanju",           "战局",     war,      &goBoard},
    {"jiesuan",          "结算",     realm,    &abacus},
    {"biography",        "列传",     learning, [](Ink& ink) { hangingScroll(ink, 3, "传"); }},
    {"genStar",          "将星",     learning, &star},
    {"manual",           "图鉴",     realm,    [](Ink& ink) { card(ink, 2, "将"); }},
    {"batianle",         "八天乐",   feast,    &lantern},
    {"shouchong",        "首充",     war,      &graded<ingots, 0>},
    {"shop",             "商店",     wealth,   &stall},
    {"newActList",       "活动",     feast,    &warDrum},
    {"atvlist",          "福利",     wealth,   &pouch},
    {"tehui",            "特惠",     feast,    [](Ink& ink) { medal(ink, 3, "惠"); }},
    {"zhugongboss",      "讨伐",     wealth,   &monster},
    {"shishuoxinyu",     "世说新语", learning, &foldingFan},
    {"pveArea",          "天下",     wealth,   &mountains},
    {"pvpArea",          "争霸",     war,      &crossedSwords},
    {"juQing",           "剧情",     feast,    &mask},
    {"leichong",         "累充",     feast,    &graded<ingots, 2>},
    {"chongzhi",         "充值",     wealth,   &graded<chest, 3>},
    {"baocang",          "宝藏",     realm,    &graded<cash, 0>},
    {"csShop",           "珍宝阁",   war,      &graded<pendant, 3>},
    {"yuedanping",       "月旦评",   learning, &moon},
    {"jiemeiguiyuan",    "闺愿",     realm,    &plumBranch},
    {"rixingqianli",     "日行千里", wealth,   &graded<horse, 4>},
    {"liubozhengxiong",  "六博",     realm,    &graded<dice, 0>},
    {"dianmao",          "点卯",     learning, &bell},
    {"shengxia",         "问卦",     feast,    &graded<lots, 0>},
    {"yidaizhao",        "衣带诏",   war,      &edict},
    {"huangjinwushuang", "黄巾无双", realm,    [](Ink& ink) { standard(ink, "天", dye::ochre); }},
    {"duanzaogongfang",  "锻造",     war,      &anvil},
    {"mohuage",          "魔化阁",   learning, [](Ink& ink) { spiritFire(ink, rgb(0xA468DC), "魔"); }},
    {"kuanghuage",       "狂化阁",   wealth,   [](Ink& ink) { spiritFire(ink, rgb(0xF0582A), "狂"); }},
    {"nvguanxueyuan",    "女官学院", feast,    &silkFan},
    {"huoyuetequan",     "特权",     war,      &jadeSeal},
    {"return",           "离开",     realm,    &backArrow},
    {"zhanguo",          "战果",     war,      &graded<chest, 2>},
    {"libaoma",          "礼包码",   realm,    &key},
};
constexpr Button greatButtons[]{
    {"tianxia",   "天下", wealth,   &mountains},
    {"zhengba",   "争霸", war,      &crossedSwords},
    {"back",      "返回", realm,    &backArrow},
    {"dianjiang", "点将", learning, &helmet},
    {"zhaoxian",  "招贤", realm,    &featherFan},
    {"jiudan",    "酒丹", feast,    &graded<wineJar, 1>},
    {"jiangqi",   "将器", war,      &graded<armour, 3>},
    {"banghui",   "帮会", wealth,   [](Ink& ink) { standard(ink, "盟", dye::red); }},
};
// clang-format on

// --- A button

void medallion(Canvas& canvas, Color light, Object object)
{
    const double side = canvas.width(), reach = side * 0.465;
    const Spot middle = canvas.box().middle();
    const auto circle = [&](double radius) { cairo_arc(canvas, middle.x, middle.y, radius, 0, turn); };
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x - middle.x, y - middle.y);
        if (away > reach - 1) return rgb(0x140C08, 0.6 * (1 - smooth(reach, side / 2, away)));
        const double lit = 1 - smooth(0, reach * 1.15, std::hypot(x - side * 0.46, y - side * 0.4));
        return mix(palette::deepLacquer, light, lit);
    });
    for (const auto& [radius, width] : {std::pair{reach - side * 0.018, side * 0.036}, {reach * 0.87, side * 0.01}}) {
        circle(radius);
        gild(canvas, width);
    }
    Ink::fit(canvas, {side * 0.16, side * 0.09, side * 0.68, side * 0.65}, side / 90, object);
}

// Light letters on one stroke of a loaded brush.
void label(Canvas& canvas, const char* words)
{
    const double width = canvas.width(), height = canvas.height();
    Letters letters{.size = height * 0.86, .color = rgb(0xFFF0C8), .bold = true};
    letters.size *= std::min(1.0, width * 0.94 / widthOf(words, letters));
    const double half = std::min(widthOf(words, letters) / 2 + height * 0.45, width / 2);
    stroke(canvas,
           curve({{width / 2 - half, height * 0.54}, {width / 2, height * 0.5}, {width / 2 + half, height * 0.5}}),
           {.width = height * 0.92, .color = palette::ink.faded(0.92), .dry = 0.1, .swell = 0.45, .tip = 0.6});
    lettersPath(canvas, words, canvas.box().middle(), letters);
    canvas.use(palette::ink);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_width(canvas, height * 0.12);
    cairo_stroke(canvas);
    write(canvas, words, canvas.box().middle(), letters);
}

// --- What lies on and behind them

void countdownBand(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double) {
        return palette::ink.faded(0.85 * smooth(0, 14, std::min(x, canvas.width() - x)));
    });
}

// Light that runs along the rim, brightest at its head.
void gleam(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    const double rim = canvas.width() * 0.41;
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double off = (std::hypot(x - middle.x, y - middle.y) - rim) / 5;
        const double behind = std::fmod(std::atan2(y - middle.y, x - middle.x) / turn + 1, 0.5) * 2;
        const double light = std::pow(behind, 2.5) * smooth(1, 0.95, behind) * std::exp(-off * off);
        return mix(rgb(0xFFC850), rgb(0xFFFFFF), light * light).faded(light);
    });
}

void chosen(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double across = 1 - smooth(0.6, 1, std::abs(2 * x / width - 1));
        return mix(palette::vermilion, rgb(0xF08A3C), smooth(0.6, 1, y / height))
            .faded(across * (0.35 + 0.6 * y / height));
    });
}

std::vector<Picture> pictures()
{
    constexpr int small = 120, great = 144;
    const auto gifted = [](const char* name, Color light, Object object) {
        return Picture{name, small, small, with(&medallion, light, object)};
    };
    std::vector<Picture> all{
        gifted("icon_img_jinrilibao", wealth, [](Ink& ink) { gift(ink, coral), sparkle(ink, {62, -56, 0, 0.7}); }),
        gifted("icon_img_daojishi", realm, [](Ink& ink) { gift(ink, dye::orange); }),
        gifted("icon_img_mingrilibao", learning, [](Ink& ink) { gift(ink, dye::sky); }),
        {"mainbtn_cd", 100, 8, &countdownBand},
        {"mainbtn_gleam", 132, 132, &gleam},
        {"botbtn_chosen", 96, 96, &chosen},
    };
    const auto add = [&](std::string_view family, const Button& button, int side) {
        all.push_back(
            {rt::textOf("icon_", family, button.key), side, side, with(&medallion, button.light, button.object)});
        all.push_back({rt::textOf("txt_", family, button.key), side, side / 3, with(&label, button.label)});
    };
    for (const Button& button : smallButtons)
        add("mainbtn_", button, small);
    for (const Button& button : greatButtons)
        add("botbtn_", button, great);
    return all;
}

std::vector<Clip> films()
{
    constexpr int loop = 48;
    return {{.name = "mainbtn_gleam",
             .width = 120,
             .height = 120,
             .loop = loop,
             .layers = {{"", "mainbtn_gleam", {{0, 60, 60}, {loop, 60, 60, 1, 1, turn / 2}}}}}};
}

} // namespace

extern const Feature mainButtons;
const Feature mainButtons{.name = "mainButtons", .pictures = &pictures, .clips = &films};

} // namespace content
