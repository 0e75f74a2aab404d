// The flash of one who is struck: a bright picture in the place of his light map. Roles without one do not flash.
#pragma once

#include "world/object/SceneObject.h"
#include "world/utils/GroundMarks.h"

namespace game::world {

class HitTxtChangeManager
{
public:
    static HitTxtChangeManager& instance() { return rt::singleton<HitTxtChangeManager>(); }

    // --- With each level
    void Init()
    {
        if (!common_) common_ = readSceneTexture("world/effect/body/hit.atf");
        if (!ownSide_) ownSide_ = readSceneTexture("world/effect/body/hit1.atf");
    }
    void Release() { common_ = ownSide_ = nullptr; }

    void ChangeHitTxt(SceneObject& fighter) const
    {
        const auto& flash = fighter.isOnMastersSide() ? ownSide_ : common_;
        if (flash) fighter.skin.SetLightMapTexture(flash, {}, -1, strength);
    }

private:
    friend HitTxtChangeManager& rt::singleton<HitTxtChangeManager>();
    HitTxtChangeManager() = default;

    static constexpr double strength = 2.5;
    rt::Ref<rt::GpuTexture> common_, ownSide_;
};

} // namespace game::world
