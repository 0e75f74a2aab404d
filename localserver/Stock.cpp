#include "localserver/Stock.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

namespace server {

using rt::Key;
using rt::Value;

namespace {

enum Kind
{
    item = 3,
    wealth = 9,
    generalPiece = 300
};
constexpr std::string_view wealthIds[] = {"gameMoney", "userMoney", "userMoneyReal", "food", "vipIntegral"};

const Key data{"data"}, num{"num"}, endTimeStamp{"endTimeStamp"};

int count(const Value& record, const Key& key) { return rt::toInt(record[key]); }

// Takes from one count after the other; paid money is spent before the part that was recharged.
bool takeFrom(const Value& record, std::initializer_list<Key> keys, int amount)
{
    for (const Key& key : keys) {
        const int taken = std::min(std::max(count(record, key), 0), amount);
        if (taken) record.set(key, count(record, key) - taken);
        amount -= taken;
    }
    return amount == 0;
}

// Whether two pieces of an item lie in one heap, by what they carry beside their id.
bool isAlike(const Value& one, const Value& other)
{
    if (one.isNothing() || other.isNothing()) return one.isNothing() && other.isNothing();
    if (one["totalCost"].truthy() || other["totalCost"].truthy()) return false;
    return count(one, "lv") == count(other, "lv") && rt::looseEquals(one["startTimeStamp"], other["startTimeStamp"]) &&
           rt::looseEquals(one[endTimeStamp], other[endTimeStamp]);
}

Key newKey(const Value& props)
{
    while (true)
        if (const Key key(rt::textOf("p", rt::randomIndex(100'000))); !props.has(key)) return key;
}

} // namespace

void Stock::add(const Value& reward) const
{
    const int amount = std::abs(count(reward, num));
    const std::string id = rt::toText(reward["id"]);
    switch (count(reward, "type")) {
    case item: return addItem(reward, amount);
    case generalPiece: {
        const Value pieces = things.ensure("genPieces");
        return pieces.set(id, count(pieces, id) + amount);
    }
    case wealth:
        if (std::ranges::count(wealthIds, id)) return main.set(id, count(main, id) + amount);
    }
    throw rt::Error(rt::textOf("nobody can hold ", reward["type"], " ", id));
}

bool Stock::take(const Value& cost) const
{
    const int amount = count(cost, num);
    const std::string id = rt::toText(cost["id"]);
    if (amount < 0) return false;
    switch (count(cost, "type")) {
    case item: return takeItem(id, amount);
    case generalPiece: {
        const Value pieces = things.ensure("genPieces");
        const bool wasThere = takeFrom(pieces, {id}, amount);
        if (!count(pieces, id)) pieces.erase(id);
        return wasThere;
    }
    case wealth:
        if (id == "userMoney") return takeFrom(main, {id, "userMoneyReal"}, amount);
        return id != "userMoneyReal" && std::ranges::count(wealthIds, id) && takeFrom(main, {id}, amount);
    default: return false;
    }
}

bool Stock::isUsable(const Value& item) const
{
    const double end = rt::finiteOr(item[data][endTimeStamp], 0);
    return end == 0 || end >= double(now);
}

void Stock::addItem(const Value& reward, int amount) const
{
    const Value props = things.ensure("props"), row = items[rt::toText(reward["id"])];
    const bool isEquipment = count(row, "mainType") == 1, isLasting = !isEquipment && count(row, "stackType") == 1;
    const int heaps = isEquipment ? amount : 1, each = isEquipment || isLasting ? 1 : amount;
    if (!amount) return;

    if (!isEquipment) {
        for (const auto& [key, held] : props.entries()) {
            if (!(held["id"] == reward["id"]) || !isUsable(held)) continue;
            if (isLasting) {
                const Value extras = held.ensure(data);
                const double end = std::max(rt::finiteOr(extras[endTimeStamp], 0), double(now));
                return extras.set(endTimeStamp, end + double(count(row, "stackingTime")) * amount);
            }
            if (isAlike(held[data], reward[data])) return held.set(num, count(held, num) + amount);
        }
    }
    for (int i = 0; i < heaps; ++i) {
        const Value made = rt::record({{"id", reward["id"]}, {num, each}});
        if (reward[data].isRecord()) made.set(data, rt::deepCopy(reward[data]));
        if (isLasting) made.ensure(data).set(endTimeStamp, double(now) + double(count(row, "stackingTime")) * amount);
        props.set(newKey(props), made);
    }
}

bool Stock::takeItem(const std::string& id, int amount) const
{
    const Value props = things.ensure("props");
    for (const auto& [key, held] : props.entries()) {
        if (!amount) break;
        if (!(held["id"] == id) || !isUsable(held)) continue;
        const int taken = std::min(count(held, num), amount);
        amount -= taken;
        if (taken == count(held, num))
            props.erase(key);
        else
            held.set(num, count(held, num) - taken);
    }
    return amount == 0;
}

} // namespace server
