// The plain scroll panel, for content that is built all at once:
//
//     const auto panel = keep(ScrollUiDisplay::borrow());
//     panel->setScrollBase(width, height);
//     panel->addToItemSpr(letter);
//     panel->refreshItemSize(width, letter->height());
#pragma once

#include "component/scroll/KivScrollUiBase.h"

namespace game {

class ScrollUiDisplay final : public PooledDisplay<ScrollUiDisplay, KivScrollUiBase>
{
public:
    static constexpr auto NAME = "ScrollUiDisplay";
};

} // namespace game
