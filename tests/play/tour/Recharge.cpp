// The catalogue of recharges, and the rewards for recharging and for coming back.
#include "tests/play/tour/Tour.h"

namespace {

const std::string gold = "tap MoneyFoodEtcBar::TopBar_0_0back\nuntil screen PayList";

const Tour recharge(
    "Recharge", "",
    {
        {.screen = "PayList", .way = gold},
        {.screen = "MsgBox", .picture = "confirm", .way = gold + "\ntap ￥30"},
        {.screen = "PayList", .picture = "risen", .way = gold + "\ntap ￥68\ntap 模拟充值\nuntil text 轻点此处继续"},
        {.screen = "PayList", .picture = "levels", .way = gold + "\ntap 贵宾礼遇\ntap PeiUI::higher"},
    });

} // namespace
