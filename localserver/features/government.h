// Requests about a city that travel under the number of another feature. All are {cityKey, ...} about a city of his in
// the shared world.
#pragma once

#include "localserver/Player.h"

namespace server {

void appointInSharedWorld(Player& player,
                          const rt::Value& ask); // {type, genKey}; without a general the post is emptied
void releaseTribute(Player& player, const rt::Value& ask);
void setBattleArray(Player& player, const rt::Value& ask); // {rolesArr, scene}
void renameCity(Player& player, const rt::Value& ask);     // {name}

} // namespace server
