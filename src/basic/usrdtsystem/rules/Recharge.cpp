/*
 * Judges what a buyer is offered and what a recharge counts for. isOffered puts the conditions of
 * an item's black list to holds, which gets the left side of each from valueOf: a fact, the text
 * itself or the answer of a predicate.
 */
#include "basic/usrdtsystem/rules/Recharge.h"

namespace game::rules::recharge {

namespace {

using rt::Value;

int timesPaid(const Buyer& buyer, const Value& itemKey) { return rt::toInt(buyer.counters[timesOf(itemKey)]); }
bool isReviewChannel(const Buyer& buyer)
{
    return textOrEmpty(buyer.facts["source"]).find("banhao") != std::string::npos;
}

// The tables rely on the last two meaning the opposite of their names.
constexpr std::pair<std::string_view, bool (*)(const Buyer&, const Value&)> predicates[]{
    {"casePayNo", [](const Buyer& buyer, const Value& key) { return timesPaid(buyer, key) <= 0; }},
    {"casePayYes", [](const Buyer& buyer, const Value& key) { return timesPaid(buyer, key) != 0; }},
    {"caseIsBanhao", [](const Buyer& buyer, const Value&) { return !isReviewChannel(buyer); }},
    {"caseIsBanhaoNo", [](const Buyer& buyer, const Value&) { return isReviewChannel(buyer); }},
};

} // namespace

Value Buyer::valueOf(std::string_view key, std::string_view function, const Value& argument) const
{
    if (key != "function") return facts.has(key) ? facts[rt::Key(key)] : Value(key);
    // A name that is not among the predicates gives false, so its condition does not hold.
    for (const auto& [name, isSo] : predicates)
        if (name == function) return isSo(*this, argument);
    return false;
}

bool Buyer::holds(const Value& triple) const
{
    // A missing condition holds, so an entry of the black list may carry fewer than three.
    if (triple.isNothing()) return true;
    const Value sign = triple[1], other = triple[2], value = valueOf(rt::toText(triple[0]), textOrEmpty(sign), other);
    if (triple[0] == "function") return value.truthy();
    const bool isEqual = rt::looseEquals(value, other);
    // Only the left side is looked up among the facts; the right one is compared as it stands. An
    // unknown operator does not hold.
    if (sign == "==" || sign == "!=") return isEqual == (sign == "==");
    if (sign == "<" || sign == "<=") return rt::lessThan(value, other) || (isEqual && sign == "<=");
    if (sign == ">" || sign == ">=") return rt::lessThan(other, value) || (isEqual && sign == ">=");
    return false;
}

bool Buyer::isOffered(const Value& item) const
{
    // One entry is enough to withdraw the item, but all three of its conditions must hold
    // together.
    for (const Value entry : item["blackList"].items())
        if (holds(entry["item0"]) && holds(entry["item1"]) && holds(entry["item2"])) return false;
    return item.isRecord();
}

int amountOf(const Tables& tables, const Value& item)
{
    // A price of 6 with a coefficient of 10 gives 60. A missing or zero coefficient counts as 1.
    return saturated(rt::finiteOr(item["price"], 0) * rt::toNumber(tables.settings("vip")["rmbCoef"].orFalsy(1)));
}

int bonusOf(const Value& item, std::int64_t timesBefore)
{
    // The count must be taken before this recharge is added, or the first bonus is never given.
    return rt::toInt(item[timesBefore > 0 ? "bonus" : "firstBonus"]);
}

} // namespace game::rules::recharge
