// How experience makes levels of generals, and how far they go.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConGenLvBase final : public ConTable<ConGenLvBase>
{
    static constexpr ConPart settings{"basicPub", "general"};

public:
    static constexpr ConAbout about{"ConGenLvBase"};

    rt::Value getGenTotalExpArr() const { return settings("genTotalExpArr"); }            // where each level begins
    int getGenLvFromExp(int exp) const { return reachedLevel(getGenTotalExpArr(), exp); } // whatever the top level is
    int getGenTotalExp(int level) const { return rt::toInt(atLevel(getGenTotalExpArr(), level)); }
    int getGenLvTopLmtExp(int level) const { return getGenTotalExp(level + 1) - 1; } // the most that this level holds
    int getGenToNextLvMaxExp(int level) const { return getGenTotalExp(level + 1) - getGenTotalExp(level); }

    // The server's, more for each transformation, and two more for the time of an event.
    int getGenTopLv(int mhTimes = 0) const;
    int getGenTopLvTopLmtExp(int mhTimes = 0) const { return getGenLvTopLmtExp(getGenTopLv(mhTimes)); }

    int getGenLvUpStatusPts() const { return settings.integer("genUpLvStatusPts"); }
};

} // namespace game
