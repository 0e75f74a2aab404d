/*
 * Tells what a good costs and gives, whether a buyer may have it, and what a piece brings when
 * sold. An Offer holds a good's row in readable form; buyState tests it against the buyer, and
 * countPurchase then enters the purchase. Limits are read and written through the same tallyOf, so
 * both sides agree on what is counted. countPurchase tests no limit itself, so buyState has to
 * come first. Apart from shopping, addSpent keeps a running sum in the piece, of which sellReward
 * returns a share.
 */
#include "basic/usrdtsystem/rules/Goods.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/Equipment.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

// By "prizeType".
constexpr std::pair<int, std::string_view> currencies[] = {{GRwdCost::TYPE_WEALTH, GRwdCost::ID_GAME_MONEY},
                                                           {GRwdCost::TYPE_WEALTH, GRwdCost::ID_USER_MONEY},
                                                           {GRwdCost::TYPE_PROP, "prop1000"},
                                                           {GRwdCost::TYPE_PROP, "prop1001"},
                                                           {GRwdCost::TYPE_PROP, "prop1320"}};
constexpr std::string_view wealthForSale[] = {GRwdCost::ID_GAME_MONEY, GRwdCost::ID_USER_MONEY, GRwdCost::ID_FOOD};
constexpr int dayLimit = 1, totalLimit = 2;

const Key numKey{"num"}, numLastTime{"numLastTime"}, numTotal{"numTotal"}, shop{"shop"}, totalCost{"totalCost"};

// The usual value also replaces a stored 0, so a portionNum of 0 sells 1. Without a row each field
// is 0, whatever is usual.
int field(const Value& row, const char* name, int usual = 0)
{
    return row.isNull() ? 0 : rt::toInt(row[name].orFalsy(usual));
}

// Of a new piece its price.
Value spentOn(const Tables& tables, const Value& item)
{
    const Value spent = item["data"][totalCost];
    return spent.isArray() ? spent : GRwdCost::getMoneyFoodParam(rt::toInt(tables.item(keyOf(item["id"]))["prize"]));
}

Value timesOver(Value list, int times)
{
    // Null stays null, so a good that has no price or no reward has none at any number.
    return list.isNull() ? list : GRwdCost::getMultiParam(std::move(list), times);
}

} // namespace

// --- A good

Offer::Offer(const Tables& tables, const Key& goodId)
    : id(goodId),
      row(tables.good(goodId)),
      type(field(row, "type")),
      portion(field(row, "portionNum", 1)),
      thing(textOrEmpty(row["goodId"])),
      firstDay(field(row, "stDayIndex", -1)),
      lastDay(field(row, "edDayIndex", -1)),
      vipNeeded(field(row, "vipLmt")),
      citiesNeeded(field(row, "cityNumLmt")),
      limitType(field(row, "sellLmtType")),
      limitBy(field(row, "lmtBy")),
      limit(field(row, "sellLmtNum"))
{}

Value Offer::cost() const
{
    // A negative type becomes a huge unsigned number, so the one comparison below catches it as
    // well.
    const auto currency = std::size_t(field(row, "prizeType"));
    if (row.isNull() || currency >= std::size(currencies)) return nullptr;
    // A missing or zero discountScale leaves the full price; 200 at 0.5 costs 100.
    const int price = saturated(rt::toNumber(row["prize"]) * rt::toNumber(row["discountScale"].orFalsy(1)));
    return GRwdCost::addPmObjToPmArr(currencies[currency].first, currencies[currency].second, price);
}

Value Offer::reward() const
{
    // Wealth is sold only in the three kinds listed above; types not named here give null.
    const bool isSold = type == GRwdCost::TYPE_PROP || type == GRwdCost::TYPE_GEN_PIECE ||
                        (type == GRwdCost::TYPE_WEALTH && std::ranges::count(wealthForSale, thing));
    return isSold ? GRwdCost::addPmObjToPmArr(type, thing, portion) : nullptr;
}

Value Offer::cost(int times) const { return timesOver(cost(), times); }

Value Offer::reward(int times) const { return timesOver(reward(), times); }

// --- Counts

int countedToday(const Value& record, const Day& day)
{
    // Nothing resets the count at midnight. An old stamp makes it read as 0, and the next purchase
    // overwrites it.
    return day.calendar.isSameDay(rt::toInt64(record[numLastTime]), day.now) ? rt::toInt(record[numKey]) : 0;
}

void countToday(const Value& record, int more, const Day& day)
{
    // The count must be written before the stamp. In the other order, 4 bought yesterday would
    // pass for today's, and 2 more would make 6 instead of 2.
    record.set(numKey, saturated(double(countedToday(record, day)) + more));
    record.set(numLastTime, day.now);
}

void countForGood(const Value& record, int more)
{
    // Summed as a double and then saturated, so that a full count stays at its top and does not
    // wrap.
    record.set(numTotal, saturated(double(rt::toInt(record[numTotal])) + more));
}

// --- Buying

