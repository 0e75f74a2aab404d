// What a screen asks of the bottom bar while it is current: a word of these bits. 0 hides the bar.
#pragma once

#include "component/UiBaseConfig.h"

namespace game {

struct BotBarType
{
    using Word = std::uint32_t;
    static constexpr Word NONE = 0;
    static constexpr Word TIANXIA = 1 << 0, DIANJIANGTAI = 1 << 1, ZHAOXIANGUAN = 1 << 2, JIUDAN = 1 << 3,
                          SHOP = 1 << 4, GANG = 1 << 5; // the button that is selected
    static constexpr Word BOTTOM_MASK = 1 << 6;
    static constexpr Word SHOW_AND_NO_SELETECT = 1 << 29;
    static constexpr Word HAS_NO_EFFECT = 1 << 30; // the bar stays as it is

    // Where a screen's own content must end.
    static double getBottomY(Word word) { return word == NONE ? UiBaseConfig::bottomY0() : UiBaseConfig::bottomY1(); }
};

} // namespace game
