#include "utils/SystemTime.h"

#include "runtime/app/App.h"
#include "runtime/app/Slumber.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Subscribers.h"
#include "utils/Session.h"

namespace game {

using rt::UtcDate;
using enum TimeQuantumType;

namespace {

constexpr std::int64_t hourMs = 3'600'000, dayMs = 24 * hourMs;
constexpr int usualTimeZone = 8;

std::int64_t setTo = 0, setAt = 0; // UTC, and the time since the start at that moment

std::int64_t sinceStart() { return rt::App::instance().now() + rt::Slumber::ms(); }

auto& listeners()
{
    static auto& all = *new rt::Subscribers<std::int64_t>("SystemTime");
    return all;
}

UtcDate midnight(const UtcDate& date) { return UtcDate::of(date.year(), date.month(), date.day()); }

UtcDate onSunday(const UtcDate& date) { return {date.ms - date.weekday() * dayMs}; }

std::int64_t lengthOf(TimeQuantumType type)
{
    switch (type) {
    case DAY: return dayMs;
    case WEEK: return 7 * dayMs;
    case HOUR: return hourMs;
    case MINIUTE: return 60'000;
    case SECOND: return 1000;
    default: return 1;
    }
}

} // namespace

// --- The clock

void SystemTime::setTimestamp(double utcMs)
{
    const std::int64_t ms = rt::toInt64(utcMs);
    if (!ms) return;
    setTo = ms;
    setAt = sinceStart();
    listeners().call(timestamp());
}

std::int64_t SystemTime::timestamp() { return setTo + sinceStart() - setAt + timeZoneOffset(); }

std::int64_t SystemTime::timeZoneOffset() { return Session::timeZone.value_or(usualTimeZone) * hourMs; }

UtcDate SystemTime::curDateMidnight() { return midnight(curDate()); }

void SystemTime::addTimestampChangeHandler(const Listener& listener) { listeners().add(listener); }

void SystemTime::dltTimestampChangeHandler(const Listener& listener) { listeners().remove(listener); }

// --- Dates of texts

UtcDate SystemTime::getDateByString(std::string_view text)
{
    std::array<int, 6> fields{}; // from the year to the second
    std::size_t at = 0;
    for (const char c : text) {
        if (c == ' ' || c == '-' || c == ':')
            at = std::min(at + 1, fields.size() - 1);
        else if (c >= '0' && c <= '9')
            fields[at] = std::min(fields[at] * 10 + (c - '0'), 9999);
    }
    return UtcDate::of(fields[0], fields[1] - 1, fields[2], fields[3], fields[4], fields[5]);
}

UtcDate SystemTime::createDate(std::string_view text, bool ignoreHMS, std::int64_t offsetMs)
{
    const std::int64_t ms = text.empty() ? timestamp() : getDateByString(text).ms + timeZoneOffset();
    const UtcDate date{ms + offsetMs};
    return ignoreHMS ? midnight(date) : date;
}

bool SystemTime::isSameTimeQuantum(std::string_view text, TimeQuantumType type)
{
    if (text.empty()) return false;
    const UtcDate now = curDate(), then = createDate(text);
    switch (type) {
    case WEEK: return midnight(onSunday(now)) == midnight(onSunday(then));
    case MONTH: return now.year() == then.year() && now.month() == then.month();
    case YEAR: return now.year() == then.year();
    default: return now.ms / lengthOf(type) == then.ms / lengthOf(type);
    }
}

std::int64_t SystemTime::getOffsetByDateStr(std::string_view text, bool ignoreHMS, TimeQuantumType type)
{
    const UtcDate now = ignoreHMS ? curDateMidnight() : curDate(), then = createDate(text, ignoreHMS);
    switch (type) {
    case WEEK: return (onSunday(now).ms - onSunday(then).ms) / lengthOf(WEEK);
    case MONTH: return (now.month() - then.month() + 12) % 12;
    case YEAR: return now.year() - then.year();
    default: return (now.ms - then.ms) / lengthOf(type);
    }
}

std::string SystemTime::getMailTime(const UtcDate& date)
{
    const auto two = [](int number) { return rt::padded(number, 2); };
    const UtcDate now = curDate();
    const std::string time = two(date.hour()) + ":" + two(date.minute());
    const std::string day = two(date.month() + 1) + "/" + two(date.day()) + " " + time;
    if (date.year() != now.year()) return rt::padded(date.year(), 4) + "/" + day;
    if (date.month() != now.month()) return day;
    if (date.day() == now.day()) return time;
    return date.day() == now.day() - 1 ? "昨天 " + time : day;
}

} // namespace game
