#include "sections/yanwutai/YanWuTaiTeamBox.h"

#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "sections/message/MsgBox.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/model/YwtModelListManager.h"

namespace game {

namespace {

YanWuTaiRanListManager& store() { return YanWuTaiRanListManager::instance(); }

} // namespace

void YanWuTaiTeamBox::initUiFun()
{
    TeamBox::initUiFun();
    wantsMaxSkill_ = false;
}

SheetBox::Look YanWuTaiTeamBox::draw(Sheet& sheet)
{
    addTeam(sheet);
    rt::Value deed;
    if (!isOwn()) {
        addMaxSkill(sheet);
        sheet.line();
        sheet.cost(ConRwdListBase::instance().getPreViewRwdList("selectIndexRankCost"));
        deed = button(QmBtnPm::COLOR_RED, say("ywt_ranTeam_tz"), "battleHe");
    } else if (!store().ladder.isGroup()) {
        sheet.text(say("ywt_ranTeam_titleDes",
                       rt::record({{"rankName", YwtModelListManager::instance().nameOf(store().ladder)},
                                   {"rankIndex", store().attackIndex + 1}})));
        deed = button(QmBtnPm::COLOR_RED, say("ywt_ranTeam_giveUp"), "giveUp");
    }
    return {.title = nickName(), .buttons = QmBtnPm::getAtsBtns(closeButton(), deed)};
}

void YanWuTaiTeamBox::addMaxSkill(Sheet& sheet)
{
    const int used = store().record().maxSkillUses(), limit = store().record().maxSkillLimit();
    const auto option = sheet.add(OptionButtonQMR::borrow("YanWuTaiTeamBox_maxSkill"));
    option->resetOptButton(say("ywt_ranTeam_maxskillDes", rt::record({{"curTime", used}, {"maxTime", limit}})), 1);
    option->setGroupName(NAME);
    OptionButton::setGroupMulti(NAME, true);
    wantsMaxSkill_ = wantsMaxSkill_ && used < limit;
    option->setSelected(wantsMaxSkill_);
    option->setEnabled(used < limit);
    OptionButton::addGroupCallBack(
        NAME, rt::handler(option.get(), [this, box = option.get()] { wantsMaxSkill_ = box->selected(); }));
    sheet.put(*option, sheet.left(), UiBaseConfig::standardGap2());
}

void YanWuTaiTeamBox::onButton(const std::string& tag)
{
    if (tag == "battleHe") return challenge();
    close();
    if (tag == "giveUp") giveUpList();
}

void YanWuTaiTeamBox::challenge()
{
    if (store().attackIndex == rules::noPlace) return MsgBox::showMsg(NAME, say("yanwutai_weijinru_tip"));
    if (!rules::mayChallenge(clientTables(), store().attackIndex, store().defenceIndex))
        return MsgBox::showMsg(NAME, say("yanwutai_chaochuminge_tiaozhan"));

    store().selectMaxSkill = wantsMaxSkill_;
    close();
    store().fight(store().ladder, store().cityId,
                  rt::record({{"fightSetIndex", store().defenceIndex}, {"maxSetSkill", store().selectMaxSkill}}));
}

void YanWuTaiTeamBox::giveUpList() { store().send("giveUpList", store().ladder.into(rt::record())); }

} // namespace game
