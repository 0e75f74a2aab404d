// What the roster and the pickers do about a general who is too tired to go.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

// Offers him a rest if he has fewer action points than that and may still rest today.
void showGenXZWindow(const rt::Ref<General>& general, int tlLmt);

} // namespace game
