// What the fights of missions have in common, whether against a boss or not.
#pragma once

#include "localserver/Fights.h"

namespace server {

// Tests the team of the request by the rules of its entry in "activefight", and takes what the march costs: by the
// level of the city that the picker named. Gives the city of the fight.
rt::Key marchOut(Player& player, const rt::Value& ask, bool isPricedBySource = false);

// --- features/bosses.cpp
bool isBossMission(const rt::Value& config);
void attackBoss(Player& player, const rt::Value& ask);       // of a mission that is running
void openGuildBossFor(Realm& realm, const rt::Key& guildId); // the hardest for its level, and nobody pays

} // namespace server
