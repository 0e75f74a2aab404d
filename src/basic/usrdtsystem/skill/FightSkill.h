// The view of one skill: its row of the table, and what its owner has made of it.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class FightSkill : public PooledView<FightSkill>
{
public:
    static constexpr auto NAME = "FightSkill";
    static constexpr int TYPE_PASSIVE = 2;

    void resetFightSkill(const rt::Key& inSkillId, const rt::Value& inSkillObj = {});

    const rt::Key& id() const { return id_; }
    const rt::Value& skillObj() const { return skillObj_; } // null for a skill that nobody has
    const rt::Value& skillCfg() const { return skillCfg_; } // null for one that the table lacks

    // --- Its row
    std::string name() const { return textOrEmpty(skillCfg_["name"]); }
    std::string intro() const { return textOrEmpty(skillCfg_["intro"]); }
    std::string one() const { return textOrEmpty(skillCfg_["one"]); }
    std::string twelve() const { return textOrEmpty(skillCfg_["twelve"]); }
    int dot() const { return rt::toInt(skillCfg_["dot"]); } // the skill points that it takes
    int type() const { return rt::toInt(skillCfg_["type"]); }
    int extType() const { return rt::toInt(skillCfg_["extType"]); }
    int topLvLmt() const { return rt::toInt(skillCfg_["topLvLmt"]); }
    bool isEmptyElement() const { return skillCfg_["element"].isNothing(); }
    int element() const { return rt::toInt(skillCfg_["element"].orElse(-1)); }

    // --- Its owner's
    int lv() const { return rt::toInt(skillObj_["lv"]); }
    int asstType() const { return rt::toInt(skillObj_["asstType"].orElse(-1)); } // of the assistant who taught it
    int lock() const { return rt::toInt(skillObj_["lock"]); }

protected:
    void disposeFun() override;

private:
    rt::Key id_;
    rt::Value skillObj_ = nullptr, skillCfg_ = nullptr;
};

} // namespace game
