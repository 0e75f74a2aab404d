#include "runtime/value/UtcDate.h"

#include <chrono>

namespace rt {

using namespace std::chrono;

namespace {

constexpr std::int64_t dayMs = 86'400'000;

sys_days dayOf(const UtcDate& date) { return floor<days>(sys_time<milliseconds>(milliseconds(date.ms))); }
year_month_day calendar(const UtcDate& date) { return dayOf(date); }
std::int64_t msOfDay(const UtcDate& date)
{
    return date.ms - std::int64_t(dayOf(date).time_since_epoch().count()) * dayMs;
}

} // namespace

UtcDate UtcDate::of(std::int64_t year, std::int64_t month, std::int64_t day, std::int64_t hour, std::int64_t minute,
                    std::int64_t second, std::int64_t ms)
{
    const std::int64_t months = year * 12 + month;
    const std::int64_t wholeYear = months >= 0 ? months / 12 : (months - 11) / 12;
    const sys_days first =
        std::chrono::year(int(wholeYear)) / std::chrono::month(unsigned(months - wholeYear * 12) + 1) / 1;
    const std::int64_t days = first.time_since_epoch().count() + day - 1;
    return {(((days * 24 + hour) * 60 + minute) * 60 + second) * 1000 + ms};
}

int UtcDate::year() const { return int(calendar(*this).year()); }
int UtcDate::month() const { return int(unsigned(calendar(*this).month())) - 1; }
int UtcDate::day() const { return int(unsigned(calendar(*this).day())); }
int UtcDate::weekday() const { return int(std::chrono::weekday(dayOf(*this)).c_encoding()); }
int UtcDate::hour() const { return int(msOfDay(*this) / 3'600'000); }
int UtcDate::minute() const { return int(msOfDay(*this) / 60'000 % 60); }
int UtcDate::second() const { return int(msOfDay(*this) / 1000 % 60); }
int UtcDate::millisecond() const { return int(msOfDay(*this) % 1000); }

} // namespace rt
