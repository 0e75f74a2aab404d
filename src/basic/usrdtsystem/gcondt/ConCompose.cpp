/*
 * Looks up what the forge makes, from which things, at what price and on which days. The lookups
 * by quality walk a group's drawing ids in order and take the first match. Prices pass through
 * costOf, which turns an empty list into null. Taking things apart is left to the shared rules,
 * which work on the client's tables.
 */
#include "basic/usrdtsystem/gcondt/ConCompose.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/rules/Decomposing.h"
#include "basic/usrdtsystem/rules/Forge.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

Value costOf(const Value& prices)
{
    const Value list = rules::forge::wealthOf(prices);
    return list.size() ? list : nullptr;
}

Value qualities(std::initializer_list<std::pair<const char*, int>> rows)
{
    const Value list = rt::array();
    for (const auto& [name, quality] : rows)
        list.push(rt::record({{"name", name}, {"quality", quality}}));
    return list;
}

} // namespace

Value ConCompose::getDrawingInput(const Value& group) const { return drawings(group["drawings"][0], "inPuts"); }

bool ConCompose::isQualityValid(const Value& group, int quality) const
{
    for (const Value id : group["drawings"].items())
        if (drawings(id, "quality") == quality) return true;
    return false;
}

std::optional<ConCompose::Product> ConCompose::getDrawingObj(const Value& group, int quality) const
{
    for (const Value id : group["drawings"].items()) {
        const Value drawing = drawings(id);
        // An id without a record ends the search with no product, even when a later drawing has
        // the quality.
        if (!drawing.isRecord()) return {};
        if (drawing["quality"] == quality)
            return Product{rt::toText(drawing["outPutRwdId"].orElse("")), rt::toText(id),
                           costOf(drawing["cost"]).orElse(rt::array())};
    }
    return {};
}

std::optional<ConCompose::Upgrade> ConCompose::getMaterialQltUpList(const Key& materialId) const
{
    // Rows are keyed by the better material, so finding it from the lesser one means walking the
    // table and comparing first inputs. The first row that matches wins.
    for (const auto& [upgraded, row] : ConPart{"materialQltUp"}().entries()) {
        if (row["inPuts"][0]["id"] != materialId.text()) continue;
        const Value materials = rules::forge::itemsOf(row["inPuts"]);
        return Upgrade{upgraded.text(), costOf(row["cost"]), materials, GRwdCost::addPropToParam(upgraded.text(), 1)};
    }
    return {};
}

Value ConCompose::getDecomposeMaterialCfg(const Value& propCfg) const
{
    return rules::decomposePlan(clientTables(), propCfg);
}

Value ConCompose::getDcmpOptAddCfg(int pieces) const { return rules::decomposeSets(clientTables(), pieces); }

Value ConCompose::getTodayComposeList() const
{
    return settings("equipCompose", gTimerBase->getTmWeekDayIndex(GTimer::NOW));
}

std::optional<int> ConCompose::daysUntilOffered(const Value& group) const
{
    constexpr int week = 7;
    const int today = gTimerBase->getTmWeekDayIndex(GTimer::NOW);
    // Days count from today and wrap at the end of the week: with today 5, a wait of 3 looks at (5
    // + 3) % 7 = 1. The nearest day wins, and a week without a match gives an empty result.
    for (int days = 0; days < week; ++days)
        for (const Value kind : settings("equipCompose", (today + days) % week).items())
            for (const Value drawing : kind["mapIds"].items())
                if (group["drawings"].indexOf(drawing) >= 0) return days;
    return {};
}

Value ConCompose::getQulityArr() const
{
    // Built once, at the first call, and meant for settings that have no list of their own.
    static const Value usual = qualities({{"三品", 2}, {"四品", 3}, {"五品", 4}});
    return settings("qulityArr").orElse(usual);
}

Value ConCompose::getTuzhiQulityArr() const
{
    static const Value usual = qualities({{"二品", 1}, {"三品", 2}, {"四品", 3}});
    return settings("tuzhiQulityArr").orElse(usual);
}

} // namespace game
