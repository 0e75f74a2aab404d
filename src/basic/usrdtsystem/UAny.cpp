#include "basic/usrdtsystem/UAny.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConAnalyticsBase.h"
#include "runtime/value/Convert.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Rules = ConAnalyticsBase;

namespace {

constexpr int curPyDtIndex = 9;
const Key any{"any"}, day{"day"}, dayLastTime{"dayLastTime"};
const Key missions{"ims"}, valueKey{"value"}, createTime{"createTime"}, termArr{"termArr"}, caseVal{"caseVal"};

template <class... Keys>
Value held(const Keys&... path)
{
    return UsrDtSystem::instance().getUsrPathData(curPyDtIndex, path...);
}

// As the client's own change, which it keeps until the server has made it too.
template <class... Keys>
void write(const Value& value, const Keys&... path)
{
    UsrDtSystem::instance().setUsrPathData(value, curPyDtIndex, path...);
    UsrDtSystem::instance().setDtChanged(curPyDtIndex, value, path...);
}

std::int64_t now() { return GTimer::instance().getTimeStamp(); }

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
    return basis == Rules::TERM_BASIC_TYPE_NONE || basis == Rules::TERM_BASIC_TYPE_NOW_VALUE;
}

} // namespace

// --- Counters

void UAny::doAny(const Key& key, std::int64_t plusNum, int anyType)
{
    if (const int listed = conAnalyticsBase->getAnyKeyType(key)) anyType = listed;
    const bool isBoth = anyType == ANY_TYPE_NORMAL_AND_DAY;
    if (anyType == ANY_TYPE_NORMAL || isBoth) setNormalAny(key, getNormalAny(key) + plusNum);
    if (anyType == ANY_TYPE_DAY || isBoth) setDayAny(key, getDayAny(key) + plusNum);
    doMissListAny(key, plusNum);
}

void UAny::doPropCostAny(std::string_view propId, std::int64_t plusNum)
{
    if (propId == "prop1000" || propId == "prop1001") doAny(rt::textOf(propId, "Cost"), plusNum);
}

std::int64_t UAny::getNormalAny(const Key& key) const { return rt::toInt64(held(any, key)); }

void UAny::setNormalAny(const Key& key, std::int64_t val) { write(val, any, key); }

std::int64_t UAny::getDayAny(const Key& key)
{
    checkDay();
    return rt::toInt64(held(any, day, key));
}

void UAny::setDayAny(const Key& key, std::int64_t val)
{
    checkDay();
    write(val, any, day, key);
}

void UAny::checkDay()
{
    if (GTimer::instance().isTimeStampToday(rt::toInt64(held(any, dayLastTime)))) return;
    write(now(), any, dayLastTime);
    for (const auto& [key, value] : held(any, day).entries())
        write(0, any, day, key);
}

// --- Missions

bool UAny::isAnyTimeStampInSamePeriod(std::int64_t ts, std::string_view periodType)
{
    constexpr std::pair<std::string_view, GTimer::CmpPeriodType> periods[] = {
        {Rules::VAL_UPDATE_TYPE_DAY, GTimer::CMP_PERIOD_TYPE_DAY},
        {Rules::VAL_UPDATE_TYPE_WEEK, GTimer::CMP_PERIOD_TYPE_WEEK},
        {Rules::VAL_UPDATE_TYPE_MONTH, GTimer::CMP_PERIOD_TYPE_MONTH},
        {Rules::VAL_UPDATE_TYPE_YEAR, GTimer::CMP_PERIOD_TYPE_YEAR}};
    for (const auto& [name, type] : periods)
        if (name == periodType) return GTimer::instance().isBothTmSamePeriod(ts, GTimer::NOW, type);
    return periodType == Rules::VAL_UPDATE_TYPE_NONE;
}

bool UAny::hasLapsed(const Key& id) const
{
    const Value begun = held(missions, id, createTime);
    return begun.truthy() && conAnalyticsBase->getMissImsCfg(id).isRecord() &&
           !isAnyTimeStampInSamePeriod(rt::toInt64(begun), conAnalyticsBase->getMissAnyValUpdateType(id));
}

