// The days on which a player has played: one on which he logs in, or into which he stays.
#pragma once

#include "localserver/Player.h"

namespace server {

inline void countDayOfPlay(const Player& player)
{
    const std::int64_t now = player.now();
    const rt::Value held = player.realm().peek(player.personalKey())["4"]["play"];
    const int days = Clock::calendar.daysBetween(now, rt::toInt64(held["lastPlayTimeStamp"].orElse(0)));
    if (!days) return;
    const rt::Value play = player.block(4).ensure("play");
    play.set("playDays", rt::toInt(play["playDays"]) + 1);
    play.set("contLoginDays", days == 1 ? rt::toInt(play["contLoginDays"]) + 1 : 0); // those before today
    play.set("lastPlayTimeStamp", now);
}

} // namespace server
