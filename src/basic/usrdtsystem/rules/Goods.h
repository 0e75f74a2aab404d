// Buying and selling: what a good costs and brings, whether a player may buy it now, and what an item sells for. Goods
// are rows of "goodCon"; costs and rewards are lists of GRwdCost.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

// --- A good. In its row 0 and "" are as good as missing.
struct Offer
{
    explicit Offer(const Tables& tables, const rt::Key& goodId);

    rt::Key id;
    rt::Value row; // null when there is no such good; then all numbers are 0
    int type, portion;
    std::string thing; // an item's or a general's id, or a kind of wealth
    int firstDay, lastDay;
    int vipNeeded, citiesNeeded;
    int limitType, limitBy, limit;

    // Null for a currency or a thing that does not exist.
    rt::Value cost() const;
    rt::Value reward() const;
    rt::Value cost(int times) const;
    rt::Value reward(int times) const;
};

// --- How often something was bought or sold: {num, numLastTime, numTotal}, the first for the day of the second
struct Day
{
    std::int64_t now;
    Calendar calendar;
};
int countedToday(const rt::Value& record, const Day& day);
void countToday(const rt::Value& record, int more, const Day& day);
void countForGood(const rt::Value& record, int more);

// --- Buying
enum BuyState
{
    BG_STATE_LEGAL = 0,
    BG_STATE_GOODID_INLEGAL = -1,
    BG_STATE_ST_DAY_INDEX_LMT = -2,
    BG_STATE_ED_DAY_INDEX_LMT = -3,
    BG_STATE_SELL_GOOD_NUM_LMT = -4,
    BG_STATE_SELL_PROP_NUM_LMT = -5,
    BG_STATE_VIP_LMT = -10,
    BG_STATE_CITY_NUM_LMT = -11
};
struct Buyer
{
    rt::Value main; // his block 9
    Day day;
    int runDay = 0; // of the server, whose first is 0
    int vipLevel = 0, cities = 0;
};
BuyState buyState(const Offer& offer, int times, const Buyer& buyer); // times is at least 1

// A limit counts purchases of the good, or else units of the thing, whichever good sold them.
struct Tally
{
    rt::Key table, id; // main["shop"][table][id]
    int perPurchase;
};
Tally tallyOf(const Offer& offer);
int boughtSoFar(const Offer& offer, const rt::Value& main, const Day& day); // 0 for a good without a limit
BuyState limitState(const Offer& offer, int times, const rt::Value& main, const Day& day);
bool countPurchase(const Offer& offer, int times, const rt::Value& main, const Day& day); // false: it has no limit

// --- Vouchers: each pays for one piece of gold, where a level of equipment costs some

inline constexpr auto voucherId = "prop7102";
rt::Value withVouchers(const rt::Value& cost, int held); // a new list; null for none

// --- Selling
enum SellState
{
    SELL_PROP_STATE_LEGAL = 0,
    SELL_PROP_STATE_PROP_NOT_EXIST = -1,
    SELL_PROP_STATE_PROP_DATA_INLEGAL = -2,
    SELL_PROP_STATE_PROP_NUM_NOT_ENOUGH = -3,
    SELL_PROP_STATE_PROP_NOT_FOR_SELL = -4
};
SellState sellState(const Tables& tables, const rt::Value& item, int num, std::int64_t now);
// A part of its price and of all that its levels have cost, which the piece itself remembers.
rt::Value sellReward(const Tables& tables, const rt::Value& item, int num);
void addSpent(const Tables& tables, const rt::Value& item, const rt::Value& cost);

} // namespace game::rules
