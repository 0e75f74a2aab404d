// When a player has played: the days, which are those on which he logs in or into which he stays, and the time.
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

// What has passed since he was counted last, while he is in the game: minute by minute, and the rest when he leaves.
inline void countTimeOfPlay(const Player& player, bool isLeaving = false)
{
    const std::int64_t now = player.now();
    const rt::Value held = player.realm().peek(player.personalKey())["4"]["play"];
    const std::int64_t passed = now - rt::toInt64(held["lastPlayTimeStamp"].orElse(now));
    if (passed >= (isLeaving ? 1 : game::rules::Calendar::minute)) {
        const rt::Value play = player.block(4).ensure("play");
        play.set("playDuration", rt::finiteOr(play["playDuration"], 0) + double(passed));
        countDayOfPlay(player);
        play.set("lastPlayTimeStamp", now);
    } else {
        countDayOfPlay(player);
    }
}

} // namespace server
