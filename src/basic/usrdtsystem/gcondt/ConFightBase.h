// How fights look: their speed, their sparks, the size of their figures.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConFightBase final : public ConTable<ConFightBase>
{
    static constexpr ConPart show{"fight"}, settings{"basicPub", "fight"};

public:
    static constexpr ConAbout about{"ConFightBase"};

    rt::Value getTotalFightCfg() const { return show(); }
    rt::Value getValByKey(const rt::Key& key) const { return show(key); }

    // --- By the speed of the replay, from 0; the last entry counts for all above it
    int getFightFrameRate(int speedLv) const { return rt::toInt(atLevel(show("frameRates"), speedLv).orElse(15)); }
    rt::Value getFightParticleCfg(int speedLv) const { return atLevel(show("frameRateParticles"), speedLv); }

    // --- Figures and effects
    rt::Value getShowRoleStateArr() const { return show("fightStateArr"); }
    rt::Value getModleScaleData() const { return show("modleScale"); } // by general
    rt::Value getShowBufferParticle() const { return show("bufferParticle"); }
    rt::Value getPeriodParticle(int periodIndex, int roleType) const
    {
        return show("period", rt::textOf("per", periodIndex), rt::textOf("type", roleType));
    }
    rt::Value getShowLitterGth() const { return show("btnciricon_gth", "showLitter"); }
    rt::Value getShowGthPower() const { return show("btnciricon_gth", "liZiShowPower"); }

    // --- Rules
    rt::Value getFightChooseDetail(int count) const { return settings("chooseDetail", rt::textOf("num", count)); }
    double getFightMoraleCoef() const { return rt::toNumber(settings("moraleCoef")); }
    double getFightMasterCoef() const { return rt::toNumber(settings("masterCoef").orElse(0.05)); }

    // --- For the figures of fights and the cities of the map, who build on it: as it was when the program started
    struct Start
    {
        rt::Value weaponData = nullptr, arpgWeaponData = nullptr;
        rt::Value flagCfg = nullptr, flagHeightCfg = nullptr, flagPvpHeightCfg = nullptr, pvpCityPian = nullptr;
        bool canWomen = true; // otherwise one figure stands for all of them
    };
    const Start& atStart() const { return start_; }

protected:
    void initFun() override;

private:
    Start start_;
};

} // namespace game
