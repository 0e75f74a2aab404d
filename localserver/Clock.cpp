#include "localserver/Clock.h"

#include <charconv>
#include <chrono>
#include <ctime>

namespace server {

void Clock::setTimeZone(int hours)
{
    timeZone = hours;
    calendar = game::rules::Calendar(hours * game::rules::Calendar::hour);
}

int Clock::machineTimeZone()
{
    const std::time_t now = std::time(nullptr);
    long least = 0;
    for (const int months : {0, 6}) { // whichever half of the year has no summer time
        const std::time_t then = now + months * 30 * game::rules::Calendar::day;
        std::tm local{};
        ::localtime_r(&then, &local);
        least = months ? std::min(least, local.tm_gmtoff) : local.tm_gmtoff;
    }
    return int(least / game::rules::Calendar::hour);
}

void Clock::stop()
{
    constexpr std::int64_t minute = 60'000;
    stoppedAt_ = (milliseconds() / minute + 1) * minute - ahead_ * 1000;
}

std::int64_t Clock::milliseconds() const
{
    if (stoppedAt_) return *stoppedAt_ + ahead_ * 1000;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count() + ahead_ * 1000;
}

std::int64_t Clock::seconds() const { return milliseconds() / 1000; }

std::int64_t Clock::blockStamp() const { return milliseconds() - 1'482'192'000'000; }

std::optional<std::int64_t> readSpan(std::string_view text)
{
    if (text.starts_with('+')) text.remove_prefix(1);
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const std::string_view unit = text.substr(std::size_t(end - text.data()));
    if (error != std::errc() || number < 0 || number > 1'000'000'000) return {};
    constexpr std::pair<std::string_view, std::int64_t> units[] = {
        {"", 1}, {"s", 1}, {"m", 60}, {"h", 3600}, {"d", 86400}};
    for (const auto& [name, seconds] : units)
        if (unit == name) return number * seconds;
    return {};
}

} // namespace server
