// When a player has played: the days, which are those on which he logs in or into which he stays, and the time.
#pragma once

#include "basic/usrdtsystem/rules/records/PlayRecord.h"
#include "localserver/Player.h"

namespace server {

inline game::rules::PlayRecord playOf(const Player& player) { return player.block(4).ensure("play"); }
inline game::rules::PlayRecord seenPlayOf(const Player& player) // only to be read: it is not looked through for changes
{
    return game::rules::PlayRecord::of(player.realm().peek(player.personalKey())["4"]);
}

inline void countDayOfPlay(const Player& player)
{
    const std::int64_t now = player.now();
    const auto held = seenPlayOf(player);
    const int days = Clock::calendar.daysBetween(now, rt::toInt64(held["lastPlayTimeStamp"].orElse(0)));
    if (days <= 0) return; // a clock that is set back brings no day again
    const auto play = playOf(player);
    play.set("playDays", play.days() + 1);
    play.set("contLoginDays", days == 1 ? rt::toInt(play["contLoginDays"]) + 1 : 0); // those before today
    play.set("lastPlayTimeStamp", now);
}

// What has passed since he was counted last, while he is in the game: minute by minute, and the rest when he leaves.
inline void countTimeOfPlay(const Player& player, bool isLeaving = false)
{
    const std::int64_t now = player.now();
    const auto held = seenPlayOf(player);
    const std::int64_t passed = now - rt::toInt64(held["lastPlayTimeStamp"].orElse(now));
    if (passed >= (isLeaving ? 1 : game::rules::Calendar::minute)) {
        const auto play = playOf(player);
        play.set("playDuration", rt::finiteOr(play["playDuration"], 0) + double(passed));
        countDayOfPlay(player);
        play.set("lastPlayTimeStamp", now);
    } else {
        countDayOfPlay(player);
    }
}

} // namespace server
