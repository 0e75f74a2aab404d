// Small diamonds in a zigzag, each with a word: which of a general's slots are filled.
//
//     const auto slots = keep(rt::make<SmallIcons>());
//     slots->reset({{SmallIcons::FILLED, "兵"}, {SmallIcons::LOCKED, "副"}});
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class SmallIcons final : public rt::Sprite
{
public:
    static constexpr auto NAME = "SmallIcons";

    enum State
    {
        FILLED,
        LOCKED,
        EMPTY
    };
    struct Entry
    {
        int state;
        std::string text;
    };
    void reset(const std::vector<Entry>& entries);
};

} // namespace game
