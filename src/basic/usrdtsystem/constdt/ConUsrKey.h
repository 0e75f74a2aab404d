// The keys of what a player owns, inside his blocks of data.
#pragma once

#include "utils/user/RootKey.h"

namespace game {

struct ConUsrKey : RootKey
{
    static inline const rt::Key PROPS{"props"}, GENPIECES{"genPieces"};                     // in block 3
    static inline const rt::Key SHOP{"shop"};                                               // in block 9, and there:
    static inline const rt::Key GOOD_BUY_RECORD{"goodBuyRd"}, PROP_BUY_RECORD{"propBuyRd"}; // how often, by id
};

} // namespace game
