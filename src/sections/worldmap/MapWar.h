// The rules of war as the player's own data stand now, and the telling of their refusals.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/War.h"

namespace game::mapWar {

using Generals = std::vector<rt::Ref<General>>; // of a team: with empty seats

rules::War in(const rt::Key& area);
bool allows(const rules::Why& why);           // else the player is told why not and, where it will pass, in what time
std::string nameOfWait(std::int64_t seconds); // in minutes that have begun: never 0

rules::GenKeys keysOf(const Generals& generals);
rt::Value listOf(const rules::GenKeys& genKeys);
Generals freeGenerals(const rt::Key& area, std::vector<rt::Key> cityKeys);
Generals freeToLeave(const rt::Key& area); // for the other area

} // namespace game::mapWar
