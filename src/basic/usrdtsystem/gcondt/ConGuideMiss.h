// The missions that lead newcomers through the game.
#pragma once

#include "basic/usrdtsystem/gcondt/ConMissionBase.h"

namespace game {

class ConGuideMiss final : public ConTable<ConGuideMiss>
{
    static constexpr ConPart missions{"missStoryId"};

public:
    static constexpr ConAbout about{"ConGuideMiss"};

    enum GuideType
    {
        GUIDE_MISS_TYPE_NORMAL,
        GUIDE_MISS_TYPE_FULI // gifts, in a list of their own
    };

    rt::Value getTotalMissCfg() const { return missions(); }
    rt::Value getMissCfg(const rt::Key& missId) const { return missions(missId); }
    int getGuideMissType(const rt::Key& missId) const { return missions.integer(missId, "type"); }
    std::string getGuideMissShowName(const rt::Key& missId) const { return missions.text(missId, "showName"); }

    // Those that say nothing of it bring one where all guide missions are at home.
    bool isSmallRwdExist(const rt::Key& missId) const
    {
        return hasSmallRwd(missions(missId),
                           conMissionBase->getMissCityKey(missId) == conMissionBase->getGuideMissCityKey());
    }
    static bool hasSmallRwd(const rt::Value& row, bool isInGuideCity)
    {
        const int reward = rt::toInt(row["reward"].orElse(-1));
        return reward == 0 || reward == 1 ? reward == 1 : isInGuideCity;
    }
};

} // namespace game
