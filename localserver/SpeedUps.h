// The free speed-ups of a day, for everything that makes a player wait.
#pragma once

#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Player.h"

namespace server {

// Uses one up. False when he has none left: then he has to pay.
inline bool useFreeSpeedUp(Player& player)
{
    const int allowed = game::rules::freeSpeedUpsADay(player.tables(), player.vipLevel());
    if (player.today(game::rules::freeSpeedUpCounter) >= allowed) return false;
    player.countToday(game::rules::freeSpeedUpCounter);
    return true;
}

} // namespace server
