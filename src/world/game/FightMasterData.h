// The record from which the player's fighter is made: what a level's caller says of him, under the names and in the
// units of fighters. A general under "gen" decides his speed, life, attack and defence, also in the caller's record.
#pragma once

#include "runtime/common.h"

namespace game::world {

struct FightMasterData
{
    static rt::Value Init(const rt::Value& given);
    static void ChangeAttri(const rt::Value& record); // gives it the fighters' names, in place
};

} // namespace game::world
