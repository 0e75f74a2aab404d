#include "sections/fightshowA/ui/FightController.h"

#include "basic/language/Say.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"
#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/error/FightErrorDo.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/over/FightOver.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "sections/fightshowA/ui/HeadListUI.h"

namespace game {

namespace {

using rt::Value;
using Face = FightShowAInterface;

constexpr int retryMs = 6000, lostEndMs = 4000;
// Before the computer moves for the player. Where the controls are away during the replay, this is his only chance to
// take over again.
constexpr int autoPauseMs = 150, autoPauseForHiddenControlsMs = 900;
// After an answer within these frames, controls that were hidden stay hidden: they would only flash up.
constexpr int quickAnswerFrames = 10;

} // namespace

void FightController::reset(const Value& data, const rt::Ref<rt::Sprite>& contain)
{
    if (!contain || FightOver::hasBegun()) return;
    contain_ = contain;
    if (!ticking_) ticking_.eachFrame(rt::handler(this, &FightController::onFrame));

    if (data["status"] == int(Face::SUBMIT)) return submit();
    if (data["status"] == int(Face::AUTO_ON)) return askForAutoMove();
    if (data["status"] == int(Face::AUTO_OFF)) return autoMove_.cancel();
    if (data["type"] == "input" || !FightShowPlay::instance().isPlay()) return beginMove();
    FightUI::instance().init(ownFighters(), contain_); // the player has come in the middle of a turn
}

void FightController::hideAllBottom()
{
    for (auto* appointment : {&ticking_, &autoMove_, &retry_, &wait_})
        appointment->cancel();
    FightUI::instance().hideAllBottom();
}

void FightController::dispose()
{
    hideAllBottom();
    FightUI::instance().dispose();
    contain_ = nullptr;
    announcedRound_ = secondsLeft_ = -1;
    overSince_.reset();
}

// --- A move

Fighters FightController::ownFighters()
{
    return FightShowUi::instance().getExistFigherByTeam(FightData::myTeamIndex());
}

void FightController::beginMove()
{
    for (auto* appointment : {&autoMove_, &retry_, &wait_})
        appointment->cancel();
    if (FightData::isOver()) return; // the list with its end is on its way
    FightData::beginMove();
    for (const int team : {0, 1}) {
        FightShowUi::instance().refreshTeamData(team);
        for (const auto& role : FightShowUi::instance().getExistFigherByTeam(team)) {
            if (role->realAction() == Fighter::ACTION_RUN) continue; // a new wave
            role->goHome();
            if (role->realAction().ends_with("_ready")) role->restoreReady();
            Face::setRoleToward(*role);
            Face::setRoleObjState(*role, 0);
        }
    }
    if (FightErrorDo::isTelling) return;

    auto& controls = FightUI::instance();
    const bool isMine = FightData::isMyControl();
    steers_ = FightData::isMyControlBattle();
    FightData::waitForMove();
    keepPayableChoices();
    controls.init(ownFighters(), contain_);
    if (!isMine) {
        const bool isComputers = steers_ && rules::SideRecord(FightData::nowTeamArr()[FightData::turn()]).isComputers();
        if (isComputers && !FightShowUi::instance().showSkillAni) {
            controls.hideUI();
            wait_.afterFrames(quickAnswerFrames, rt::handler(this, &FightController::showWait));
        } else if (!FightData::isMyTurn()) {
            controls.showWait();
        }
        if (isComputers) send(rt::record(), true);
        return;
    }
    if (std::exchange(announcedRound_, FightData::game_turn()) != FightData::game_turn()) controls.showTurn();
    if (controls.isAutoFight()) askForAutoMove();
}

void FightController::showWait()
{
    if (FightData::state() != FightData::WAITC1) return;
    FightUI::instance().init(ownFighters(), contain_);
    if (!FightData::isMyTurn()) FightUI::instance().showWait();
}

// Each keeps his last skill as long as the points reach, in the order of attack.
void FightController::keepPayableChoices()
{
    auto all = FightShowUi::instance().getExistFigherByTeam(FightData::myTeamIndex(), true);
    std::ranges::stable_sort(all, {}, [](const auto& fighter) { return fighter->atkIndex; });
    int left = FightData::myDot();
    for (const auto& fighter : all) {
        fighter->setLastSkillId();
        if (!fighter->life || (FightData::isMyControl() && fighter->getJiCostDot() > left))
            fighter->choosePlainAttack();
        left -= fighter->getJiCostDot();
    }
}

void FightController::showAutoAttack()
{
    keepPayableChoices();
    HeadListUI::instance().refreshGenIconList();
    FightUI::instance().refreshCosetNum();
}

void FightController::askForAutoMove()
{
    const auto ask = [this] {
        if (FightData::state() != FightData::WAITC || FightData::isGiveUpFlag()) return;
        FightData::waitForServer();
        send(rt::record({{"auto", 1}}), true);
    };
    autoMove_.afterMs(FightShowUi::instance().showSkillAni ? autoPauseMs : autoPauseForHiddenControlsMs,
                      rt::handler(this, ask));
}

void FightController::submit()
{
    if (FightData::state() != FightData::WAITC) return;
    auto fighters = ownFighters();
    std::ranges::stable_sort(fighters, {}, [](const auto& fighter) { return fighter->atkIndex; });
    const auto acts = rt::array();
    for (const auto& fighter : fighters)
        if (const auto* skill = fighter->nowJinengObj())
            acts.push(rt::record({{"member", fighter->index}, {"jiPos", skill->index}}));
    FightData::waitForServer();
    send(rt::record({{"acts", acts}}), false); // the controls watch over this one
}

void FightController::send(const Value& fields, bool retries)
{
    fields.set("city", FightData::nowCity());
    fields.set("id", FightData::id());
    fields.set("team", FightData::myTeamIndex());
    FightCmd::sendFightController(fields);
    if (!retries) return;
    retry_.afterMs(retryMs, rt::handler(this, [this] {
                       if (FightData::state() == FightData::WAITS || FightData::state() == FightData::WAITC1)
                           beginMove();
                   }));
}

// --- Meanwhile

void FightController::onFrame()
{
    countDown();
    watchForLostEnd();
    // Nothing but the record tells that the player steers his side again, or has lost it by waiting too long.
    if (steers_ == FightData::isMyControlBattle() || FightErrorDo::isTelling) return;
    steers_ = !steers_;
    FightShowPlay::instance().isPlay() ? FightUI::instance().changeHands() : beginMove();
}

void FightController::countDown()
{
    const auto deadline = FightData::fightData()["inputDeadline"];
    const bool runs = deadline.truthy() && FightData::state() == FightData::WAITC;
    const int left = runs ? int(std::max<std::int64_t>(rt::toInt64(deadline) - now(), 0)) : -1;
    if (std::exchange(secondsLeft_, left) != left) FightUI::instance().refreshBtnText(left);
}

void FightController::watchForLostEnd()
{
    const auto now = rt::App::instance().now();
    const bool isShown = FightShowPlay::instance().isPlay() || FightOver::hasBegun(); // the winners' film may be long
    if (!FightData::isOver() || isShown) return overSince_.reset();
    if (!overSince_) overSince_ = now;
    if (now - *overSince_ < lostEndMs) return;
    ticking_.cancel();
    FightErrorDo::overFightError();
}

bool FightController::isMovie() const { return SinglePlay::instance().isActionAnimationDue(); }

void FightController::refreshDot(int team, int dots) const
{
    FightUI::instance().refreshDots(dots, FightData::isMyTeam(team));
}

void FightController::showSkill(const std::string& genName, int team, const rt::Key& skillId) const
{
    const auto fields = rt::record({{"name", genName}, {"skill", ConGenSkillBase::instance().getSkillName(skillId)}});
    FightUI::instance().showSkillDes(say(FightData::isMyTeam(team) ? "fight_ownSkill" : "fight_foeSkill", fields));
}

} // namespace game
