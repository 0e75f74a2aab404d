// Every feature of the game, and what the next edition changes.
#pragma once

#include "content/make/Game.h"

namespace content {

const std::vector<const Feature*>& allFeatures();
const Changes& nextEdition();

} // namespace content
