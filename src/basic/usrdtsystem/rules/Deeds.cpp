#include "basic/usrdtsystem/rules/Deeds.h"

#include "basic/usrdtsystem/gcondt/ConAnalyticsBase.h"

namespace game::rules {

using rt::Key;
using rt::Value;
using Words = ConAnalyticsBase;

namespace {

const Key any{"any"}, day{"day"}, dayLastTime{"dayLastTime"};
const Key missions{"ims"}, valueKey{"value"}, createTime{"createTime"}, termArr{"termArr"}, caseVal{"caseVal"};

constexpr std::pair<std::string_view, Calendar::Period> periods[] = {{Words::VAL_UPDATE_TYPE_DAY, Calendar::DAY},
                                                                     {Words::VAL_UPDATE_TYPE_WEEK, Calendar::WEEK},
                                                                     {Words::VAL_UPDATE_TYPE_MONTH, Calendar::MONTH},
                                                                     {Words::VAL_UPDATE_TYPE_YEAR, Calendar::YEAR}};

bool isTrue(std::int64_t left, std::string_view symbol, std::int64_t right)
{
    if (symbol == "<") return left < right;
    if (symbol == ">") return left > right;
    if (symbol == "=") return left == right;
    if (symbol == ">=") return left >= right;
    if (symbol == "<=") return left <= right;
    return symbol == "!=" && left != right;
}

bool isAboutCount(const Value& term)
{
    const Value basis = term["caseBasic"];
    return basis == Words::TERM_BASIC_TYPE_NONE || basis == Words::TERM_BASIC_TYPE_NOW_VALUE;
}

} // namespace

// --- Counters

void Deeds::count(const Key& key, std::int64_t more, int span) const
{
    if (const int listed = rt::toInt(tables_.table("analyticsType")[key]["type"])) span = listed;
    if (span == FOR_GOOD || span == FOR_BOTH) setTotal(key, total(key) + more);
    if (span == FOR_THE_DAY || span == FOR_BOTH) setToday(key, today(key) + more);
    countForMissions(key, more);
}

std::int64_t Deeds::total(const Key& key) const { return rt::toInt64(block_[any][key]); }

void Deeds::setTotal(const Key& key, std::int64_t count) const { write(count, {any, key}); }

std::int64_t Deeds::today(const Key& key) const
{
    checkDay();
    return rt::toInt64(block_[any][day][key]);
}

void Deeds::setToday(const Key& key, std::int64_t count) const
{
    checkDay();
    write(count, {any, day, key});
}

void Deeds::checkDay() const
{
    if (calendar_.isSameDay(rt::toInt64(block_[any][dayLastTime]), now_)) return;
    write(now_, {any, dayLastTime});
    for (const auto& [key, value] : block_[any][day].entries())
        write(0, {any, day, key});
}

void Deeds::write(const Value& value, std::initializer_list<Key> path) const
{
    setValueAt(block_, value, path);
    if (noted_) noted_(value, path);
}

// --- Missions

std::int64_t Deeds::ofMission(const Key& id) const
{
    return hasLapsed(id) ? startValue(id) : rt::toInt64(block_[missions][id][valueKey]);
}

void Deeds::countForMissions(const Key& key, std::int64_t more) const
{
    for (const auto& [id, mission] : block_[missions].entries()) {
        if (!(rule(id)["key"] == key.text())) continue;
        renewBounds(id);
        if (isWithinBounds(id)) write(rt::toInt64(mission[valueKey]) + more, {missions, id, valueKey});
    }
}

bool Deeds::isCounting(const Key& id) const { return block_[missions][id].isRecord(); }

void Deeds::begin(const Key& id) const
{
    write(rt::record(), {missions, id});
    restart(id);
    renewBounds(id);
}

void Deeds::renewValue(const Key& id) const
{
    if (!isCounting(id)) setValueAt(block_, rt::record(), std::initializer_list<Key>{missions, id});
    if (hasLapsed(id)) restart(id);
}

void Deeds::renewBounds(const Key& id) const
{
    const Value stored = block_[missions][id][termArr], terms = stored.isArray() ? rt::deepCopy(stored) : rt::array();
    bool isChanged = false;
    int i = 0;
    for (const Value term : rule(id)["createTermArr"].items()) {
        if (!terms[i].isRecord()) terms.set(i, rt::record());
        const Value present = terms[i++], made = present[createTime];
        if (made.truthy() && isInPresentPeriod(rt::toInt64(made), term["updateCycle"].text())) continue;
        present.set(caseVal, boundOf(id, term));
        present.set(createTime, now_);
        isChanged = true;
    }
    if (isChanged) write(terms, {missions, id, termArr});
}

bool Deeds::isWithinBounds(const Key& id) const
{
    const Value mission = block_[missions][id];
    if (!mission.isRecord()) return false;
    if (!mission[termArr].isArray()) return true;
    int i = 0;
    for (const Value term : rule(id)["createTermArr"].items()) {
        const Value bound = mission[termArr][i++][caseVal];
        const std::int64_t left = isAboutCount(term) ? ofMission(id) : now_;
        if (bound.isNothing() || !isTrue(left, term["symbol"].text(), rt::toInt64(bound))) return false;
    }
    return true;
}

void Deeds::clearIfDone(const Key& id) const
{
    if (rt::toInt(rule(id)["doneClear"]) == 1) write(DataBase::CONST_DEL_KEY_DATA, {missions, id});
}

bool Deeds::isInPresentPeriod(std::int64_t ts, std::string_view period) const
{
    for (const auto& [name, kind] : periods)
        if (name == period) return calendar_.isSame(kind, ts, now_);
    return period == Words::VAL_UPDATE_TYPE_NONE;
}

bool Deeds::hasLapsed(const Key& id) const
{
    const Value begun = block_[missions][id][createTime];
    return begun.truthy() && hasRule(id) && !isInPresentPeriod(rt::toInt64(begun), rule(id)["valUpdateType"].text());
}

void Deeds::restart(const Key& id) const
{
    write(startValue(id), {missions, id, valueKey});
    write(now_, {missions, id, createTime});
}

std::int64_t Deeds::startValue(const Key& id) const
{
    const Value row = rule(id), fixed = row["initValue"];
    if (!fixed.isNothing() && !(fixed == "syncDefault")) return rt::toInt64(fixed);
    const Key key = row["key"].text();
    return row["keyType"] == Words::ANY_KEY_TYPE_NORMAL ? total(key) : today(key);
}

std::int64_t Deeds::boundOf(const Key& id, const Value& term) const
{
    const Value basis = term["caseBasic"];
    const std::int64_t more = rt::toInt64(term["caseAdd"]);
    if (basis == Words::TERM_BASIC_TYPE_NOW_VALUE) return ofMission(id) + more;
    if (basis == Words::TERM_BASIC_TYPE_NOW_TIME) return now_ + more;
    return calendar_.boundary(basis.text(), now_) + more; // 0 and more for "none"
}

} // namespace game::rules
