#include "runtime/app/Timer.h"

namespace rt {

// Counted, so that a handler may destroy the timer that is calling it.
struct Timer::State final : Counted
{
    State(double delay, int repeats, const Handler<void()>& tick, const Handler<void()>& finished)
        : delay(delay),
          repeats(repeats),
          tick(tick),
          finished(finished)
    {}

    // A repeating timer without a delay would leave the loop no rest.
    double interval() const { return delay > 1 ? delay : 1; }
    bool isFinished() const { return repeats > 0 && count >= repeats; }

    void startAt(double time)
    {
        due = time;
        key = App::instance().callAt(due, handler(this, &State::onDue), key);
    }
    void stop() { App::instance().cancel(std::exchange(key, 0)); }

    void onDue()
    {
        if (!tick) return void(key = 0);
        ++count;
        if (isFinished()) {
            key = 0;
        } else {
            const double now = App::instance().time(), next = due + interval();
            startAt(next > now ? next : now + interval());
        }
        guarded("Timer", tick);
        if (isFinished() && !key) guarded("Timer", finished);
    }

    double delay;
    int repeats, count = 0;
    Handler<void()> tick, finished;
    double due = 0;
    std::uint32_t key = 0; // 0 while it stands still
};

Timer::Timer(double delay, int repeats, const Handler<void()>& tick, const Handler<void()>& finished)
    : state_(make<State>(delay, repeats, tick, finished))
{}

Timer::~Timer()
{
    stop();
    state_->count = 0; // destroyed by its last tick, it does not finish
}

void Timer::start()
{
    if (running() || state_->isFinished()) return;
    state_->startAt(App::instance().time() + state_->interval());
}

void Timer::stop() { state_->stop(); }

void Timer::reset()
{
    stop();
    state_->count = 0;
}

bool Timer::running() const { return state_->key != 0; }

int Timer::count() const { return state_->count; }

double Timer::delay() const { return state_->delay; }

void Timer::setDelay(double ms)
{
    state_->delay = ms;
    if (running()) state_->startAt(App::instance().time() + state_->interval());
}

} // namespace rt
