// What all effects in a scene have in common. Each starts when it is made and keeps itself until it has ended:
//
//     rt::make<TimeSlow>(5, 30);
#pragma once

#include "runtime/value/Event.h"

namespace game::world {

class IEffect : public rt::Counted, public rt::EventDispatcher
{
public:
    virtual void Release() = 0; // ends it now; a second call does nothing

protected:
    // For a record with "overOnChangeAction", when its model sends "changeAction": 2 outlasts a change to the same one.
    static bool endsWithAction(const rt::Value& config, const rt::Event& change)
    {
        return config["overOnChangeAction"] != 2 || change.data["oldAction"] != change.data["newAction"];
    }
};

// The base of a class that holds its running effects itself.
template <class Self, class Base = IEffect>
class RunningEffect : public Base
{
public:
    bool isRunning() const { return isRunning_; }

    static void Clear() // releases all of this class
    {
        for (const auto& effect : List(running()))
            effect->Release();
    }
    static int runningCount() { return int(running().size()); }

protected:
    using List = std::vector<rt::Ref<Self>>;
    static const List& running() { return list(); }

    void begin()
    {
        isRunning_ = true;
        list().emplace_back(static_cast<Self*>(this));
    }

    // Gives the effect, to be held while it is taken down; none if it was not running.
    [[nodiscard]] rt::Ref<Self> end()
    {
        if (!std::exchange(isRunning_, false)) return {};
        const rt::Ref<Self> self(static_cast<Self*>(this));
        std::erase(list(), self);
        return self;
    }

private:
    static List& list() { return rt::singleton<List>(); }

    bool isRunning_ = false;
};

} // namespace game::world
