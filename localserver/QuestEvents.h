// What the events share whose windows are a QuestWin.
#pragma once

#include "localserver/Missions.h"
#include "localserver/features/recharge.h"
#include "runtime/io/Digest.h"

namespace server {

inline rt::Value eventRecord(const Player& player, const rt::Key& event)
{
    return player.block(9).ensure("atvList", event);
}

// For what is asked each second: it is only read, so nothing is looked through for changes.
inline rt::Value peekMain(const Player& player) { return player.realm().peek(player.personalKey())["9"]; }

// Both are shown with a seal and a bell.
inline void showClaim(Player& player, const rt::Value& paid) { showGain(player, paid, true); }
inline void payPrize(Player& player, const rt::Value& packageId)
{
    payOut(player, rolledPackage(player.realm(), packageId));
}

// A choice among so many, as a client has sent it.
inline int requireIndex(const rt::Value& index, int count)
{
    if (!index.isInt() || rt::toInt(index) < 0 || rt::toInt(index) >= count)
        refuse(rt::textOf("there is no choice ", index));
    return rt::toInt(index);
}

// A number from 0 to 1 that is always the same for the same words: what the players whom nobody plays have done.
inline double fixedChance(std::string_view words)
{
    return rt::digest::crc32(rt::bytesOf(words)) * 2654435761u % 1000 / 1000.0;
}

} // namespace server
