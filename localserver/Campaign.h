// A player's war on one of his two maps: the rules' view of it, and the moves that both maps share.
#pragma once

#include "basic/usrdtsystem/rules/War.h"
#include "localserver/Fights.h"

namespace server {

game::rules::War warOf(const Player& player, const std::string& area); // its trees may be changed
void require(const game::rules::Why& why);                             // refuses aloud with it, if there is one
game::rules::GenKeys genKeysOf(const rt::Value& list);

void spendPoints(const game::rules::War& war, const game::rules::GenKeys& genKeys, int points);

// With his assistants; into the other area too.
void moveGeneral(const game::rules::War& from, const rt::Key& genKey, const game::rules::War& to,
                 const rt::Key& cityKey);

// As many as it holds, while the cities that they come from keep one each.
void occupy(const game::rules::War& from, const game::rules::GenKeys& winners, const game::rules::War& to,
            const rt::Key& cityKey);

// Its holder's generals, as he has drawn them up; where there are none, the people of the place.
Side defendersOf(Realm& realm, const std::string& area, const rt::Key& cityKey);

// --- The last city of a chapter. Its garrison keeps pace with the player: features/cities.cpp

rt::Value paceOf(Realm& realm, const std::string& area); // by city, {trained, attacks, lastAttack, bonus}

// It draws up against his men as they come, and awaits his first move. Other cities don't.
void meetAttack(Realm& realm, const std::string& area, const rt::Key& cityKey, const rt::Value& fight);

// --- The shared world: features/pvpWar.cpp

void beginSharedAttack(Player& player, const rt::Key& cityKey);
void endSharedAttack(Player& attacker, const rt::Key& cityKey, const game::rules::GenKeys& team, bool isWon,
                     const rt::Value& fight);
int tributeOf(const game::rules::War& war, const rt::Key& cityKey); // of each tax, while its holder's truce lasts
void dealFlags(const game::rules::AreaTree& area);                  // each who holds a city there gets one of his own

} // namespace server
