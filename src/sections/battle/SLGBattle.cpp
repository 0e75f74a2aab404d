#include "sections/battle/SLGBattle.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/rules/Board.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"
#include "core/Sections.h"
#include "core/TopBars.h"
#include "sections/battle/SLGBatFinalWindow.h"
#include "sections/battle/state/SLGMainMap.h"
#include "sections/battle/state/SLGMainMapPlayer.h"
#include "sections/battle/ui/SLGBatTitle.h"
#include "sections/battle/ui/SLGDownBtns.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/progressBar/ProgressBar.h"
#include "utils/math/MathEx.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr int progressTicks = 6, progressFrames = 30, surrender = 1;

} // namespace

void SLGBattle::hideProcessBar() { ProgressBar::hideProgress(NAME, true); }

std::string SLGBattle::curCtrlMaster() const { return rules::textOrEmpty(batObj()["curCtrlMaster"]); }

bool SLGBattle::isBattleModActive() const { return Sections::nearActSection().get() == this; }

TopBarType::Word SLGBattle::getTopBarValue() const { return TopBars::WEALTH; }

// --- What a record says

std::string_view SLGBattle::getMainStateFromBatObj(const Value& batObj)
{
    const Key fightId = rules::keyOf(batObj["fight"]["fightId"]);
    const bool isThere =
        fightId && UserData::getAreaData(UserData::pveKey(), RootKey::FIGHTDATAALL, fightId).isRecord();
    return isThere ? SLGState::FIGHTING : SLGState::MAIN_MAP;
}

std::string_view SLGBattle::getExtStateFromBatObj(const Value& batObj)
{
    if (batObj["state"] != int(UBattle::RUNNING)) return SLGState::EXT_OVER;
    return batObj["curCtrlMaster"].truthy() ? SLGState::EXT_TEAM_CTRL : SLGState::EXT_IDLE;
}

Key SLGBattle::getRndNextSltCity(const Value& batObj)
{
    std::vector<Key> waiting;
    for (const auto& [key, city] : batObj["citys"].entries())
        if (city["masterId"].truthy() && city["masterId"] == batObj["curCtrlMaster"] &&
            !batObj["rndCitys"][key].truthy())
            waiting.push_back(key);
    return waiting.empty() ? Key() : waiting[std::size_t(MathEx::getrandom(double(waiting.size())))];
}

Key SLGBattle::getCityChiefGenKey(const Value& batObj, const Key& cityKey) const
{
    const rules::Board board(clientTables(), batObj);
    if (!battle_ || board.ownerOf(cityKey).empty()) return {};
    std::vector<rt::Ref<General>> candidates;
    for (const Key& key : board.generalsAt(cityKey))
        if (const Value entry = batObj["gens"][key];
            entry["masterId"] == board.ownerOf(cityKey) && !rules::GeneralRecord(entry).isAssistant())
            candidates.push_back(battle_->genList().getGeneral(key));
    BattleGenList::sortGenArr(candidates);
    return candidates.empty() ? Key() : candidates.front()->genKey();
}

Value SLGBattle::getCityChiefGenObj(const Value& batObj, const Key& cityKey) const
{
    return batObj["gens"][getCityChiefGenKey(batObj, cityKey)].orElse(nullptr);
}

bool SLGBattle::isCityRndComplete(const Value& batObj, const Key& cityKey) const
{
    return !getCityChiefGenObj(batObj, cityKey)["masterId"].truthy() || batObj["rndCitys"][cityKey].truthy();
}

// --- Life

void SLGBattle::showFun()
{
    showLayers(true);
    CoverableWin::showFun();
}

void SLGBattle::initEvtFun()
{
    CoverableWin::initEvtFun();
    eachFrame(rt::handler(this, &SLGBattle::onFrame));
}

void SLGBattle::runCurModFun()
{
    ProgressBar::showProgress(NAME, 100, say("fightBase_enterMap"), progressTicks, ProgressBar::PROCESSBAR_IMG1);
    progressKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(&hideProcessBar), 1, progressFrames);
    SLGMainMapPlayer::instance().prepareLoadRes();
    battle_ = UBattle::instance().getBattle(NAME, rules::keyOf(sectionSwitch()["battleId"]));
    mainState = SLGState::NONE;
    extState = SLGState::EXT_NONE;
    timeStamp_ = 0;

    SLGBatTitle& title = SLGBatTitle::instance();
    title.resetSLGTitle();
    title.moveTo(0, Ui::topY1());
    topSprite()->addChild(rt::Ref(&title));

    SLGDownBtns& buttons = SLGDownBtns::instance();
    buttons.resetDownList(rt::handler(this, &SLGBattle::onButton));
    buttons.moveTo(Ui::leftGap3(), Ui::stageH() - Ui::verSpace1());
    bottomSprite()->addChild(rt::Ref(&buttons));
}

