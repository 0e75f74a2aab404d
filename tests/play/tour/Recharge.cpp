// The catalogue of recharges, and the rewards for recharging and for coming back.
#include "tests/play/tour/Tour.h"

namespace {

// Has no newline at its end; the stops that go on from it add one.
const std::string gold = "tap MoneyFoodEtcBar::TopBar_0_0back\nuntil screen PayList";

// "confirm" only looks at the question about a purchase and goes back, while "risen" carries one
// out with 模拟充值 and waits for the text that follows it.
const Tour recharge(
    "Recharge", "",
    {
        {.screen = "PayList", .way = gold},
        {.screen = "MsgBox", .picture = "confirm", .way = gold + "\ntap 首次另赠300"},
        {.screen = "PayList", .picture = "risen", .way = gold + "\ntap ￥68\ntap 模拟充值\nuntil text 轻点此处继续"},
        {.screen = "PayList", .picture = "levels", .way = gold + "\ntap 贵宾礼遇\ntap PeiUI::higher"},
    });

// Gives one whole command with its newline, so that it can stand alone as the preparing lines or
// behind another.
std::string recharged(const char* key)
{
    // The last piece is an ordinary literal because a raw one would keep \n as two characters. For
    // "gold68" the line reads control {"recharge": {"uid": "@", "key": "gold68"}}.
    return rt::textOf(R"(control {"recharge": {"uid": "@", "key": ")", key, "\"}}\n");
}
// Both end in the middle of a name: offers + "leichong" gives "tap GBtnList_tehui\ntap
// GBtnList_leichong".
const std::string offers = "tap GBtnList_tehui\ntap GBtnList_", welfare = "tap GBtnList_atvlist\ntap GBtnList_";

// A family of its own, since preparing lines hold for a whole family and these stops need a
// recharge already made.
const Tour rewards("RechargeRewards", recharged("gold68"),
                   {
                       {.screen = "ShouChong", .way = "tap GBtnList_shouchong", .out = "tap ShouChong::close"},
                       {.screen = "LeiJiChongZhi", .way = offers + "leichong"},
                       {.screen = "LeiJiChongZhi", .picture = "weekly", .way = offers + "leichong\ntap 周充奖励"},
                       {.screen = "TongqianBaocang", .way = offers + "baocang", .out = "tap TongqianBaocang::close"},
                       {.screen = "BtlDengLuLiBao", .way = "tap GBtnList_btlRwd", .out = "tap BtlDengLuLiBao::close"},
                   });

// In "days" the first 今日点卯 signs the player in, the expect line looks at the stored day, and the
// second tap opens the panel again to be photographed.
const Tour
    daily("DailyRewards", recharged("monthCard"),
          {
              {.screen = "dianmao", .way = welfare + "dianmao"},
              {.screen = "dianmao", .picture = "cards", .way = welfare + "dianmao\ntap 俸禄卡"},
              {.screen = "dianmao",
               .picture = "days",
               .way = welfare +
                      "dianmao\ntap 今日点卯\ntap 确定\nexpect personal@.9.atvList.dianmao.trainArr.0 0\ntap 今日点卯"},
              {.screen = "shengxia", .way = welfare + "shengxia"},
              {.screen = "shengxia",
               .picture = "divination",
               .way = welfare + "shengxia\ntap 生财有道\ntap shengxia_act\nuntil text 此卦可得"},
              {.screen = "shengxia", .picture = "relief", .way = welfare + "shengxia\ntap 救济铜钱"},
              {.screen = "shengxia", .picture = "boxes", .way = welfare + "shengxia\ntap 大富大贵"},
              {.screen = "HuoyueTequan", .way = welfare + "huoyuetequan"},
          });

// ranking ends in a newline and firstGuild does not, which is why "members" puts one before its
// tap and the stops on ranking put none.
const std::string ranking = "pick payGuilds\n", firstGuild = ranking + "tap 帮会榜\ntap PayAtvGangRank::0";

// The event is started before the recharge, so that it is already running when the gold648 is
// paid. PrizeRefresh starts a further event, payGuilds_prize, within its own way.
const Tour rankings(
    "PayRanking", "event payGuilds\n" + recharged("gold648"),
    {
        {.screen = "PayAtv", .way = ranking + "until text 榜文"},
        {.screen = "PayAtv", .picture = "players", .way = ranking + "tap 个人榜"},
        {.screen = "PayAtv", .picture = "prize", .way = ranking + "tap 个人榜\ntap PayAtvRank::1"},
        {.screen = "PayAtv", .picture = "guilds", .way = ranking + "tap 帮会榜"},
        {.screen = "PayAtv", .picture = "guildPrize", .way = firstGuild},
        {.screen = "PayAtv", .picture = "members", .way = firstGuild + "\ntap PayAtvPrize_view"},
        {.screen = "PrizeRefresh",
         .way = "event payGuilds_prize\npick payGuilds_prize\ntap 个人榜\ntap PayAtvRank::0\ntap PayAtvPrize_main",
         .out = "tap PrizeRefresh::close"},
        {.screen = "PayAtv", .picture = "withoutGuilds", .way = "pick payPlayers\nuntil text 榜文"},
    });

} // namespace
