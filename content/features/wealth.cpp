// What the player is told when he cannot pay. The first four stand in a box whose button leads to where it is got.
#include "basic/usrdtsystem/GRwdCost.h"
#include "content/make/Feature.h"
#include "runtime/value/Convert.h"

namespace content {

namespace {

using game::GRwdCost;

constexpr struct
{
    int type;
    const char *id, *words;
} lacks[] = {
    {GRwdCost::TYPE_WEALTH, "gameMoney",
     "主公，铜钱还差[lackNum]。赋税、书信和任务里，或有未领的。再不够，可往商店以元宝兑换，或充值领宝藏。"},
    {GRwdCost::TYPE_WEALTH, "userMoney", "主公，元宝还差[lackNum]。是否前往充值？"},
    {GRwdCost::TYPE_WEALTH, "food", "主公，粮草还差[lackNum]。是否前往商店籴粮？"},
    {GRwdCost::TYPE_PROP, "prop1001", "主公，[name]还差[lackNum]。为帮会出力即可获得，是否前往？"},
    {GRwdCost::TYPE_PROP, "prop1016", "[name]还差[lackNum]枚，商店有售"},
    {GRwdCost::TYPE_PROP, "prop1023", "[name]还差[lackNum]枚，商店有售"},
};

rt::Value lackInfo()
{
    const rt::Value all = rt::record();
    for (const auto& [type, id, words] : lacks)
        all.ensure(rt::textOf(type), id).set("infoStr", words);
    return all;
}

} // namespace

extern const Feature wealth;
const Feature wealth{.name = "wealth", .tables = {{"lackInfo", &lackInfo}}};

} // namespace content
