// The player's own profile and his settings: the register that it is written in, what a new name or head costs, the
// names that are proposed, and the errand of the real-name check.
#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "basic/usrdtsystem/rules/Standing.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Plates.h"
#include "content/art/Symbols.h"
#include "content/features/cast.h"
#include "content/make/Quests.h"
#include "content/make/With.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Rules

constexpr int namePrice = 100, headPrice = 20; // in gold

Value listOf(std::string_view words)
{
    const auto all = rt::split(words, " ");
    return rt::array({all.begin(), all.end()});
}

Value settings()
{
    const Value men = rt::array(), women = rt::array(), volumes = listOf("关 小 中 大");
    for (const auto& [id, face] : playerHeads())
        (face.isWoman ? women : men).push(id);
    return rt::record(
        {{"user", rt::record({{"limitUpLen", 9},
                              {"changeNickCost", "changeNick"},
                              {"changeHeadCost", "changeHead"},
                              {"nickPrice", namePrice}, // for the help
                              {"headPrice", headPrice},
                              {"maleHeadIconArr", men},
                              {"femaleHeadIconArr", women}})},
         {"gameSetting", rt::record({{"SoundArr", volumes},
                                     {"SoundEffArr", rt::deepCopy(volumes)},
                                     {"TextArr", listOf("小 中 大")},
                                     {"SoundValueArr", rt::array({0, 0.3, 0.7, 1})},
                                     {"gongzhonghaoBlackArr", rt::array()}})},
         {"auditingOpen", rt::record({{"settingTipShow", 1}, {"genGetShowName", 1}, {"noFightskPic", 0}})}});
}

Value costs()
{
    return rt::record({{"changeNick", package({gold(namePrice)})}, {"changeHead", package({gold(headPrice)})}});
}

// A proposed name is one of each.
Value syllables()
{
    return rt::record(
        {{"first", listOf("江东 塞北 关西 淮南 河朔 蜀中 岭南 陇上 青州 云梦 白马 赤霄 听雨 踏雪 卧云 枕流 "
                          "折柳 拂衣 横槊 扶风 栖霞 问津 抱朴 临渊")},
         {"second", listOf("布衣 散人 游侠 钓叟 书生 少年 剑客 居士 校尉 司马 郎君 先生 樵夫 酒徒 闲人 "
                           "故人 行者 隐士 都督 长史 女史 公子")}});
}

// --- The real-name check, and the binding of a phone

quest::Quests errands()
{
    using namespace quest;
    return {
        {.id = "realName",
         .name = "实名认证",
         .speaker = "g1342",
         .kind = Quest::guide,
         .start = {after("xsyd0")},
         .goal = {term("dataComp", 1, ">=", "9 any realNameChecked")},
         .reward = {gold(50)},
         .action = game::ConMissionBase::ACTION_TYPE_RUN_MODULE,
         .actionData = "Certification"},
        {.id = "bindPhone",
         .name = "绑定手机",
         .speaker = "g1342",
         .kind = Quest::guide,
         .start = {after("xsyd0")},
         .goal = {measure("accountPhoneTypeFun", "<", int(game::rules::PhoneType::NONE))},
         .reward = {gold(50)},
         .story = {leadsToBinding(say("g1342", "主公的基业只记在这一台机器上。留个手机号，换了地方也找得回来。"))}}};
}

Value guideRows()
{
    const Value rows = quest::guideRows(errands());
    for (const Value row : rows.items())
        row.set("type", game::ConGuideMiss::GUIDE_MISS_TYPE_FULI);
    return rows;
}

// --- The register: paper within the double red border of official lists

void redBorder(Canvas& canvas, const Box& box, double width)
{
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_set_line_width(canvas, width);
    canvas.use(palette::darkVermilion.faded(0.75));
    cairo_stroke(canvas);
}

void registerPage(Canvas& canvas)
{
    paper(canvas, canvas.box(), {.age = 0.25, .stains = 0});
    redBorder(canvas, canvas.box().inset(14), 3.5);
    redBorder(canvas, canvas.box().inset(21), 1.2);
}

