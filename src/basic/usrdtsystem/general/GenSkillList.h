// A general's skills: several lists, of which one is chosen, each a row of slots. An empty slot has no view.
#pragma once

#include "basic/usrdtsystem/general/GenExtBase.h"
#include "basic/usrdtsystem/skill/FightSkill.h"

namespace game {

class GenSkillList : public GenExtBase
{
public:
    using GenExtBase::GenExtBase;
    using Skills = std::vector<rt::Ref<FightSkill>>;

    int skillListMaxNum() const { return lists().size(); }
    int skListSltIndex() const;
    rt::Value sltSkillIdList() const { return lists()[skListSltIndex()].orElse(nullptr); }

    // New views at each call.
    Skills getFightSkillList(int skListIndex) const;            // empty for a list that he does not have
    std::vector<Skills> defSkillVec() const;                    // those that he is born to, without levels
    rt::Ref<FightSkill> getSkill(const rt::Key& skillId) const; // from any list; or none
    bool hasSkill(const rt::Key& skillId) const;

private:
    rt::Value lists() const { return genObj().skillLists(); }
};

} // namespace game
