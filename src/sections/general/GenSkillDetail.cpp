#include "sections/general/GenSkillDetail.h"

#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "component/text/KivOptionText.h"
#include "core/Sections.h"
#include "sections/general/GenWords.h"
#include "sections/general/GeneralQiQieSkillBox.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "sections/message/MsgBox.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

rt::Ref<FightSkill> GenSkillDetail::skill() const
{
    const auto given = sectionSwitch()["fightSkill"].as<FightSkill>();
    if (!isKmSkill()) {
        const auto own = isOwnerForm() ? general()->genSkillList().getSkill(given->id()) : nullptr;
        return own ? own : given;
    }
    const auto transformation = rt::make<FightSkill>();
    transformation->resetFightSkill(given->id(), rt::record({{"lv", general()->mhSkillLv()}}));
    return transformation;
}

std::string GenSkillDetail::costTextId() const
{
    if (!isKmSkill()) return rules::skillCostId(skill()->id(), skill()->skillCfg(), skill()->lv());
    return rt::textOf("generalSkillLevel", general()->isGeneral() ? "kuanghua" : "mohua",
                      std::min(general()->mhSkillLv() + 1, 12));
}

void GenSkillDetail::initEvtFun()
{
    SheetBox::initEvtFun();
    choice_ = isAtTop() && !isKmSkill() ? LOCK : LEVEL_UP; // after a level it stays, or one tap too many buys a lock
    refreshOn(*general(), rt::handler(this, &GenSkillDetail::redraw));
}

// --- Drawing

SheetBox::Look GenSkillDetail::draw(Sheet& sheet)
{
    const auto shown = skill();
    const auto addLevel = [&](int level, int variant) {
        const std::string words = textOrEmpty(shown->skillCfg()[rt::textOf("levInfo", level)]);
        if (!words.empty()) sheet.text(words, variant);
    };
    sheet.title(say("skillDetain_skillTitleXinxi"));
    sheet.text(shown->intro());
    addLevel(shown->lv() + isKmSkill(), 3);
    if (!isOwnerForm()) return {.title = spacedOut(shown->name()), .buttons = QmBtnPm::getDefConfirmBtns()};

    if (shown->lv() + isKmSkill() < shown->topLvLmt()) addLevel(shown->topLvLmt(), 4);
    sheet.text(shown->type() == FightSkill::TYPE_PASSIVE
                   ? say("skillDetain_xiaohaobeidongDes")
                   : say("skillDetain_xiaohaoDes", rt::record({{"dotNum", shown->dot()}})));
    sheet.title(say("skillDetain_chooseTitle"));
    drawOptions(sheet);
    sheet.line();
    sheet.cost(costOfChoice(), choice_ == LEVEL_UP);
    return {.title = spacedOut(shown->name())};
}

void GenSkillDetail::drawOptions(Sheet& sheet)
{
    const int asstType = skill()->asstType();
    if (choice_ == REDRAW && !rules::isSpouse(asstType)) choice_ = LEVEL_UP;
    const auto addOption = [&](Option option, const std::string& words, const Key& key) {
        const auto widget = sheet.add(KivOptionText::borrow());
        widget->init(words, key, Ui::fontSize10(), Ui::fontColor3());
        widget->setIsNear(true);
        widget->setSelected(option == choice_);
        widget->setClickEnabled(option != LEVEL_UP || !isAtTop());
        sheet.put(*widget, sheet.left());
        if (widget->clickEnabled())
            onTap(*widget, NAME, key, [this, option] {
                choice_ = option;
                redraw();
            });
        return widget;
    };
    if (!isKmSkill())
        addOption(LOCK, say(skill()->lock() == 1 ? "skillDetain_jiesuojineng" : "skillDetain_suodingjineng"), "unlock");
    addOption(LEVEL_UP, say("skillDetain_shengjijineng"), "levelUp");
    if (!rules::isSpouse(asstType)) return;

    const auto option = addOption(
        REDRAW, asstType == rules::wifeType ? "刷新替换由妻赋予的技能" : "刷新替换由妾赋予的技能", "qiQieSkillRefresh");
    const auto hers = sheet.image("jianjie");
    putRightOf(*hers, *option, Ui::leftGap3());
    onTap(*hers, NAME, "qiQieImageDes", [this, asstType] {
        const auto spouse = general()->genAsstList().getAsstGeneral(asstType);
        if (!spouse) return;
        Sections::actSection(
            GeneralQiQieSkillBox::NAME,
            GeneralQiQieSkillBox::createParam({.general = general(), .asstGeneral = spouse, .fightSkill = skill()}),
            NAME);
    });
}

Value GenSkillDetail::costOfChoice() const
{
    if (choice_ == LEVEL_UP && isAtTop() && !isKmSkill()) return rules::goldCost(0);
    if (choice_ == LEVEL_UP) return ConRwdListBase::instance().getRealRwdList(costTextId());
    if (choice_ == LOCK) return rules::goldCost(skill()->lock() == 1 ? 0 : rules::lockPrice);
    return rules::goldCost((skill()->asstType() == rules::wifeType ? rules::wifeSkillPrice : rules::concubineSkillPrice)
                               .in(clientTables()));
}

void GenSkillDetail::decorate(DownPubWin& frame, Sheet&)
{
    const bool showsLock = isOwnerForm() && !isKmSkill();
    frame.setTitleExtraDisplay(
        showsLock ? QmImage::getQmImage(skill()->lock() == 1 ? "skill_lock" : "skill_unlock", NAME) : nullptr, 1);
}

// --- Acting. After a level the window stays, for the next one.

void GenSkillDetail::confirm()
{
    if (!isOwnerForm()) return close();
    const auto send = [&](NetCCmdType::Number command) {
        sendTo(UserData::getCurAreaKey(), command,
               {{"gid", general()->genKey()}, {"skillId", skill()->id()}, {"price", price()}});
    };
    if (isKmSkill())
        return KuangHuaMoHuaManager::instance().onKMSkillLvUp(general()->genKey(), general()->isGeneral(), price());
    if (choice_ == LEVEL_UP && isAtTop()) return MsgBox::addMsg(say("skillDetain_levelTopDes"), NAME);
    if (choice_ == LEVEL_UP) return send(NetCCmdType::JINENG_LEVEL_UP_COMMAND);
    if (choice_ == LOCK) send(NetCCmdType::JINENGLOCK_COMMAND);
    if (choice_ == REDRAW) DoGenAction::refreshQiQieSkill(general()->area(), general()->genKey(), skill()->asstType());
    close();
}

} // namespace game
