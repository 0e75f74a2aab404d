// Which touches the map takes. Each module says what it allows, and the strictest one wins.
#pragma once

#include "runtime/value/Key.h"

namespace game {

class MapState
{
public:
    enum State
    {
        NORMAL,
        CANMOUSE, // a tap only chooses a city
        CANDRAW,  // it is seen, but takes no touch
        MDIFORM   // it is covered
    };

    static void setMapState(const rt::Key& module, State state) { byModule()[module] = state; }
    static void clear() { byModule().clear(); }

    static State state()
    {
        State strictest = NORMAL;
        for (const auto& [module, state] : byModule())
            strictest = std::max(strictest, state);
        return strictest;
    }
    static bool takesTouches() { return state() <= CANMOUSE; }

private:
    using States = std::unordered_map<rt::Key, State>;
    static States& byModule()
    {
        static States all;
        return all;
    }
};

} // namespace game
