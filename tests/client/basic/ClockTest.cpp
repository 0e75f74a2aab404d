// The game's clock and calendar in two time zones, the Chinese calendar, and times as players read them.
#include "basic/usrdtsystem/GTimer.h"

#include "basic/language/Languages.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Slumber.h"
#include "tests/client/user/GameFolders.h"
#include "utils/Session.h"
#include "utils/SystemTime.h"
#include "utils/configure/Configures.h"
#include "utils/server/Servers.h"

using namespace game;

namespace {

GTimer& timer() { return GTimer::instance(); }
// Reads the text in the zone that Session::timeZone holds at the moment of the call, so the zone
// has to be set first. A text without a time means midnight.
std::int64_t at(std::string_view text) { return timer().getTimeStampFromLocalDtStr(text); }
std::string show(std::int64_t ts) { return GDate::getTsDateName(ts, GDate::STYLE_yyyyLMMLdd_hhMhmmMhss); }
// The system's time is set in milliseconds while at() gives seconds, hence the factor. The text
// goes through the zone too, so a change of zone afterwards leaves the moment but shifts the hour
// that players read.
void setNow(std::string_view text) { SystemTime::setTimestamp(double(at(text)) * 1000); }

} // namespace

TEST(Clock, FollowsTheServer)
{
    rt::Driver driver;
    driver.setUtc(1'600'000'000'000);
    EXPECT_EQ(timer().getTimeStamp(), 1'600'000'000);
    // From here the server's time replaces the driver's 1'600'000'000 and runs on with the steps.
    // It starts 900 ms into a second, and after 15 steps the whole seconds read 1'500'000'001.
    SystemTime::setTimestamp(1'500'000'000'900);
    driver.step(15);
    EXPECT_EQ(timer().getTimeStamp(), 1'500'000'001);
    // Time slept through counts as well, in milliseconds: one hour takes the stamp from
    // 1'500'000'001 to 1'500'003'601.
    rt::Slumber::add(3'600'000);
    EXPECT_EQ(timer().getTimeStamp(), 1'500'003'601);
    // Without an argument the milliseconds count from a base that lies 47 years of 365 days, so
    // 17'155 days, after 1970. Leap days are not part of that distance. The suffix ll makes the
    // product, about 1.48e12, a 64-bit one.
    EXPECT_EQ(timer().getMilliSecondTimeStamp(false) - timer().getMilliSecondTimeStamp(), 47 * 365 * 86'400'000ll);

    const auto server = rt::make<ServerItem>();
    server->ids = {1};
    server->timeZone = 8;
    server->createTime = at("2017-07-10 23:59:59");
    server->createTimeOffset = 5;
    Servers::setCurServer(server);
    // The clock stands at 2017-07-14 11:40:01 in zone 8. Days count by midnights from the day of
    // creation, which is 0, so the 14th is 4 after the 10th, however late on the 10th the server
    // began.
    EXPECT_EQ(timer().getGameRunDayIndex(), 4);
    // Only the real index adds createTimeOffset: 4 + 5 = 9.
    EXPECT_EQ(timer().getGameRealRunDayIndex(), 9);
    // A given moment takes the place of now. The 11th is already day 1, though by the texts it
    // begins one second after the creation.
    EXPECT_EQ(timer().getGameRunDayIndex(at("2017-07-11")), 1);
}

TEST(Clock, PeriodsAreThoseOfTheServersZone)
{
    rt::Driver driver;
    for (const int zone : {8, 9}) {
        Session::timeZone = zone;
        // UtcDate counts months from 0, so 6 is July. Ten o'clock is 2:00 UTC in zone 8 and 1:00
        // UTC in zone 9.
        EXPECT_EQ(at("2019-07-19 10:00:00"), rt::UtcDate::of(2019, 6, 19, 10 - zone).ms / 1000);
        EXPECT_EQ(at(""), 0);
        const struct
        {
            const char* text;
            // Days of the week run from 0 for Monday to 6 for Sunday. The week of the month is the
            // number of Mondays the month has had so far: July 2019 has them on the 1st, 8th and
            // 15th, so both the 19th and the 21st give 3.
            int weekDay, weekOfMonth;
            std::vector<std::string> starts; // of its day, week, month and year, and of the next ones
        } rows[] = {
            {"2019-07-19 10:00:00",
             4,
             3,
             {"2019/07/19", "2019/07/15", "2019/07/01", "2019/01/01", "2019/07/20", "2019/07/22", "2019/08/01",
              "2020/01/01"}},
            {"2019-07-21 23:59:59",
             6,
             3,
             {"2019/07/21", "2019/07/15", "2019/07/01", "2019/01/01", "2019/07/22", "2019/07/22", "2019/08/01",
              "2020/01/01"}},
            {"2019-07-01",
             0,
             1,
             {"2019/07/01", "2019/07/01", "2019/07/01", "2019/01/01", "2019/07/02", "2019/07/08", "2019/08/01",
              "2020/01/01"}},
            {"2019-12-31 23:00:00",
             1,
             5,
             {"2019/12/31", "2019/12/30", "2019/12/01", "2019/01/01", "2020/01/01", "2020/01/06", "2020/01/01",
              "2020/01/01"}},
        };
        for (const auto& [text, weekDay, weekOfMonth, starts] : rows) {
            const auto ts = at(text);
            EXPECT_EQ(timer().getTmWeekDayIndex(ts), weekDay) << text;
            EXPECT_EQ(timer().getMonthWeekIndex(ts), weekOfMonth) << text;
            std::vector<std::string> found;
            // The names stand in the order of the starts in each row. An S asks for the beginning
            // of the period and an E for the beginning of the next one, not for its own last
            // second. For 2019-12-31 weekE is Monday 2020/01/06, while dayE, monthE and yearE all
            // fall on 2020/01/01.
            for (const char* name : {"dayS", "weekS", "monthS", "yearS", "dayE", "weekE", "monthE", "yearE"})
                found.push_back(show(timer().getCustTimeStamp(name, ts)));
            for (std::size_t i = 0; i < starts.size(); ++i)
                EXPECT_EQ(found[i], starts[i] + " 00:00:00") << text;
        }
        // Days of the month count from 0, so the 19th is 18.
        EXPECT_EQ(timer().getTmMonthDate(at("2019-07-19")), 18);
        // August 2019 begins on a Thursday. Until its first Monday, the 5th, the week is 0.
        EXPECT_EQ(timer().getMonthWeekIndex(at("2019-08-01")), 0);
        EXPECT_EQ(timer().getMonthWeekIndex(at("2019-08-05")), 1);
        setNow("2020-02-10 12:00:00");
        EXPECT_EQ(timer().getCurMonthDayNum(), 29);
        std::string kept; // of a date, by how much of it is wanted
        // Each coarser type resets one more part to its start. Month and day count from 0 here, so
        // 10 February reads 1-9, and the type for years leaves 0-0. The hour survives only in the
        // first type.
        for (const auto type : {GTimer::TIME_STAMP_TYPE_NORMAL, GTimer::TIME_STAMP_TYPE_YEAR_MONTH_DAY,
                                GTimer::TIME_STAMP_TYPE_YEAR_MONTH, GTimer::TIME_STAMP_TYPE_YEAR})
        {
            const GDate date = timer().getGameLocalDate(GTimer::NOW, type);
            kept += rt::textOf(date.fullYear(), "-", date.month(), "-", date.date(), " ", date.hours(), "; ");
        }
        EXPECT_EQ(kept, "2020-1-9 12; 2020-1-9 0; 2020-1-0 0; 2020-0-0 0; ");
    }
}

TEST(Clock, CountsMidnightsAndMondays)
{
    rt::Driver driver;
    for (const int zone : {8, 9}) {
        Session::timeZone = zone;
        const struct
        {
            const char *later, *earlier;
            int days, weeks;
            bool sameHour, sameMonth, sameYear;
        } rows[] = {
            {"2019-07-20 00:00:00", "2019-07-19 23:59:59", 1, 0, false, true, true},
            {"2019-07-19 23:59:59", "2019-07-19 00:00:01", 0, 0, false, true, true},
            {"2019-07-19 23:59:59", "2019-07-20 00:00:00", -1, 0, false, true, true},
            {"2019-07-22 00:00:00", "2019-07-21 23:59:59", 1, 1, false, true, true}, // Sunday and Monday
            {"2019-07-21 23:59:59", "2019-07-15 00:00:00", 6, 0, false, true, true},
            {"2020-07-19 10:59:59", "2019-07-19 10:00:00", 366, 52, false, false, false},
            {"2019-07-19 10:59:59", "2019-07-19 10:00:00", 0, 0, true, true, true},
        };
        // Days are the midnights between the two stamps and weeks the Mondays, not spans of 24
        // hours or seven days: one second across midnight gives 1, and nearly a whole day within
        // one date gives 0. From 2019-07-19 to 2020-07-19 there are 366 days because of 29
        // February, and 52 weeks.
        for (const auto& [laterText, earlierText, days, weeks, sameHour, sameMonth, sameYear] : rows) {
            const auto later = at(laterText), earlier = at(earlierText);
            // The later stamp goes first. With the two swapped the result is negative, as the row
            // with -1 shows.
            EXPECT_EQ(timer().getDaysBetweenTimeStamps(later, earlier), days) << laterText;
            EXPECT_EQ(timer().getWeeksBetweenTimeStamps(later, earlier), weeks) << laterText;
            EXPECT_EQ(timer().isTmsSameDay(later, earlier), days == 0) << laterText;
            EXPECT_EQ(timer().isTmsSameWeek(later, earlier), weeks == 0) << laterText;
            // The same hour or month of another date does not count as the same: 10 o'clock on 19
            // July of 2019 and of 2020 differ in both.
            EXPECT_EQ(timer().isBothTmSamePeriod(later, earlier, GTimer::CMP_PERIOD_TYPE_HOUR), sameHour) << laterText;
            EXPECT_EQ(timer().isTmsSameMonth(later, earlier), sameMonth) << laterText;
            EXPECT_EQ(timer().isTmsSameYear(later, earlier), sameYear) << laterText;
        }
        // The first day of 1970 was a Thursday, so 5 January is the first Monday after it.
        EXPECT_EQ(timer().getWeeksBetweenTimeStamps(at("1970-01-05")), 1); // since the week of the first of January
    }
}

TEST(Clock, ChineseCalendar)
{
    const struct
    {
        int year, month, day;
        // A negative month is a leap month, which follows the ordinary one of that number: {2020,
        // 4, 30} is followed by {2020, -4, 1}. Days before 1900 or after 2100 give an empty date.
        LunarDate lunar;
    } rows[] = {
        {2020, 1, 24, {2019, 12, 30}},
        {2020, 1, 25, {2020, 1, 1}},
        {2020, 5, 22, {2020, 4, 30}},
        {2020, 5, 23, {2020, -4, 1}},
        {2020, 6, 20, {2020, -4, 29}},
        {2020, 6, 21, {2020, 5, 1}},
        {2023, 3, 22, {2023, -2, 1}},
        {1970, 1, 1, {1969, 11, 24}},
        {1900, 1, 1, {1899, 12, 1}},
        {2033, 12, 22, {2033, -11, 1}},
        {2034, 2, 18, {2033, 12, 30}},
        {2100, 12, 31, {2100, 12, 1}},
        {1899, 12, 31, {}},
        {2101, 1, 1, {}},
    };
    rt::Driver driver;
    Session::timeZone = -3; // which changes nothing
    for (const auto& [year, month, day, lunar] : rows) {
        // The calendar's days begin at midnight in zone 8 whatever the session's zone is, hence
        // the -8 hours. For 1 January 1970 that is -28'800, so stamps below zero have to work too.
        const auto begin = rt::UtcDate::of(year, month - 1, day, -8).ms / 1000;
        // The first and the last second of a day must give the same date; this also pins both ends
        // of the supported years to the second.
        for (const auto ts : {begin, begin + 86'399}) {
            const auto found = CalendarUtils::GetYLDate(ts);
            EXPECT_EQ(found, lunar) << year << "-" << month << "-" << day << ": " << found.year << " " << found.month
                                    << " " << found.day;
        }
    }
    // 16:00 UTC on 24 January is already midnight of the 25th in zone 8, the first day of the
    // Chinese year.
    SystemTime::setTimestamp(double(rt::UtcDate::of(2020, 0, 24, 16).ms));
    EXPECT_EQ(timer().getLudarDate(), (LunarDate{2020, 1, 1}));
}

TEST(Clock, AsPlayersReadIt)
{
    const GameFolders folders;
    folders.ship("language", R"({"ver":1,"time_year":"年","time_month":"月","time_date":"日","time_hour":"时",
        "time_minute":"分","time_second":"秒","tian":"天","xiaoshi":"小时","fen":"分","date_today":"Today",
        "date_tomorrow":"Tomorrow","date_yesterday":"Yesterday","time_offset_daysLater":"in [dayNum]",
        "time_offset_daysAgo":"[dayNum] ago"})");
    rt::Driver driver;
    // The table is loaded first, since the languages take their texts from it in init. Keys that
    // it lacks come out as themselves, which several rows below rely on.
    Configures::doLoginPrepareConfig();
    Languages::instance().init();
    const auto ts = at("2019-07-05 08:04:09");
    // Doubled letters pad with a zero and single ones do not. A given word replaces the date part
    // and leaves the time, so hh:mm, which has no date, ignores it. An unknown style falls back to
    // the full form with the table's units.
    for (const auto& [style, text, withWord] :
         {std::tuple("yyyy/MM/dd hh:mm:ss", "2019/07/05 08:04:09", "Today 08:04:09"),
          {"M-d", "7-5", "Today"},
          {"yy-MM-dd", "19-07-05", "Today"},
          {"yyyyMMdd", "20190705", "Today"},
          {"dd/MM", "05/07", "Today"},
          {"hh:mm", "08:04", "08:04"},
          {"M月d日 hh时", "7月5日 08时", "Today 08时"},
          {"whatever", "19年7月5日 08时04分09秒", "Today 08时04分09秒"}})
    {
        EXPECT_EQ(GDate::getTsDateName(ts, style), text);
        EXPECT_EQ(GDate::getTsDateName(ts, style, "Today"), withWord);
    }

    setNow("2019-07-05 12:00:00");
    // The distance is taken in calendar days: midnight of the 6th is only twelve hours ahead but
    // already tomorrow. Three days back no word applies and the date itself is shown.
    for (const auto& [date, text] : {std::pair("2019-07-06 00:00:00", "Tomorrow 00:00"),
                                     {"2019-07-04 23:59:00", "Yesterday 23:59"},
                                     {"2019-07-07 00:00:00", "date_aftertomorrow 00:00"},
                                     {"2019-07-02 12:00:00", "7月2日 12:00"}})
        EXPECT_EQ(GDate::getTsAutoChgDateName(at(date), GDate::STYLE_MYuedRi_hhMhmm), text);

    // In these rows the short name has at most two units, cut off and not rounded: 3725 seconds
    // lose their 5, and 90'061 keep one day and one hour. The form in minutes gives 0分 below a
    // minute, and the whole form ends in seconds even when they are 0. Negative spans read as
    // zero.
    for (const auto& [seconds, text, inMinutes, whole] : {std::tuple(0, "0秒", "0分", "0秒"),
                                                          {59, "59秒", "0分", "59秒"},
                                                          {60, "1分", "1分", "1分0秒"},
                                                          {3660, "1小时1分", "1小时1分", "1小时1分0秒"},
                                                          {3725, "1小时2分", "1小时2分", "1小时2分5秒"},
                                                          {86'399, "23小时59分", "23小时59分", "23小时59分59秒"},
                                                          {86'400, "1天", "1天", "1天0秒"},
                                                          {90'061, "1天1小时", "1天1小时", "1天1小时1分1秒"},
                                                          {-5, "0秒", "0分", "0秒"}})
    {
        EXPECT_EQ(GDate::getDurName(seconds), text);
        EXPECT_EQ(GDate::getDurNameMinute(seconds), inMinutes);
        EXPECT_EQ(GDate::getMiaoStr(seconds), whole);
    }

    constexpr int hour = 3600, day = 24 * hour;
    // An offset of 0 counts as past and a single second ahead as future. [dayNum] takes whole
    // days, so 36 hours ahead become 1. The other texts are keys without an entry in the table
    // above.
    for (const auto& [ahead, text] : {std::pair(0, "time_offset_justNow"),
                                      {-hour, "time_offset_halfDayAgo"},
                                      {-2 * day, "2 ago"},
                                      {-7 * day, "time_offset_oneWeekAgo"},
                                      {-14 * day, "time_offset_longAgo"},
                                      {1, "time_offset_rightNow"},
                                      {hour, "time_offset_inThisDay"},
                                      {36 * hour, "in 1"}})
        EXPECT_EQ(GDate::getTimeOffsetPtName(timer().getTimeStamp() + ahead), text);
}

TEST(GDate, WhatIsSetOutOfRangeCarriesOver)
{
    GDate date(0);
    date.setHours(9, 5);
    // Month and day count from 0 here, and both carry over: month 12 of 2019 is January 2020 and
    // day 30 is the 31st. The 9:05 set before stays.
    date.setFullYear(2019, 12, 30);
    EXPECT_EQ(date.time(), rt::UtcDate::of(2020, 0, 31, 9, 5).ms);
    // Hour 24 is midnight of the next day, 1 February. The minutes left out become 0, so the 5 set
    // earlier is gone.
    date.setHours(24);
    EXPECT_EQ(date.time(), rt::UtcDate::of(2020, 1, 1).ms);
}
