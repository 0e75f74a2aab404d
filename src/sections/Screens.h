// Hands the services of the screens to those who need them and stand below.
#pragma once

namespace game {

void enterScreens(); // at the start, before the first screen

} // namespace game
