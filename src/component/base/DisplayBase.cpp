#include "component/base/DisplayBase.h"

#include "component/base/RedPointRound.h"

namespace game {

namespace {

// Whether there is something to do. The flag is set before the hook runs, so a hook may call its own step.
bool turn(bool& flag, bool to) { return std::exchange(flag, to) != to; }

} // namespace

// --- Steps

void DisplayBase::init()
{
    if (turn(running_, true)) initFun();
}

void DisplayBase::clear()
{
    if (turn(running_, false)) disposeFun();
    RedPointSprite::sclear();
}

void DisplayBase::show()
{
    init();
    if (!turn(showing_, true)) return;
    setVisible(true);
    showFun();
}

void DisplayBase::hide()
{
    if (!turn(showing_, false)) return;
    setVisible(false);
    hideFun();
}

void DisplayBase::initUi()
{
    if (turn(uiExist_, true)) initUiFun();
}

void DisplayBase::disposeUi()
{
    if (!turn(uiExist_, false)) return;
    takeOffRedPoint();
    redPointVisible_ = true;
    disposeUiFun();
}

void DisplayBase::initEvent()
{
    if (turn(evtExist_, true)) initEvtFun();
}

void DisplayBase::disposeEvent()
{
    if (turn(evtExist_, false)) disposeEvtFun();
}

// --- What the hooks do here

void DisplayBase::disposeFun()
{
    hide();
    disposeUi();
}

void DisplayBase::showFun()
{
    initUi();
    initEvent();
}

void DisplayBase::hideFun()
{
    takeOffRedPoint();
    disposeEvent();
}

// --- Red point

void DisplayBase::setRedPointJudge(const RedPointJudge& judge)
{
    if (!judge) return unsetRedPointJudge();
    judge_ = judge;
    if (redPoint_) judgeRedPoint(); // now, or a refresh would take it off until the widget's turn comes
    RedPointRound::instance().join(*this);
}

void DisplayBase::unsetRedPointJudge()
{
    judge_ = nullptr;
    takeOffRedPoint();
    RedPointRound::instance().leave(*this);
}

void DisplayBase::setRedPointVisible(bool isVisible)
{
    redPointVisible_ = isVisible;
    if (redPoint_) redPoint_->setVisible(isVisible);
}

} // namespace game
