// Which generals may be dismissed, and the souls that each leaves.
#pragma once

#include "basic/usrdtsystem/rules/Generals.h"

namespace game::rules {

bool isDismissableQuality(const Tables& tables, int quality);
int soulsOfDismissal(const Tables& tables, const rt::Value& general); // none for the player's own king

} // namespace game::rules
