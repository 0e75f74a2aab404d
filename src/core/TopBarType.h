// What a screen asks of the top bar while it is current: a word of these bits. 0 hides the bar.
#pragma once

#include "component/UiBaseConfig.h"

namespace game {

struct TopBarType
{
    using Word = std::uint32_t;
    static constexpr Word NONE = 0;
    static constexpr Word GAME_MONEY = 1 << 0, USER_MONEY = 1 << 1, FOOD = 1 << 2, SOUL_MONEY = 1 << 3,
                          GANG_MONEY = 1 << 4, SECOND_BAR = 1 << 5, USR_ICON = 1 << 6, USR_ICON_NAME = 1 << 7,
                          LIU_BO_MONEY = 1 << 8, LIU_BO_TICKET = 1 << 9;
    static constexpr Word BTN_SET = 1 << 15, BTN_SEARCH = 1 << 16, BTN_HELP_HIDE = 1 << 17, SEARCH_BAR = 1 << 20;
    static constexpr Word FIRST_BAR = 1 << 29;
    static constexpr Word HAS_NO_EFFECT = 1 << 30; // the bar stays as it is

    // Where a screen's own content may begin.
    static double getTopY(Word word)
    {
        if (word == NONE) return UiBaseConfig::topY0();
        if (word & (SOUL_MONEY | GANG_MONEY | LIU_BO_MONEY)) return UiBaseConfig::topY2();
        if (word & (SECOND_BAR | BTN_SET | BTN_SEARCH)) return UiBaseConfig::topY3();
        return word & SEARCH_BAR ? UiBaseConfig::topY4() : UiBaseConfig::topY1();
    }
};

} // namespace game
