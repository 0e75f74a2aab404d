// What a player gains by his VIP level. Points make the level; each privilege is a list of values by level.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConVipBase final : public ConTable<ConVipBase>
{
    static constexpr ConPart privileges{"vipInfo"}, settings{"basicPub", "vip"};

public:
    static constexpr ConAbout about{"ConVipBase"};

    // --- Levels and points
    int getVipTopLv() const; // of this server, as far as the list of points goes
    rt::Value getVipIntegralArr() const { return privileges("vipIntegral", "data"); } // by level, all that it needs
    int getVipLvFromVipIntergral(int points) const;
    int getVipLvTotalVipIntergral(int level) const;
    int getVipLvToNextLvMaxIntegral(int level) const; // at the top the last step

    // --- Privileges: a level past the end of a list has its last value
    rt::Value getTotalVipConfig() const { return privileges(); }
    rt::Value getVipInfoCfgKeyValDt(const rt::Key& privilege, const rt::Value& otherwise = nullptr) const
    {
        return privileges(privilege, "data").orElse(otherwise);
    }
    rt::Value getKeyValDtIndexVal(const rt::Key& privilege, int level) const
    {
        return atLevel(privileges(privilege, "data"), level);
    }
    int getGenNumLimtByVip(int level) const { return rt::toInt(getKeyValDtIndexVal("genNum", level)); }
    int getBioExtStepNum(int level) const { return rt::toInt(getKeyValDtIndexVal("bioExtStepNum", level)); }
    int getZhanbuRewardByVip(int level) const { return rt::toInt(getKeyValDtIndexVal("jpsxBuHuo", level)); }
    bool isEnemyDotShow(int level) const { return privileges("showEnemyPoint", "data", level).truthy(); }

    // --- How fast fights may be shown
    bool canSpeed(int speed) const;    // to this player
    int getSpeedNeed(int speed) const; // the level for it; 0 also when there is none

    // --- Settings
    rt::Value getVipBasicCfg() const { return settings(); }
    double getRmbCoef() const { return rt::toNumber(settings("rmbCoef").orFalsy(1)); }
    std::string getRwdId(int level) const { return settings.text("vipFreeRwd", level); } // what each level is given

    // The lines of a window: what this level has that the one below has not.
    std::vector<std::string> getVipTequan(int level = 1) const;
};

} // namespace game
