#include "runtime/app/App.h"

#include "runtime/app/AppState.h"
#include "runtime/app/Input.h"
#include "runtime/app/Stage.h"
#include "runtime/app/Throttle.h"
#include "runtime/app/Worker.h"

#include <atomic>
#include <csignal>
#include <filesystem>

namespace rt {

const Key App::frame{"frame"};
const Key App::invoke{"invoke"};
const Key App::deactivate{"deactivate"};
const Key App::activate{"activate"};
const Key App::closing{"closing"};
const Key App::exiting{"exiting"};
const Key throttle{"throttle"};

namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr double never = std::numeric_limits<double>::infinity();
constexpr double longestRest = 250; // a signal wakes nobody: it is seen in the next turn

std::atomic<bool> toldToEnd{false};

void catchSignals()
{
    struct sigaction action{};
    action.sa_handler = [](int) { toldToEnd = true; };
    for (const int signal : {SIGTERM, SIGINT, SIGHUP})
        sigaction(signal, &action, nullptr);
}

} // namespace

App& App::instance() { return singleton<App>(); }

App::App() : state_(std::make_unique<State>())
{
    signal(SIGPIPE, SIG_IGN); // a peer that has gone is an error of that write, not the end of the program
}

App::~App() = default;

// --- The loop

void App::setArguments(std::vector<std::string> arguments) { state_->arguments = std::move(arguments); }

int App::run()
{
    catchSignals();
    state_->countedFrom = time();
    while (!exiting_) {
        turn();
        if (!exiting_) rest(std::min({nextFrame() - time(), nextTimer() - time(), longestRest}));
    }
    finish();
    return state_->exitCode;
}

void App::turn()
{
    if (toldToEnd) return exit();
    state_->collectResults();
    if (++state_->turn == 1) {
        const std::vector<Value> arguments(state_->arguments.begin(), state_->arguments.end());
        std::error_code gone;
        Event event(invoke, record({{"arguments", array(arguments)},
                                    {"directory", std::filesystem::current_path(gone).string()}}));
        send(*this, event);
    }
    if (!exiting_) Input::instance().deliver();
    runResults();
    runTimers();
    if (!exiting_ && time() >= nextFrame()) runFrame();
}

void App::runResults()
{
    for (auto& result : std::exchange(state_->collected, {})) {
        if (exiting_) return;
        guarded("App", result);
        result = nullptr; // what it holds ends with it
    }
}

void App::runTimers()
{
    const double now = time();
    std::vector<std::pair<double, std::uint32_t>> due;
    for (auto& [place, timed] : state_->timers) {
        if (place.first > now) break;
        if (timed.turn != state_->turn) due.push_back(place);
    }
    for (const auto& place : due) {
        if (exiting_) return;
        const auto entry = state_->timers.find(place);
        if (entry == state_->timers.end() || entry->second.turn == state_->turn) continue; // cancelled, or set anew
        const Work work = entry->second.work;
        cancel(place.second);
        guarded("App", work);
    }
}

void App::runFrame()
{
    const double late = time() - nextFrame();
    ++state_->frames;
    ++state_->framesSince;
    // A wake-up is always a little late; a frame that really is begins the count anew, so that none has to catch up.
    if (late > 250 / frameRate_) {
        state_->countedFrom = time();
        state_->framesSince = 0;
    }
    Event event(frame);
    send(*this, event);
    const bool isDrawn = state_->drawEvery && state_->frames % state_->drawEvery == 0;
    if (!exiting_ && state_->active && isDrawn) guarded("App", state_->draw);
}

void App::rest(double ms)
{
    if (!(ms > 0)) return;
    auto& input = Input::instance();
    const auto hasResults = [this] { return !state_->results.empty(); };
    std::unique_lock held(state_->lock);
    if (!input.canWait()) return void(state_->posted.wait_for(held, Milliseconds(ms), hasResults));
    if (hasResults()) return;
    state_->waitsForInput = true;
    held.unlock();
    input.wait(ms);
    held.lock();
    state_->waitsForInput = false;
}

double App::nextFrame() const { return state_->countedFrom + double(state_->framesSince + 1) * 1000 / frameRate_; }

double App::nextTimer() const { return state_->timers.empty() ? never : state_->timers.begin()->first.first; }

void App::setFrameRate(double rate)
{
    if (!(rate > 0) || !std::isfinite(rate) || rate == frameRate_) return;
    state_->countedFrom += double(state_->framesSince) * 1000 / frameRate_;
    state_->framesSince = 0;
    frameRate_ = rate;
}

void App::setDrawing(const Handler<void()>& draw) { state_->draw = draw; }

// --- Life cycle

void App::send(EventDispatcher& to, Event& event)
{
    state_->underWay.push_back(&event);
    to.dispatchEvent(event);
    state_->underWay.pop_back();
}

void App::exit(int code)
{
    if (exiting_) return;
    exiting_ = true;
    state_->exitCode = code;
    for (Event* event : state_->underWay)
        event->stop();
    if (!state_->deactivating) sayGoodbye(); // else once everybody has heard of that
}

void App::leaveUnsaved() { state_->unsaved = true; }

void App::sayGoodbye()
{
    if (!state_->unsaved) setActive(false);
    dispatchEvent(exiting);
}

void App::setActive(bool active)
{
    if (state_->active == active) return;
    state_->active = active;
    Stage::instance().dispatchEvent(throttle, record({{"state", active ? "resume" : "pause"}}));
    if (active) {
        Event event(activate);
        return send(*this, event);
    }
    // This is where player data are saved, so nobody is left out, even if one of them exits.
    const bool wasExiting = exiting_;
    state_->deactivating = true;
    dispatchEvent(deactivate);
    state_->deactivating = false;
    if (exiting_ && !wasExiting) sayGoodbye();
}

void App::askToClose()
{
    Event event(closing);
    send(*this, event);
    if (!event.isCancelled()) exit();
}

void App::atEnd(std::function<void()> work) { state_->lastWork.push_back(std::move(work)); }

void App::finish()
{
    if (std::exchange(state_->finished, true)) return;
    for (const auto& work : state_->lastWork)
        guarded("App", work);
    Worker::endAll();
}

// --- Time

double App::time() const
{
    return state_->steppedTime ? *state_->steppedTime
                               : Milliseconds(std::chrono::steady_clock::now() - state_->start).count();
}

std::int64_t App::now() const { return std::int64_t(time() + 1e-6); } // 15 frames of 66.67 ms are a second

std::int64_t App::utcMs() const
{
    if (state_->steppedTime) return state_->utcStart + now();
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

// --- Work for later turns

std::uint32_t App::after(double ms, const Work& work) { return callAt(time() + (ms > 0 ? ms : 0), work); }

std::uint32_t App::callAt(double time, const Work& work, std::uint32_t key)
{
    if (!key) key = ++state_->lastKey;
    cancel(key);
    state_->timers.emplace(std::pair(time, key), State::Timed{work, state_->turn});
    state_->timeOf.emplace(key, time);
    return key;
}

void App::cancel(std::uint32_t key)
{
    const auto known = state_->timeOf.find(key);
    if (known == state_->timeOf.end()) return;
    const auto timed = state_->timers.extract({known->second, key}); // ends after both tables are whole again
    state_->timeOf.erase(known);
}

void App::post(std::function<void()> result)
{
    bool waitsForInput = false;
    {
        const std::lock_guard held(state_->lock);
        state_->results.push_back(std::move(result));
        waitsForInput = std::exchange(state_->waitsForInput, false);
    }
    state_->posted.notify_one();
    if (waitsForInput) Input::instance().wake();
}

} // namespace rt
