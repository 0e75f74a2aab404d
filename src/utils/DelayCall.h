// The one scheduler of the client: callbacks once a frame or every so many milliseconds, registered under the name of
// the module that wants them.
//
//     key_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &Clock::tick));
//     DelayCall::dlt(key_);
#pragma once

#include "runtime/value/ClassInfo.h"

namespace game {

class DelayCall
{
public:
    // Registration counter x 65536 + slot; never 0, which stands for no registration.
    using Key = std::uint32_t;

    // Arguments for the callback. Trailing undefined ones are dropped.
    template <class... Values>
    static rt::Arguments createPmArr(const Values&... values)
    {
        rt::Arguments arguments{rt::Value(values)...};
        while (!arguments.empty() && arguments.back().isUndefined())
            arguments.pop_back();
        return arguments;
    }

    // 0 times means for ever. Delay and interval count frames or milliseconds; the first call comes when the delay is
    // over.
    static Key addFrameEvtFun(const rt::Key& module, const rt::Function& callback, int times = 0, int delay = 0,
                              int interval = 1, rt::Arguments arguments = {}, bool pausable = true)
    {
        return add(module, callback, times, delay, interval, pausable, true, std::move(arguments));
    }
    static Key addTimeEvtFun(const rt::Key& module, const rt::Function& callback, int times = 0, int delay = 0,
                             int interval = 1000, rt::Arguments arguments = {}, bool pausable = true)
    {
        return add(module, callback, times, delay, interval, pausable, false, std::move(arguments));
    }
    static Key add(const rt::Key& module, const rt::Function& callback, int times = 0, int delay = 0, int interval = 1,
                   bool pausable = false, bool countsFrames = true, rt::Arguments arguments = {});

    // False when the key names no live registration.
    static bool dlt(Key key);
    static bool stop(Key key);
    static bool start(Key key); // goes on from where the countdown stood

    static void globalPause(bool paused); // holds every pausable registration
};

} // namespace game
