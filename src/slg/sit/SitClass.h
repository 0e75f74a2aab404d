// One moment of a fight on a grid: whose turn it is, and how all members stand.
#pragma once

#include "slg/sit/BINMember.h"

namespace game {

struct NowTeamClass
{
    static NowTeamClass getObject(const rt::Value& record);
    NowTeamClass clone() const;
    int memNum() const { return int(members.size()); }

    std::vector<rt::Ref<BINMember>> members;
};

class SitClass
{
public:
    explicit SitClass(const rt::Value& fightObj = {}) { SitClass::resetSitClass(fightObj); }
    SitClass(SitClass&&) = default; // a copy would share its members: clone it
    virtual ~SitClass() = default;

    virtual void resetSitClass(const rt::Value& fightObj); // none changes nothing
    SitClass clone() const;
    virtual void dispose() { nowTeams.clear(); } // the numbers stay

    int atvTeamIndex = 0, rndIndex = 0, nowTeamNum = 0;
    std::vector<NowTeamClass> nowTeams;
};

} // namespace game
