// The lock that an effect of the map holds while it plays: meanwhile no screen covers the map and no fight opens.
// Whoever raises his level must bring it back to NORMAL on every path.
#pragma once

#include "sections/worldmap/slg/state/MapState.h"
#include "utils/Notice.h"

namespace game {

class EffectState
{
public:
    static constexpr auto NAME = "EffectState";
    static constexpr auto MAPEFFECTSTATE = "MAPEFFECTSTATE"; // notice with the state, after every request
    static constexpr int NORMAL = 0, HORSERUN = 1;

    static int setEffectState(const rt::Key& module, int level)
    {
        levels()[module] = level;
        const int now = state();
        MapState::setMapState(NAME, now ? MapState::CANDRAW : MapState::NORMAL);
        Notice::dispatchEvent(MAPEFFECTSTATE, now);
        return now;
    }

    static int state()
    {
        int highest = NORMAL;
        for (const auto& [module, level] : levels())
            highest = std::max(highest, level);
        return highest;
    }

    static void clear() { levels().clear(); } // tells nobody

private:
    static std::unordered_map<rt::Key, int>& levels()
    {
        static std::unordered_map<rt::Key, int> all;
        return all;
    }
};

} // namespace game
