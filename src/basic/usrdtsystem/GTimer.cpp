#include "basic/usrdtsystem/GTimer.h"

#include "basic/net/NetworkBasic.h"
#include "basic/net/command/DataRequests.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "runtime/app/App.h"
#include "utils/ApplicationState.h"
#include "utils/DelayCall.h"
#include "utils/Notice.h"
#include "utils/SystemTime.h"

namespace game {

using rt::UtcDate;

namespace {

constexpr std::int64_t changeEpoch = 1'482'192'000'000;
constexpr std::int64_t RF_TIME_EVT_INTRAL = 60'000, RF_LOCAL_SECONDS = 300'000; // milliseconds

enum class Period
{
    year,
    month,
    week,
    day,
    hour
};

// Where the period begins, or a later one.
UtcDate startOf(Period period, const UtcDate& date, int later = 0)
{
    switch (period) {
    case Period::year: return UtcDate::of(date.year() + later, 0);
    case Period::month: return UtcDate::of(date.year(), date.month() + later);
    case Period::week: return UtcDate::of(date.year(), date.month(), date.day() - (date.weekday() + 6) % 7 + 7 * later);
    case Period::day: return UtcDate::of(date.year(), date.month(), date.day() + later);
    case Period::hour: return UtcDate::of(date.year(), date.month(), date.day(), date.hour() + later);
    }
    return date;
}

constexpr struct
{
    std::string_view name;
    Period period;
    int later;
} boundaries[] = {
    {GTimer::TSTYPE_YEAR_START, Period::year, 0},   {GTimer::TSTYPE_YEAR_END, Period::year, 1},
    {GTimer::TSTYPE_MONTH_START, Period::month, 0}, {GTimer::TSTYPE_MONTH_END, Period::month, 1},
    {GTimer::TSTYPE_WEEK_START, Period::week, 0},   {GTimer::TSTYPE_WEEK_END, Period::week, 1},
    {GTimer::TSTYPE_DAY_START, Period::day, 0},     {GTimer::TSTYPE_DAY_END, Period::day, 1},
};

UtcDate readingOf(std::int64_t ts) { return {ts * 1000 + SystemTime::timeZoneOffset()}; }

bool isSame(Period period, std::int64_t ts0, std::int64_t ts1)
{
    return startOf(period, readingOf(ts0)) == startOf(period, readingOf(ts1));
}

int periodsBetween(Period period, std::int64_t milliseconds, std::int64_t curTs, std::int64_t pastTs)
{
    return int((startOf(period, readingOf(curTs)).ms - startOf(period, readingOf(pastTs)).ms) / milliseconds);
}

} // namespace

// --- Now

std::int64_t GTimer::getTimeStamp() const
{
    constexpr std::int64_t leastKnown = 1'000'000; // below it the clock only counts from the program's start
    const std::int64_t seconds = SystemTime::curDateUTC().ms / 1000;
    return seconds < leastKnown ? rt::App::instance().utcMs() / 1000 : seconds;
}

std::int64_t GTimer::getMilliSecondTimeStamp(bool reduce40Year) const
{
    return SystemTime::curDateUTC().ms - (reduce40Year ? changeEpoch : 0);
}

std::int64_t GTimer::getLocalSecondsOffset() const { return SystemTime::timeZoneOffset() / 1000; }

std::int64_t GTimer::getTimeStampFromLocalDtStr(std::string_view text) const
{
    return text.empty() ? 0 : SystemTime::getDateByString(text).ms / 1000 - getLocalSecondsOffset();
}

// --- Periods

std::int64_t GTimer::getCustTimeStamp(std::string_view tsType, std::int64_t ts) const
{
    for (const auto& [name, period, later] : boundaries)
        if (name == tsType) return startOf(period, readingOf(orNow(ts)), later).ms / 1000 - getLocalSecondsOffset();
    return 0;
}

bool GTimer::isTmsSameHour(std::int64_t ts0, std::int64_t ts1) const { return isSame(Period::hour, ts0, ts1); }
bool GTimer::isTmsSameDay(std::int64_t ts0, std::int64_t ts1) const { return isSame(Period::day, ts0, ts1); }
bool GTimer::isTmsSameWeek(std::int64_t ts0, std::int64_t ts1) const { return isSame(Period::week, ts0, ts1); }
bool GTimer::isTmsSameMonth(std::int64_t ts0, std::int64_t ts1) const { return isSame(Period::month, ts0, ts1); }
bool GTimer::isTmsSameYear(std::int64_t ts0, std::int64_t ts1) const { return isSame(Period::year, ts0, ts1); }

// --- The calendar

int GTimer::getCurMonthDayNum() const
{
    return int((getCustTimeStamp(TSTYPE_MONTH_END) - getCustTimeStamp(TSTYPE_MONTH_START)) / TOTAL_DAY_SECONDS);
}

int GTimer::getMonthWeekIndex(std::int64_t ts) const
{
    const GDate date(orNow(ts));
    return (date.date() - date.weekDayIndex() + 7) / 7;
}

LunarDate GTimer::getLudarDate(std::int64_t ts) const { return CalendarUtils::GetYLDate(ts > 0 ? ts : getTimeStamp()); }

int GTimer::getDaysBetweenTimeStamps(std::int64_t curTs, std::int64_t pastTs) const
{
    return periodsBetween(Period::day, TOTAL_DAY_SECONDS * 1000, curTs, pastTs);
}

int GTimer::getWeeksBetweenTimeStamps(std::int64_t curTs, std::int64_t pastTs) const
{
    return periodsBetween(Period::week, 7 * TOTAL_DAY_SECONDS * 1000, curTs, pastTs);
}

int GTimer::getGameRunDayIndex(std::int64_t ts) const
{
    return getDaysBetweenTimeStamps(orNow(ts), conServerBase->getSrvCreateTime());
}

int GTimer::getGameRealRunDayIndex(std::int64_t ts) const
{
    return getDaysBetweenTimeStamps(orNow(ts), conServerBase->getSrvRealCreateTime());
}

// --- Freshness. Each push brings the server's time.

void GTimer::initFun()
{
    timeKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &GTimer::check), 0, 0, RF_TIME_EVT_INTRAL);
    Notice::addEventListener(NAME, NetworkBasic::NET_CMD_RECIVED, rt::handler(this, &GTimer::onPush));
    ApplicationState::addHandler(rt::handler(this, &GTimer::onAppState));
    UDtBase::initFun();
}

void GTimer::disposeFun()
{
    ApplicationState::dltHandler(rt::handler(this, &GTimer::onAppState));
    Notice::removeEventListener(NAME, NetworkBasic::NET_CMD_RECIVED, rt::handler(this, &GTimer::onPush));
    DelayCall::dlt(std::exchange(timeKey_, 0));
    UDtBase::disposeFun();
}

void GTimer::onPush() { lastCCmdTime_ = rt::App::instance().now(); }

void GTimer::onAppState(const rt::Key& state)
{
    if (state == ApplicationState::ACTIVATE) ask();
}

void GTimer::check()
{
    if (lastCCmdTime_ < 0 || rt::App::instance().now() - lastCCmdTime_ > RF_LOCAL_SECONDS) ask();
}

void GTimer::ask()
{
    lastCCmdTime_ = rt::App::instance().now();
    RefreshLocalTime::dispatchRfLocalTimeCmd();
}

} // namespace game
