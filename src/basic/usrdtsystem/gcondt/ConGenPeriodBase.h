// The periods of a general's life. Each ends when his attributes have reached its limit.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

class ConGenPeriodBase final : public ConTable<ConGenPeriodBase>
{
    static constexpr ConPart settings{"basicPub", "general"};

public:
    static constexpr ConAbout about{"ConGenPeriodBase"};

    rt::Value getPeriodNameArr() const { return settings("periodNameArr"); }
    rt::Value getPeriodStatusLmtArr() const { return settings("periodStatusLmtArr"); }
    rt::Value getPeriodCheckStKeyArr() const { return settings("periodCheckStKeyArr"); } // the attributes that count

    int getGenPeriodMaxNum() const { return getPeriodNameArr().size(); }
    int getGenTopPeriodIndex() const { return getGenPeriodMaxNum() - 1; }
    bool isGenPeriodIndexLegal(int index) const { return index >= 0 && index < getGenPeriodMaxNum(); }
    std::string getGenPeriodName(int index) const { return settings.text("periodNameArr", index); }
    int getGenPeriodStatusLmt(int index) const { return rules::periodLimit(clientTables(), index); }
};

} // namespace game
