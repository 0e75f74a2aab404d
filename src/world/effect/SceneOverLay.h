// A flash of all light maps, in place of one that is running. It fades over its last 15 scene frames.
#pragma once

#include "runtime/scene/Globals.h"
#include "world/effect/IEffect.h"
#include "world/manager/SceneManager.h"

namespace game::world {

class SceneOverLay final : public RunningEffect<SceneOverLay>
{
public:
    explicit SceneOverLay(int time, double overLay = 3)
        : framesLeft_(time),
          fadeLength_(std::max(time < longestFade ? time - 1 : longestFade, 1)),
          overLay_(overLay)
    {
        Clear();
        begin();
        Globals::lightMapFactor = overLay;
        Globals::lightMapChanged = false;
        SceneManager::instance().eachStep(rt::handler(this, &SceneOverLay::step));
    }

    void Release() override // the light stays as it is
    {
        const auto self = end();
        if (!self) return;
        SceneManager::instance().removeEventListener(SceneManager::ENTER_FRAME, rt::handler(this, &SceneOverLay::step));
        Globals::lightMapChanged = true;
    }

private:
    using Globals = rt::scene::Globals;
    static constexpr int longestFade = 15;

    void step()
    {
        framesLeft_ = std::max(framesLeft_ - 1, 0);
        if (framesLeft_ < fadeLength_) Globals::lightMapFactor = 1 + (overLay_ - 1) * framesLeft_ / fadeLength_;
        if (framesLeft_ == 0) Release();
    }

    int framesLeft_, fadeLength_;
    double overLay_;
};

} // namespace game::world
