/*
 * Plays one animation by its key and passes its end on to its own listeners. Another key releases
 * the old animation, while the same key rewinds the living one. Both a reset and a new showing end
 * in refreshUi().
 */
#include "basic/component/otherclass/AniMovie.h"

#include "ani2d/AniManager.h"

namespace game {

void AniMovie::resetAniMovie(const rt::Key& aniKey)
{
    // disposeAni() also clears aniKey_, so the new key is stored only after it.
    if (aniKey != aniKey_) disposeAni();
    aniKey_ = aniKey;
    if (showing())
        refreshUi();
    else
        show();
}

void AniMovie::showFun()
{
    DisplayBase::showFun();
    refreshUi();
}

void AniMovie::refreshUi()
{
    setScaleX(1);
    setScaleY(1);
    if (!isLiving()) {
        ani_ = nullptr;
        if (!AniResource::hasAniKey(aniKey_)) return;
        ani_ = AniManager::playAni(aniKey_);
        ani_->addEventListener(Ani::COMPLETE, rt::handler(this, &AniMovie::playCompleteEvt));
    }
    ani_->gotoAndPlay(0);
    addChild(ani_);
}

void AniMovie::gotoAndPlay(double frame)
{
    if (isLiving()) ani_->gotoAndPlay(frame);
}

void AniMovie::gotoAndStop(double frame)
{
    if (isLiving()) ani_->gotoAndStop(frame);
}

void AniMovie::playCompleteEvt()
{
    ani_ = nullptr; // it is released in any case, and a listener may begin anew
    dispatchEvent(Ani::COMPLETE);
}

void AniMovie::disposeAni()
{
    AniManager::disposeAni(std::exchange(ani_, nullptr));
    aniKey_ = {};
}

} // namespace game
