// The shops whose offers change: the three slots of the shop of generals, and the twin shops of boxes and of pieces.
// All renew at the first request of a day. What the boxes hold stands in the player's hidden data, "boxes", by good.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/TwinShops.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "runtime/value/Random.h"

#include <numeric>

namespace server {

namespace {

namespace twins = game::rules::twins;
using rt::Key;
using rt::Value;

constexpr auto generalShop = "weiwuyouyou";
constexpr const char* slots[]{"zhenxuan", "xiuse", "other"};

Value settingsOf(const Player& player, const Key& event) { return player.tables().settings("atvList")[event]; }

// True when the record was of an earlier day.
bool stampToday(const Player& player, const Value& record)
{
    if (player.isToday(record["time"])) return false;
    record.set("time", player.now());
    return true;
}

// One thing of a package, and none of those ids as far as it has others.
Value offerBut(const Player& player, const Value& packageId, const Value& ids)
{
    constexpr int tries = 100;
    Value offer;
    for (int i = 0; i < tries && (i == 0 || ids.indexOf(offer["id"]) >= 0); ++i)
        offer = rolledPackage(player.realm(), packageId)[0];
    return offer;
}

void sell(Player& player, const Value& costId, const Value& goods)
{
    player.pay(rolledPackage(player.realm(), costId));
    handOut(player, goods);
}

// {actType: 0 information, 1 another offer, 2 a purchase; data: {tabID, offer: the id that he sees there}}
Value actOnSlot(Player& player, const Value& ask, const Key&)
{
    const Value settings = settingsOf(player, generalShop), record = player.eventRecord(generalShop);
    const auto changeOffer = [&](const Key& key) {
        const Value slot = record.ensure(key), before = rt::array({slot["salePropArr"][0]["id"].orElse("")});
        slot.set("salePropArr", rt::array({offerBut(player, settings[key]["offerId"], before)}));
    };
    if (stampToday(player, record)) {
        for (const char* key : slots) {
            changeOffer(key);
            record[key].set("buyNum", 0);
        }
        return {}; // whatever he has asked for was about yesterday's offers
    }
    if (ask["actType"] == 0) return {};

    const Key key = ask["data"]["tabID"].text();
    const Value slot = record[key], costs = settings[key]["buyCostIDArr"], offer = slot["salePropArr"][0]["id"];
    if (ask["data"]["offer"].orElse(offer) != offer) return {}; // there is another by now
    const int bought = rt::toInt(slot["buyNum"]);
    if (bought >= costs.size()) refuse("nothing is left in the slot", "refusal_soldOut");
    if (ask["actType"] == 1) {
        player.pay(rolledPackage(player.realm(), settings[key]["refCostID"]));
        changeOffer(key);
    } else if (ask["actType"] == 2) {
        sell(player, costs[bought], rt::deepCopy(slot["salePropArr"]));
        slot.set("buyNum", bought + 1);
    } else {
        refuse(rt::textOf("there is no action ", ask["actType"]));
    }
    return {};
}

void restock(Player& player, const twins::Shop& shop, const Value& settings, const Value& record)
{
    const Value counts = rt::array(), order = rt::array(), generals = rt::array(), boxes = rt::record();
    std::vector<int> goods(twins::rows);
    std::iota(goods.begin(), goods.end(), 0);
    for (int row = 0; row < twins::rows; ++row) {
        counts.push(0);
        if (&shop == &twins::pieces) {
            generals.push(offerBut(player, settings["rwdArr"][row], generals)["id"]);
            continue;
        }
        std::swap(goods[std::size_t(row)], goods[std::size_t(row + rt::randomIndex(twins::rows - row))]);
        order.push(goods[std::size_t(row)]);
        boxes.set(rt::toText(order[row]), rolledPackage(player.realm(), settings["rwdArr"][row]));
    }
    record.set(shop.counts, counts);
    if (&shop == &twins::pieces) return void(record.set("rewardList", generals));
    record.set("buyIndexArr", order);
    player.hidden().set("boxes", boxes);
}

// {act, index, time: of the goods that he sees} -> {act, data}. The mission's general decides the shop.
Value actOnTwin(Player& player, const Value& ask, const Key& missId)
{
    const std::string host = player.realm().content().table("storyConfigMerge")[missId]["genIcon"].text();
    const twins::Shop* shop = twins::shopOfHost(host);
    if (!shop) refuse(host + " keeps no shop");
    const Value settings = settingsOf(player, twins::EVENT)[shop->type];
    const Value record = player.eventRecord(twins::EVENT).ensure(shop->type),
                answer = rt::record({{"act", ask["act"]}});
    const Value seen = ask["time"].orElse(record["time"]);
    if (stampToday(player, record)) restock(player, *shop, settings, record);

    if (ask["act"] == int(twins::HOST))
        answer.set("data", rt::record({{"id", player.tables().general(host)["iconId"]}}));
    if (ask["act"] != int(twins::BUY) || seen != record["time"]) return answer;

    const int index = choiceAmong(ask["index"], twins::rows);
    if (shop->isSoldOut(record, index, Clock::calendar, player.now())) refuse("it is sold out", "refusal_soldOut");
    if (shop == &twins::boxes)
        sell(player, settings["costArr"][record["buyIndexArr"].indexOf(index)],
             rt::deepCopy(player.hidden()["boxes"][Key(rt::textOf(index))]));
    else
        sell(player, settings["costArr"][index],
             game::GRwdCost::addGenPieceToParam(record["rewardList"][index].text(), 1));
    record[shop->counts].set(index, shop->bought(record, index) + 1);
    return answer;
}

} // namespace

extern const Feature stalls;
const Feature stalls{.name = "stalls", .events = {{generalShop, &actOnSlot}, {twins::EVENT, &actOnTwin}}};

} // namespace server
