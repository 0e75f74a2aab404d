#include "basic/usrdtsystem/prop/PropSltTerm.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key idKey{"id"}, mainTypeKey{"mainType"}, extTypeKey{"extType"}, qualityKey{"quality"}, dataKey{"data"},
    lvKey{"lv"}, prizeKey{"prize"}, invisibleKey{"invisible"};

bool holds(const Value& list, const Value& value) { return list.isArray() && list.indexOf(value) >= 0; }

// The lowest comes first.
struct Rank
{
    std::array<int, 3> numbers;
    std::string_view id;
    int amongEquals;
    auto operator<=>(const Rank&) const = default;
};

Rank rankOf(const Prop& prop, int sortType)
{
    const Value& row = prop.propCfg();
    const int quality = rt::toInt(row[qualityKey]), level = rt::toInt(prop.propObj()[dataKey][lvKey]);
    if (sortType == PropSltTerm::SORT_TYPE_NORMAL)
        return {{rt::toInt(row[mainTypeKey]), -quality}, prop.id().text(), -level};
    const int way = sortType == PropSltTerm::SORT_TYPE_LEAST_VALUABLE ? 1 : -1;
    return {{way * quality, way * level, way * rt::toInt(row[prizeKey])}, prop.id().text(), 0};
}

} // namespace

// --- Terms

PropSltTerm PropSltTerm::of(Condition condition)
{
    PropSltTerm term;
    term.conditions_.push_back(std::move(condition));
    return term;
}

PropSltTerm PropSltTerm::getMainAndExtType(int mainType, int extType)
{
    PropSltTerm term;
    term.kinds_.push_back({mainType, extType});
    return term;
}

PropSltTerm PropSltTerm::getEquTypeList(const Value& equTypes)
{
    if (equTypes.isNothing()) return {};
    return of([=](auto&, auto&, const Value& row) { return holds(equTypes, row["equType"]); });
}

PropSltTerm PropSltTerm::getQltLmtArea(int minQlt, int maxQlt)
{
    return of(
        [=](auto&, auto&, const Value& row) { return rules::isWithin(rt::toInt(row[qualityKey]), minQlt, maxQlt); });
}

PropSltTerm PropSltTerm::getPropIdsTerm(const Value& propIds)
{
    return of([=](auto&, const Value& item, auto&) { return holds(propIds, item[idKey]); });
}

PropSltTerm PropSltTerm::getGYProp(bool hasMark)
{
    return of([=](auto&, const Value& item, auto&) { return (item[dataKey]["gy"] == 1) == hasMark; });
}

PropSltTerm PropSltTerm::getVisibleType()
{
    return of([](auto&, auto&, const Value& row) { return rt::toInt(row[invisibleKey]) != 1; });
}

PropSltTerm PropSltTerm::getExtSltCallFun(Test test)
{
    if (!test) return {};
    return of([test = std::move(test)](const Key& key, const Value& item, auto&) { return test(key, item); });
}

PropSltTerm PropSltTerm::getSortTerm(int sortType)
{
    PropSltTerm term;
    term.sortType = sortType;
    return term;
}

void PropSltTerm::add(const PropSltTerm& other)
{
    kinds_.insert(kinds_.end(), other.kinds_.begin(), other.kinds_.end());
    conditions_.insert(conditions_.end(), other.conditions_.begin(), other.conditions_.end());
    if (other.sortType != SORT_TYPE_NORMAL) sortType = other.sortType;
}

// --- Using them

bool PropSltTerm::isPropObjMatchSltTerm(const Key& propKey, const Value& propObj) const
{
    const Value row = clientTables().item(keyOf(propObj[idKey]));
    const auto isOf = [&](const Kind& kind) {
        return (kind.mainType == -1 || kind.mainType == rt::toInt(row[mainTypeKey])) &&
               (kind.extType == -1 || kind.extType == rt::toInt(row[extTypeKey]));
    };
    if (row.isNull() || (!kinds_.empty() && std::ranges::none_of(kinds_, isOf))) return false;
    return std::ranges::all_of(conditions_, [&](const Condition& meets) { return meets(propKey, propObj, row); });
}

std::vector<rt::Ref<Prop>>& PropSltTerm::getSortedPropVec(std::vector<rt::Ref<Prop>>& props, int sortType)
{
    std::vector<std::pair<Rank, rt::Ref<Prop>>> ranked;
    ranked.reserve(props.size());
    for (const auto& prop : props)
        ranked.emplace_back(rankOf(*prop, sortType), prop);
    std::ranges::stable_sort(ranked, [](const auto& one, const auto& other) { return one.first < other.first; });
    std::ranges::transform(ranked, props.begin(), [](const auto& one) { return one.second; });
    return props;
}

} // namespace game
