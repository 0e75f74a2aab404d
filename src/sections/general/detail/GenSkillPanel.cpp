#include "sections/general/detail/GenSkillPanel.h"

#include "ani2d/AniManager.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/skill/SkillCardList.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenResetBoxes.h"
#include "sections/general/GenSkillDetail.h"
#include "sections/general/GenWords.h"
#include "sections/general/GeneralQiQieSkillBox.h"
#include "sections/general/detail/GenMainSkillBtnView.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/Sheet.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;
using Screen = GenMainDetailWindow2;

namespace {

constexpr int mostLists = 4, secondsOfConsent = 10'800; // for which he is not asked again about paying gold
constexpr auto consentKey = "genSkillRefreshTs";

void send(const General& general, NetCCmdType::Number command, const Value& price = {})
{
    sendTo(UserData::getCurAreaKey(), command, {{"gid", general.genKey()}, {"price", price}});
}

bool holds(std::string_view propId) { return UPropList::instance().getPropNum(propId) > 0; }

} // namespace

GenSkillPanel::GenSkillPanel(const rt::Ref<General>& general, double width) : Sheet(width), general_(general)
{
    if (general->isUsrMaster()) centre(*add(rt::make<GenMainSkillBtnView>(width)));
    cardStack_ = {(width - Ui::introTF_Width()) / 2, end, Ui::introTF_Width(), 0};
    for (int i = 0; i < std::min(general->genSkillList().skillListMaxNum(), mostLists); ++i)
        addList(i);
    cardStack_.height = end - cardStack_.y;
    Screen::instance().choices.showsResetRow ? addResetRow() : addActionRow();

    const auto arrow = add(AniManager::playAni("arrow"));
    setScale(*arrow, Ui::standardScale());
    const auto area = add(makeImage("@color@0x00000000", NAME, {0, 0, Ui::px(160), arrow->realHeight()}));
    centre(*area, 0);
    arrow->moveTo(middle() - arrow->realWidth() / 2, area->y());
    onTap(*area, Screen::NAME, "GenMainDetailWindow2_genDetain_arrowSkillAnim", [] {
        Screen::instance().choices.showsResetRow ^= true;
        Screen::instance().refreshView(false);
    });
}

void GenSkillPanel::addList(int index)
{
    const auto list = add(rt::make<SkillCardList>(10 * index));
    list->refreshSkillList(general_, index);
    list->setSelect(index == general_->genSkillList().skListSltIndex());
    list->setSkillClickFun(rt::handler(this, [this](const rt::Ref<FightSkill>& skill) {
        Sections::actSection(GenSkillDetail::NAME, GenSkillDetail::createParam(general_, skill), Screen::NAME);
    }));
    centre(*list, Ui::verSpace0());
    const auto choose = [this, index, row = list.get()](const Key&, const Key& type, int x, int y) {
        const bool isOnBand = std::abs(row->stageToLocal(x, y).x - row->width() / 2) <= row->skillUseVer();
        if (type == TouchType::CLICK && isOnBand && general_->isUsrMaster() &&
            index != general_->genSkillList().skListSltIndex())
            sendTo(UserData::getCurAreaKey(), NetCCmdType::SKILL_LIST_SELECT,
                   {{"genKey", general_->genKey()}, {"skillSelectIndex", index}});
    };
    TouchObjects::add(list.get(), Screen::NAME, rt::textOf("generalSkillListView", index), boxOf(*list),
                      rt::handler(this, choose), {.stopEvt = false});
}

void GenSkillPanel::addActionRow()
{
    const std::array buttons{
        addButton(QmButtonStyle::BtnG_V2, "推荐", "btntuijian", QmBtnPm::COLOR_GREEN, &GenSkillPanel::recommend),
        addButton(QmButtonStyle::BtnG_V2, say("genDetain_btndianliang"), "btndianliang", QmBtnPm::COLOR_RED,
                  &GenSkillPanel::light),
        addButton(QmButtonStyle::BtnG_V2, say("genDetain_btnshuaxin"), "btnshuaxin", QmBtnPm::COLOR_GREEN,
                  &GenSkillPanel::redraw)};
    const double gap = (width() - 3 * buttons[0]->width()) / 4;
    put(*buttons[0], gap);
    putRightOf(*buttons[1], *buttons[0], gap);
    putRightOf(*buttons[2], *buttons[1], gap);
}

