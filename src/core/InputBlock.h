// While one of these lives, the game takes neither touches nor the back key. Input is on when nobody blocks it.
//
//     std::optional<InputBlock> block_;        block_.emplace();  ...  block_.reset();
#pragma once

#include "core/Sections.h"
#include "utils/events/TouchObjects.h"

namespace game {

class InputBlock
{
public:
    InputBlock() { count(1); }
    InputBlock(const InputBlock&) = delete;
    InputBlock& operator=(const InputBlock&) = delete;
    ~InputBlock() { count(-1); }

private:
    static void count(int change)
    {
        static int blocks = 0;
        blocks += change;
        TouchObjects::setTouchable(blocks == 0);
        Sections::canEsc = blocks == 0;
    }
};

} // namespace game
