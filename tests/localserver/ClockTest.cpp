#include "localserver/Clock.h"

#include <cstdlib>
#include <gtest/gtest.h>

TEST(Clock, ARealmThatBeginsInSummerTimeKeepsTheZoneOfWinter)
{
    constexpr std::pair<const char*, int> places[] = {{"EST5EDT,M3.2.0,M11.1.0", -5},
                                                      {"CET-1CEST,M3.5.0,M10.5.0/3", 1},
                                                      {"AEST-10AEDT,M10.1.0,M4.1.0/3", 10},
                                                      {"IST-1GMT0,M10.5.0,M3.5.0/1", 0}, // its winter is the exception
                                                      {"<+01>-1<+00>0,J39,J74", 1},      // and here only a month
                                                      {"CST-8", 8}};
    for (const auto& [zone, hours] : places) {
        ::setenv("TZ", zone, 1);
        ::tzset();
        for (int week = 0; week < 52; ++week)
            EXPECT_EQ(server::Clock::machineTimeZone(1'800'000'000 + week * 7 * game::rules::Calendar::day), hours)
                << zone << " in week " << week;
    }
}
