// The window that rises from the bottom of the stage, as high as its content needs:
//
//     const auto content = rt::make<rt::Sprite>();        laid out from DownPubWin::normalStartX() on
//     frame_ = keep(DownPubWin::borrow());
//     frame_->open(*topSprite(), {.title = Languages::getLanguage("shop_title"),
//                                 .close = rt::handler(this, &Shop::close),
//                                 .content = content,
//                                 .buttons = QmBtnPm::getCancelConfirmBtns(),
//                                 .click = rt::handler(this, &Shop::onButton)});
//
// Open it again to show something else; it slides in only once. Step by step the order is: resetDownPubWin, the title
// row and setTouchEvtFun, the content, the bottom area, addChild, showAnim. Scripts close it with "tap PubWin".
#pragma once

#include "basic/component/window/PubWin.h"

namespace game {

class DownPubWin final : public PooledDisplay<DownPubWin, PubMaskWin>
{
public:
    static constexpr auto NAME = "DownPubWin";

    using WinFrame::open;
    void resetDownPubWin(const std::string& title = "", const Click& closeCallBack = {})
    {
        resetPubWin(title, closeCallBack);
    }

private:
    using PubWin::resetPubWin;
    Kind kind() const override { return DOCKED; }
};

} // namespace game
