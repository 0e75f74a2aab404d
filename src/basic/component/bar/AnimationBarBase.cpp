/*
 * Puts a text on a slip that is played inside an animation. build() runs in the constructor and
 * again in show() after a dispose(), so a disposed slip can be shown anew. hide() keeps the parts
 * for the next show().
 */
#include "basic/component/bar/AnimationBarBase.h"

#include "ani2d/AniManager.h"
#include "component/UiBaseConfig.h"

namespace game {

void AnimationBarBase::build()
{
    back_ = QmImage::borrow("tips_bar", NAME);
    text_ = QmTextfield::borrow(QmTFStyle::Atv_Intro);
    bubble_ = rt::make<rt::Sprite>();
    bubble_->addChild(back_.ref());
    bubble_->addChild(text_.ref());
    constexpr bool isAutoDispose = false; // it starts over at each show
    ani_ = AniManager::playAni("ts_tiao", bubble_, isAutoDispose);
    addChild(ani_);
}

void AnimationBarBase::show(std::string_view text, rt::Sprite* container, double x, double y)
{
    using Ui = UiBaseConfig;
    if (text.empty() || !container) return;
    if (!ani_) build();
    text_->setText(text);
    text_->moveTo(Ui::verSpace2(), Ui::verSpace1());
    // One space lies left of the text and two lie right of it. The size must be set before the
    // bubble is placed, as width() and height() read it from the back.
    back_->setWidth(text_->width() + 3 * Ui::verSpace2());
    back_->setHeight(text_->height() + 2 * Ui::verSpace1());
    bubble_->moveTo(ani_->realWidth() - width(), (ani_->realHeight() - height()) / 2);
    ani_->gotoAndPlay(0);
    moveTo(x, y);
    container->addChild(rt::Ref(this));
}

void AnimationBarBase::hide()
{
    if (ani_) ani_->stop();
    removeFromParent();
}

void AnimationBarBase::dispose()
{
    text_.reset();
    back_.reset();
    bubble_ = nullptr;
    AniManager::disposeAni(std::exchange(ani_, nullptr));
    hide();
}

} // namespace game
