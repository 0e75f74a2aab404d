#include "sections/general/GeneralDaYaQunChenBox.h"

#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPrivilege.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/dianjiangtai/DJTSetting.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/message/FlyBox.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

namespace {

struct Kind
{
    const char *option, *topText, *sound;
    bool hasWine, hasPills;
};
constexpr Kind kinds[] = {{"dyqc_titleName0", "dyqc_selectTopHeJiu", "drink", true, false},
                          {"dyqc_titleName1", "dyqc_selectTopChiDan", "Eatmedicine", false, true},
                          {"dyqc_titleName2", "dyqc_selectTopHeJiuHuoChiDan", "sou_rxql_1", true, true}};

rules::Banquet banquet()
{
    return rules::banquetFor(clientTables(), MissConditionFun::instance().ownCityNumFun(),
                             UPrivilege::instance().getPrivilege("dyqcExtNumLmt") == 1);
}

// Those of the player's generals, in whichever world, to whom it would do good.
GenSltTerm::Generals guestsFor(const Kind& kind)
{
    auto all = UGenList::instance().getGenVecMatchTerm(
        GeneralDaYaQunChenBox::NAME, {.masterId = UserData::uid(), .sortType = GenSltTerm::SORT_TYPE_CITY});
    std::erase_if(all, [&](const auto& one) {
        const GenStatus& status = one->genStatus();
        return (!kind.hasWine || status.isStatusFull()) && (!kind.hasPills || status.isHpFull(one->genObj()));
    });
    return GenSltTerm::getSortedGenVec(all, DJTSetting::instance().sortType());
}

} // namespace

int GeneralDaYaQunChenBox::getMaxSelectNum() { return banquet().guests; }

int GeneralDaYaQunChenBox::getMaxSelectIndex() { return banquet().row; }

void GeneralDaYaQunChenBox::initUiFun()
{
    SheetBox::initUiFun();
    propLevelTypeSelect_ = 0;
}

SheetBox::Look GeneralDaYaQunChenBox::draw(Sheet& sheet)
{
    sheet.text(say("dyqc_titleDes"));
    const double top = sheet.end, pitch = (sheet.right() - sheet.left()) * 0.3;
    for (int i = 0; i < int(std::size(kinds)); ++i) {
        const auto option = sheet.add(OptionButtonQMR::borrow(rt::textOf(NAME, i)));
        option->resetOptButton(say(kinds[i].option), 1);
        option->setGroupName(NAME);
        option->tag = i;
        if (i == propLevelTypeSelect_) option->setSelected(true);
        sheet.end = top;
        sheet.put(*option, sheet.left() + i * pitch, Ui::verSpace2());
    }
    OptionButton::addGroupCallBack(
        NAME, rt::handler(this, [this] { propLevelTypeSelect_ = rt::toInt(OptionButton::getSltTags(NAME)[0]); }));
    return {.title = say("dyqc_title"),
            .buttons = QmBtnPm::getAtsBtns(
                QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, say("btn_cancel"), "cancel", "dyqc_cancel"),
                QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("btn_sure"), "confirm", "dyqc_sure"))};
}

void GeneralDaYaQunChenBox::confirm()
{
    const Kind& kind = kinds[propLevelTypeSelect_];
    close();
    Sections::actSection(
        GeneralSltWindow::NAME,
        GeneralSltWindow::createParam({.genVec = guestsFor(kind),
                                       .maxSltNum = getMaxSelectNum(),
                                       .upTxt = say(kind.topText),
                                       .sltChangeFun = rt::handler(this, &GeneralDaYaQunChenBox::countGuests),
                                       .confirmClickFun = rt::handler(this, &GeneralDaYaQunChenBox::serve),
                                       .cancelClickFun = rt::handler(&GeneralSltWindow::close),
                                       .isSltGenLegal = rt::handler(this, &GeneralDaYaQunChenBox::mayCome)}),
        NAME);
}

// --- For the picker

bool GeneralDaYaQunChenBox::mayCome() const
{
    if (int(GeneralSltWindow::instance().selectVec().size()) < getMaxSelectNum()) return true;
    FlyBox::addFlyMsg(say(rt::textOf("dyqc_cityNum_", getMaxSelectIndex())), NAME);
    return false;
}

void GeneralDaYaQunChenBox::countGuests() const
{
    auto& picker = GeneralSltWindow::instance();
    picker.resetDownText(say("dyqc_selectDown", rt::record({{"genNum", picker.selectVec().size()}})));
}

void GeneralDaYaQunChenBox::serve() const
{
    const Generals& guests = GeneralSltWindow::instance().selectVec();
    if (guests.empty()) return FlyBox::addFlyMsg(say("genSelect_none"), NAME);
    const Value gids = rt::array();
    for (const auto& guest : guests)
        gids.push(guest->genKey());
    sendHome(NetCCmdType::DO_DYQC_WINE, {{"gids", gids}, {"cmdType", propLevelTypeSelect_}});
    SoundManager::instance().PlaySound(kinds[propLevelTypeSelect_].sound);
    GeneralSltWindow::close();
}

} // namespace game