void titleStrip(Canvas& canvas)
{
    const Box all = canvas.box(), ledge{0, 140, all.width, all.height - 140}; // for the light words of the buttons
    paper(canvas, all, {.age = 0.6});
    range(canvas, {.room = {-40, 50, all.width + 80, 110}, .mountains = 14, .haze = 0.4}, {});
    canvas.shade(all, [&](double, double y) { return palette::agedPaper.faded(0.9 - 0.7 * y / all.height); });
    {
        const Saved whole(canvas);
        cairo_rectangle(canvas, ledge.x, ledge.y, ledge.width, ledge.height);
        cairo_clip(canvas);
        lacquer(canvas, ledge, {.depth = 0.9, .size = 48});
    }
    goldRule(canvas, {-400, ledge.y}, {all.width + 400, ledge.y}, 2);
    goldRule(canvas, {-400, all.height - 2}, {all.width + 400, all.height - 2}, 4);
}

void rule(Canvas& canvas)
{
    canvas.use(palette::darkVermilion.faded(0.22));
    cairo_paint(canvas);
}

void token(Canvas& canvas, Color color, const char* strokes)
{
    plate(canvas, canvas.box().inset(1), {color, 9});
    sign(canvas, canvas.box().inset(15), strokes);
}

void pencil(Canvas& canvas)
{
    plate(canvas, canvas.box().inset(1), {palette::agedPaper, 5});
    writingBrush(canvas, canvas.box().inset(5));
}

// --- Heads

void headFrame(Canvas& canvas)
{
    const Box all = canvas.box();
    cairo_rectangle(canvas, 5, 5, all.width - 10, all.height - 10);
    cairo_set_line_width(canvas, 10);
    canvas.use(palette::lacquer);
    cairo_stroke(canvas);
    goldFrame(canvas, all.inset(4), {.notch = 6, .line = 1.8, .gap = 2.5});
}

void chosenFrame(Canvas& canvas)
{
    const Box all = canvas.box(), tick{all.width - 58, all.height - 58, 52, 52};
    cairo_rectangle(canvas, 7, 7, all.width - 14, all.height - 14);
    cairo_set_line_width(canvas, 14);
    canvas.use(palette::vermilion);
    cairo_stroke(canvas);
    goldFrame(canvas, all.inset(4), {.notch = 6, .line = 3, .gap = 3});
    plate(canvas, tick, {palette::vermilion, 6});
    sign(canvas, tick.inset(9), "=4,13 10,19 20,5");
}

std::vector<Picture> pictures()
{
    constexpr int side = 76;
    constexpr Color green = rgb(0x2F5B4A), blue = rgb(0x2C4C6B);
    return {
        {"usr_register", 670, 900, &registerPage, {.grid = {30, 30, 610, 840}}},
        {"usr_titleStrip", 1400, 190, &titleStrip, {.painting = true}},
        {"usr_rule", 8, 4, &rule},
        {"usr_seal", 96, 96, [](Canvas& canvas) { seal(canvas, canvas.box().inset(4), "主公/名籍", {.wear = 0.4}); }},
        {"icon_qq", side, side,
         with(&token, blue, "=3,4 16,4 16,13 9,13 5,17 5,13 3,13 3,4; =19,9 21,9 21,18 19,18 19,21 15,18 11,18")},
        {"update_check", side, side, with(&token, green, "12,3 12,15; =7,10 12,15 17,10; =4,16 4,20 20,20 20,16")},
        {"icon_pushmsg", side, side,
         with(&token, blue, "4,17 6,14 7,8 12,4 17,8 18,14 20,17; 4,17 20,17; 12,2 12,4; 10,20 12,21.5 14,20")},
        {"icon_mainbtn_gengduo", side, side,
         with(&token, palette::lacquer, "3,6 21,6; 3,12 21,12; 3,18 21,18; o 8,6 1.6; o 16,12 1.6; o 10,18 1.6")},
        {"pencil_modify", 48, 48, &pencil},
        {"head_frame", 160, 160, &headFrame},
        {"head_frame_chosen", 160, 160, &chosenFrame},
    };
}

} // namespace

extern const Feature profile;
const Feature profile{.name = "profile",
                      .tables = {{"basicPub", &settings},
                                 {"consumeCon", &costs},
                                 {"nameSyllables", &syllables},
                                 {"storyConfig1", [] { return quest::missionRows(errands(), "profile"); }},
                                 {"storyList1", [] { return quest::storyRows(errands()); }},
                                 {"consumeCon", [] { return quest::rewardRows(errands()); }},
                                 {"missStoryId", &guideRows}},
                      .pictures = &pictures};

} // namespace content
