#include "utils/DelayCall.h"

#include "runtime/app/App.h"
#include "utils/Census.h"

namespace game {

namespace {

struct DelayItem
{
    std::uint32_t id = 0; // counter of the registration that holds the slot
    rt::Key module;
    rt::Function callback; // none: the slot is free
    rt::Arguments arguments;
    int times = 0, interval = 1, calls = 0;
    std::int64_t countdown = 0;
    bool pausable = false, countsFrames = true, stopped = false;
};

class Scheduler : public rt::Counted
{
public:
    static Scheduler& instance() { return rt::singleton<Scheduler>(); }

    DelayCall::Key add(DelayItem item)
    {
        while (firstFree_ < slots_.size() && slots_[firstFree_].callback)
            ++firstFree_;
        if (firstFree_ > 0xFFFF) return 0; // the key has no room for more
        if (firstFree_ == slots_.size()) slots_.emplace_back();
        item.id = nextId_;
        nextId_ = nextId_ == 0xFFFF ? 1 : nextId_ + 1;
        const auto slot = std::uint32_t(firstFree_++);
        slots_[slot] = std::move(item);
        return slots_[slot].id << 16 | slot;
    }

    DelayItem* find(DelayCall::Key key)
    {
        const std::size_t slot = key & 0xFFFF;
        if (!key || slot >= slots_.size()) return nullptr;
        DelayItem& item = slots_[slot];
        return item.callback && item.id == key >> 16 ? &item : nullptr;
    }

    void end(std::size_t slot)
    {
        const DelayItem ended = std::exchange(slots_[slot], {}); // its end may register anew
        firstFree_ = std::min(firstFree_, slot);
    }
    void end(const DelayItem& item) { end(std::size_t(&item - slots_.data())); }

    const std::vector<DelayItem>& slots() const { return slots_; }
    bool isPaused = false;

private:
    friend Scheduler& rt::singleton<Scheduler>();
    Scheduler() { rt::App::instance().addEventListener(rt::App::frame, rt::handler(this, &Scheduler::pass)); }

    // Callbacks may add, stop and delete anything, so the slot is looked up again after each of them.
    void pass()
    {
        const std::int64_t now = rt::App::instance().now(), elapsed = now - lastPass_;
        for (std::size_t slot = 0; slot < slots_.size(); ++slot) {
            DelayItem& item = slots_[slot];
            if (!item.callback) {
                if (item.id) end(slot); // its object has gone
                continue;
            }
            if (item.stopped || (item.pausable && isPaused)) continue;
            item.countdown -= item.countsFrames ? 1 : elapsed;
            if (item.countdown <= 0) call(slot);
        }
        lastPass_ = now;
    }

    void call(std::size_t slot)
    {
        const std::uint32_t id = slots_[slot].id;
        const rt::Key module = slots_[slot].module;
        const rt::Function callback = slots_[slot].callback;
        const rt::Arguments arguments = slots_[slot].arguments;
        rt::guarded(module.text(), [&] { callback(arguments); });

        DelayItem& item = slots_[slot];
        if (item.id != id) return;
        if (item.times && ++item.calls >= item.times) return end(slot);
        // Frames are counted from this call. Time carries over, so a late registration catches up, one call a pass.
        item.countdown = item.countsFrames ? item.interval : item.countdown + item.interval;
    }

    std::vector<DelayItem> slots_;
    std::size_t firstFree_ = 0;
    std::uint32_t nextId_ = 1;
    std::int64_t lastPass_ = rt::App::instance().now();
};

} // namespace

DelayCall::Key DelayCall::add(const rt::Key& module, const rt::Function& callback, int times, int delay, int interval,
                              bool pausable, bool countsFrames, rt::Arguments arguments)
{
    if (!callback) return 0;
    DelayItem item;
    item.module = module;
    item.callback = callback;
    item.arguments = std::move(arguments);
    item.times = times;
    item.countdown = delay;
    item.interval = std::max(interval, 1);
    item.pausable = pausable;
    item.countsFrames = countsFrames;
    return Scheduler::instance().add(std::move(item));
}

bool DelayCall::dlt(Key key)
{
    auto& scheduler = Scheduler::instance();
    const DelayItem* item = scheduler.find(key);
    if (item) scheduler.end(*item);
    return item;
}

bool DelayCall::stop(Key key)
{
    DelayItem* item = Scheduler::instance().find(key);
    if (item) item->stopped = true;
    return item;
}

bool DelayCall::start(Key key)
{
    DelayItem* item = Scheduler::instance().find(key);
    if (item) item->stopped = false;
    return item;
}

void DelayCall::globalPause(bool paused) { Scheduler::instance().isPaused = paused; }

census::Counts census::timersByModule()
{
    Counts counts;
    for (const DelayItem& item : Scheduler::instance().slots())
        if (item.callback) ++counts[item.module.text()];
    return counts;
}

} // namespace game
