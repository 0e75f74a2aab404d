// The game's clock and calendar.
//
//     GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_END) - GTimer::instance().getTimeStamp()
//
// A time stamp is a whole number of seconds since 1970 in UTC. Days, weeks from Monday, months and years are those of
// the server's time zone; days of the month and of the week, and months, count from 0. It needs no start for all this.
// While it runs, it asks the server for the time when nothing has been heard for five minutes.
#pragma once

#include "basic/usrdtsystem/CalendarUtils.h"
#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "basic/usrdtsystem/rules/Calendar.h"

namespace game {

class GTimer final : public UDtBase
{
public:
    static constexpr auto NAME = "GTimerBase";
    static GTimer& instance() { return rt::singleton<GTimer>(); }

    static constexpr std::int64_t NOW = -1, TOTAL_DAY_SECONDS = 86400; // NOW can be given for any stamp

    std::int64_t getTimeStamp() const; // the server's time; the device's until the server has told it
    // Since 2016-12-20 unless the flag says since 1970: so the player's blocks of data are stamped.
    std::int64_t getMilliSecondTimeStamp(bool reduce40Year = true) const;
    std::int64_t getLocalSecondsOffset() const;                            // of the server's zone
    std::int64_t getTimeStampFromLocalDtStr(std::string_view text) const;  // "2019-07-19 10:00:00" there; "" is 0
    rules::Calendar calendar() const { return {getLocalSecondsOffset()}; } // for the rules that the server shares

    // --- The periods in which a stamp lies, by their names in the tables. The end of one is the start of the next.
    static constexpr std::string_view TSTYPE_YEAR_START = "yearS", TSTYPE_YEAR_END = "yearE",
                                      TSTYPE_MONTH_START = "monthS", TSTYPE_MONTH_END = "monthE",
                                      TSTYPE_WEEK_START = "weekS", TSTYPE_WEEK_END = "weekE", TSTYPE_DAY_START = "dayS",
                                      TSTYPE_DAY_END = "dayE";
    std::int64_t getCustTimeStamp(std::string_view tsType, std::int64_t ts = NOW) const; // 0 for another name

    enum CmpPeriodType
    {
        CMP_PERIOD_TYPE_DAY = rules::Calendar::DAY,
        CMP_PERIOD_TYPE_WEEK = rules::Calendar::WEEK,
        CMP_PERIOD_TYPE_MONTH = rules::Calendar::MONTH,
        CMP_PERIOD_TYPE_YEAR = rules::Calendar::YEAR,
        CMP_PERIOD_TYPE_HOUR = rules::Calendar::HOUR
    };
    bool isBothTmSamePeriod(std::int64_t ts0, std::int64_t ts1, CmpPeriodType cmpType = CMP_PERIOD_TYPE_DAY) const;
    bool isTmsSameDay(std::int64_t ts0, std::int64_t ts1) const { return isBothTmSamePeriod(ts0, ts1); }
    bool isTmsSameWeek(std::int64_t ts0, std::int64_t ts1) const
    {
        return isBothTmSamePeriod(ts0, ts1, CMP_PERIOD_TYPE_WEEK);
    }
    bool isTmsSameMonth(std::int64_t ts0, std::int64_t ts1) const
    {
        return isBothTmSamePeriod(ts0, ts1, CMP_PERIOD_TYPE_MONTH);
    }
    bool isTmsSameYear(std::int64_t ts0, std::int64_t ts1) const
    {
        return isBothTmSamePeriod(ts0, ts1, CMP_PERIOD_TYPE_YEAR);
    }
    bool isTimeStampToday(std::int64_t ts) const { return isTmsSameDay(ts, NOW); }

    // --- The calendar
    enum TimeStampType // what a date keeps: below it, it is the beginning of that day, month or year
    {
        TIME_STAMP_TYPE_NORMAL,
        TIME_STAMP_TYPE_YEAR_MONTH_DAY,
        TIME_STAMP_TYPE_YEAR_MONTH,
        TIME_STAMP_TYPE_YEAR
    };
    GDate getGameLocalDate(std::int64_t ts, TimeStampType type = TIME_STAMP_TYPE_NORMAL) const;
    GDate getGameLocalDateFromLocalDtStr(std::string_view text, TimeStampType type = TIME_STAMP_TYPE_NORMAL) const
    {
        return getGameLocalDate(getTimeStampFromLocalDtStr(text), type);
    }
    int getTmMonthIndex(std::int64_t ts) const { return getGameLocalDate(ts).month(); }
    int getTmWeekDayIndex(std::int64_t ts) const { return getGameLocalDate(ts).weekDayIndex(); } // 0 is Monday
    int getTmMonthDate(std::int64_t ts) const { return getGameLocalDate(ts).date(); }
    int getCurMonthDayNum() const;
    int getMonthWeekIndex(std::int64_t ts = NOW) const;  // Mondays from the first of the month to this day
    LunarDate getLudarDate(std::int64_t ts = NOW) const; // of the Chinese calendar, which keeps to its own zone

    // --- Midnights and Mondays that lie between two stamps, not the time that has passed; below 0 when the first is
    // the earlier one.
    int getDaysBetweenTimeStamps(std::int64_t curTs, std::int64_t pastTs) const;
    int getWeeksBetweenTimeStamps(std::int64_t curTs, std::int64_t pastTs = 0) const;
    int getGameRunDayIndex(std::int64_t ts = NOW) const;     // since the server opened, that day being 0
    int getGameRealRunDayIndex(std::int64_t ts = NOW) const; // the same for one that took over an older world

protected:
    void initFun() override;
    void disposeFun() override;

private:
    friend GTimer& rt::singleton<GTimer>();
    GTimer() = default;

    void onPush();
    void onAppState(const rt::Key& state);
    void check();
    void ask();

    std::uint32_t timeKey_ = 0;
    std::int64_t lastCCmdTime_ = -1; // by the program's clock, when the server was last heard or asked
};

} // namespace game
