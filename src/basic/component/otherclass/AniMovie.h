// A widget that shows one animation by its key.
//
//     arrow_->resetAniMovie("arrow");
//     arrow_->setScaleX(width / arrow_->realWidth());        after it, since it begins in its own size
//
// One that has an end raises Ani::COMPLETE here, and then shows nothing until it is set again.
#pragma once

#include "ani2d/Ani.h"
#include "component/base/PooledDisplay.h"

namespace game {

class AniMovie final : public PooledDisplay<AniMovie>
{
public:
    static constexpr auto NAME = "AniMovie";

    void resetAniMovie(const rt::Key& aniKey); // from its beginning, also when it is shown already

    void gotoAndPlay(double frame);
    void gotoAndStop(double frame);

    // --- Without a living animation: 0 and none
    double realWidth() const { return ani_ ? ani_->realWidth() : 0; }
    double realHeight() const { return ani_ ? ani_->realHeight() : 0; }
    const rt::Ref<Ani>& ani() const { return ani_; }

protected:
    void showFun() override;
    void disposeUiFun() override { disposeAni(); }

private:
    void refreshUi();
    void disposeAni();
    void playCompleteEvt();
    bool isLiving() const { return ani_ && ani_->aniKey(); }

    rt::Key aniKey_;
    rt::Ref<Ani> ani_;
};

} // namespace game