void SLGBattle::stopCurModFun()
{
    DelayCall::dlt(std::exchange(progressKey_, 0));
    hideProcessBar();
    SLGState::disposeStates();
    SLGBatTitle::instance().clear();
    SLGDownBtns::instance().clear();
    battle_ = nullptr;
    ftSleeping_ = false;
}

void SLGBattle::showLayers(bool areShown) const
{
    topSprite()->setVisible(areShown);
    bottomSprite()->setVisible(areShown);
}

void SLGBattle::sleepToFighting()
{
    if (std::exchange(ftSleeping_, true)) return;
    showLayers(false);
    SLGMainMapPlayer::instance().sleepToFighting();
}

void SLGBattle::doSecAutoStart()
{
    if (!std::exchange(ftSleeping_, false)) return CoverableWin::doSecAutoStart();
    showLayers(true);
    SLGMainMapPlayer::instance().wakeUpFromFighting();
}

// --- Each frame

void SLGBattle::onFrame()
{
    if (!isBattleModActive() || !battle_) return;
    if (!batObj().isRecord()) return closeCurWindow(); // there never was one, or it has been deleted
    rfDataFrameEvtFun();
    aiFrameEvtFun();
    SLGState::update();
}

void SLGBattle::rfDataFrameEvtFun()
{
    const Value record = batObj();
    if (!SLGState::isRfBatObjEnable() || record["timeStamp"] == timeStamp_) return;
    battle_->genList().refreshAttGensHp();

    if (mainState == SLGState::NONE || record["lastTimeStamp"] != timeStamp_) {
        if (mainState != SLGState::NONE) SLGState::getSLGState(mainState).dispose();
        mainState = getMainStateFromBatObj(record);
        timeStamp_ = record["timeStamp"].number();
        return SLGState::getSLGState(mainState).resetSLGState();
    }
    if (const int count = rt::toInt(record["acts"]["actNum"])) {
        SLGState& state = SLGState::getSLGState(mainState);
        if (mainState == SLGState::MAIN_MAP && !state.running()) return state.resetSLGState();
        SLGMainMap::instance().playAct(record["acts"][rt::textOf("act", count - 1)]);
    }
    timeStamp_ = record["timeStamp"].number();
}

void SLGBattle::aiFrameEvtFun() const
{
    if (!battle_->isBatRunning() || !SLGState::isTeamCtrlEnable()) return;
    if (curCtrlMaster() == UserData::uid()) SLGMainMap::instance().tryAutoSltTeamCtrlCity();
    if (curCtrlMaster() == UBattle::ENEMY) SLGAiCtrl::instance().ai();
}

// --- The player

void SLGBattle::onButton(ButtonBase& button)
{
    if (button.label() == SLGDownBtns::BTN_ESCAPE) tryDoEscapeEvtFun();
    if (button.label() == SLGDownBtns::BTN_ZHANGUO && SLGState::isTouchEnable()) showFinalWindow();
}

void SLGBattle::showFinalWindow()
{
    if (!showing()) return;
    const auto onClosed = [this] {
        if (battle_ && !battle_->isBatRunning()) closeCurWindow();
    };
    Sections::show(SLGBatFinalWindow::NAME, asideName(), SLGBatFinalWindow::createParam(rt::handler(this, onClosed)));
}

bool SLGBattle::tryDoEscapeEvtFun()
{
    if (!SLGState::isTouchEnable()) return true;
    if (!battle_->isBatRunning()) return closeCurWindow(), true;

    MsgBoxV1::ask(asideName(), {.text = say("battle_withDrawOrJustGoOutMsg"),
                                .title = battle_->name(),
                                .speaker = MsgPm::getDefGen(),
                                .options = MsgPm::getSlgOpts(
                                    MsgPm::getOpts(say("battle_JustBackToMainMap"), say("battle_SurrenderToMainMap")),
                                    {}, 0, say("battle_backStyle")),
                                .buttons = QmBtnPm::getCancelConfirmBtns(),
                                .answer = rt::handler(this, &SLGBattle::onLeaveAnswered)});
    return true;
}

void SLGBattle::onLeaveAnswered(const std::string& tag, int option)
{
    if (tag != QmBtnPm::BTN_KEY_CONFIRM || !battle_) return;
    if (option != surrender) return closeCurWindow();
    MsgBoxV1::ask(NAME, {.text = say("battle_cancelAskMsg"),
                         .title = battle_->name(),
                         .confirm = {rt::handler(&SLGMainMap::instance(), &SLGMainMap::confirmWithDrawFromBattle)}});
}

// A screen that has opened in this frame is not told as the current one yet.
void SLGBattle::closeCurWindow()
{
    if (showing() && Sections::curSecVec().back().get() == this) Sections::backSection(true);
}

} // namespace game
