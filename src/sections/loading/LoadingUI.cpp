#include "sections/loading/LoadingUI.h"

#include "ani2d/AniManager.h"
#include "component/CoverStage.h"
#include "utils/events/TouchObjects.h"

namespace game {

void LoadingUI::show(rt::Sprite& contain, int delayCount)
{
    if (!ani_) {
        ani_ = AniManager::playAni("jiazaizhong");
        coverStage(*ani_, ani_->realWidth(), ani_->realHeight());
        TouchObjects::add(ani_.get(), NAME, NAME, stageRect());
    }
    contain.addChild(ani_);
    secondsLeft_ = delayCount;
    if (!timer_) timer_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &LoadingUI::onSecond));
}

void LoadingUI::hide()
{
    DelayCall::dlt(std::exchange(timer_, 0));
    if (!ani_) return;
    TouchObjects::remove(ani_.get());
    AniManager::disposeAni(std::exchange(ani_, nullptr));
}

void LoadingUI::onSecond()
{
    if (--secondsLeft_ < 0) hide();
}

} // namespace game
