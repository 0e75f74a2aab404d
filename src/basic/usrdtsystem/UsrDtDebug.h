// Privileges for those who build the game. Nobody has them in a build that leaves the house.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct UsrDtDebug
{
    static constexpr bool isModForceRunning(const rt::Key& /*module*/) { return false; }
    static constexpr bool isSuperServerId() { return false; }
    static constexpr bool isSuperUid() { return false; }
};

} // namespace game
