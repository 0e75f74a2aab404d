// The arena, and its ennoblement war.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct ArenaShell : AnyShell
{
    static inline Call<> netForRanAllList; // asks for the lists of ranks

    // --- The war: its life, and the pushes that it takes
    static inline Call<> setupFengHou, setupFengHouShiQi, disposeFengHou;
    static inline Call<const rt::Value&> refreshEnterList, refreshUserInfo, parseFengHouShiQi, refreshSelctToAttackList,
        refreshFengHouJF, startToFight;
};

} // namespace game
