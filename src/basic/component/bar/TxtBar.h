// A brown bar with one line of text, as high as the title strip of selection screens:
//
//     const auto note = keep(TxtBar::borrow());
//     note->resetBrownTxtBar(text, width);                as wide as a screen at the stage's side, unless it is given
//     one
#pragma once

#include "basic/component/bar/KivTopTextBar.h"

namespace game {

class TxtBar final : public PooledSprite<TxtBar, TextStrip>
{
public:
    static constexpr auto NAME = "TxtBar";
    static rt::Ref<TxtBar> getObject() { return take(); }
    static void disObject(const rt::Ref<TxtBar>& bar) { giveBack(bar); }

    static double getHeight() { return KivTopTextBar::getHeight(); }
    void resetBrownTxtBar(std::string_view text = {}, double width = UiBaseConfig::rightSideModStageW())
    {
        build({"text_bar_brown", QmTFStyle::Tip_TF}, text, width, getHeight());
    }
};

} // namespace game
