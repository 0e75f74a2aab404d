// One skill of one general. His owner may lock it, raise it, or have a spouse lend another.
#pragma once

#include "basic/usrdtsystem/skill/FightSkill.h"
#include "sections/message/SheetBox.h"

namespace game {

class GenSkillDetail final : public SheetBox
{
public:
    static constexpr auto NAME = "GenSkillDetail";
    static GenSkillDetail& instance() { return rt::singleton<GenSkillDetail>(); }
    static rt::Value createParam(const rt::Ref<General>& general, const rt::Ref<FightSkill>& fightSkill,
                                 bool isShowMaster = true, bool isKmSkill = false)
    {
        return rt::record({{"genenral", general},
                           {"fightSkill", fightSkill},
                           {"isShowMaster", isShowMaster},
                           {"isKmSkill", isKmSkill}});
    }
    std::string costTextId() const;

private:
    friend GenSkillDetail& rt::singleton<GenSkillDetail>();
    GenSkillDetail() : SheetBox(NAME, BARS_STAY) {}

    enum Option
    {
        LOCK,
        LEVEL_UP,
        REDRAW
    };
    Look draw(Sheet& sheet) override;
    void decorate(DownPubWin& frame, Sheet& sheet) override;
    void confirm() override;
    void initEvtFun() override;
    void drawOptions(Sheet& sheet);
    rt::Value costOfChoice() const;

    rt::Ref<General> general() const { return generalAt("genenral"); }
    rt::Ref<FightSkill> skill() const; // as his present record has it
    bool isKmSkill() const { return sectionSwitch()["isKmSkill"].truthy(); }
    bool isOwnerForm() const
    {
        return sectionSwitch()["isShowMaster"].orElse(true).truthy() && general()->isUsrMaster();
    }
    bool isAtTop() const { return skill()->lv() >= skill()->topLvLmt(); }

    Option choice_ = LEVEL_UP;
};

} // namespace game
