// The small maps on which the battles of biographies are fought, and the limits of play there.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConBattleMapBase final : public ConTable<ConBattleMapBase>
{
    static constexpr ConPart maps{"smallMap"}, settings{"basicPub", "battle"}, limits{"basicPub", "battle", "bioBat"};

public:
    static constexpr ConAbout about{"ConBattleMapBase"};

    // --- Maps: their cities by key
    rt::Value getBatMapCfg(const rt::Key& mapId) const { return maps(mapId); }
    rt::Value getBatDefMapCfg() const { return settings("defMap"); }
    rt::Value getBatMapCfgV1(const rt::Key& /*mapId*/) const { return getBatDefMapCfg(); }

    // --- Limits
    int getBatRndNumLmt() const { return limits.integer("batRndNumLmt"); } // rounds of a battle
    int getFtRndNumLmt() const { return limits.integer("ftRndNumLmt"); }   // and of a fight in it
    int getBatExtLmtPtTimesLmt() const { return limits.integer("extLmtPtTimesLmt"); }
    bool isEnemyEatExtLmtPts() const { return limits.integer("enemyEatExtLmtPts") == 1; }
    int getMoveStepNumLmt() const { return limits.integer("moveStepLmt"); }
    int getAttackStepCost() const { return limits.integer("attackStepCost"); }
};

} // namespace game
