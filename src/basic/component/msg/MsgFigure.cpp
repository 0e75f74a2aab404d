/*
 * Sets a general's half body on the top edge of a window frame, scaled to the room above it.
 * standOn puts it into the frame and calls fit, which also runs on each frame event and so follows
 * later changes of the frame's size.
 */
#include "basic/component/msg/MsgFigure.h"

#include "ani2d/AniResource.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

using Ui = UiBaseConfig;

bool MsgFigure::exists(const General& general)
{
    return general.hasHalfBody() || AniResource::hasAniKey(general.iconId());
}

MsgFigure::MsgFigure(const rt::Ref<General>& general)
{
    halfBody_->resetHalfBody(general->id(), HalfBody::TYPE1, general);
    addChild(halfBody_.ref());
    addEventListener(frame, rt::handler(this, &MsgFigure::fit)); // the frame gets its height after its head
}

void MsgFigure::standOn(WinFrame& winFrame, const Stand& stand)
{
    stand_ = stand;
    winFrame.insertChild(rt::Ref<rt::Node2D>(this), 1);
    halfBody_->start();
    fit();
}

void MsgFigure::fit()
{
    // Without a parent there is nothing to measure, and a picture that has no height yet would
    // make the scale a division by zero.
    if (!parent() || halfBody_->height() <= 0) return;
    const double room = Ui::stageH() - parent()->height() + Ui::kivBoxBotGap() - Ui::topH1();
    // For a picture 400 high with a lift of 40, a room of 330 gives a scale of 0.825, and a room
    // of 600 gives 440 and a scale of 1.1.
    const double high = std::clamp(room, 0.0, halfBody_->height() + stand_.lift);
    const double scale = high / halfBody_->height(), wide = halfBody_->width() * scale;
    const double left = stand_.isRight ? parent()->width() - Ui::ButtonC_SideGap() - wide : Ui::ButtonC_SideGap();
    setScaleX(stand_.isMirrored ? -scale : scale);
    setScaleY(scale);
    moveTo(stand_.isMirrored ? left + wide : left, -high);
}

} // namespace game
