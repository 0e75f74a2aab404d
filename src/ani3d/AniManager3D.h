// Plays keyed animations in 3D scenes, and steps all of them once in each frame.
//
//     if (const auto ani = AniManager3D::playAni("arrow")) board->addChild(ani);
#pragma once

#include "ani3d/LayerAni3D.h"

namespace game {

class AniManager3D
{
public:
    static void init();

    // None for a key without a file.
    static rt::Ref<LayerAni3D> playAni(const rt::Key& aniKey, Ani3DParam param = {}, bool isAutoDispose = true);
    static rt::Ref<LayerAni3D> aniShow(const rt::Key& aniKey, const rt::Ref<AniTeam>& item); // on the layer "move"

    static void disposeAni(const rt::Ref<LayerAni3D>& ani); // harmless for none, and a second time
};

} // namespace game
