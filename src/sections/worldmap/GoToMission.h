// Takes the player to a mission: to its city, where the map shows that; else straight into it.
#pragma once

#include "runtime/value/Key.h"

namespace game {

void goToMission(const rt::Key& missId, const rt::Key& cityKey, const rt::Key& requester);

} // namespace game
