#include "sections/general/GeneralQiQieSkillBox.h"

#include "basic/component/general/GenStatusList.h"
#include "basic/component/skill/SkillCardList.h"
#include "basic/language/Say.h"
#include "core/Sections.h"
#include "sections/general/GenSkillDetail.h"
#include "sections/general/GenWords.h"
#include "sections/message/MsgBoxV1.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

Value GeneralQiQieSkillBox::createParam(const Request& request)
{
    return rt::record({{"general", request.general},
                       {"asstGeneral", request.asstGeneral},
                       {"fightSkill", request.fightSkill},
                       {"headType", request.headType},
                       {"isDefSkillList", request.isDefSkillList},
                       {"isShowOnlyActiveSkill", request.isShowOnlyActiveSkill},
                       {"des", request.des},
                       {"isShowShuxing", request.isShowShuxing},
                       {"isSkillCanClick", request.isSkillCanClick}});
}

SheetBox::Look GeneralQiQieSkillBox::draw(Sheet& sheet)
{
    constexpr int mostLists = 4;
    const Value& asked = sectionSwitch();
    const auto general = generalAt("asstGeneral");
    const GenSkillList& skills = general->genSkillList();
    const bool isBorn = asked["isDefSkillList"].truthy(), isOnlyOne = asked["isShowOnlyActiveSkill"].truthy();
    const int lists = std::min(isBorn ? int(skills.defSkillVec().size()) : skills.skillListMaxNum(), mostLists);
    if (isOnlyOne) drawList(sheet, 0, skills.skListSltIndex(), true);
    for (int i = 0; !isOnlyOne && i < lists; ++i)
        drawList(sheet, i, i, !isBorn && i == skills.skListSltIndex());
    if (asked["des"].truthy()) sheet.text(asked["des"].text());

    Look look{.title = general->name().empty() ? say("msg_title") : general->name(),
              .buttons = QmBtnPm::getDefConfirmBtns(),
              .general = general,
              .asFigure = asked["headType"].truthy()};
    if (!asked["isShowShuxing"].truthy()) return look;
    sheet.title(say("tujian_shuxingShangxian"));
    const auto limits = sheet.add(GenStatusList::borrow());
    limits->setType(GenStatusList::TYPE_LIMITS);
    limits->resetGenStatusList(general);
    sheet.centre(*limits, Ui::verSpace0());
    look.title = titleInHandbook(*general);
    look.buttons =
        QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, say("btn_detail"), "xiangqing"), QmBtnPm::BTN_CONFIRM());
    return look;
}

void GeneralQiQieSkillBox::drawList(Sheet& sheet, int place, int listIndex, bool isSelected)
{
    const auto general = generalAt("asstGeneral");
    const auto given = sectionSwitch()["fightSkill"].as<FightSkill>();
    const auto list = sheet.add(rt::make<SkillCardList>(10 * place));
    list->refreshSkillList(general, listIndex, sectionSwitch()["isDefSkillList"].truthy());
    list->setSelect(isSelected);
    for (const auto& card : list->skillListVec())
        if (given && card->fightSkill() && card->fightSkill()->id() == given->id()) card->refresh(given);
    list->setTouchEnble(sectionSwitch()["isSkillCanClick"].truthy());
    list->setSkillClickFun(rt::handler(this, [general](const rt::Ref<FightSkill>& skill) {
        Sections::actSection(GenSkillDetail::NAME, GenSkillDetail::createParam(general, skill, false), NAME);
    }));
    sheet.centre(*list, 0);
}

void GeneralQiQieSkillBox::onButton(const std::string& tag)
{
    if (tag != "xiangqing") return close();
    const auto general = generalAt("asstGeneral");
    MsgBoxV1::ask(NAME,
                  {.text = general->intro(), .speaker = MsgPm::getGen(general->id(), general, MsgPm::GEN_FORCE_ICON)});
}

} // namespace game
