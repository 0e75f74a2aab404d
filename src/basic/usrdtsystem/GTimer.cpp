/*
 * Turns the system time into stamps in seconds and answers calendar questions by handing them to
 * rules::Calendar, built afresh with the zone's current offset. Callers may pass NOW, which is
 * replaced by the present before the calendar sees it. Apart from that, initFun starts a repeated
 * check that asks the server for the time after a long silence. Pushes and requests both restart
 * that silence by setting lastCCmdTime_.
 */
#include "basic/usrdtsystem/GTimer.h"

#include "basic/net/NetworkBasic.h"
#include "basic/net/command/DataRequests.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "runtime/app/App.h"
#include "utils/ApplicationState.h"
#include "utils/DelayCall.h"
#include "utils/SystemTime.h"

namespace game {

namespace {

constexpr std::int64_t changeEpoch = 1'482'192'000'000;
constexpr std::int64_t RF_TIME_EVT_INTRAL = 60'000, RF_LOCAL_SECONDS = 300'000; // milliseconds

std::int64_t orNow(std::int64_t ts) { return ts == GTimer::NOW ? GTimer::instance().getTimeStamp() : ts; }

} // namespace

// --- Now

std::int64_t GTimer::getTimeStamp() const
{
    constexpr std::int64_t leastKnown = 1'000'000; // below it the clock only counts from the program's start
    const std::int64_t seconds = SystemTime::curDateUTC().ms / 1000;
    // Falls back to the device's clock while the system time is still too small to be a date.
    return seconds < leastKnown ? rt::App::instance().utcMs() / 1000 : seconds;
}

std::int64_t GTimer::getMilliSecondTimeStamp(bool reduce40Year) const
{
    return SystemTime::curDateUTC().ms - (reduce40Year ? changeEpoch : 0);
}

std::int64_t GTimer::getLocalSecondsOffset() const { return SystemTime::timeZoneOffset() / 1000; }

std::int64_t GTimer::getTimeStampFromLocalDtStr(std::string_view text) const
{
    // The text is read as if it were UTC and then moved by the zone: at an offset of 28,800
    // seconds, 10:00 becomes 02:00 UTC.
    return text.empty() ? 0 : SystemTime::getDateByString(text).ms / 1000 - getLocalSecondsOffset();
}

// --- Periods

std::int64_t GTimer::getCustTimeStamp(std::string_view tsType, std::int64_t ts) const
{
    return calendar().boundary(tsType, orNow(ts));
}

bool GTimer::isBothTmSamePeriod(std::int64_t ts0, std::int64_t ts1, CmpPeriodType cmpType) const
{
    return calendar().isSame(rules::Calendar::Period(cmpType), orNow(ts0), orNow(ts1));
}

// --- The calendar

GDate GTimer::getGameLocalDate(std::int64_t ts, TimeStampType type) const
{
    // Indexed by TimeStampType, so the order must follow that enum. The first place is never read,
    // because the normal type is handled before the lookup.
    constexpr std::string_view starts[] = {{}, TSTYPE_DAY_START, TSTYPE_MONTH_START, TSTYPE_YEAR_START};
    return GDate(type == TIME_STAMP_TYPE_NORMAL ? orNow(ts) : getCustTimeStamp(starts[type], ts));
}

int GTimer::getCurMonthDayNum() const
{
    // The end is the start of the next month, so the difference is whole days: 2,592,000 seconds
    // give 30.
    return int((getCustTimeStamp(TSTYPE_MONTH_END) - getCustTimeStamp(TSTYPE_MONTH_START)) / TOTAL_DAY_SECONDS);
}

int GTimer::getMonthWeekIndex(std::int64_t ts) const { return calendar().monthWeekIndex(orNow(ts)); }

// Zero and every negative stamp mean the present here, not just NOW.
LunarDate GTimer::getLudarDate(std::int64_t ts) const { return CalendarUtils::GetYLDate(ts > 0 ? ts : getTimeStamp()); }

int GTimer::getDaysBetweenTimeStamps(std::int64_t curTs, std::int64_t pastTs) const
{
    return calendar().daysBetween(orNow(curTs), orNow(pastTs));
}

int GTimer::getWeeksBetweenTimeStamps(std::int64_t curTs, std::int64_t pastTs) const
{
    return calendar().weeksBetween(orNow(curTs), orNow(pastTs));
}

int GTimer::getGameRunDayIndex(std::int64_t ts) const
{
    return getDaysBetweenTimeStamps(ts, conServerBase->getSrvCreateTime());
}

int GTimer::getGameRealRunDayIndex(std::int64_t ts) const
{
    return getDaysBetweenTimeStamps(ts, conServerBase->getSrvRealCreateTime());
}

// --- Freshness. Each push brings the server's time.

void GTimer::initFun()
{
    // The key is kept because disposeFun needs it to remove the timer.
    timeKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &GTimer::check), 0, 0, RF_TIME_EVT_INTRAL);
    listen(NetworkBasic::NET_CMD_RECIVED, rt::handler(this, &GTimer::onPush));
    ApplicationState::addHandler(rt::handler(this, &GTimer::onAppState));
    UDtBase::initFun();
}

void GTimer::disposeFun()
{
    ApplicationState::dltHandler(rt::handler(this, &GTimer::onAppState));
    // Resetting the key to 0 keeps a later call from removing the same timer again.
    DelayCall::dlt(std::exchange(timeKey_, 0));
    UDtBase::disposeFun();
}

void GTimer::onPush() { lastCCmdTime_ = rt::App::instance().now(); }

void GTimer::onAppState(const rt::Key& state)
{
    // Coming back to the foreground asks at once, however recently the server was heard.
    if (state == ApplicationState::ACTIVATE) ask();
}

void GTimer::check()
{
    // Below 0 nothing has been heard or asked yet. If the last time was 100,000, a check at
    // 400,000 finds exactly 300,000 and waits; one at 460,000 asks.
    if (lastCCmdTime_ < 0 || rt::App::instance().now() - lastCCmdTime_ > RF_LOCAL_SECONDS) ask();
}

void GTimer::ask()
{
    // Set before any answer arrives, so an unanswered request is not repeated at every check but
    // after the full silence.
    lastCCmdTime_ = rt::App::instance().now();
    RefreshLocalTime::dispatchRfLocalTimeCmd();
}

} // namespace game
