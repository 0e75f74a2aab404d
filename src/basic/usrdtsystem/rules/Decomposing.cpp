#include "basic/usrdtsystem/rules/Decomposing.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Forge.h"

#include <set>

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

bool meets(const Value& row, const Value& condition)
{
    for (const auto& [field, wanted] : condition.entries())
        if (!rt::looseEquals(row[field], wanted)) return false;
    return true;
}

// Each piece stands for the first condition that it meets, and no two may stand for the same.
bool formSet(const std::vector<Value>& rows, const Value& conditions)
{
    std::set<int> taken;
    for (const Value& row : rows) {
        int first = 0;
        while (first < conditions.size() && !meets(row, conditions[first]))
            ++first;
        if (first == conditions.size() || !taken.insert(first).second) return false;
    }
    return rows.size() >= 2;
}

void addPiece(const Decomposition& all, const Value& item, const Value& plan)
{
    forge::wealthOf(plan["cost"], all.costArr);
    const double growth = 1 + std::max(plan["lvScaleEx"].number(), 0.0) * rt::toInt(item["data"]["lv"]);
    for (const Value output : plan["outPuts"].items()) {
        const int num = saturated(rt::toNumber(output["num"]) * growth);
        GRwdCost::addPropToParam(textOrEmpty(output["id"]), num, {}, all.materialsArr);
    }
}

} // namespace

Value decomposePlan(const Tables& tables, const Value& row)
{
    static const std::array kinds{Key("quality"), Key("mainType"), Key("extType"), Key("equType")};
    const Value all = tables.table("decompose");
    std::string name = "d";
    for (const Key& kind : kinds)
        name += rt::textOf("_", row[kind]);
    if (all[name].isRecord()) return all[name];
    for (const auto& [key, plan] : all.entries())
        if (plan.isRecord() && std::ranges::all_of(kinds, [&, plan = plan](const Key& kind) {
                return !row[kind].isNothing() && rt::toText(plan[kind]) == rt::toText(row[kind]);
            }))
            return plan;
    return nullptr;
}

Value decomposeSets(const Tables& tables, int pieces)
{
    const Value all = tables.table("dcmpOptAdd"), found = rt::array();
    if (!all.isRecord()) return nullptr;
    for (const auto& [key, set] : all.entries())
        if (set["equips"].isArray() && set["equips"].size() == pieces) found.push(set);
    return found;
}

std::optional<Decomposition> decompose(const Tables& tables, const std::vector<Value>& items)
{
    Decomposition all{GRwdCost::getEmptyRwdParam(), GRwdCost::getEmptyRwdParam()};
    std::vector<Value> rows;
    for (const Value& item : items) {
        const Value row = tables.item(keyOf(item["id"])), plan = decomposePlan(tables, row);
        if (row.isNull() || plan.isNull()) return {};
        addPiece(all, item, plan);
        rows.push_back(row);
    }
    for (const Value set : decomposeSets(tables, int(items.size())).items()) {
        if (!formSet(rows, set["equips"])) continue;
        all.materialsArr = GRwdCost::getMultiParam(std::move(all.materialsArr), 1 + set["scaleEx"].number());
        break;
    }
    return all;
}

bool fitsSlot(const Value& row, const Value& slot, int quality)
{
    const Value types = slot["equTypes"];
    return row.isRecord() && rt::looseEquals(row["extType"], slot["extType"]) && rt::toInt(row["quality"]) == quality &&
           types.isArray() && types.indexOf(row["equType"]) >= 0;
}

} // namespace game::rules