BuyState buyState(const Offer& offer, int times, const Buyer& buyer)
{
    // The first failing test gives the answer, so the order decides which reason the buyer is
    // told. Both days are included, and a negative one sets no bound.
    if (offer.row.isNull()) return BG_STATE_GOODID_INLEGAL;
    if (offer.firstDay >= 0 && buyer.runDay < offer.firstDay) return BG_STATE_ST_DAY_INDEX_LMT;
    if (offer.lastDay >= 0 && buyer.runDay > offer.lastDay) return BG_STATE_ED_DAY_INDEX_LMT;
    if (buyer.vipLevel < offer.vipNeeded) return BG_STATE_VIP_LMT;
    if (buyer.cities < offer.citiesNeeded) return BG_STATE_CITY_NUM_LMT;
    return limitState(offer, times, buyer.main, buyer.day);
}

Tally tallyOf(const Offer& offer)
{
    // With limitBy the count belongs to the thing and is in pieces, so goods that sell the same
    // thing share it: 3 purchases of 10 add 30. Otherwise it belongs to the good, and they add 3.
    return offer.limitBy ? Tally{"propBuyRd", offer.thing, offer.portion} : Tally{"goodBuyRd", offer.id, 1};
}

int boughtSoFar(const Offer& offer, const Value& main, const Day& day)
{
    if (offer.limitType <= 0) return 0;
    const Tally tally = tallyOf(offer);
    const Value record = main[shop][tally.table][tally.id];
    return offer.limitType == dayLimit ? countedToday(record, day) : rt::toInt(record[numTotal]);
}

BuyState limitState(const Offer& offer, int times, const Value& main, const Day& day)
{
    if (offer.limitType != dayLimit && offer.limitType != totalLimit) return BG_STATE_LEGAL;
    // Counted in 64 bits, so that a huge number of times cannot wrap round and pass. With 30
    // bought in portions of 10 and a limit of 50, 2 more are legal and 3 are not.
    const auto wanted = boughtSoFar(offer, main, day) + std::int64_t(times) * tallyOf(offer).perPurchase;
    if (wanted <= offer.limit) return BG_STATE_LEGAL;
    return offer.limitBy ? BG_STATE_SELL_PROP_NUM_LMT : BG_STATE_SELL_GOOD_NUM_LMT;
}

bool countPurchase(const Offer& offer, int times, const Value& main, const Day& day)
{
    // False tells the caller that the record is unchanged.
    if (offer.limitType <= 0) return false;
    const Tally tally = tallyOf(offer);
    const Value record = main.ensure(shop, tally.table, tally.id);
    const int more = saturated(double(times) * tally.perPurchase);
    offer.limitType == dayLimit ? countToday(record, more, day) : countForGood(record, more);
    return true;
}

// --- Vouchers

Value withVouchers(const Value& cost, int held)
{
    if (!cost.isArray()) return nullptr;
    const Value left = rt::array();
    int used = 0;
    // Works on a deep copy, as the entries are altered below and the caller's cost must stay as it
    // was.
    for (const Value entry : rt::deepCopy(cost).items()) {
        const bool isGold = entry["type"] == int(GRwdCost::TYPE_WEALTH) && entry["id"] == GRwdCost::ID_USER_MONEY;
        // One voucher covers one gold. Those already used are taken off, so several gold entries
        // cannot spend the same voucher: with 30 held, a price of 100 becomes 70 gold and 30
        // vouchers.
        const int covered = isGold ? std::clamp(rt::toInt(entry["num"]), 0, std::max(held - used, 0)) : 0;
        used += covered;
        entry.set("num", rt::toInt(entry["num"]) - covered);
        // A gold entry covered in full disappears; entries that vouchers did not touch stay, even
        // at 0.
        if (!covered || entry["num"].truthy()) left.push(entry);
    }
    return GRwdCost::addPropToParam(voucherId, used, {}, left);
}

// --- Selling

SellState sellState(const Tables& tables, const Value& item, int num, std::int64_t now)
{
    // An absent item is told apart first, before the tests that look into it.
    if (item.isNothing()) return SELL_PROP_STATE_PROP_NOT_EXIST;
    if (!isItemLegal(tables, item, now)) return SELL_PROP_STATE_PROP_DATA_INLEGAL;
    if (!isEquipment(tables.item(keyOf(item["id"])))) return SELL_PROP_STATE_PROP_NOT_FOR_SELL;
    return num < 1 || num > rt::toInt(item[numKey]) ? SELL_PROP_STATE_PROP_NUM_NOT_ENOUGH : SELL_PROP_STATE_LEGAL;
}

void addSpent(const Tables& tables, const Value& item, const Value& cost)
{
    // The first sum starts from the price in the table, so later sales count the piece itself
    // along with what was put into it.
    item.ensure("data").set(totalCost, GRwdCost::getMixedParam(spentOn(tables, item), cost));
}

Value sellReward(const Tables& tables, const Value& item, int num)
{
    // The share is taken of one piece, then multiplied: 1000 spent at the usual 0.6 brings 1200
    // for two.
    const double part = rt::toNumber(tables.table("srvdiff")["sellTotalScale"].orElse(0.6));
    return GRwdCost::getMultiParam(GRwdCost::getMultiParam(spentOn(tables, item), part), num);
}

} // namespace game::rules
