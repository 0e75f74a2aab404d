// The skills that generals fight with.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

// Gives read access to the skill table, one row for each skill id. The getters look the row up at
// each call and keep nothing between calls. Single fields come through typed text and integer
// lookups, or through getSkillCfgKeyVal, where the caller chooses what stands in for a falsy
// field. An entry that is not a record is neither listed, counted nor legal.
class ConGenSkillBase final : public ConTable<ConGenSkillBase>
{
    static constexpr ConPart skills{"fightSkill"};

public:
    static constexpr ConAbout about{"ConGenSkillBase"};

    rt::Value getTotalSkillCfg() const { return skills(); }
    std::vector<rt::Key> getTotalSkillIdList() const; // in the order of the table
    // Builds the whole id list just to count it, so a loop does better to keep the result.
    int getSkillMaxNum() const { return int(getTotalSkillIdList().size()); }

    rt::Value getSkillConfig(const rt::Key& skillId) const { return skills(skillId); }
    bool isSkillIdLegal(const rt::Key& skillId) const { return skills(skillId).isRecord(); }
    // Null for a skill that does not exist. Here 0 and "" are as good as missing.
    rt::Value getSkillCfgKeyVal(const rt::Key& skillId, const rt::Key& field,
                                const rt::Value& otherwise = nullptr) const
    {
        const rt::Value skill = skills(skillId);
        // A missing row comes back as its own null, so otherwise serves only rows that exist.
        return skill.isNull() ? skill : skill[field].orFalsy(otherwise);
    }
    std::string getSkillName(const rt::Key& skillId) const { return skills.text(skillId, "name"); }
    std::string getSkillIntro(const rt::Key& skillId) const { return skills.text(skillId, "intro"); }
    int getSkillType(const rt::Key& skillId) const { return skills.integer(skillId, "type"); }
    int getSkillExtType(const rt::Key& skillId) const { return skills.integer(skillId, "extType"); }
    int getSkillTopLvLmt(const rt::Key& skillId) const { return skills.integer(skillId, "topLvLmt"); }
    int getSkillSkillPtCost(const rt::Key& skillId) const { return skills.integer(skillId, "dot"); }
    int getSkillElement(const rt::Key& skillId) const // -1: of none
    {
        // A row with element 2 gives 2; one with element 0 or none gives -1.
        return rt::toInt(getSkillCfgKeyVal(skillId, "element", -1));
    }
};

} // namespace game
