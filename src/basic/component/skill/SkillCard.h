// The narrow card of one skill: its level above, its name from top to bottom. It takes no touches.
//
//     const auto card = keep(rt::make<SkillCard>());
//     card->refresh(skill);        none: an empty slot
#pragma once

#include "basic/usrdtsystem/skill/FightSkill.h"
#include "runtime/display/Sprite.h"

namespace game {

class SkillCard final : public rt::Sprite
{
public:
    static constexpr auto NAME = "GeneralSkillView";

    void refresh(const rt::Ref<FightSkill>& skill);
    const rt::Ref<FightSkill>& fightSkill() const { return skill_; }

    double width() const override;
    double height() const override;

private:
    void addLevel();
    void addLock();

    rt::Ref<FightSkill> skill_;
};

} // namespace game
