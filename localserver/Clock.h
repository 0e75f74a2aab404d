// The server's time: the machine's own at the start, moved forward where a test wants tomorrow, or standing still where
// it moves it alone. It never goes back, whatever is done to the machine's clock: a realm is full of times at which
// something happened or will happen, and each of them would make its player wait.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"

#include <ctime>

namespace server {

class Clock
{
public:
    explicit Clock(std::int64_t ahead = 0); // seconds; a test also begins in the past

    // Whose midnight ends a day of the game: one for all realms of a data folder, from its beginning on.
    static inline int timeZone = 8; // whole hours east of UTC
    static inline game::rules::Calendar calendar{timeZone * game::rules::Calendar::hour};
    static void setTimeZone(int hours);
    static int machineTimeZone(std::time_t now = std::time(nullptr)); // without its summer time

    std::int64_t seconds() const;    // UTC
    std::int64_t blockStamp() const; // milliseconds since the end of 2016-12-19: how personal blocks are stamped
    std::int64_t dayOf(std::int64_t seconds) const { return calendar.dayOf(seconds); }
    void advance(std::int64_t seconds) { ahead_ += std::max<std::int64_t>(seconds, 0); }
    void goOnFrom(std::int64_t reached); // the time to which a realm has come, where that lies ahead
    void stop(); // at the next full minute, so that it does not matter how long a test took to get there
    bool isStopped() const { return stoppedAt_.has_value(); }

private:
    std::int64_t milliseconds() const;

    const std::int64_t bootedAt_; // in milliseconds, as the machine's clock had it when this one began
    std::int64_t ahead_;
    std::optional<std::int64_t> stoppedAt_; // milliseconds since the machine's boot
};

// "+3d", "12h", "90": days, hours, minutes, seconds. Nothing for any other text.
std::optional<std::int64_t> readSpan(std::string_view text);

} // namespace server
