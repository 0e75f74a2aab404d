/*
 * Supplies the shared rules with the client's side of things: tables, clock, the player's data and
 * facts about his server. standing gathers these into one value at the moment of the call, while
 * the date tests pass on just the calendar and their arguments. A stamp of 0 stands for the
 * present in getWeekUseFun and dated, which fill it in before use.
 */
#include "basic/usrdtsystem/MissCondition.h"

#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "runtime/value/Text.h"
#include "utils/Session.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

// Here 0 means the present, unlike in GTimer, where NOW is -1; a -1 passes through unchanged.
std::int64_t orNow(std::int64_t ts) { return ts ? ts : now(); }

} // namespace

rules::Standing MissCondition::standing()
{
    // The blocks are looked up by the current player's keys, so a standing should be taken anew
    // after a change of login.
    const Value& areas = UserData::allData();
    return {.tables = clientTables(),
            .calendar = gTimerBase->calendar(),
            .now = gTimerBase->getTimeStamp(),
            .uid = UserData::uid(),
            .blocks = areas[UserData::personalKey()],
            .pve = areas[UserData::pveKey()],
            .pvp = areas[UserData::pvpKey()],
            .server = areas[UserData::serverKey()],
            .home = {.id = rt::toInt(Value(UserData::serverId())),
                     .firstId = Session::serverIds.empty() ? 0 : Session::serverIds.front(),
                     .createTime = conServerBase->getSrvCreateTime(),
                     .realCreateTime = conServerBase->getSrvRealCreateTime(),
                     .closeTime = conServerBase->getSrvCloseTime()},
            .phoneType = rules::phoneTypeOf(UserData::account(), Session::masterAccount, Session::slaveAccount),
            .isRwdMailWaiting = bool(UMail::instance().isRwdMailWaitingGet()),
            .noted = &UAny::noteChange};
}

bool MissCondition::InWeekTime(const Value& days, std::int64_t ts)
{
    return rules::isOnWeekDay(gTimerBase->calendar(), days, ts);
}

bool MissCondition::InDateTime(const Value& dates, int dateType, std::int64_t ts)
{
    // Lunar dates get the present filled in here for any stamp up to 0; for other date types the
    // stamp goes to the rule as it came.
    const bool isLunar = dateType == rules::LUNAR_MONTH || dateType == rules::LUNAR_DAY;
    return rules::isOnDate(gTimerBase->calendar(), dates, dateType, isLunar && ts <= 0 ? orNow(0) : ts);
}

int MissCondition::getWeekUseFun(std::int64_t ts)
{
    return gTimerBase->getWeeksBetweenTimeStamps(orNow(ts), conServerBase->getSrvRealCreateTime());
}

const std::vector<std::string>& MissCondition::getCacheSplitArr(const std::string& text, const std::string& separator)
{
    static std::map<std::string, std::map<std::string, std::vector<std::string>>> bySeparator;
    // try_emplace puts in an empty vector for a new text, and only then is the text split. Entries
    // are never removed and map nodes do not move, so the returned reference stays valid while
    // others are added.
    const auto [place, isNew] = bySeparator[separator].try_emplace(text);
    if (isNew) place->second = rt::split(text, separator);
    return place->second;
}

rules::Term MissCondition::dated(rules::Term term)
{
    // The term came by value, so the caller's own keeps its 0.
    term.moment = orNow(term.moment);
    return term;
}

} // namespace game
