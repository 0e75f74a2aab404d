// What the ladders and the ennoblement war have in common: teams that are kept by the keys of their generals,
// {roleArr, scene, masterId}, and fight as those are at the time.
#pragma once

#include "localserver/Fights.h"

namespace server {

rt::Value armyOf(const Player& owner); // his generals at home, only to be read

rt::Value teamIn(const rt::Value& ask, int mostWaves); // refuses one that is larger
rt::Value teamWithout(const rt::Value& team, const std::function<bool(const rt::Value& genKey)>& isOut);
rt::Value livingTeam(const Player& owner, const rt::Value& team); // without those whom he has no more
// His strongest of those kinds, or of any; each of the first kind before all others. It may be empty.
rt::Value bestTeam(const Player& owner, const std::vector<rt::Key>& genIds, int waves);

Side sideOfTeam(const Player& owner, const rt::Value& team);    // who bring home neither wounds nor experience
double powerOf(const rt::Value& roles);                         // together
int powerOfTeam(const Player& owner, const rt::Value& team);    // refuses one that is not his
rt::Value lineUpOf(const Player& owner, const rt::Value& team); // as another player's client shows it

void givePrize(Player& player, const rt::Key& rwdKey, int position); // of "atvRwd", by the age of the server

// --- The war log, the newest first. It has an entry of whatever changes who holds a city of the shared world or what
// he owes for it, of each attack that has failed, and of the places on the ladders. The outcome is the attacker's.
enum Outcome
{
    REPELLED,
    TAKEN,
    TRIBUTE,
    PLACE_TAKEN,
    GIVEN_UP, // by its holder himself
    SETTLED   // by a newcomer, without a fight
};
// Into the logs of both, with the further fields given: cityKey and cityName, or a ladder's name and a place. There is
// no defender where nobody has lost anything.
void writeWarLog(const Player& attacker, const std::optional<Player>& defender, Outcome outcome,
                 const rt::Value& entry);
rt::Value warLogOf(const Player& player);

} // namespace server
