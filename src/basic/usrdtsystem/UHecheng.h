// What the server has noted of the player's work in the forge.
#pragma once

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/rules/Forge.h"

namespace game {

struct UHecheng
{
    static std::int64_t getLastHechengTime() { return rules::forge::lastActOf(mainBlock()); }
};

} // namespace game
