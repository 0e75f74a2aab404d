// How the world of a new player begins: the cities and the other lords' generals that the tables "cityData" and
// "genData" list. Client and server fill it by this one rule, so that nothing of it has to travel.
#pragma once

#include "runtime/value/Value.h"

namespace game {

// Fills only what is still missing in the area's tree: the server may have sent some of it already. Without both tables
// there is nothing to fill.
void fillNewWorld(const rt::Value& area, const rt::Value& cityData, const rt::Value& genData, const std::string& uid);

} // namespace game
