// What the logged-in player holds, counted as the terms of missions count it. The number of his cities is also how far
// he has come in the game:
//
//     MissConditionFun::instance().ownCityNumFun() >= 5
//
// rules/Holdings.h tells who and what is counted.
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Key.h"

namespace game {

class General;

class MissConditionFun
{
public:
    static constexpr auto NAME = "UMissionConditionFun";
    static const MissConditionFun& instance();

    // --- Cities. Asking who owns one that does not exist is an error.
    int ownCityNumFun() const;
    int ownPvpCityNumFun() const;
    int ownCityLevel10NumFun() const;
    int ownCityNumFullLevel() const;
    bool hasOwnCityIdArrFun(const rt::Key& cityKey) const;
    bool noHasOwnCityFun(const rt::Key& cityKey) const { return !hasOwnCityIdArrFun(cityKey); }
    bool IsDeTiaXia() const; // he holds, or once held, all that can be conquered

    // --- Generals with their assistants
    int getGenTypeNumFun(int quality) const;
    int getGenType0NumFun() const { return getGenTypeNumFun(0); }
    int getGenType1NumFun() const { return getGenTypeNumFun(1); }
    int getGenType2NumFun() const { return getGenTypeNumFun(2); }
    int getGenType3NumFun() const { return getGenTypeNumFun(3); }
    int getGenType4NumFun() const { return getGenTypeNumFun(4); }
    int getGenMatureNum() const;
    int getGenLevel20Num() const;
    int getGenLevel10Num() const;
    int ownGenNum() const; // of both worlds

    // --- Generals
    int getPveMinPowGenNum(int leastPower) const;
    int getPveCustHpGenNum(int leastHp) const;
    bool isHasGenFun(const rt::Key& genId) const;
    bool cityHasGeneral(std::string_view cityAndGenId) const;    // "cC4_5:g1000"
    bool isGeneralHasEquip(std::string_view genAndPropId) const; // "g1000:prop2001"
    bool isHasEquip(const rt::Key& propId) const;                // in the bag, or worn
    int genHasSkillLvCmpFun(const rt::Key& genId, const rt::Key& skillId) const;
    int genHasEquipLvCmpFun(const rt::Key& genId, const rt::Key& cell) const;
    int getGenNumFromKeyGenCity(const rt::Key& area, std::string_view masterId, const rt::Key& genId) const;
    rt::Ref<General> getPveKeyIdGeneral(const rt::Key& genId) const; // "g9999" is his king general; or none

    // --- Things
    int getYueKaRemainDays(std::int64_t ts) const;
    int getJiKaRemainDays(std::int64_t ts) const;
    int getNianKaRemainDays(std::int64_t ts) const;
    int userMoneyNumFun() const;
    int getAppClientVesion(std::string_view version) const;
};

} // namespace game
