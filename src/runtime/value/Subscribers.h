// The one list of callbacks in this program, and with it the one rule for what may happen while it is called:
// a handler may add, remove, call again or destroy the list's owner. What was removed is not called any more, the rest
// still are, and what was added waits for the next call.
#pragma once

#include "runtime/value/Handler.h"

namespace rt {

template <class... Args>
class Subscribers
{
public:
    using Function = rt::Handler<void(Args...)>;

    // Errors of handlers are reported under the module's name.
    explicit Subscribers(std::string module) : state_(make<State>(std::move(module))) {}
    Subscribers(Subscribers&&) noexcept = default;
    Subscribers& operator=(Subscribers&& other) noexcept
    {
        std::swap(state_, other.state_);
        return *this;
    }
    ~Subscribers()
    {
        if (state_) clear();
    }

    // Higher priorities are called first. An equal handler stands here once: adding it again changes its priority.
    void add(const Function& handler, int priority = 0)
    {
        if (!handler) return;
        auto& entries = change();
        const auto old =
            std::find_if(entries.begin(), entries.end(), [&](auto& e) { return !e.id && e.handler == handler; });
        Entry entry{handler, priority, 0, ++state_->lastSerial};
        if (old != entries.end()) {
            if (old->priority == priority) return;
            entry.serial = old->serial;
            entries.erase(old);
        }
        insert(entries, std::move(entry));
    }

    // For stores that hand out numbers: the same handler may stand here under several of them.
    void addAs(std::uint32_t id, const Function& handler, int priority = 0)
    {
        if (handler) insert(change(), {handler, priority, id, ++state_->lastSerial});
    }

    void remove(const Function& handler)
    {
        removeIf([&](const Entry& entry) { return !entry.id && entry.handler == handler; });
    }
    void removeId(std::uint32_t id)
    {
        removeIf([&](const Entry& entry) { return entry.id == id; });
    }
    void clear() { state_->entries = make<Entries>(); }

    bool has(const Function& handler) const
    {
        return std::ranges::any_of(state_->entries->list, [&](auto& e) { return !e.id && e.handler == handler; });
    }
    // Living handlers only.
    int size() const
    {
        return int(std::ranges::count_if(state_->entries->list, [](auto& e) { return bool(e.handler); }));
    }

    void call(Args... args) const
    {
        callWhile([] { return true; }, args...);
    }

    // Stops as soon as the condition fails; it is asked before each handler.
    template <class Condition>
    void callWhile(Condition goOn, Args... args) const
    {
        const auto state = state_; // the list may be destroyed by one of its handlers
        const auto entries = state->entries;
        const auto end = entries->list.end();
        auto next = entries->list.begin();
        bool anyEmpty = false;
        const auto callRest = [&, end, called = entries.get(), &present = state->entries] {
            while (next != end && goOn()) {
                const Entry& entry = *next++;
                if (present != called && !present->holds(entry.serial)) continue;
                anyEmpty |= !entry.handler.callHeld(args...);
            }
            next = end;
        };
        while (next != end) // one guard for all: behind a handler that has failed it begins again
            guarded(state->module, callRest);
        if (anyEmpty) state->dropEmpty();
    }

private:
    struct Entry
    {
        Function handler;
        int priority;
        std::uint32_t id;
        std::uint64_t serial; // tells whether an entry of the list that is being called still stands in the present one
    };
    struct Entries final : Counted
    {
        std::vector<Entry> list;
        bool holds(std::uint64_t serial) const
        {
            return std::ranges::any_of(list, [&](auto& entry) { return entry.serial == serial; });
        }
    };
    struct State final : Counted
    {
        explicit State(std::string module) : module(std::move(module)) {}

        // A list that is being called is left as it is; the change is made in a copy that takes its place.
        std::vector<Entry>& change()
        {
            if (entries->holders() > 1) {
                auto copy = make<Entries>();
                copy->list = entries->list;
                entries = copy;
            }
            return entries->list;
        }
        void dropEmpty()
        {
            std::erase_if(change(), [](auto& entry) { return !entry.handler; });
        }

        std::string module;
        Ref<Entries> entries = make<Entries>();
        std::uint64_t lastSerial = 0;
    };

    std::vector<Entry>& change() { return state_->change(); }

    static void insert(std::vector<Entry>& entries, Entry entry)
    {
        const auto place =
            std::find_if(entries.begin(), entries.end(), [&](auto& e) { return e.priority < entry.priority; });
        entries.insert(place, std::move(entry));
    }

    template <class Test>
    void removeIf(Test test)
    {
        if (std::ranges::any_of(state_->entries->list, test)) std::erase_if(change(), test);
    }

    Ref<State> state_;
};

} // namespace rt
