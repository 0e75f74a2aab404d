// A general's lists of skills, only to look at.
//
//     GeneralQiQieSkillBox::createParam({.asstGeneral = member, .headType = 0, .isShowOnlyActiveSkill = true})
#pragma once

#include "basic/usrdtsystem/skill/FightSkill.h"
#include "sections/message/SheetBox.h"

namespace game {

class GeneralQiQieSkillBox final : public SheetBox
{
public:
    static constexpr auto NAME = "GeneralQiQieSkillBox";
    static GeneralQiQieSkillBox& instance() { return rt::singleton<GeneralQiQieSkillBox>(); }

    struct Request
    {
        rt::Ref<General> general = {};       // on whose behalf
        rt::Ref<General> asstGeneral;        // whose lists
        rt::Ref<FightSkill> fightSkill = {}; // is shown in place of his own of that id
        int headType = 1;                    // 0: his head, even if he has a half body
        bool isDefSkillList = false;         // those that he is born with
        bool isShowOnlyActiveSkill = false;  // the one that he fights with
        std::string des = {};
        bool isShowShuxing = false; // for the handbook: with his limits
        bool isSkillCanClick = true;
    };
    static rt::Value createParam(const Request& request);

private:
    friend GeneralQiQieSkillBox& rt::singleton<GeneralQiQieSkillBox>();
    GeneralQiQieSkillBox() : SheetBox(NAME, BARS_STAY) {}

    Look draw(Sheet& sheet) override;
    void onButton(const std::string& tag) override;
    void drawList(Sheet& sheet, int place, int listIndex, bool isSelected);
};

} // namespace game
