// The fight that is shown, and what has to wait until the player has left it.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct FightShell : AnyShell
{
    struct Fight
    {
        rt::Key area, city, id;
        int team = 0; // the player's
    };
    static inline rt::Handler<Fight()> currentFight;
    static inline rt::Handler<bool()> isFightShown;
    static inline Call<const rt::Value& /*action*/> addBackMapDo; // for the map, when the fight is over
    static inline Call<const rt::Function& /*work*/> whenFightIsLeft;
};

} // namespace game
