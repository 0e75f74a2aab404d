// What it takes to raise a general by a grade.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

class ConGenGradeBase final : public ConTable<ConGenGradeBase>
{
public:
    static constexpr ConAbout about{"ConGenGradeBase"};

    int getGenLvsPerGrade() const { return rules::levelsPerGrade(clientTables()); }
    int getGenLvLmtToGrade(int grade) const { return rules::levelForGrade(clientTables(), grade); }

    // A list of GRwdCost, which depends on what the player holds now.
    rt::Value getGenToNextGradeCost(const rt::Key& genId, int grade, const rt::Value& custCfg = {}) const;
};

} // namespace game
