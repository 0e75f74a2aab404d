// How equipment grows: its levels and what they cost, and the numbers from which rules/Equipment.h makes its worth.
#pragma once

#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/Equipment.h"

namespace game {

class ConEquPropBase final : public ConTable<ConEquPropBase>
{
    static constexpr ConPart settings{"basicPub", "prop"};
    static rules::EquipmentRules worth() { return rules::EquipmentRules(clientTables()); }

public:
    static constexpr ConAbout about{"ConEquPropBase"};

    // --- Levels
    int getEquTopLv(const rt::Key& propId) const { return rules::topLevelOf(clientTables().item(propId)); }
    int getExtTopLvLmt() const { return rt::toInt(settings("equExtTopLvLmt").orElse(3)); } // beyond that
    int getExtTopLvManualNumLmt() const { return rt::toInt(settings("equExtTopLvLmtManualNumLmt").orElse(222)); }

    // The same for every piece: a list of GRwdCost. A level without a price has that of the one before.
    rt::Value getEquUpToNextLvCost(const rt::Key& /*propId*/, int level) const
    {
        for (int next = level + 1; next > 0; --next)
            if (const auto id = rt::textOf("zhuangbeiLevel", next); conRwdListBase->isRwdIdLegal(id))
                return conRwdListBase->getRealRwdList(id);
        return nullptr;
    }

    // --- Worth
    double getExclEquExtVal() const { return worth().exclusiveShare; }
    double getScaleExCoef() const { return worth().scaleCoef; }
    double getDexExCoef() const { return worth().dexCoef; }
    double getAglExCoef() const { return worth().aglCoef; }
    double getEquUpLvCoef() const { return worth().levelShare; }

    // --- What a piece adds once it has been worn for so long
    int getSldMinSecondsLmt() const { return worth().secondsToGrowOn; }
    int getEquSldChgBaseExVals(const rt::Key& propId, const rt::Key& stKey) const
    {
        const auto attribute = rules::attributeOf(stKey);
        return attribute ? int(worth().grownOnPoints(clientTables().item(propId))[*attribute]) : 0;
    }
};

} // namespace game
