// What one layer gives to the screens on it. The two 3D views are the same for all layers: the 2D content of a screen
// lies in front of them, behind them, or both.
#pragma once

#include "runtime/display/Sprite.h"
#include "runtime/scene/View.h"

namespace game {

struct SecContain
{
    rt::Ref<rt::scene::View> bottomView3D;
    rt::Ref<rt::Sprite> bottomSprite;
    rt::Ref<rt::scene::View> topView3D;
    rt::Ref<rt::Sprite> topSprite;
};

} // namespace game
