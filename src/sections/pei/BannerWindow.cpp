/*
 * Lays out the whole window once, in the constructor, around the size of the animation. The scale
 * comes first, from the room the stage leaves; the frame, the strip, the banner and the cross are
 * then measured from it. Owners place their own things by banner() and below().
 */
#include "sections/pei/BannerWindow.h"

#include "basic/component/window/GoldWindow.h"
#include "component/Taps.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

using Ui = UiBaseConfig;

BannerWindow::BannerWindow(const Plan& plan)
{
    if (plan.animation) movie_->resetAniMovie(plan.animation);
    const double rim = Ui::px(2), strip = Ui::px(84), head = plan.isBehindStrip ? Ui::verSpace0() : strip;
    // An animation without a size counts as 2 by 1, which also keeps the divisions below from
    // zero.
    const rt::Point own =
        movie_->realWidth() > 0 ? rt::Point{movie_->realWidth(), movie_->realHeight()} : rt::Point{2, 1};
    // The tighter side decides. With 1000 left across and 400 down, 2 by 1 gives min(500, 400) =
    // 400, a banner of 800 by 400.
    scale_ = std::min((Ui::rightSideModStageW() - 4 * Ui::verSpace1() - 2 * rim) / own.x,
                      (Ui::stageH() - plan.spare - head - plan.foot) / own.y);

    const auto frame = rt::make<GoldWindow>(own.x * scale_ + 2 * rim, head + own.y * scale_ + plan.foot);
    centreIn(*frame, {0, 0, Ui::stageW(), Ui::stageH()});
    addChild(frame);
    strip_ = {frame->x(), frame->y(), frame->width(), strip};
    banner_ = {strip_.x + rim, strip_.y + head, own.x * scale_, own.y * scale_};
    setScale(*movie_, scale_);
    movie_->moveTo(banner_.x, banner_.y);
    addChild(movie_.ref());

    addChild(makeImage("renwu_top", plan.module, strip_));
    addChild(title_ = makeText(QmTFStyle::Task_Section_TF, "", 1));
    const rt::Rect corner{strip_.right() - strip, strip_.y, strip, strip};
    const auto cross = makeImage("tck_close", plan.module, {0, 0, Ui::IconButton_W(), Ui::IconButton_H()});
    centreIn(*cross, corner);
    addChild(cross);
    onTap(*cross, plan.module, "close", corner, plan.close);
}

void BannerWindow::setTitle(std::string_view text)
{
    // Centred anew each time, since the width changes with the text.
    title_->setText(text);
    centreIn(*title_, strip_);
}

} // namespace game
