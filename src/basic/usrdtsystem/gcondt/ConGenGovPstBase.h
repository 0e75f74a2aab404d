// The offices that generals rise to by their service. A general's office is one number: its level times a thousand and
// which of the level's titles he bears.
#pragma once

#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

class ConGenGovPstBase final : public ConTable<ConGenGovPstBase>
{
    static constexpr ConPart settings{"basicPub"};
    static constexpr int perLevel = rules::postsPerLevel;

public:
    static constexpr ConAbout about{"ConGenGovPstBase"};

    // --- Levels. Below the first and above the last these two count.
    rt::Value getGovLvTotalSrvPtArr() const { return settings("govLvTotalSrvPtArr"); } // where each begins
    int getGovPstMaxNum() const { return getGovLvTotalSrvPtArr().size(); }
    int getGovPstTopLv() const { return getGovPstMaxNum() - 1; }
    bool isGovPstLvLegal(int level) const { return level >= 0 && level <= getGovPstTopLv(); }
    int getGovLvTotalSrvPt(int level) const { return rt::toInt(atLevel(getGovLvTotalSrvPtArr(), level)); }
    int getGovPstLvFromSrvPt(int srvPt) const { return reachedLevel(getGovLvTotalSrvPtArr(), srvPt); }
    rt::Value getGovLvGenHpTopLmtArr() const { return settings("govLvGenHpTopLmtArr"); }
    int getHpLmtFromGovLv(int level) const { return rules::healthCap(clientTables(), level); }

    // --- The number
    static int getGovPstVal(int level, int index) { return level * perLevel + index; }
    static int getGovPstLv(int value) { return value / perLevel; }
    static int getGovPstExtIndex(int value) { return value % perLevel; }

    // --- Titles, which differ for generals and secretaries
    rt::Value getGovNameCfgArr() const { return settings("govNameCfgArr"); }
    rt::Value getTypeLvPstNameArr(int roleType, int level) const
    {
        return atLevel(atLevel(getGovNameCfgArr(), roleType), level);
    }
    std::string getGovPstName(int roleType, int level, int index) const
    {
        return rt::toText(atLevel(getTypeLvPstNameArr(roleType, level), index).orElse(""));
    }

    // --- What the appointment costs
    std::string getSetGovPstLvCostKey(int level) const { return rules::postCostId(clientTables(), level); }
    rt::Value getSetGovPstLvCost(int level) const
    {
        return conRwdListBase->getRealRwdList(getSetGovPstLvCostKey(level));
    }
};

} // namespace game
