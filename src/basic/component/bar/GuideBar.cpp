/*
 * Places a speech bubble with a general's head at a point and moves it in and out by a step run
 * each frame. show() fills the parts, picks the side and sets targetY_; slideIn() and fadeOut()
 * share the single frameKey_, which is 0 at rest. isHidden_ tells what was last asked for, so it
 * is already true while the bubble still fades.
 */
#include "basic/component/bar/GuideBar.h"

#include "basic/usrdtsystem/general/General.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto adviser = "g1340";

// Shares of the back's size: the height of the tip and its place from the left, the side of the head and its margin.
constexpr double gouScaleH = 0.25, gouScaleW = 0.11, headScaleH = 1.05, headScaleExt = 0.07;
constexpr double textScaleW = 0.51;
constexpr double slideWay = 80, alphaStep = 0.15;

double within(double place, double last) { return place > last ? last : std::max(place, 0.0); }

} // namespace

// --- Coming and going

void GuideBar::show(std::string_view text, const rt::Key& generalId, rt::Sprite* container, double x, double y)
{
    if (text.empty() || !container) return;
    if (!back_) build();
    text_->setText(text);
    showHead(generalId ? generalId : adviser);
    // The tip lies 0.11 of the width from the left, so 0.89 must fit to the right of the point.
    // With a width of 400 on a stage of 1000, x = 700 would reach 1056, so the bubble is mirrored
    // and begins at 344.
    const bool isMirrored = x + width() * (1 - gouScaleW) > Ui::stageW();
    layOut(isMirrored);
    setX(within(x - width() * (isMirrored ? 1 - gouScaleW : gouScaleW), Ui::stageW() - width()));
    targetY_ = within(y - height() - Ui::verSpace1(), Ui::stageH() - height());
    container->addChild(rt::Ref(this));
    // A bubble that was hidden or still fading starts over from below. One still sliding in just
    // heads for the new targetY_, and one at rest jumps there.
    if (std::exchange(isHidden_, false)) {
        setAlpha(0);
        setY(targetY_ + slideWay);
        eachFrame(&GuideBar::slideIn);
    } else if (!frameKey_) {
        setY(targetY_);
    }
}

void GuideBar::hide()
{
    if (!std::exchange(isHidden_, true)) eachFrame(&GuideBar::fadeOut);
}

void GuideBar::dispose()
{
    isHidden_ = true;
    eachFrame(nullptr);
    removeFromParent();
    text_.reset();
    head_.reset();
    headGround_.reset();
    back_.reset();
}

void GuideBar::eachFrame(void (GuideBar::*step)())
{
    // The old step goes first, so sliding and fading do not run together.
    DelayCall::dlt(frameKey_);
    frameKey_ = step ? DelayCall::addFrameEvtFun(NAME, rt::function(this, step)) : 0;
}

void GuideBar::slideIn()
{
    setAlpha(std::min(alpha() + alphaStep, 1.0));
    const bool isThere = alpha() == 1 || std::abs(targetY_ - y()) < 2;
    // The way left halves each frame, from 80 to 40 to 20, and full alpha ends it at the seventh
    // step, since 7 * 0.15 passes 1.
    setY(isThere ? targetY_ : (y() + targetY_) / 2);
    if (alpha() == 1) eachFrame(nullptr);
}

void GuideBar::fadeOut()
{
    setAlpha(alpha() - alphaStep);
    if (alpha() > 0) return;
    eachFrame(nullptr);
    removeFromParent();
}

// --- Its parts

void GuideBar::build()
{
    back_ = QmImage::borrow("muliaotishi", NAME);
    // width() and height() read the back, so it is borrowed before anything is measured, and the
    // text's width follows from its enlarged size.
    back_->setWidth(width() * 1.13);
    back_->setHeight(height() * 1.1);
    headGround_ = QmImage::borrow("guide_head_ground", NAME); // heads are clear around the figure
    head_ = QmImage::borrow({}, NAME);
    text_ = QmTextfield::borrow(QmTFStyle::SKillName_TF);
    text_->setType(1);
    text_->setMultiLine(true);
    text_->setWidth(textScaleW * width());
    addChild(back_.ref());
    addChild(headGround_.ref());
    addChild(head_.ref());
    addChild(text_.ref());
}

void GuideBar::showHead(const rt::Key& generalId)
{
    const auto general = General::ofId(generalId);
    head_->resetImgPlan(general ? general->iconUrl() : "");
    head_->setWidth(headScaleH * height());
    head_->setHeight(headScaleH * height());
}

// The head stands over the tip and reaches out above the bubble.
void GuideBar::layOut(bool isMirrored)
{
    const double head = headScaleH * height(), margin = headScaleExt * height(), words = text_->width();
    back_->setScaleX(isMirrored ? -1 : 1);
    back_->setX(isMirrored ? width() : 0);
    // At a height of 100 the head is 105 high and begins at -37, above the bubble's edge.
    head_->moveTo(isMirrored ? width() - head - margin : margin, (1 - gouScaleH) * height() - head - margin);
    const double rim = Ui::px(3);
    headGround_->moveTo(head_->x() - rim, head_->y() - rim);
    headGround_->setWidth(head + 2 * rim);
    headGround_->setHeight(head + 2 * rim);
    text_->setX(isMirrored ? (head_->x() - words) * 0.6 : margin + head + (width() - margin - head - words) * 0.35);
    text_->setY((height() * (1 - gouScaleH) - text_->height()) / 2);
}

} // namespace game
