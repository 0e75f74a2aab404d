// An animation as the ground of a screen: it covers an area, keeps its shape, and shows nothing beyond that area.
//
//     bottomSprite()->addChild(keep(rt::make<Backdrop>("zhaoxian_bg", rt::Rect{0, 0, modStageW(), stageH})));
#pragma once

#include "ani2d/Ani.h"
#include "ani2d/AniManager.h"
#include "runtime/display/Quad.h"

namespace game {

class Backdrop final : public rt::Sprite
{
public:
    Backdrop(const rt::Key& aniKey, const rt::Rect& area, const AniParam& param = {});
    ~Backdrop() override { AniManager::disposeAni(ani_); }

    Ani& ani() const { return *ani_; }
    rt::Rect placeOf(const rt::Key& layer,
                     const rt::Point& size) const; // around its middle; the size is the animation's

private:
    const rt::Ref<Ani> ani_;
};

// Something unseen that carries a touch area, in front of what the parent has so far.
rt::Ref<rt::Quad> touchPatch(rt::Sprite& parent, const rt::Rect& area);

} // namespace game
