// A timer that repeats. For a single call App::after is enough.
//
//     rt::Timer heartbeat_{5000, 0, rt::handler(this, &Session::beat)};
//
// It ends with its owner, and by itself once the handler's object has gone. After a stall it ticks once, not once for
// each tick that was missed.
#pragma once

#include "runtime/app/App.h"

namespace rt {

class Timer
{
public:
    // With 0 repeats it ticks for ever; otherwise `finished` is called after the last tick.
    Timer(double delay, int repeats, const Handler<void()>& tick, const Handler<void()>& finished = {});
    Timer(const Timer&) = delete;
    Timer& operator=(const Timer&) = delete;
    ~Timer();

    void start(); // the first tick comes after one whole interval; once finished it starts again only after reset()
    void stop();  // keeps the count
    void reset(); // stops, and sets the count to 0
    bool running() const;
    int count() const; // ticks so far

    double delay() const;
    void setDelay(double ms); // while it runs, the interval starts anew

private:
    struct State;
    Ref<State> state_;
};

} // namespace rt
