// How far a general has come: his level, stamina, grade, period and star.
#pragma once

#include "basic/usrdtsystem/general/GenExtBase.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

struct GenLv : GenExtBase
{
    using GenExtBase::GenExtBase;

    int exp() const { return genObj().experience(); }
    int lv() const { return rules::levelOf(clientTables(), genObj()); }
    int curLvExp() const;    // gained within this level
    int curLvMaxExp() const; // that this level spans; at least 1
};

class GenTL : public GenExtBase // stamina
{
public:
    using GenExtBase::GenExtBase;

    int tl() const { return stamina().points; }
    int tlTopLmt() const { return stamina().cap; }
    int cdRealLastTime() const { return stamina().secondsToFull; }
    bool isTlEnough(int cost) const { return tl() >= cost; }

private:
    rules::Stamina stamina() const;
};

struct GenGrade : GenExtBase
{
    using GenExtBase::GenExtBase;
    enum Result
    {
        GRADE_UP_LEGAL = 0,
        GRADE_UP_GENDATA_INLEGAL = -1,
        GRADE_UP_IS_TOP_GRADE = -2,
        GRADE_UP_GEN_LV_NOT_ENOUGH = -3
    };

    int grade() const { return genObj().grade(); }
    Result getCanGenObjUpGrade() const; // whatever it costs
    bool canGradeUp(bool checkCost = false) const;
};

struct GenPeriod : GenExtBase
{
    using GenExtBase::GenExtBase;

    int periodIndex() const { return rules::periodOf(clientTables(), genObj(), genCfg()); }
    std::string name() const;
    int getPeriodStatusNeedToLmt(int periodIndex) const; // the points of attributes that he lacks to its end
    int getPeriodStatusLmt(int periodIndex) const;       // all that he can ever have, whichever period it is
};

class GenStar : public GenExtBase
{
public:
    using GenExtBase::GenExtBase;

    int starLv() const { return rt::toInt(star()["lv"]); }
    bool isOpened() const { return starLv() >= 1; }
    bool isFirst() const { return rt::toInt(star()["isFirst"]) == 1; }
    bool isClearSkill() const { return rt::toInt(star()["isClearSkill"]) == 1; }
    std::string getStarTypeName() const;

    // --- Opening and clearing take their time: when each ends, or 0.
    std::int64_t openTS() const { return rt::toInt64(star()["openTS"]); }
    std::int64_t clearTS() const { return rt::toInt64(star()["clearTS"]); }
    bool isInOpen() const { return openTS() > now(); }
    bool isInClear() const { return clearTS() > now(); }

private:
    rt::Value star() const { return genObj().star(); }
};

} // namespace game
