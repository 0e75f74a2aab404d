// What a player may call himself, and what he may show as his head.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

inline constexpr int ownHeadSide = 128; // of a picture of his own, in pixels

inline int longestNickName(const Tables& tables)
{
    const int beyond = rt::toInt(tables.settings("user")["limitUpLen"]);
    return beyond > 0 ? beyond - 1 : 11;
}

inline constexpr const char* headLists[]{"maleHeadIconArr", "femaleHeadIconArr"}; // in the settings "user"

} // namespace game::rules
