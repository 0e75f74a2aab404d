// The markets of the cities. "worldTrade" gives each good its usual price and how much of it a city trades in a day.
//
// What a player has traded today stands in his hidden data, "markets" {day, citys: {city: {good: units}}}; what all
// players have, in the server's.
#include "basic/usrdtsystem/gcondt/ConWorldTradeBase.h"
#include "basic/usrdtsystem/rules/Trade.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"

#include <random>

namespace server {

namespace {

namespace trade = game::rules::trade;
using game::GRwdCost;
using rt::Key;
using rt::Value;

constexpr double swing = 0.2; // of a price, either way

// The residents' part in the figures of a whole day, by currency.
constexpr struct
{
    int deals, valueOfOne;
} residents[trade::CURRENCIES]{{140, 2600}, {18, 70}};

std::int64_t todayOf(const Realm& realm) { return realm.clock().dayOf(realm.clock().seconds()); }

// From -1 to 1, and the same all day.
double whim(const Realm& realm, const std::string& about)
{
    const std::string text = rt::textOf(realm.id(), " ", todayOf(realm), " ", about);
    std::seed_seq seed(text.begin(), text.end());
    return std::mt19937(seed)() / double(UINT32_MAX) * 2 - 1;
}

Value ofToday(const Realm& realm, const Value& hidden)
{
    if (hidden["markets"]["day"] != todayOf(realm)) hidden.set("markets", rt::record({{"day", todayOf(realm)}}));
    return hidden["markets"];
}

void add(const Value& record, const Key& key, double more)
{
    record.set(key, rt::toNumber(record[key].orFalsy(0)) + more);
}

struct Market
{
    Market(Player& player, const Key& missId, const Value& asked)
        : player(player),
          cityKey(player.realm().content().table("storyConfigMerge")[missId]["city"].text())
    {
        if (asked != cityKey.text() || !goods.isRecord()) refuse(rt::textOf(asked, " is not the market of ", missId));
    }

    Player& player;
    const Key cityKey;
    const Value goods = player.realm().content().table("worldTrade")[cityKey];
    const Value traded = ofToday(player.realm(), player.hidden()).ensure("citys").ensure(cityKey);

    bool sells(const Key& id) const { return goods[id]["type"] == game::ConWorldTradeBase::TRADE_TYPE_OUT_PUT; }
    int left(const Key& id) const { return rt::toInt(goods[id]["num"]) - rt::toInt(traded[id]); }
    std::int64_t price(const Key& id) const
    {
        const double usual = rt::toNumber(goods[id]["price"]);
        return rt::toInt64(usual) + rt::toInt64(usual * swing * whim(player.realm(), rt::textOf(cityKey, id)));
    }
    Value info(const Key& id) const
    {
        return rt::record(
            {{sells(id) ? "outPutPrize" : "inPutPrize", price(id)}, {sells(id) ? "stockNum" : "needNum", left(id)}});
    }
};

Value answerOf(Realm& realm, trade::Action type, const Value& citys = {})
{
    const Value answer = rt::record({{"type", int(type)}, {"citys", citys}}), players = ofToday(realm, realm.hidden());
    const double passed = double(Clock::calendar.secondOfDay(realm.clock().seconds())) / Clock::calendar.day;
    for (int currency = 0; currency < trade::CURRENCIES; ++currency) {
        const auto field = [&](std::string_view name) { return Key(rt::textOf("srv", name, currency)); };
        for (const std::string side : {"Buy", "Sell"}) {
            const double zeal = 1 + swing * whim(realm, field(side).text());
            const int theirs = int(residents[currency].deals * zeal * passed);
            const int deals = theirs + rt::toInt(players[field(side + "Times")]);
            const double value = trade::written(std::int64_t(theirs) * residents[currency].valueOfOne +
                                                    rt::toInt64(players[field(side + "Val")]),
                                                currency);
            answer.set(field(side + "Times"), deals);
            answer.set(field(side + "Val"), value);
            add(answer, field("TradeTimes"), deals);
            add(answer, field("TradeVolume"), value);
        }
    }
    return answer;
}

Value cityInfo(const Market& market)
{
    Realm& realm = market.player.realm();
    const Value props = rt::record();
    for (const auto& [id, good] : market.goods.entries())
        props.set(id, market.info(id));
    const Value info = rt::record({{"timeStamp", realm.clock().seconds()}, {"props", props}});
    return answerOf(realm, trade::CITY_INFO, rt::record({{market.cityKey, info}}));
}

// A purchase adds what it costs to his holding cost, and a sale takes the sold share off. At another price than the one
// that he sees there is no deal: he hears today's.
Value deal(const Market& market, const Value& tradeObj, const Value& seen, bool buys)
{
    Player& player = market.player;
    if (!tradeObj.isRecord() || tradeObj.size() != 1) refuse("a deal is about one good");
    const auto [id, asked] = *tradeObj.entries().begin();
    const int count = countUpTo(asked, std::numeric_limits<int>::max()),
              currency = rt::toInt(market.goods[id]["prizeType"]);
    if (!market.goods[id].isRecord() || market.sells(id) != buys)
        refuse(rt::textOf(id, " is not traded that way here"));
    if (count > market.left(id)) refuse("no such count is traded", buys ? "refusal_soldOut" : "refusal_noDemand");

    const std::int64_t price = market.price(id), sum = price * count;
    if (seen.orElse(price) != price) return cityInfo(market);
    const int held = player.bag().count(id);
    const Value goods = GRwdCost::addPropToParam(id.text(), count), money = trade::price(sum, currency);
    player.pay(buys ? money : goods);
    buys ? handOut(player, goods) : showGain(player, giveWhatFits(player, money));

    const Value holding = player.eventRecord(trade::EVENT).ensure("props").ensure(id);
    const Value costs = rt::array();
    for (int each = 0; each < trade::CURRENCIES; ++each) {
        const std::int64_t before = held ? trade::holdingCost(holding, each) : 0;
        const std::int64_t after = buys ? before + (each == currency ? sum : 0) : before * (held - count) / held;
        costs.push(rt::record({{"totalVal", trade::written(after, each)}}));
    }
    holding.set("mTypeRdArr", costs);

    add(market.traded, id, count);
    const Value figures = ofToday(player.realm(), player.realm().hidden());
    const std::string side = buys ? "srvSell" : "srvBuy"; // as the city sees it
    add(figures, rt::textOf(side, "Val", currency), double(sum));
    add(figures, rt::textOf(side, "Times", currency), 1);
    const Value changed = rt::record({{"props", rt::record({{id, market.info(id)}})}});
    return answerOf(player.realm(), trade::GOODS_CHANGED, rt::record({{market.cityKey, changed}}));
}

// {actType, cityKey, tradeObj, unitPrice: that he sees} -> {type, citys, the figures of the server}. Fields of earlier
// requests come along.
Value act(Player& player, const Value& ask, const Key& missId)
{
    const Value type = ask["actType"];
    if (type == int(trade::WORLD_INFO)) return answerOf(player.realm(), trade::WORLD_INFO);
    const Market market(player, missId, ask["cityKey"]);
    if (type == int(trade::CITY_INFO)) return cityInfo(market);
    if (type != int(trade::BUY) && type != int(trade::SELL)) refuse(rt::textOf("there is no action ", type));
    return deal(market, ask["tradeObj"], ask["unitPrice"], type == int(trade::BUY));
}

} // namespace

extern const Feature markets;
const Feature markets{.name = "markets", .events = {{trade::EVENT, &act}}};

} // namespace server
