#include "utils/Subscriptions.h"

#include "utils/user/UserData.h"

namespace game {

void Subscriptions::listen(const rt::Key& notice, const Notice::Listener& listener, int pow)
{
    const bool isNew = !Notice::hasEventListener(notice, listener);
    if (Notice::addEventListener(module(), notice, listener, pow) && isNew)
        atEnd([name = module(), notice, listener] { Notice::removeEventListener(name, notice, listener); });
}

void Subscriptions::watchUserData(const Watcher& watcher)
{
    UserData::addDataChangeHandler(watcher);
    atEnd([watcher] { UserData::dltDataChangeHandler(watcher); });
}

void Subscriptions::eachFrame(const Work& work) { timer(Timer::FRAMES, work); }

void Subscriptions::eachSecond(const Work& work) { timer(Timer::SECONDS, work); }

void Subscriptions::endEach(const Work& work)
{
    std::erase_if(timers_, [&](const auto& timer) {
        const bool isMeant = timer->kind != Timer::ON_REQUEST && timer->work == work;
        if (isMeant) DelayCall::dlt(timer->key);
        return isMeant;
    });
}

void Subscriptions::refreshSoon(const Work& refresh) { soon(refresh).ask(); }

void Subscriptions::endSubscriptions()
{
    for (const auto& timer : std::exchange(timers_, {}))
        DelayCall::dlt(timer->key);
    for (auto ends = std::exchange(ends_, {}); !ends.empty(); ends.pop_back())
        ends.back()();
}

// --- Timers

// A refresh keeps one place in the scheduler, stopped until it is asked for: so it cannot come twice in a frame.
Subscriptions::Timer::Timer(const rt::Key& module, Kind kind, Work work) : kind(kind), work(std::move(work))
{
    const rt::Function call = rt::handler(this, &Timer::run);
    key = kind == SECONDS ? DelayCall::addTimeEvtFun(module, call) : DelayCall::addFrameEvtFun(module, call);
    if (kind == ON_REQUEST) DelayCall::stop(key);
}

void Subscriptions::Timer::run() const
{
    if (kind == ON_REQUEST) DelayCall::stop(key);
    work();
}

Subscriptions::Timer& Subscriptions::timer(Timer::Kind kind, const Work& work)
{
    for (const auto& timer : timers_)
        if (timer->kind == kind && timer->work == work) return *timer;
    return *timers_.emplace_back(rt::make<Timer>(module(), kind, work));
}

rt::Key Subscriptions::module() const { return rt::typeName(typeid(*this)); }

} // namespace game
