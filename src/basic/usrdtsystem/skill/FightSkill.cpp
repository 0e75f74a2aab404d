/*
 * Ties a reusable skill view to one skill id: the table row is looked up, the owner's record is
 * kept beside it, and both are dropped on disposal.
 */
#include "basic/usrdtsystem/skill/FightSkill.h"

#include "basic/usrdtsystem/UsrDtErrorMsg.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"

namespace game {

void FightSkill::resetFightSkill(const rt::Key& inSkillId, const rt::Value& inSkillObj)
{
    id_ = inSkillId;
    skillObj_ = inSkillObj.orElse(nullptr);
    skillCfg_ = ConGenSkillBase::instance().getSkillConfig(id_);
    if (skillCfg_.isNull()) UsrDtErrorMsg::reportError(NAME, "skillCfg null !!! id = " + id_.text());
    init();
}

void FightSkill::disposeFun()
{
    skillObj_ = skillCfg_ = nullptr;
    PooledView::disposeFun();
}

} // namespace game
