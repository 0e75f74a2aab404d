#include "runtime/app/Slumber.h"

#include <ctime>

namespace rt {

namespace {

std::int64_t read(clockid_t clock)
{
    timespec now{};
    clock_gettime(clock, &now);
    return std::int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
}

std::int64_t sinceBoot() { return read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC); }

} // namespace

std::int64_t Slumber::ms()
{
    constexpr int shortest = 100; // the two clocks are read one after the other
    static const std::int64_t before = sinceBoot();
    static std::int64_t known = before;
    if (const std::int64_t slept = sinceBoot(); std::abs(slept - known) > shortest) known = slept;
    return known - before + added_;
}

} // namespace rt
