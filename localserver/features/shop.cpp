// What a player does with his things outside the forge: he buys, sells and uses them, and composes generals of pieces.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Goods.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "basic/usrdtsystem/rules/Terms.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/generals.h"
#include "localserver/features/training.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

constexpr int mostAtOnce = 999;

// --- Buying

void requireRoom(const rules::Offer& offer, const rules::Standing& he)
{
    if (offer.type != GRwdCost::TYPE_WEALTH || offer.thing == GRwdCost::ID_USER_MONEY) return;
    const auto& house = offer.thing == GRwdCost::ID_FOOD ? rules::barn : rules::coffer;
    if (rt::toInt(he.main()[offer.thing]) >= rules::capOf(he.tables, house, he.main()))
        refuse("he has no room for it", "refusal_noRoom");
}

// One piece goes from the purchase into the cell.
void install(Player& player, const Value& ask, const Value& bought)
{
    const Trainee he = Trainee::of(player, ask);
    const Key cell = rules::keyOf(ask["cellKey"]), id = rules::keyOf(bought["id"]);
    if (bought["type"] != int(GRwdCost::TYPE_PROP) || !rules::fitsCell(he.tables, he.cfg, cell, id))
        refuse("he cannot wear that there");
    if (rules::isItemLegal(he.tables, he.record[cell], he.now)) refuse("he wears something there");
    he.record.set(cell, rt::record({{"id", id}, {"num", 1}, {"data", rt::record({{"wornSince", he.now}})}}));
    bought.set("num", rt::toInt(bought["num"]) - 1);
}

void sellToHim(Player& player, const Value& ask, bool installs)
{
    const rules::Standing he = player.standing();
    const rules::Offer offer(he.tables, rules::keyOf(ask["goodId"]));
    const rules::Day day{he.now, he.calendar};
    const int times = countUpTo(ask["times"], mostAtOnce);
    const auto state = rules::buyState(offer, times,
                                       {he.main(), day, he.calendar.daysBetween(he.now, he.home.realCreateTime),
                                        player.vipLevel(), rules::Holdings(he).cities()});
    const bool isSoldOut = state == rules::BG_STATE_SELL_GOOD_NUM_LMT || state == rules::BG_STATE_SELL_PROP_NUM_LMT;
    if (state != rules::BG_STATE_LEGAL)
        refuse(rt::textOf("he may not buy ", offer.id, ": ", int(state)),
               isSoldOut ? "refusal_soldOut" : "refusal_notOffered");
    const Value cost = offer.cost(times), goods = offer.reward(times);
    if (cost.isNull() || goods.isNull()) refuse("the good has no price");
    requireRoom(offer, he);
    player.pay(cost);
    rules::countPurchase(offer, times, he.main(), day);
    if (!installs) return showGain(player, giveWhatFits(player, goods));
    showGain(player, rt::deepCopy(goods)); // with the piece that he puts on
    install(player, ask, goods[0]);
    player.give(goods);
}

// {goodId, times}, and {genArea, genKey, cellKey} to have it put on -> {result, type, goodId}
void buy(Player& player, const Value& ask)
{
    const bool installs = ask["cellKey"].truthy();
    const auto answer = [&player, installs, goodId = ask["goodId"]](int result) {
        player.signal(NetCCmdType::BUY, rt::record({{"result", result}, {"type", int(installs)}, {"goodId", goodId}}));
    };
    answeringRefusal([&] { sellToHim(player, ask, installs); }, [answer] { answer(-1); });
    answer(0);
}

// --- Selling and using

// {propKey, num}
void sell(Player& player, const Value& ask)
{
    const rules::Bag bag = player.bag();
    const Key key = rules::keyOf(ask["propKey"]);
    const int num = countUpTo(ask["num"], mostAtOnce);
    if (rules::sellState(bag.tables, bag.items[key], num, bag.now) != rules::SELL_PROP_STATE_LEGAL)
        refuse("he cannot sell that");
    const Value price = rules::sellReward(bag.tables, bag.items[key], num);
    bag.changeAt(key, -num);
    showGain(player, giveWhatFits(player, price));
}

