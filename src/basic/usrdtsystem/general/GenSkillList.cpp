/*
 * Builds skill views by joining two parts of the record: the lists say which id sits in which
 * slot, and skills() holds what he has learnt, by id. The lists decide what he has; the learnt
 * part only fills the views.
 */
#include "basic/usrdtsystem/general/GenSkillList.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

rt::Ref<FightSkill> viewOf(const Key& id, const Value& learnt)
{
    if (id.text().empty()) return nullptr;
    const auto skill = FightSkill::getObject("GenSkillList");
    skill->resetFightSkill(id, learnt[id]);
    return skill;
}

GenSkillList::Skills viewsOf(const Value& slots, const Value& learnt = {})
{
    GenSkillList::Skills skills;
    // An empty slot adds a null, so that positions agree with the slots: ids 7, none, 9 give view,
    // null, view. Anything but an array gives an empty row.
    for (int i = 0; slots.isArray() && i < slots.size(); ++i)
        skills.push_back(viewOf(keyOf(slots[i]), learnt));
    return skills;
}

} // namespace

int GenSkillList::skListSltIndex() const { return genObj().chosenSkillList(); }

GenSkillList::Skills GenSkillList::getFightSkillList(int skListIndex) const
{
    return viewsOf(lists()[skListIndex], genObj().skills());
}

std::vector<GenSkillList::Skills> GenSkillList::defSkillVec() const
{
    std::vector<Skills> all;
    for (const Value slots : genCfg()["skillLmtList"].items())
        all.push_back(viewsOf(slots));
    return all;
}

rt::Ref<FightSkill> GenSkillList::getSkill(const Key& skillId) const
{
    // A skill that is learnt but stands in no list gives none.
    return hasSkill(skillId) ? viewOf(skillId, genObj().skills()) : nullptr;
}

bool GenSkillList::hasSkill(const Key& skillId) const
{
    if (skillId.text().empty()) return false; // that is an empty slot
    for (const Value slots : lists().items())
        if (slots.isArray() && slots.indexOf(skillId) >= 0) return true;
    return false;
}

} // namespace game
