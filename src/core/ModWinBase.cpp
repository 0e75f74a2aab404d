#include "core/ModWinBase.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/otherclass/NullSign.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr int paintedGround = 3;

} // namespace

// --- What the screen manager asks for

bool ModWinBase::reset(const rt::Value&)
{
    if (showing())
        doSecAutoStart();
    else
        show();
    return true;
}

void ModWinBase::stop(bool dispose)
{
    if (dispose)
        release();
    else
        doSecAutoStop();
}

// --- Steps

// A refresh that was asked for while the window was hidden would find nothing to refresh.
void ModWinBase::beforeUiGoes()
{
    if (!evtExist()) endSubscriptions();
}

void ModWinBase::runCurModule()
{
    if (turn(curModRunning_, true)) runCurModFun();
}

void ModWinBase::stopCurModule()
{
    if (turn(curModRunning_, false)) stopCurModFun();
}

void ModWinBase::resetCurModule()
{
    stopCurModule();
    runCurModule();
}

// --- What the hooks do here

void ModWinBase::disposeUiFun()
{
    unsetNullSign();
    unsetBottom();
    widgets_.giveBackAll();
}

void ModWinBase::initEvtFun() { maskTouches(); }

void ModWinBase::disposeEvtFun() { TouchObjects::remove(background_.get()); }

// --- Background

void ModWinBase::maskTouches()
{
    if (background_)
        TouchObjects::add(background_.get(), name(), "bkGroundMask", {0, 0, modStageW(), UiBaseConfig::stageH()});
}

void ModWinBase::setBottom(int type)
{
    if (!background_) background_ = rt::make<rt::Sprite>();
    background_->removeAll();
    const auto ground = BackGround::getObject();
    ground->resetBackGround(type, modStageW(), UiBaseConfig::stageH());
    background_->addChild(ground);
    const auto scenery = type == paintedGround ? Scenery::behindListOf(name(), modStageW()) : nullptr;
    if (scenery) background_->addChild(scenery);
    bottomSprite()->insertChild(background_, 0);
    maskTouches();
}

void ModWinBase::unsetBottom()
{
    if (!background_) return;
    TouchObjects::remove(background_.get());
    background_->removeFromParent();
    background_ = nullptr;
}

void ModWinBase::setBottomAlpha(double alpha)
{
    if (background_) background_->setAlpha(alpha);
}

// --- Empty list

void ModWinBase::setNullSign(int type, const rt::Rect& area)
{
    if (!showing()) return;
    unsetNullSign();
    const double width = area.width > 0 ? area.width : modStageW();
    const double height = area.height > 0 ? area.height : UiBaseConfig::stageH();
    const auto sign = NullSign::getObject();
    sign->resetNullSign(type, width, height);
    nullSign_ = sign;
    nullSign_->moveTo(area.x + width / 2, area.y + height / 2);
    bottomSprite()->addChild(nullSign_);
}

void ModWinBase::unsetNullSign()
{
    if (nullSign_) nullSign_->removeFromParent();
    nullSign_ = nullptr;
}

} // namespace game
