// Battles on the small maps. A row of "bioBat" says where and against whom:
//
//     {name, map: {id}, enemies: [ids of generals, their chief first], enemyLv}
#pragma once

#include "localserver/Player.h"

namespace server {

// The first of his generals is the one who must not fall; type 1 is the battle of his king. Who may go and what it
// costs is the caller's to check. Refuses while another battle runs.
void beginBattle(Player& player, const rt::Key& batId, const std::vector<rt::Key>& genKeys, int type = 0);

int recommendedPower(const Realm& realm, const rt::Key& batId); // of all his generals together

} // namespace server
