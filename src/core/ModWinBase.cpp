#include "core/ModWinBase.h"

#include "basic/component/back/BackGround.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/otherclass/NullSign.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr int paintedGround = 3;

// Whether there is something to do. The flag is set before the hook runs, so a hook may call its own step.
bool turn(bool& flag, bool to) { return std::exchange(flag, to) != to; }

} // namespace

// --- What the screen manager asks for

bool ModWinBase::reset(const rt::Value&)
{
    if (showing_)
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

void ModWinBase::init()
{
    if (turn(running_, true)) initFun();
}

void ModWinBase::release()
{
    if (turn(running_, false)) disposeFun();
}

void ModWinBase::show()
{
    if (showing_) return;
    init();
    if (turn(showing_, true)) showFun();
}

void ModWinBase::hide()
{
    if (turn(showing_, false)) hideFun();
}

void ModWinBase::initUi()
{
    if (turn(uiExist_, true)) initUiFun();
}

void ModWinBase::disposeUi()
{
    if (!turn(uiExist_, false)) return;
    if (!evtExist_) endSubscriptions(); // a refresh that was asked for while hidden would find nothing to refresh
    disposeUiFun();
}

void ModWinBase::initEvent()
{
    if (turn(evtExist_, true)) initEvtFun();
}

void ModWinBase::disposeEvent()
{
    if (!turn(evtExist_, false)) return;
    endSubscriptions();
    disposeEvtFun();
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

void ModWinBase::disposeFun()
{
    hide();
    disposeUi();
}

void ModWinBase::showFun()
{
    initUi();
    initEvent();
}

void ModWinBase::hideFun() { disposeEvent(); }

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
    if (!showing_) return;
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
