// What a general is busy with, which post he holds, and who serves him.
#pragma once

#include "basic/usrdtsystem/general/GenExtBase.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

class GenTask : public GenExtBase
{
public:
    using GenExtBase::GenExtBase;

    int taskType() const { return field("status"); } // 10 for the first kind of task, 20 for the second; 0: none
    int taskIndex() const { return isExecuting() ? rt::toInt(taskType() / 10.0 - 1) : 0; }
    bool isExecuting() const { return taskType() != 0; }
    bool isFinished() const { return isExecuting() && remainTime() <= 0; }
    int speedTimes() const { return field("taskSpeedTimes"); }

    // --- Seconds
    int totalTime() const;
    int remainTime() const; // below 0 once its end has passed

private:
    int field(const char* name) const { return rt::toInt(genObj()[name]); }
};

struct GenAct : GenExtBase
{
    using GenExtBase::GenExtBase;

    int xiuzhengTimes() const; // how often his stamina was refilled today
};

struct GenGovPst : GenExtBase
{
    using GenExtBase::GenExtBase;
    using enum rules::PostTest;

    int govPstVal() const { return rt::toInt(genObj()["govPst"]); }
    int govPstLv() const { return rules::postLevelOf(genObj()); }
    int govPstExtIndex() const { return govPstVal() % rules::postsPerLevel; } // which of the level's titles
    std::string name() const;
    int genHpTopLmt() const { return rules::healthCap(clientTables(), govPstLv()); }
    int srvPt() const { return genObj().service(); }

    rules::PostTest getCanGenObjGovPstLvUp(int tarGovPstLv) const // whatever it costs
    {
        return rules::canTakePost(clientTables(), genObj(), tarGovPstLv);
    }
    bool canGovPstLvUp(bool checkCost = false) const;
};

// His assistants, by the types of ConGenAsstBase: the store's views, or none.
struct GenAsstList : GenExtBase
{
    using GenExtBase::GenExtBase;

    rt::Ref<General> getAsstGeneral(int type) const;
    bool isAsstExist(int type = -1) const;                               // -1: of any type
    bool isAsstTypeOpened(int type) const;                               // he may have one there
    int asstStType() const { return rt::toInt(genObj()["asstStType"]); } // which of their gifts he leans to

    rt::Ref<General> fuJiang() const;
    rt::Ref<General> pianJiang() const;
    rt::Ref<General> piJiang() const;
    rt::Ref<General> yaJiang() const;
    rt::Ref<General> wife() const;
    rt::Ref<General> concubine() const;
};

} // namespace game
