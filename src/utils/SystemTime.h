// The server's clock, and a calendar over texts like "2019-07-19 10:05:30".
//
// All times given out are shifted by the server's time zone: their UTC fields show the server's wall clock.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/UtcDate.h"

namespace game {

enum class TimeQuantumType
{
    DAY,
    WEEK, // from Sunday
    MONTH,
    YEAR,
    TIMESTAMP,
    HOUR,
    MINIUTE,
    SECOND
};

class SystemTime
{
public:
    // In UTC milliseconds, as every push of the server tells them; 0 changes nothing. Until the first one, the clock
    // runs from the program's start.
    static void setTimestamp(double utcMs);
    static std::int64_t timestamp();
    static std::int64_t timeZoneOffset(); // milliseconds; eight hours until a server is chosen

    static rt::UtcDate curDate() { return {timestamp()}; }
    static rt::UtcDate curDateMidnight();
    static rt::UtcDate curDateUTC() { return {timestamp() - timeZoneOffset()}; } // the only one that is not shifted

    // Told the new timestamp() after each setting.
    using Listener = rt::Handler<void(std::int64_t timestamp)>;
    static void addTimestampChangeHandler(const Listener& listener);
    static void dltTimestampChangeHandler(const Listener& listener);

    // When the game server opened, in seconds.
    static void setCreateTime(std::int64_t seconds) { createTime_ = seconds; }
    static void setCreateTimeOffset(int days) { createTimeOffset_ = days; }
    static std::int64_t createTime() { return createTime_; }
    static int createTimeOffset() { return createTimeOffset_; }
    static std::int64_t createTimestamp() { return createTime_ - createTimeOffset_ * std::int64_t(86400); }

    // --- Dates of texts
    static rt::UtcDate getDateByString(std::string_view text); // the fields as they stand there; missing ones are 0
    // The same shifted like every other time, or now without a text.
    static rt::UtcDate createDate(std::string_view text, bool ignoreHMS = false, std::int64_t offsetMs = 0);

    static bool isSameTimeQuantum(std::string_view text, TimeQuantumType type = TimeQuantumType::DAY); // as now
    static bool isInToday(std::string_view text) { return isSameTimeQuantum(text); }
    // How far now lies behind the date, in whole units or, for TIMESTAMP, in milliseconds. Months ignore the years.
    static std::int64_t getOffsetByDateStr(std::string_view text, bool ignoreHMS = false,
                                           TimeQuantumType type = TimeQuantumType::DAY);

    static std::string getMailTime(const rt::UtcDate& date); // as short as its distance from now allows

private:
    static inline std::int64_t createTime_ = 0;
    static inline int createTimeOffset_ = 0;
};

} // namespace game
