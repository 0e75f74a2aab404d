#include "runtime/app/Driver.h"

#include "runtime/app/AppState.h"
#include "runtime/app/Worker.h"

namespace rt {

namespace {
constexpr int drawEvery = 60;    // a drawn frame costs a software GPU 40 to 85 ms
constexpr double realTimeMs = 5; // a frame, for answers from the network
} // namespace

Driver::Driver()
{
    auto& app = App::instance();
    auto& state = *app.state_;
    state.utcStart = app.utcMs();
    state.steppedTime = 0;
    state.countedFrom = 0;
    state.drawEvery = drawEvery;
}

bool Driver::step(int frames)
{
    auto& app = App::instance();
    auto& state = *app.state_;
    for (const auto last = state.frames + frames; state.frames < last && !app.isExiting();) {
        // Work for the next turn gets a turn of its own, one millisecond on: the clock always moves.
        const double now = app.time(), timer = app.nextTimer();
        state.steppedTime = std::max(now, std::min(app.nextFrame(), timer > now ? timer : now + 1));
        Worker::finishAll();
        app.turn();
    }
    if (app.isExiting()) app.finish();
    return !app.isExiting();
}

bool Driver::stepUntil(const std::function<bool()>& condition, int frames)
{
    while (!condition()) {
        if (frames-- <= 0) return false;
        App::instance().rest(realTimeMs);
        if (!step()) return condition();
    }
    return true;
}

void Driver::setUtc(std::int64_t ms)
{
    auto& app = App::instance();
    app.state_->utcStart = ms - app.now();
}

} // namespace rt
