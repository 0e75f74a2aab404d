#include "sections/biography/BiographyWindow.h"

#include "basic/component/ShowMapLoad.h"
#include "basic/component/general/GenCardCell.h"
#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GFightPowReCmd.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "component/Backdrop.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/biography/BiographyEntry.h"
#include "sections/biography/ui/BioCard.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/general/slt/SltToMiniBattle.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/MsgPm.h"
#include "sections/message/Sheet.h"
#include "stream/StreamManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Ui = UiBaseConfig;

const Key kingId{ConGenBase::CUST_CR_KING_ID};

const ConBiographyBase& table() { return ConBiographyBase::instance(); }
GeneralSltWindow& picker() { return GeneralSltWindow::instance(); }

void fly(const char* textKey, const char* name, const Value& value)
{
    FlyBox::addFlyMsg(say(textKey, rt::record({{name, value}})), BiographyWindow::NAME);
}

// What the table does not know: the king's own.
Value cfgOf(const Key& genId)
{
    const auto king = genId == kingId ? UIdentity::instance().kingMasterGen() : nullptr;
    return king ? king->genCfg() : Value();
}

std::string nameOf(const Key& genId) { return ConGenBase::instance().getGenName(genId, cfgOf(genId)); }

bool hasGrade(const Key&, const std::string&, const Key&, const Value& genObj)
{
    return rt::toInt(genObj["grade"]) >= table().getGenToBattleMinGdLmt(keyOf(genObj["id"]), genObj["cfg"]);
}

void fillCard(KivChildItem& cell)
{
    const auto battle = cell.itemDt().as<BiographyBattle>();
    cell.extraUiObj<CardInCell<BioBatCard>>().card->resetBioCard(*battle, cell.itemWidth(), cell.itemHeight());
    cell.resetTouchItemBack("battle_" + battle->id().text());
}

} // namespace

// --- Life

void BiographyWindow::initUiFun()
{
    CollectionWindow::initUiFun();
    setBottom();
    const rt::Rect place{(modStageW() - BioCard::getCardWidth()) / 2, Ui::topY3() + Ui::verSpace1(),
                         BioCard::getCardWidth(), BioCard::getCardHeight()};
    makeList(place.bottom(),
             {.cell = {BioBatCard::getItemWidth(), BioBatCard::getItemHeight()}, .gap = {0, Ui::verSpace1()}});
    header_ = keep(rt::make<BioCard>());
    header_->moveTo(place.x, place.y);
    bottomSprite()->addChild(header_);
    onTap(*keep(touchPatch(*bottomSprite(), place)), NAME, "bioCard", [] { Sections::clearSection(NAME, true); });
}

void BiographyWindow::disposeUiFun()
{
    header_ = nullptr;
    battle_ = nullptr;
    CollectionWindow::disposeUiFun();
}

void BiographyWindow::initEvtFun()
{
    CollectionWindow::initEvtFun();
    listen(UBattle::BAT_CHANGE, rt::handler(this, &BiographyWindow::onBattleChanged));
    for (const Key& answer : {Key(Logic113Editor::ENTER_BATTLE_FAIL), Key(Logic113Editor::ENTER_BATTLE_SUCCESS)})
        listen(answer, rt::handler(this, [] { ShowMapLoad::hide(); }));
    eachFrame(rt::handler(this, &BiographyWindow::watchTheWait));
}

void BiographyWindow::runCurModFun()
{
    auto& store = UBiography::instance();
    const auto biography = store.getBiography(NAME, bioId());
    showShare(store.getBioRelatedFtCompPrc(bioId()), biography->name());
    header_->resetBioCard(*biography, BioCard::getCardWidth(), BioCard::getCardHeight());
    const auto& battles = biography->bioBatVec();
    fillList(rt::array(std::vector<Value>(battles.begin(), battles.end())), rt::handler(&fillCard),
             rt::handler(this, &BiographyWindow::onCard));
}

void BiographyWindow::stopCurModFun() { ShowMapLoad::hide(); }

// --- From a tap to the command

void BiographyWindow::onCard(const Key&, const Key& type, int, int, KivChildItem& cell)
{
    if (type == TouchType::CLICK && !ShowMapLoad::isShown())
        trySendGensToBattle(cell.itemDt().as<BiographyBattle>(), USUAL);
}

void BiographyWindow::trySendGensToBattle(const rt::Ref<BiographyBattle>& battle, FightType type)
{
    if (battle->locked()) return fly("bioBattleLockedPleaseWait", "bioBatName", battle->name());
    if (type == WITH_KING ? !UIdentity::instance().kingMasterGen() : !mayFightToday(battle)) return;
    battle_ = battle;
    fightType_ = type;
    std::vector<Key> required = battle->fixedGenArr();
    const auto chief = std::find(required.rbegin(), required.rend(), bioId());
    if (type == WITH_KING && chief != required.rend()) *chief = kingId;
    pickGenerals(required);
}

