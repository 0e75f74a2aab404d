/*
 * Centres an animation about its own origin, scales it to the room it was given and takes clicks
 * through an invisible quad of the same size. A reset stores the room and the handler; refresh()
 * then does the layout, either directly or through showFun().
 */
#include "basic/component/otherclass/NullSign.h"

#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr double sizeScale = 0.618; // of the shorter side

} // namespace

void NullSign::resetNullSign(int, double width, double height, const Click& click)
{
    room_ = {width > 0 ? width : UiBaseConfig::stageW(), height > 0 ? height : UiBaseConfig::stageH()};
    click_ = click;
    if (showing())
        refresh();
    else
        show();
}

void NullSign::initUiFun()
{
    contain_ = rt::make<rt::Sprite>();
    backQuad_ = rt::make<rt::Quad>(2, 2);
    backQuad_->setAlpha(0);
    contain_->addChild(backQuad_);
    addChild(contain_);
}

void NullSign::showFun()
{
    DisplayBase::showFun();
    refresh();
}

void NullSign::refresh()
{
    if (!ani_) ani_ = AniMovie::borrow();
    ani_->resetAniMovie("nothing");
    const double width = ani_->realWidth(), height = ani_->realHeight();
    // In a room of 800 by 500 the width aimed at is 500 * 0.618 = 309, so an animation 618 wide is
    // scaled by 0.5. Without a width the scale is 1, which avoids dividing by 0.
    const double scale = width > 0 ? std::min(room_.x, room_.y) * sizeScale / width : 1;
    const int left = -(rt::toInt(width) >> 1), top = -(rt::toInt(height) >> 1);
    // Both children are placed in unscaled units, because contain_ scales them together.
    backQuad_->resize(width, height);
    backQuad_->moveTo(left, top);
    ani_->moveTo(left, top);
    TouchObjects::add(backQuad_.get(), NAME, "backQuad", {double(left), double(top), width, height},
                      rt::handler(this, &NullSign::onTouch));
    contain_->addChild(ani_.ref());
    contain_->setScaleX(scale);
    contain_->setScaleY(scale);
}

void NullSign::onTouch(const rt::Key&, const rt::Key& type)
{
    // Copied, so that a handler may reset the sign while it runs.
    const Click called = click_;
    if (type == TouchType::CLICK) called();
}

void NullSign::disposeEvtFun()
{
    TouchObjects::remove(backQuad_.get());
    DisplayBase::disposeEvtFun();
}

void NullSign::disposeUiFun()
{
    ani_.reset();
    contain_->removeFromParent();
    contain_ = nullptr;
    backQuad_ = nullptr;
}

} // namespace game
