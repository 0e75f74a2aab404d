// Plays the animations of the game by their keys.
//
//     waiting_ = AniManager::playAni("jiazaizhong");
//     addChild(waiting_);
//     ...
//     AniManager::disposeAni(waiting_);
#pragma once

#include "ani2d/Ani.h"

namespace game {

class AniManager
{
public:
    static constexpr auto NAME = "AniManager";

    static void init(); // once, when the layers of the display stand

    // Throws when there is no such animation: ask AniResource::hasAniKey where it may be missing.
    static rt::Ref<Ani> playAni(const rt::Key& aniKey, const AniParam& param = {}, bool isAutoDispose = true);
    // With the display in its layer "move", and the same on review servers.
    static rt::Ref<Ani> aniShow(const rt::Key& aniKey, const rt::Ref<rt::Node2D>& display);
    static void disposeAni(const rt::Ref<Ani>& ani); // harmless when it is released already, or none
};

} // namespace game
