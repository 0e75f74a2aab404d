// The scenes of skills: by skill, with "_fightHorse" for a rider, and then by skeleton, {totalFrame} and the tracks
// that TrackItems.h describes.
#pragma once

#include "utils/resource/Resources.h"

namespace game {

class ActionAnimationData
{
public:
    static constexpr auto NAME = "ActionAnimationData";
    static constexpr auto DEFAULT = "b1000"; // the skeleton whose scenes serve all that have none
    static constexpr auto CAMERALOOK = "cameraLook", CAMERAPOS = "cameraPos", ROLE = "role", EXTROLE = "extRole",
                          PARTICLE = "particle", ANI = "ani", SOUND = "sound";

    static void init() // tries again after a failure
    {
        constexpr auto path = "fight/config/actionAnimationCfg";
        if (all_.isNothing() && Resources::hasData(path))
            all_ = Resources::readData(NAME, path, DataType::stringObject);
    }
    static rt::Value getData(const std::string& animationId, const std::string& skeleton)
    {
        init();
        return all_[animationId][skeleton].orElse(all_[animationId][DEFAULT]);
    }
    static void clear() { all_ = {}; }

private:
    static inline rt::Value all_;
};

} // namespace game
