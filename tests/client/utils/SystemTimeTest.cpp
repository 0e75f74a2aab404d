// The server's clock and the calendar over date texts.
#include "utils/SystemTime.h"

#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "utils/Session.h"

using namespace game;
using rt::UtcDate;
using enum TimeQuantumType;

namespace {

std::string show(const UtcDate& date)
{
    return rt::textOf(date.year(), "-", date.month() + 1, "-", date.day(), " ", date.hour(), ":", date.minute(), ":",
                      date.second());
}

void setWallClock(std::string_view text) // of the server
{
    SystemTime::setTimestamp(double(SystemTime::getDateByString(text).ms - SystemTime::timeZoneOffset()));
}

} // namespace

TEST(SystemTime, FollowsTheServerInItsTimeZone)
{
    rt::Driver driver;
    driver.step(15);
    EXPECT_EQ(show(SystemTime::curDate()), "1970-1-1 8:0:1"); // nothing is known yet

    struct Listener : rt::Counted
    {
        void hear(std::int64_t time) { heard = time; }
        std::int64_t heard = 0;
    };
    const auto listener = rt::make<Listener>();
    SystemTime::addTimestampChangeHandler(rt::handler(listener.get(), &Listener::hear));
    SystemTime::setTimestamp(double(UtcDate::of(2019, 6, 19).ms));
    EXPECT_EQ(listener->heard, SystemTime::timestamp());
    driver.step(75);
    SystemTime::dltTimestampChangeHandler(rt::handler(listener.get(), &Listener::hear));
    SystemTime::setTimestamp(0);
    SystemTime::setTimestamp(std::nan(""));
    EXPECT_EQ(show(SystemTime::curDate()), "2019-7-19 8:0:5");
    EXPECT_EQ(show(SystemTime::curDateMidnight()), "2019-7-19 0:0:0");
    EXPECT_EQ(show(SystemTime::curDateUTC()), "2019-7-19 0:0:5");
    Session::timeZone = -3;
    EXPECT_EQ(show(SystemTime::curDate()), "2019-7-18 21:0:5");
    SystemTime::setTimestamp(1000);
    EXPECT_NE(listener->heard, SystemTime::timestamp());

    SystemTime::setCreateTime(1'000'000);
    SystemTime::setCreateTimeOffset(2);
    EXPECT_EQ(SystemTime::createTimestamp(), 1'000'000 - 172'800);
}

TEST(SystemTime, ReadsDateTexts)
{
    rt::Driver driver;
    for (const auto& [text, fields, shifted] :
         {std::tuple("2019-07-19", "2019-7-19 0:0:0", "2019-7-19 8:0:0"),
          std::tuple("2019-07-19 10:05:30", "2019-7-19 10:5:30", "2019-7-19 18:5:30"),
          std::tuple("2019-13-01 23:00", "2020-1-1 23:0:0", "2020-1-2 7:0:0")})
    {
        EXPECT_EQ(show(SystemTime::getDateByString(text)), fields);
        EXPECT_EQ(show(SystemTime::createDate(text)), shifted);
    }
    SystemTime::getDateByString("99999999999999999999-99999999999999999999-:::::::9 junk"); // harmless
    EXPECT_EQ(show(SystemTime::createDate("2019-07-19 20:00:00", true)), "2019-7-20 0:0:0");
    setWallClock("2019-07-19 12:30:00");
    EXPECT_EQ(show(SystemTime::createDate("", false, 60'000)), "2019-7-19 12:31:0");
}

TEST(SystemTime, ComparesNowWithADate)
{
    rt::Driver driver;
    Session::timeZone = 0;
    setWallClock("2020-02-05 12:00:00"); // a Wednesday
    struct Row
    {
        const char* text;
        bool day, week, month, year;
        std::vector<std::int64_t> away; // DAY, WEEK, MONTH, YEAR, HOUR
    };
    for (const auto& [text, day, week, month, year, away] : {
             Row{"2020-02-05 23:59:59", true, true, true, true, {0, 0, 0, 0, -11}},
             Row{"2020-02-04 12:00:01", false, true, true, true, {0, 0, 0, 0, 23}},
             Row{"2020-02-02", false, true, true, true, {3, 0, 0, 0, 84}},
             Row{"2020-02-01", false, false, true, true, {4, 1, 0, 0, 108}},
             Row{"2019-11-05 12:00:00", false, false, false, false, {92, 13, 3, 1, 2208}},
             Row{"2019-02-05 12:00:00", false, false, false, false, {365, 52, 0, 1, 8760}},
         })
    {
        EXPECT_EQ(SystemTime::isInToday(text), day) << text;
        EXPECT_EQ(SystemTime::isSameTimeQuantum(text, WEEK), week) << text;
        EXPECT_EQ(SystemTime::isSameTimeQuantum(text, MONTH), month) << text;
        EXPECT_EQ(SystemTime::isSameTimeQuantum(text, YEAR), year) << text;
        std::vector<std::int64_t> found;
        for (const auto type : {DAY, WEEK, MONTH, YEAR, HOUR})
            found.push_back(SystemTime::getOffsetByDateStr(text, false, type));
        EXPECT_EQ(found, away) << text;
    }
    EXPECT_FALSE(SystemTime::isInToday(""));
    EXPECT_EQ(SystemTime::getOffsetByDateStr("2020-02-04 23:00:00", true), 1); // midnight to midnight
    EXPECT_EQ(SystemTime::getOffsetByDateStr("2020-02-05 11:59:59", false, TIMESTAMP), 1000);
    setWallClock("2020-02-12 12:00:00");
    EXPECT_FALSE(SystemTime::isInToday("2020-02-05")); // a week later, on the same weekday
}

TEST(SystemTime, ShortensTheTimesOfMails)
{
    rt::Driver driver;
    setWallClock("2020-03-02 12:00:00");
    for (const auto& [date, text] :
         {std::pair("2020-03-02 09:07", "09:07"), std::pair("2020-03-01 23:59", "昨天 23:59"),
          std::pair("2020-02-29 08:00", "02/29 08:00"), std::pair("2019-03-02 09:07", "2019/03/02 09:07")})
        EXPECT_EQ(SystemTime::getMailTime(SystemTime::getDateByString(date)), text);
    setWallClock("2020-03-01 12:00:00");
    EXPECT_EQ(SystemTime::getMailTime(SystemTime::getDateByString("2020-02-29 08:00")), "02/29 08:00");
}
