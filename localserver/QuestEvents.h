// What the events share whose windows are a QuestWin.
#pragma once

#include "localserver/Missions.h"
#include "localserver/features/recharge.h"
#include "runtime/io/Digest.h"

namespace server {

// A number from 0 to 1 that is always the same for the same words. What a resident (Realm.h) has done is worked
// out from it anew each time, and kept nowhere.
inline double fixedChance(std::string_view words)
{
    return rt::digest::crc32(rt::bytesOf(words)) * 2654435761u % 1000 / 1000.0;
}

} // namespace server
