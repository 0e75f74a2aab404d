// Building lists, which needs no player. What does stands in GRwdCostStock.cpp.
#include "basic/usrdtsystem/GRwdCost.h"

#include "basic/usrdtsystem/rules/Bag.h"
#include "utils/ObjectPool.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key NAME{GRwdCost::NAME}, typeKey{"type"}, idKey{"id"}, numKey{"num"}, dataKey{"data"};

} // namespace

Value GRwdCost::addPmObjToPmArr(int type, std::string_view id, int num, const Value& extObj, const Value& rwdPmArr)
{
    // A given array is extended in place and handed back; anything else, such as the default
    // argument, starts a new borrowed list.
    const Value list = rwdPmArr.isArray() ? rwdPmArr : getEmptyRwdParam();
    if (num == 0) return list;
    for (const Value held : list.items()) {
        // A general never matches, so two calls for the same one leave two records.
        if (type == TYPE_GENERAL || held[typeKey] != type || held[idKey] != id) continue;
        if (type == TYPE_PROP && !rules::isSameExtras(held[dataKey], extObj)) continue;
        // Adding as double keeps the sum from overflowing int: 2,000,000,000 twice is
        // 4,000,000,000, which is then brought back into range.
        held.set(numKey, rules::saturated(double(rt::toInt(held[numKey])) + num));
        return list;
    }
    const Value made = ObjectPool::getObject(NAME);
    made.set(typeKey, type);
    made.set(idKey, id);
    made.set(numKey, num);
    // The copy keeps later changes to the caller's extras out of the record.
    if (!extObj.isNothing()) made.set(dataKey, rt::deepCopy(extObj));
    list.push(made);
    return list;
}

Value GRwdCost::getMoneyFoodParam(int gameMoney, int userMoney, int food)
{
    return addFoodToParam(food, addUMoneyToParam(userMoney, addGMoneyToParam(gameMoney)));
}

Value GRwdCost::getEmptyRwdParam() { return ArrayPool::getObject(NAME); }

Value GRwdCost::getMultiParam(Value pmArr, double times)
{
    const Value list = getEmptyRwdParam();
    for (const Value record : pmArr.items()) {
        const Value copy = rt::deepCopy(record);
        // A record of 1 multiplied by 0 still comes out as 1.
        copy.set(numKey, std::max(1, rules::saturated(rt::toNumber(record[numKey]) * times)));
        list.push(copy);
    }
    disposePmVec(std::move(pmArr));
    return list;
}

Value GRwdCost::getMixedParam(Value pmArr0, Value pmArr1)
{
    // Going through addPmObjToPmArr merges across both lists: 500 gameMoney in one and 200 in the
    // other become one record of 700.
    const Value list = getEmptyRwdParam();
    for (Value* part : {&pmArr0, &pmArr1}) {
        for (const Value record : part->items())
            addPmObjToPmArr(rt::toInt(record[typeKey]), rt::toText(record[idKey]), rt::toInt(record[numKey]),
                            record[dataKey], list);
        disposePmVec(std::move(*part));
    }
    return list;
}

void GRwdCost::disposePmVec(Value&& pmArr)
{
    Value list = std::move(pmArr);
    // A list somebody else still holds is left untouched, so callers who pass a copy instead of
    // moving keep theirs intact.
    if (!list.isArray() || list.isShared()) return;
    // Records are borrowed separately from the array, so they go back first and the array follows
    // empty.
    while (list.size())
        ObjectPool::disObject(NAME, list.pop());
    ArrayPool::disObject(NAME, std::move(list));
}

} // namespace game
