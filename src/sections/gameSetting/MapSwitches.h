// What the player has chosen in the settings about his world map.
#pragma once

#include "basic/Application.h"
#include "utils/Cookie.h"

namespace game {

struct MapSwitches
{
    static constexpr auto HELP = "worldMap_HelpOpen", NO_RIDERS = "worldMap_hideHorseAni", EFFECTS = "showMapTexiao";

    static bool showsHelp() { return Cookie::user()[HELP].orElse(1).truthy(); } // its button
    static bool hidesRiders() { return Cookie::user()[NO_RIDERS].truthy(); }    // his generals arrive at once
    static bool showsEffects()                                                  // smoke above his cities
    {
        return Cookie::user()[EFFECTS].orElse(Application::mapType == Application::BIGMAPTEXTURE).truthy();
    }
};

} // namespace game