void refreshGenerals(Player& player, int points)
{
    bool helps = false;
    for (const std::string& area : {player.worldKey(), player.pvpKey()}) {
        for (const auto& [key, general] : player.realm().peek(area).generalsOf(player.uid()).entries()) {
            const Trainee he(player, key, area);
            const int gain = std::min(points, he.stamina().cap - he.stamina().points);
            if (gain > 0) he.spendStamina(-gain);
            helps |= gain > 0;
        }
    }
    if (!helps) refuse("nobody is tired", "refusal_notTired");
}

// {propKey, num}. The item's row says what each one does: "useRwdId" opens a package, "useTl" gives all his generals
// stamina.
void use(Player& player, const Value& ask)
{
    const rules::Bag bag = player.bag();
    const Key key = rules::keyOf(ask["propKey"]);
    const int num = countUpTo(ask["num"], mostAtOnce);
    if (rules::useState(bag.tables, bag.items[key], num, bag.now) != rules::USE_RST_LEGAL) refuse("he cannot use that");
    const Value row = bag.tables.item(rules::keyOf(bag.items[key]["id"]));
    bag.changeAt(key, -num);
    if (row["useTl"].truthy()) return refreshGenerals(player, num * rt::toInt(row["useTl"]));
    const Value found = rolledPackages(player.realm(), row["useRwdId"], num);
    if (!found.size()) refuse("it does nothing");
    handOut(player, found);
}

// --- Composing

Value addPieces(const Player& player, const Key& genId, int count, const Value& cost)
{
    const auto& tables = player.tables();
    const Value settings = tables.settings("genPiece"), quality = tables.general(genId)["quality"];
    const int needed = count * rt::toInt(settings["cmpQltCostPieceNumArr"][quality]);
    const int own = std::min(needed, rt::toInt(player.block(3)["genPieces"][genId]));
    if (own <= 0 || rules::isCustomGeneral(genId.text())) refuse("he has no pieces of " + genId.text());
    return GRwdCost::addPropToParam(rules::textOrEmpty(settings["superPiecePropIdArr"][quality]), needed - own, {},
                                    GRwdCost::addGenPieceToParam(genId.text(), own, cost));
}

// {pieces: {general's id: count}} -> 13 {gids}. Only the lord of many cities may have one general twice.
void compose(Player& player, const Value& ask)
{
    const rules::Standing he = player.standing();
    const int citiesNeeded = rt::toInt(he.tables.settings("genPiece")["cmpOwnGenPveCityLmt"].orElse(20));
    const bool mayDouble = rules::Holdings(he).cities() >= citiesNeeded;
    const Value gids = rt::array();
    Value cost;
    for (const auto& [genId, asked] : ask["pieces"].entries()) {
        const int count = countUpTo(asked, mostAtOnce);
        if (!mayDouble && (count > 1 || player.hasGeneral(genId)))
            refuse("he has too few cities for a second one", "cmpOwnGenPveCityNumLmt",
                   rt::record({{"pveCityNum", citiesNeeded}}));
        if (count > freePlaces(player)) refuse("he has as many generals as he may", "refusal_rosterFull");
        cost = addPieces(player, genId, count, cost);
        noteInRoster(player, rules::Roster::COMPOSED, genId);
        for (int i = 0; i < count; ++i)
            gids.push(recruit(player, genId));
    }
    if (!gids.size()) refuse("he has named nobody");
    player.pay(cost);
    player.count("composeGeneralTotalNum", gids.size());
    player.signal(NetCCmdType::DISPATCH_NEW_GENERALS, rt::record({{"gids", gids}}));
}

} // namespace

extern const Feature shop;
const Feature shop{.name = "shop",
                   .commands = {{NetCCmdType::BUY, &buy},
                                {NetCCmdType::SELL, &sell},
                                {NetCCmdType::PROP_USE, &use},
                                {NetCCmdType::DO_COMPOSE_ACTION, &compose}}};

} // namespace server