// A battle that is won is offered to the king first.
bool BiographyWindow::mayFightToday(const rt::Ref<BiographyBattle>& battle)
{
    const bool isWon = battle->isComplete();
    if (isWon && !battle->isKingFtComplete() && UIdentity::instance().kingMasterGen()) {
        MsgBoxV1::ask(NAME,
                      {.text = say("bioBat_kingGenGotoFt"),
                       .confirm = {rt::handler(this, [this, battle] { trySendGensToBattle(battle, WITH_KING); })}});
        return false;
    }
    const int most = isWon ? table().getBioBatDayRFTimesLmt() : UBiography::instance().getDayBatComNumLmt();
    if (UAny::instance().getDayAny(isWon ? "bioBatRFTimes" : "bioBatComNum") < most) return true;
    fly(isWon ? "bioBatDayRFTimesLmtMsg" : "bioBatDayComNumLmtMsg", isWon ? "dayRFTimesLmt" : "dayComNumLmt", most);
    return false;
}

void BiographyWindow::pickGenerals(const std::vector<Key>& required)
{
    using Term = GenSltTerm;
    const Generals candidates = UGenList::instance().getGenVecMatchTerm(
        NAME, Term::getMultiTerm(Term::getTermAreaKingdom({}, UserData::uid()), Term::getGenIdListTerm(required),
                                 Term::getExtSltCallFun(&hasGrade), Term::getSortTerm(Term::SORT_TYPE_POWER)));
    const Value names = rt::array();
    for (const Key& id : required) {
        names.push(nameOf(id));
        if (std::ranges::any_of(candidates, [&](const auto& general) { return general->id() == id; })) continue;
        return MsgBoxV1::showMsg(
            NAME,
            say("bioGoBattleLackGen", rt::record({{"genName", nameOf(id)},
                                                  {"minQltLmt", table().getGenToBattleMinGdLmt(id, cfgOf(id)) + 1}})));
    }
    Sections::show(
        GeneralSltWindow::NAME, NAME,
        GeneralSltWindow::createToMiniBattleParam(
            battle_->id(), {.genVec = candidates,
                            .maxSltNum = int(required.size()),
                            .upTxt = say("bioBatSltGenTopMsg", rt::record({{"genNames", names.join("、")}})),
                            .downTxt = say("bioBatSltGenDownMsg", rt::record({{"bioName", table().getBioName(bioId())},
                                                                              {"bioBatName", battle_->name()}})),
                            .sltChangeFun = rt::handler(this, &BiographyWindow::onPicked),
                            .confirmClickFun = rt::handler(this, &BiographyWindow::onPickConfirmed),
                            .cancelClickFun = rt::handler(&GeneralSltWindow::close)}));
    if (const int power = GFightPowReCmd::instance().getBioFightPowReCmd(battle_->id())) picker().setFtTeamTjPow(power);
}

rules::EntryCost BiographyWindow::costOfPicked(FightType type) const
{
    std::vector<Key> ids;
    std::vector<Value> cfgs;
    for (const auto& general : picker().selectVec()) {
        ids.push_back(general->id());
        cfgs.push_back(general->genCfg());
    }
    return table().getBioBatEnterCost(battle_->id(), bioId(), ids, cfgs, type);
}

void BiographyWindow::onPicked() const
{
    const Generals& picked = picker().selectVec();
    if (picked.empty()) return picker().resetUpText();
    const rules::EntryCost cost = costOfPicked(fightType_);
    const bool hasKing = std::ranges::any_of(picked, [](const auto& general) { return general->id() == kingId; });
    picker().resetUpText(
        say("map_fight_cost", rt::record({{"num", picked.size()}, {"gmn", cost.gameMoney}, {"fn", cost.food}})) +
        (hasKing && fightType_ == WITH_KING ? rt::textOf(" ¤", table().getKingGenEnterUserMoney()) : ""));
}

void BiographyWindow::onPickConfirmed()
{
    const Generals& picked = picker().selectVec();
    if (const auto needed = battle_->fixedGenArr().size(); picked.size() < needed)
        return fly("bioBatSltGenLackNum", "genNum", needed);
    for (const auto& general : picked)
        if (std::ranges::count_if(picked, [&](const auto& other) { return other->id() == general->id(); }) > 1)
            return fly("bioGoBattleSltGenOnlyOnceLmt", "genName", ConGenBase::instance().getGenName(general->id()));
    if (!GRwdCost::isUsrWealthEnough(costOfPicked(fightType_).list(), true)) return;
    MsgBoxV1::ask(NAME, {.text = say("battleSltGensConfirmMsg"),
                         .confirm = {rt::handler(this, &BiographyWindow::confirmGotoBattle)}});
}

void BiographyWindow::confirmGotoBattle()
{
    DoBiographyActionV1::Army army{};
    for (const auto& general : picker().selectVec()) {
        army.areas.push_back(general->area().text());
        army.gids.push_back(general->genKey().text());
        army.citys.push_back(SltToMiniBattle::instance().getGenCityKey(*general).text());
        army.pow += general->getFightPower();
        army.hp += general->hp();
    }
    GeneralSltWindow::close();
    ShowMapLoad::show(*topSprite());
    patience_.begin();
    DoBiographyActionV1::gotoBiographyBattle(bioId(), battle_->id(), army, fightType_);
}

// While the sign is shown no battle can be tapped.
void BiographyWindow::watchTheWait()
{
    if (ShowMapLoad::isShown() && (patience_.hasRunOut() || !StreamManager::instance().connected()))
        ShowMapLoad::hide();
}

void BiographyWindow::onBattleChanged(const Key&, const Value& batId)
{
    if (!battle_ || batId != battle_->id().text()) return;
    Sections::backToCustSection("worldMap");
    BiographyEntry::showBattle(keyOf(batId), NAME);
}

} // namespace game
