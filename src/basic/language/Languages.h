// Every text that the player reads, by key:
//
//     Languages::getLanguage("shop_title")
//     Languages::getLanguage("shop_cost", rt::record({{"num", 5}}))        "Costs [num] gold"
//
// A key without a text is shown itself. The table behind it starts with the others, by GConDtSystem.
#pragma once

#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"

namespace game {

using Languages = ConLanguageBase;

} // namespace game
