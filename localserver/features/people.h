// The players whom nobody plays: how each of them talks, and when he is here.
#pragma once

#include "localserver/Player.h"

namespace server {

enum class Voice // in the order of "voices" in the table "chatLines"
{
    oldHand,
    braggart,
    scholar,
    drinker,
    beginner
};
Voice voiceOf(const Player& resident);
bool isThere(const Player& player); // he has logged in since he left

} // namespace server
