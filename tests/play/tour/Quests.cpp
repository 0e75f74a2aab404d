// The events that give a player something to do each day. The clock stands on a day on which the rating runs.
#include "tests/play/tour/Tour.h"

namespace {

// Neither string ends in a newline, so a stop that goes on from them begins its own lines with
// "\n".
const std::string edicts = "pick edicts\ntap 开始\nuntil text 只可择其一", judges = "pick rating\ntap 入席品评";
// The inner panel is closed by its button first, then the back key closes the window around it.
const std::string shut = "tap shishuoxinyu_close\nback";

// An "event" line stands only in the first stop of a group, as with "event quiz"; the stops behind
// it merely "pick" that event, so a new stop belongs after the one that starts it. "edict-running"
// is the last of its group, as it confirms an edict and waits for 密诏在身, while the two before it
// need the list still open for a choice. "edict-take" goes back twice, once for the offer and once
// for the window. "horde-level" is photographed in the running fight, so its out has to pause with
// "back" before it can give up.
const Tour quests(
    "Quests", toNextMonth(10), // which leaves room for a week of events

    {
        {.screen = "yidaizhao", .picture = "edicts", .way = "event edicts\npick edicts"},
        {.screen = "yidaizhao", .picture = "edict-list", .way = edicts},
        {.screen = "yidaizhao", .picture = "edict-take", .way = edicts + "\ntap yidaizhao_offer1", .out = "back\nback"},
        {.screen = "yidaizhao",
         .picture = "edict-running",
         .way = edicts + "\ntap yidaizhao_offer1\nrest\ntap 确定\nuntil text 密诏在身"},
        {.screen = "yuedanping", .picture = "rating", .way = "pick rating\nuntil text 入席品评"},
        {.screen = "yuedanping", .picture = "rating-list", .way = judges},
        {.screen = "ShowJudge", .way = judges + "\ntap ShowItem::row1"},
        {.screen = "jiemeiguiyuan", .picture = "sisters", .way = "pick sisters"},
        {.screen = "shishuoxinyu", .picture = "quiz", .way = "event quiz\npick quiz"},
        {.screen = "shishuoxinyu", .picture = "quiz-start", .way = "pick quiz\ntap 开始", .out = shut},
        {.screen = "shishuoxinyu", .picture = "quiz-box", .way = "pick quiz\ntap 开始\ntap Ssxy_box"},
        {.screen = "shishuoxinyu", .picture = "quiz-question", .way = "pick quiz\ntap 开始\ntap 闲谈\nuntil text 选1"},
        {.screen = "huangjinwushuang", .picture = "horde", .way = "pick hjws"},
        {.screen = "huangjinwushuang", .picture = "horde-fight", .way = "pick hjws\ntap 开始"},
        {.screen = "huangjinwushuang",
         .picture = "horde-rank",
         .way = "pick hjws\ntap 开始\ntap 排行\nuntil text 尚未上榜"},
        {.screen = "ARPGFight",
         .picture = "horde-level",
         .way = "pick hjws\ntap 开始\ntap HjwsFight_start\nrest\ntap KivMltUiItem::icon_g1001\ntap 确定\nuntil text "
                "斩敌\nframes 100",
         .out = "back\ntap 放弃\nuntil text 收兵回营\nframes 14\ntap 收兵回营"},
        {.screen = "horsewushuang", .picture = "ride", .way = "event hhws\npick hhws"},
        {.screen = "horsewushuang", .picture = "ride-fight", .way = "pick hhws\ntap HjwsStart_tgzgsjjt_btn_start"},
        {.screen = "taipingyaoshu", .picture = "demon", .way = "event demonPower\npick demonPower"},
        {.screen = "taipingyaoshu", .picture = "demon-slots", .way = "pick demonPower\ntap 开始\nuntil text 今日换符"},
    });

} // namespace
