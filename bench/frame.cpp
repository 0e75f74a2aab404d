// What a frame costs the client in which nothing happens.
#include "bench/Measure.h"
#include "runtime/app/App.h"
#include "utils/DelayCall.h"

#include <chrono>

namespace {

using namespace std::chrono_literals;

// The peer of a cost that is limited by itself, not by another way to do the same.
void spend(std::chrono::microseconds time)
{
    const auto end = std::chrono::steady_clock::now() + time;
    while (std::chrono::steady_clock::now() < end) {
    }
}

void registerCallbacks()
{
    constexpr int hour = 3'600'000;
    const rt::Function callback = rt::handler(&rt::App::instance(), [] {});
    for (int i = 0; i < 1000; ++i) {
        game::DelayCall::addFrameEvtFun("bench", callback, 0, hour * 100);
        game::DelayCall::addTimeEvtFun("bench", callback, 0, hour);
    }
}

const Measure scheduler(
    "frame, 2000 registrations", "the 0.3 ms it may cost", 1,
    [] {
        [[maybe_unused]] static const bool once = (registerCallbacks(), true);
        rt::App::instance().dispatchEvent(rt::App::frame);
    },
    [] { spend(300us); });

} // namespace
