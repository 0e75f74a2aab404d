#include "component/base/DisplayBase.h"

#include "component/base/RedPointRound.h"

namespace game {

void DisplayBase::clear()
{
    release();
    RedPointSprite::sclear();
}

void DisplayBase::beforeUiGoes()
{
    takeOffRedPoint();
    redPointVisible_ = true;
}

void DisplayBase::hideFun()
{
    takeOffRedPoint();
    LifeSteps::hideFun();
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