void GenSkillPanel::addResetRow()
{
    const auto button =
        addButton(QmButtonStyle::BtnC_V2, "技能归元", "btnguiyuan", QmBtnPm::COLOR_RED, &GenSkillPanel::resetSkills);
    const auto link = label("技能什么情况下需要归元?", 0, 0, 0, QmTFStyle::UnderLine_TF);
    link->setColor(Ui::fontColor5());
    put(*button, middle() - (button->width() + Ui::leftGap3() + link->width()) / 2);
    putRightOf(*link, *button, Ui::leftGap3());
    onTap(*link, Screen::NAME, "skillguiyuanTxt", [] { showHelpAt("SkillGuiYuan", Screen::NAME); }, Ui::verSpace1());
}

rt::Ref<rt::Node2D> GenSkillPanel::addButton(const Key& style, const std::string& words, std::string_view key,
                                             int color, void (GenSkillPanel::*act)() const)
{
    const auto button = add(QmButton::borrow(style, rt::textOf(Screen::NAME, "_genDetain_", key)));
    button->setText(words);
    button->setType(color);
    button->setMouseEvtFun(rt::handler(this, act));
    return button;
}

// --- Its buttons

void GenSkillPanel::recommend() const
{
    const Value record = rt::deepCopy(Configures::getConfigure("skillsRec", Screen::NAME)[general_->id()]);
    if (!record.isRecord()) return;
    record.set("name", general_->name());
    if (const Value cfg = general_->genObj()["cfg"]; cfg.isRecord()) { // his own king, of either kind
        record.set("cfg", cfg);
        record.set("skillSltIndex", general_->roleType());
    }
    const auto model = rt::make<General>();
    model->resetGeneral(general_->id(), record, general_->id().text() + "guiyuan");
    Sections::actSection(GeneralQiQieSkillBox::NAME,
                         GeneralQiQieSkillBox::createParam({.asstGeneral = model,
                                                            .headType = 0,
                                                            .isShowOnlyActiveSkill = true,
                                                            .des = say("tuijianjineng_jieshushuoming")}),
                         Screen::NAME);
}

void GenSkillPanel::light() const
{
    SoundManager::instance().PlaySound("Skillslit");
    bool isHighUnlit = false, isOtherUnlit = false;
    for (int i = 0; i < general_->genSkillList().skillListMaxNum(); ++i) {
        for (int slot = 0; const auto& skill : general_->genSkillList().getFightSkillList(i))
            (rules::isHighSlot(slot++) ? isHighUnlit : isOtherUnlit) |= skill && skill->lv() <= 0;
    }
    if (isHighUnlit && !isOtherUnlit && !holds(rules::highSkillBookId))
        return MsgBox::addMsg(say("GaoJiJiNengShu_Lack"), Screen::NAME);
    send(*general_, NetCCmdType::JINENG_ACTIVE_COMMAND);
}

void GenSkillPanel::redraw() const
{
    if (general_->genSkillList().skillListMaxNum() == 1)
        return FlyBox::addFlyMsg(say("genDetain_skillOnlyOne"), Screen::NAME);
    const bool hasConsented = now() - rt::toInt64(Cookie::user()[consentKey]) <= secondsOfConsent;
    if (hasConsented) return send(*general_, NetCCmdType::JINENG_REFRESH_COMMAND);
    if (holds(rules::redrawItemId)) // he pays with no gold before he has agreed to it
        return send(*general_, NetCCmdType::JINENG_REFRESH_COMMAND, GRwdCost::addPropToParam(rules::redrawItemId, 1));
    const auto consent = [general = general_] {
        Cookie::user().set(consentKey, now());
        Cookie::flush();
        send(*general, NetCCmdType::JINENG_REFRESH_COMMAND);
    };
    MsgBox::ask(Screen::NAME, {.text = sayNum("genDetain_skillNoPropAsk", rules::redrawPrice.in(clientTables())),
                               .confirm = {rt::handler(&Screen::instance(), consent)}});
}

void GenSkillPanel::resetSkills() const
{
    Sections::actSection(GeneralSkillGuiYuanBox::NAME,
                         GeneralSkillGuiYuanBox::createParam(general_->area(), general_->genKey(), 0), Screen::NAME);
}

} // namespace game
