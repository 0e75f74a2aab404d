// Who defends the lords' cities as a player's world begins: the table "genData".
#pragma once

#include "runtime/value/Value.h"

#include <string_view>

namespace content {

struct City;

constexpr int troopsAtPost(int level) { return 1000 + 600 * level; } // whom a general of that rank may lead

rt::Value garrisons();
rt::Value lordAsHeFights(const char* genId); // the fields of his record, for when he joins the player
rt::Value militiaOf(const City& city);       // an enemy group, for a city without a lord; or none
int expectedAt(const City& city);            // the power that the last garrison of a chapter is a match for, or 0
bool isFriend(std::string_view genId);       // of every player: he serves nobody else, unless the story says so

} // namespace content
