// The page with which most events begin: a title between ornaments, and their rules on a card. Long ones scroll.
//
//     bottomSprite()->addChild(keep(rt::make<AtvIntro>(title, rules, box), "page"));
#pragma once

#include "basic/component/back/Scenery.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "basic/component/splitComponent/SplitComponent.h"

namespace game {

class AtvIntro final : public rt::Sprite
{
public:
    static constexpr auto NAME = "AtvIntro";

    AtvIntro(const std::string& title, const std::string& text, const rt::Rect& box,
             Scenery::Name scenery = Scenery::river);

    void scrollTo(double share); // of its text: 0 is the top

private:
    const rt::Borrowed<SplitComponent> title_ = SplitComponent::borrow(SplitStyle::TITLE2_STYLE);
    const rt::Borrowed<ScrollUiDisplay> panel_ = ScrollUiDisplay::borrow();
};

} // namespace game
