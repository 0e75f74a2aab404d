#include "localserver/Clock.h"

#include <charconv>

namespace server {

namespace {

std::int64_t millisecondsOf(clockid_t clock)
{
    timespec now{};
    ::clock_gettime(clock, &now);
    return now.tv_sec * 1000 + now.tv_nsec / 1'000'000;
}

std::int64_t sinceBoot() { return millisecondsOf(CLOCK_BOOTTIME); } // nobody can set it, and it counts hours of sleep

} // namespace

Clock::Clock(std::int64_t ahead) : bootedAt_(millisecondsOf(CLOCK_REALTIME) - sinceBoot()), ahead_(ahead) {}

void Clock::setTimeZone(int hours)
{
    timeZone = hours;
    calendar = game::rules::Calendar(hours * game::rules::Calendar::hour);
}

int Clock::machineTimeZone(std::time_t now)
{
    const std::time_t newYear = calendar.startOf(game::rules::Calendar::YEAR, now);
    long least = 0;
    for (const int months : {0, 6}) { // one of them is in winter, wherever that is
        const std::time_t then = newYear + months * 30 * game::rules::Calendar::day;
        std::tm local{};
        ::localtime_r(&then, &local);
        least = months ? std::min(least, local.tm_gmtoff) : local.tm_gmtoff;
    }
    return int(least / game::rules::Calendar::hour);
}

// Hours are soon made up for: until then the time goes on from where it was. Days would take too long, so the realm
// goes on in a later week, on the machine's day and at its hour.
void Clock::goOnFrom(std::int64_t reached)
{
    constexpr std::int64_t day = game::rules::Calendar::day, week = 7 * day;
    advance((reached - seconds() - day + week - 1) / week * week);
    advance(reached - seconds());
}

void Clock::stop()
{
    constexpr std::int64_t minute = 60'000;
    stoppedAt_ = (milliseconds() / minute + 1) * minute - ahead_ * 1000 - bootedAt_;
}

std::int64_t Clock::milliseconds() const { return bootedAt_ + stoppedAt_.value_or(sinceBoot()) + ahead_ * 1000; }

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
