// The widgets that the screen framework needs of the layer above it.
#pragma once

namespace game {

void enterWidgets(); // at the start, before the first screen

} // namespace game
