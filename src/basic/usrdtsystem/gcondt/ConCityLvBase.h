// What the next level of a city takes.
#pragma once

#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"

namespace game {

class ConCityLvBase final : public ConTable<ConCityLvBase>
{
    static constexpr ConPart settings{"basicPub", "city"};

public:
    static constexpr ConAbout about{"CCityBase"};

    int getCityTopLv() const { return conSrvCoreBase->getCityTopLv(); }

    // --- Costs; none from the last level on
    rt::Value getCityUpLvCostIdArr() const { return settings("upLvCostArr"); }
    std::string getCityUpLvCostId(int level) const { return settings.text("upLvCostArr", level); }
    rt::Value getCityUpToNextLvCost(int level) const
    {
        const auto id = getCityUpLvCostId(level);
        return id.empty() ? nullptr : conRwdListBase->getRealRwdList(id);
    }

    // --- Cities that must have been won before
    rt::Value getCityLvCfgArr() const { return settings("cityLvCfgArr"); }
    int getCityUpPveCityNum(int level) const { return settings.integer("cityLvCfgArr", level, "pveCityNum"); }
};

} // namespace game
