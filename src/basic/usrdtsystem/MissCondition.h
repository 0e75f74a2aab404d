// The terms of missions, judged for the player who is logged in. rules/Terms.h tells the language.
//
//     MissCondition::instance().getTermObjResult(UserData::pveKey(), event["ruleObj"])
//
// A moment of 0 is now. The area is for the caller's own books: terms know by themselves where to look.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/Terms.h"

namespace game {

class MissCondition final : public UDtBase
{
public:
    static constexpr auto NAME = "UMissionCondition";
    static MissCondition& instance() { return rt::singleton<MissCondition>(); }

    static rules::Standing standing(); // the player as the cache has him now

    // --- 1 when a term holds, 0 when it does not, -1 when it cannot be judged
    bool getTermObjResult(const rt::Key& /*area*/, const rt::Value& ruleObj,
                          rules::TermKind tType = rules::TermKind::START, std::int64_t inCustTs = 0,
                          const rt::Key& missId = {}) const
    {
        return rules::ruleHolds(standing(), ruleObj, tType, inCustTs, missId);
    }
    int getTermResult(const rt::Key& /*area*/, const rt::Value& term, const rt::Key& missId = {},
                      std::int64_t inCustTs = 0) const
    {
        return term.truthy() ? rules::judge(standing(), rules::Term::ofOwnMission(term, missId, inCustTs)) : rules::NO;
    }
    int tryGetConditionResult(const rt::Key& /*area*/, const rules::Term& term) const
    {
        return rules::judge(standing(), term);
    }
    bool getConditionResult(const rt::Key& /*area*/, const rules::Term& term) const // throws in place of -1
    {
        return rules::holds(standing(), term);
    }

    // --- Whether the player has put a general together or sent him away: 1 asks whether he has, 0 whether he has not
    using Roster = rules::Roster;
    bool genComposeFun(std::string_view genId, int kind) const
    {
        return has({Roster::EVER, Roster::COMPOSED}, genId, kind);
    }
    bool genComposeTodayFun(std::string_view genId, int kind) const
    {
        return has({Roster::TODAY, Roster::COMPOSED}, genId, kind);
    }
    bool genDestoryFun(std::string_view genId, int kind) const
    {
        return has({Roster::EVER, Roster::DISMISSED}, genId, kind);
    }
    bool genDestoryTodayFun(std::string_view genId, int kind) const
    {
        return has({Roster::TODAY, Roster::DISMISSED}, genId, kind);
    }

    // --- Pieces of the language, for events that have conditions of their own
    static bool DataCmpNum(double value, std::string_view sign, double target)
    {
        return rules::compare(value, sign, target);
    }
    static bool dataNumberCmp(const rules::Term& term) { return rules::pathHolds(standing(), dated(term)); }
    static bool funDataComp(const rules::Term& term) { return rules::functionHolds(standing(), dated(term)); }
    static rt::Value GetValueFromObjByPath(const rt::Value& object, const rt::Value& path)
    {
        return rules::valueByPath(object, path);
    }
    static bool InWeekTime(const rt::Value& days, std::int64_t ts);
    static bool InDateTime(const rt::Value& dates, int dateType, std::int64_t ts = 0);
    static int getWeekUseFun(std::int64_t ts = 0); // weeks since the one in which the server opened
    static const std::vector<std::string>& getCacheSplitArr(const std::string& text, const std::string& separator);

private:
    friend MissCondition& rt::singleton<MissCondition>();
    MissCondition() = default;

    static bool has(const Roster& roster, std::string_view genId, int kind)
    {
        return roster.holds(standing(), genId, kind);
    }
    static rules::Term dated(rules::Term term);
};

} // namespace game