std::int64_t UAny::startValue(const Key& id)
{
    const Value fixed = conAnalyticsBase->getMissAnyInitValue(id);
    if (!fixed.isNothing()) return rt::toInt64(fixed);
    const Key key = conAnalyticsBase->getMissAnyKey(id);
    return conAnalyticsBase->getMissAnyKeyType(id) == Rules::ANY_KEY_TYPE_NORMAL ? getNormalAny(key) : getDayAny(key);
}

std::int64_t UAny::getMissAny(const Key& id)
{
    return hasLapsed(id) ? startValue(id) : rt::toInt64(held(missions, id, valueKey));
}

void UAny::doMissListAny(const Key& key, std::int64_t plusNum)
{
    for (const auto& [id, mission] : held(missions).entries()) {
        if (conAnalyticsBase->getMissAnyKey(id) != key.text()) continue;
        refreshUsrMissAnyTermList(id);
        if (isUsrMissAnyTermsLegal(id)) write(rt::toInt64(mission[valueKey]) + plusNum, missions, id, valueKey);
    }
}

void UAny::createUsrMissAnytics(const Key& id)
{
    if (!conAnalyticsBase->getMissImsCfg(id).isRecord()) return;
    refreshUsrMissAnyValue(id);
    refreshUsrMissAnyTermList(id);
}

void UAny::refreshUsrMissAnyValue(const Key& id)
{
    if (!held(missions, id).isRecord())
        UsrDtSystem::instance().setUsrPathData(rt::record(), curPyDtIndex, missions, id);
    if (!hasLapsed(id)) return;
    write(startValue(id), missions, id, valueKey);
    write(now(), missions, id, createTime);
}

void UAny::refreshUsrMissAnyTermList(const Key& id)
{
    const Value stored = held(missions, id, termArr), terms = stored.isArray() ? rt::deepCopy(stored) : rt::array();
    bool isChanged = false;
    int i = 0;
    for (const Value term : conAnalyticsBase->getMissAnyTermArr(id).items()) {
        if (!terms[i].isRecord()) terms.set(i, rt::record());
        const Value present = terms[i++], made = present[createTime];
        if (made.truthy() && isAnyTimeStampInSamePeriod(rt::toInt64(made), rt::toText(term["updateCycle"]))) continue;
        present.set(caseVal, boundOf(id, term));
        present.set(createTime, now());
        isChanged = true;
    }
    if (isChanged) write(terms, missions, id, termArr);
}

std::int64_t UAny::boundOf(const Key& id, const Value& term)
{
    const Value basis = term["caseBasic"];
    const std::int64_t more = rt::toInt64(term["caseAdd"]);
    if (basis == Rules::TERM_BASIC_TYPE_NOW_VALUE) return getMissAny(id) + more;
    if (basis == Rules::TERM_BASIC_TYPE_NOW_TIME) return now() + more;
    return GTimer::instance().getCustTimeStamp(basis.text()) + more; // 0 and more for "none"
}

bool UAny::isUsrMissAnyTermsLegal(const Key& id)
{
    const Value mission = held(missions, id);
    if (!mission.isRecord()) return false;
    if (!mission[termArr].isArray()) return true;
    int i = 0;
    for (const Value term : conAnalyticsBase->getMissAnyTermArr(id).items()) {
        const Value bound = mission[termArr][i++][caseVal];
        const std::int64_t left = isAboutCount(term) ? getMissAny(id) : now();
        if (bound.isNothing() || !isTrue(left, term["symbol"].text(), rt::toInt64(bound))) return false;
    }
    return true;
}

void UAny::tryClearUsrMissAnytics(const Key& id)
{
    if (conAnalyticsBase->isMissAnyAutoClear(id)) write(CONST_DEL_KEY_DATA, missions, id);
}

// --- Changes

void UAny::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

bool UAny::doUsrChangeIfRelated(const DataChange& change)
{
    const bool isHere = change.area == UserData::personalKey() && change.rootKey == RootKey::DATA_INDEX9 &&
                        (change.childKey.text().empty() || change.childKey == any);
    const Value counters = change.value[any];
    return isHere && (counters[day].isRecord() || counters[dayLastTime].truthy());
}

} // namespace game
