#include "runtime/scene/FrameStep.h"

#include "runtime/app/App.h"

namespace rt::scene {

FrameStep& FrameStep::instance() { return singleton<FrameStep>(); }

FrameStep::FrameStep() : time_(double(App::instance().now()))
{
    App::instance().addEventListener(App::frame, handler(this, &FrameStep::onFrame), std::numeric_limits<int>::min());
}

// The program's clock counts whole milliseconds. Steps of 66 and 67 in turn would make a clip of 15 frames a second
// stumble, so the time goes on evenly for as long as it agrees with the clock.
void FrameStep::onFrame()
{
    const auto now = double(App::instance().now());
    double next = time_ + 1000 / App::instance().frameRate();
    if (std::abs(next - now) > 1.5) next = now;
    steps_.call(next - std::exchange(time_, next));
}

} // namespace rt::scene
