// The box that rises from the bottom of the stage to tell or ask something:
//
//     frame_ = keep(DownPopWin::borrow());
//     frame_->open(*topSprite(), {.title = title,
//                                 .close = rt::handler(this, &Box::cancel),
//                                 .icon = head,
//                                 .content = text,
//                                 .buttons = QmBtnPm::getDefConfirmBtns(),
//                                 .click = rt::handler(this, &Box::onButton)});
//
// Open it again to show something else; it slides in only once. Step by step the order is: resetPopWin, icon and title,
// the content, setDownBtnVec, showAnim, setTouchEvtFun, addChild.
#pragma once

#include "basic/component/window/PopWin.h"

namespace game {

class DownPopWin final : public PooledPopWin<DownPopWin, PopMaskWin>
{
public:
    static constexpr auto NAME = "DownPopWin";

    using WinFrame::open;

private:
    Kind kind() const override { return DOCKED; }
};

} // namespace game
