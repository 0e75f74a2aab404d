// The words for the top bar that the player's own windows share.
#pragma once

#include "core/TopBarType.h"

namespace game {

struct TopBars
{
    static constexpr TopBarType::Word WEALTH = TopBarType::GAME_MONEY | TopBarType::USER_MONEY | TopBarType::FOOD,
                                      WEALTH_AND_HEAD = WEALTH | TopBarType::USR_ICON,
                                      WEALTH_AND_NAME = WEALTH_AND_HEAD | TopBarType::USR_ICON_NAME;
};

} // namespace game
