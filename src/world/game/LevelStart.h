// What a level has to be given, so that a general fights in it. Whoever sends him there does so:
//
//     const auto [other, master] = LevelStart::of(LevelStart::VILLAGE, general);
//     other.set("everIn", true); // no tips
//     Fight::startArpg(other, master, "huangjinwushuang");
//
// The result comes to ARPGNetAction when the level is won or lost, and the player leaves it when he has read that.
#pragma once

#include "runtime/common.h"

namespace game {
class General;
}

namespace game::world {

struct LevelStart
{
    static constexpr auto VILLAGE = "village", NIGHT_RAID = "nightRaid", RIDE = "ride";
    static constexpr int version = 1; // of the levels that this client can play

    static LevelStart of(const std::string& levelId, const rt::Ref<General>& hero);

    rt::Value other, master;
};

} // namespace game::world
