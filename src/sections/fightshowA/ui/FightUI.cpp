#include "sections/fightshowA/ui/FightUI.h"
#include "basic/language/Say.h"
#include "runtime/value/Random.h"

#include "basic/fight/Fight.h"
#include "basic/net/command/FightCmd.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/server/ServerFight.h"
#include "sections/fightshowA/ui/FightController.h"
#include "sections/fightshowA/ui/HeadListUI.h"
#include "sections/fightshowA/ui/Panels.h"
#include "sections/fightshowA/ui/SkillPoints.h"
#include "sections/fightshowA/ui/Switches.h"
#include "sections/help/HelpView.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/WorldNotice.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using rt::Value;
using Face = FightShowAInterface;
using Ui = UiBaseConfig;

constexpr int patienceSeconds = 5, countdownIsHeardFrom = 10;
constexpr double adviceChance = 0.3;

bool isTakenOver() { return FightData::isMyBattle() && !FightData::isMyControlBattle(); }

void tell(const rt::Key& text, const Value& fields = {}) { FlyBox::addFlyMsg(say(text, fields), FightUI::NAME); }

void enable(QmButton& button, bool isEnabled)
{
    button.setClickEnabled(isEnabled);
    button.setTint(isEnabled ? 0xFFFFFF : 0x8A8078);
}

} // namespace

struct FightUI::Button
{
    rt::Ref<QmButton> FightUI::* field;
    const char *style, *key;
    void (FightUI::*act)();
    bool waitsForMovie;
    const char* caption = nullptr; // beside those of the bottom bar
};
const FightUI::Button FightUI::buttons[] = {
    {&FightUI::btn_help_, QmButtonStyle::iconBtnHelp, "FightUI_help", &FightUI::openHelp, true},
    {&FightUI::escapeBtn_, QmButtonStyle::Btn_Fight_Chetui, "FightUI_escape", &FightUI::escape, true},
    {&FightUI::resetBtn_, QmButtonStyle::Btn_F_Set, "FightUI_set", &FightUI::openSettings, true},
    {&FightUI::switchBtn_, QmButtonStyle::Btn_Order_Switch, "switchBtn", &FightUI::openOrder, false, "fight_order"},
    {&FightUI::suggestBtn_, QmButtonStyle::Btn_recommended, "suggestBtn", &FightUI::suggest, false, "fight_suggest"},
};

FightUI::FightUI() = default;
FightUI::~FightUI() = default;

// --- Building

void FightUI::init(const Fighters& wuArr, const rt::Ref<rt::Sprite>& topContain)
{
    wuList_ = wuArr;
    FightData::setGivingUp(false);
    if (!contain_) {
        contain_ = rt::make<rt::Sprite>();
        headSpr_ = rt::make<rt::Sprite>();
        makeBands();
        makeButtons();
    }
    if (!contain_->parent()) topContain->addChild(contain_);
    if (genList_) genList_->removeFromParent();
    refreshTopTexts();

    isAutoFight_ = isAutoChosen() || isTakenOver();
    AutoFightUI::instance().init(*headSpr_, FightLayout::halfBarY() - Ui::verSpace1(),
                                 rt::handler(this, &FightUI::autoFightHandler));
    for (const auto& fighter : wuList_)
        fighter->setLastSkillId();
    refreshDots();
    refreshDots(-1, false);
    sortChangelFun();
    refreshBtnState();
    showHead();
    applySpeed();
    showGuide();
    WatchUI::instance().show(*contain_, boxOf(*enemyDotUI_).bottom() + Ui::verSpace1());
}

void FightUI::makeButtons()
{
    for (const auto& row : buttons) {
        const auto button = this->*row.field = parts_.keep(QmButton::borrow(row.style, row.key), {});
        button->setMouseEvtFun(rt::handler(this, [this, &row] {
            if (row.waitsForMovie && FightController::instance().isMovie()) return;
            HeadListUI::instance().close();
            (this->*row.act)();
        }));
        (&row == buttons ? contain_ : headSpr_)->addChild(button);
        if (!row.caption) continue;
        const auto caption = makeText(QmTFStyle::Proper_TF2, say(row.caption));
        caption->moveTo(button->width() + Ui::px(4), (button->height() - caption->height()) / 2);
        button->addChild(caption);
        button->resetTouchSize(5, 3, 5, 5 + caption->width());
        button->setBkWidth(std::floor(button->bkWidth()) + 1); // the area counts from the next change of size
    }
    const double underBand = WorldNotice::bottomEdge(); // of his adviser's words
    const double inBar = FightLayout::barY() + 0.675 * FightLayout::barHeight() - switchBtn_->height() / 2;
    btn_help_->moveTo(Ui::leftGap3(), Ui::extH() + (Ui::topH2() + Ui::px(12) - btn_help_->height()) / 2);
    escapeBtn_->moveTo(Ui::stageW() - Ui::leftGap3() - escapeBtn_->width(), underBand);
    resetBtn_->moveTo(escapeBtn_->x() - Ui::leftGap3() - resetBtn_->width(), underBand);
    switchBtn_->moveTo(FightLayout::leftWingX(), inBar);
    suggestBtn_->moveTo(FightLayout::leftWingX() + FightLayout::headWidth() + Ui::leftGap4(), inBar);
    enemyDotUI_->moveTo(boxOf(*escapeBtn_).right(), boxOf(*escapeBtn_).bottom() + Ui::verSpace1());

    headSpr_->addChild(fightButton_ = rt::make<FightButton>());
    FightButton::testBtn = false;
    fightButton_->init(rt::handler(this, &FightUI::fightTouchHandler));
    fightButton_->moveTo((Ui::stageW() - FightButton::fightWidth()) / 2, FightLayout::halfCircleY() + Ui::verSpace2());
}

void FightUI::refreshHeadList()
{
    const double top = FightLayout::halfBarY(), bottom = FightLayout::barY() + 0.35 * FightLayout::barHeight();
    HeadListUI::instance().init(headSpr_, {fightButton_->x(), top, FightButton::fightWidth(), bottom - top},
                                rt::handler(this, [this] { refreshCosetNum(); }));
}

void FightUI::refreshBtnState()
{
    if (!contain_) return;
    const bool mayAct = canMyAttack(), takesPart = FightData::isMyBattle(), steers = takesPart && !isTakenOver();
    HeadListUI::instance().setMouseClickEnabled(mayAct);
    JinengPointsUI::instance().setHealpVis(mayAct && steers);
    switchBtn_->setVisible(takesPart);
    suggestBtn_->setVisible(takesPart);
    enable(*switchBtn_, steers && mayAct);
    enable(*suggestBtn_, steers && mayAct && !FightData::witness());
    fightButton_->setState(takesPart && mayAct, isTakenOver());
    if (steers && FightData::canAotu() && !BanHaoVerifying::autoFightHide())
        AutoFightUI::instance().show(isAutoFight_);
    else
        AutoFightUI::instance().hide();
}

void FightUI::showGuide()
{
    const auto guides = FightData::guideData();
    const int round = FightData::game_turn();
    if (!canMyAttack() || isTakenOver()) return;
    // Once a round: a change of places builds the controls anew, and so does a move that nobody has heard.
    if (std::exchange(guidedRound_, round) == round) return;
    if (const auto ofRound = guides[rt::textOf("id", round)]; ofRound.truthy())
        TouchGuideManager::show(keyOf(ofRound));
    else if (round < 1 && guides["id"].truthy())
        TouchGuideManager::show(keyOf(guides["id"]));
}

// All but the switch of auto fight, or he could not take over while a round plays.
void FightUI::hideUI() const
{
    if (!contain_ || !contain_->parent()) return;
    AutoFightUI::instance().standAlone(*contain_->parent());
    contain_->removeFromParent();
}

void FightUI::hideAllBottom() const
{
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{headSpr_, resetUI_, genList_})
        if (part) part->removeFromParent();
    if (enemyDotUI_) enemyDotUI_->setVisible(false); // until the next build
    if (btn_help_) btn_help_->setVisible(false);     // it would show through the result, which lets no tap pass
    AutoFightUI::instance().removeFromParent();
    WatchUI::instance().dispose();
    WorldNotice::instance().takeBack(advice_);
}

void FightUI::changeHands()
{
    isAutoFight_ = isAutoChosen() || isTakenOver();
    refreshBtnState();
}

void FightUI::dispose()
{
    guidedRound_ = -1;
    submitWatch_.cancel();
    retreatWatch_.cancel();
    wuList_.clear();
    HeadListUI::instance().dispose();
    AutoFightUI::instance().dispose();
    disposeDisplays();
    parts_.giveBackAll();
    for (const auto& row : buttons)
        this->*row.field = nullptr;
    if (fightButton_) std::exchange(fightButton_, nullptr)->dispose();
    if (contain_) contain_->removeFromParent();
    resetUI_ = nullptr;
    genList_ = nullptr;
    contain_ = headSpr_ = nullptr;
}

// --- The move

bool FightUI::canMyAttack() const
{
    return isTakenOver() || (FightData::isMyTurn() && !isAutoFight_ && FightData::state() == FightData::WAITC &&
                             FightData::isMyControl());
}

bool FightUI::canChangePos() const
{
    return FightData::canSwitch() && !TouchGuideManager::isFor(FightShowA::NAME) && canMyAttack() && !isTakenOver();
}

void FightUI::fightTouchHandler()
{
    HeadListUI::instance().close();
    fightBtnHandler();
}

void FightUI::fightBtnHandler()
{
    if (FightData::isGiveUpFlag()) return;
    rt::guarded(NAME, [&] {
        delayTime_ = now();
        submitWatch_ ? submitWatch_.cancel()
                     : submitWatch_.eachFrame(rt::handler(this, &FightUI::fightBtnDelayHandler));
        if (isTakenOver()) return FightCmd::controlMyself();
        if (!isAutoFight_) submit();
    });
}

void FightUI::submit()
{
    if (const int lacking = costNum - FightData::myDot(); lacking > 0) {
        tell("fg_shqbz", rt::record({{"num", lacking}}));
        if (!FightData::isPvp()) return;
        FightController::instance().showAutoAttack();
    } else {
        Face::showController(rt::record({{"status", Face::SUBMIT}}));
    }
    SkillDotUI::instance().dispose();
    refreshBtnState();
}

void FightUI::fightBtnDelayHandler()
{
    if (FightData::state() != FightData::WAITS) return submitWatch_.cancel();
    if (now() - delayTime_ <= patienceSeconds) return;
    FightData::takeMoveBack();
    submitWatch_.cancel();
    FlyBox::addUnheardMsg(say("fight_moveUnheard"), NAME);
    Face::showController();
    Log::pushLogToNet(rt::textOf("提交战斗超时：", FightData::turn(), "|", FightData::game_turn()));
}

void FightUI::refreshBtnText(int secondsLeft)
{
    if (!fightButton_) return;
    if (secondsLeft < 0 || !FightData::isPvp() || !FightData::isMyTurn()) {
        refreshBtnState();
        return fightButton_->hideCountDown();
    }
    if (FightCamera::instance().isEffect()) return;
    fightButton_->showCountDown(secondsLeft);
    if (secondsLeft == 0) SoundManager::instance().PlaySound("sou_countdown_02", {.volume = 4});
    if (secondsLeft > 0 && secondsLeft <= countdownIsHeardFrom) SoundManager::instance().PlaySound("sou_countdown_01");
    HeadListUI::instance().setMouseClickEnabled(canMyAttack());
}

// --- Auto fight

bool FightUI::isAutoChosen() { return Cookie::user()["autoFight"].truthy() && FightData::canAotu(); }

void FightUI::setAutoFight(bool isOn)
{
    Cookie::user().set("autoFight", isOn);
    Cookie::flush();
    DoPlayerCustom::setPlayerCustom("autoFight", int(isOn));
}

void FightUI::autoFightHandler()
{
    HeadListUI::instance().close();
    isAutoFight_ = !isAutoFight_;
    tell(isAutoFight_ ? "ft_autoType" : "ft_selfType");
    setAutoFight(isAutoFight_);
    refreshBtnState();
    Face::showController(rt::record({{"status", isAutoFight_ ? Face::AUTO_ON : Face::AUTO_OFF}}));
}

// --- The other buttons

void FightUI::openHelp() { Sections::actSection(HelpView::NAME, HelpView::createParam(NAME), NAME); }

void FightUI::escape()
{
    if (!FightData::canQuit()) return tell("fight_noRetreat");
    if (!FightData::isMyBattle() || isTakenOver()) return Face::exitWitness();
    if (isAutoFight_) return tell("fd_autoCannotescape");
    if (!canMyAttack()) return tell("fd_myturnescape");
    askToGiveUp();
}

void FightUI::askToGiveUp()
{
    const auto choice = [](const char* text, const char* tag) {
        return QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, say(text), tag, tag);
    };
    const bool defends = FightData::witness();
    const auto answers = defends
                             ? QmBtnPm::getAtsBtns(choice("fd_escapeLook", "escapeLook"), choice("fd_giveUp", "giveUp"))
                             : QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), QmBtnPm::BTN_CONFIRM());
    MsgBoxV1::ask(NAME, {.text = say(defends ? "fg_defferEscape" : "fg_qdzdzhd"),
                         .buttons = answers,
                         .answer = rt::handler(this, &FightUI::onEscapeAnswer)});
}

void FightUI::onEscapeAnswer(const std::string& tag)
{
    if (!contain_) return;
    if (tag == "escapeLook") return Face::exitWitness();
    if (tag != "giveUp" && tag != QmBtnPm::BTN_KEY_CONFIRM) return;
    Fight::giveUpFight(FightData::nowArea(), FightData::nowCity(), FightData::id());
    FightData::setGivingUp(true);
    retreatWatch_.afterMs(patienceSeconds * 1000, rt::handler(this, &FightUI::fightOnUnlessOver));
}

// Until the controls are built anew he could not fight on. The retreat may still come about.
void FightUI::fightOnUnlessOver()
{
    if (!FightData::isGiveUpFlag() || FightData::isOver()) return;
    FlyBox::addUnheardMsg(say("fight_retreatUnheard"), NAME);
    Face::showController();
}

void FightUI::openSettings()
{
    if (!resetUI_) resetUI_ = rt::make<ResetUI>();
    contain_->addChild(resetUI_);
    resetUI_->show();
    resetUI_->moveTo(boxOf(*resetBtn_).right() - resetUI_->width(), boxOf(*resetBtn_).bottom() + Ui::verSpace1());
}

void FightUI::openOrder()
{
    const auto living = FightShowUi::instance().getExistFigherByTeam(FightData::myTeamIndex());
    if (living.size() < 2) return tell("fd_cannotswitch");
    if (!genList_) genList_ = rt::make<GenListUI>();
    contain_->addChild(genList_);
    genList_->setDataFun(living, rt::handler(this, &FightUI::sortChangelFun));
    genList_->show();
    genList_->moveTo(switchBtn_->x(), switchBtn_->y() - Ui::verSpace1() - genList_->height());
}

void FightUI::sortChangelFun()
{
    GenListUI::number(wuList_);
    refreshHeadList();
}

// --- A suggestion

void FightUI::suggest() { AI::productAI(FightData::fightData(), rt::handler(this, &FightUI::aiResultFun)); }

void FightUI::aiResultFun(const Value& suggestions)
{
    HeadListUI::instance().showJinnegAni();
    if (suggestions.isNothing()) return;
    for (const auto& fighter : wuList_) {
        fighter->choosePlainAttack(); // or an old choice of one who is left out would be paid for too
        for (const auto& suggestion : suggestions.items()) {
            if (suggestion["wuPos"] != fighter->pos) continue;
            const int known = fighter->getJiIdBySkillId(keyOf(suggestion["skillObj"]["id"]));
            fighter->setJiId(known >= 0 ? known : rt::toInt(suggestion["jiPos"]));
        }
    }
    sortChangelFun();
    refreshCosetNum();
    const bool beginsAtOnce = Cookie::user()["tuijianzhandouSet"].orElse(true).truthy();
    if (beginsAtOnce) fightTouchHandler();
    advise(beginsAtOnce);
}

void FightUI::advise(bool hasBegun)
{
    const auto lacks = [&](bool (Fighter::*has)() const) {
        return !std::ranges::all_of(wuList_, [&](const auto& fighter) { return (*fighter.*has)(); }) &&
               rt::random() < adviceChance;
    };
    const char* advice = lacks(&Fighter::isHasGongNu)    ? "tuijian_gongnu"
                         : lacks(&Fighter::isJinengFull) ? "tuijian_jineng"
                                                         : "tuijian_ok";
    const Value next = rt::record({{"next", say(hasBegun ? "fight_suggestionBegun" : "fight_suggestionReady")}});
    const auto words = say(advice, next);
    if (words != advice_) WorldNotice::instance().takeBack(std::exchange(advice_, words)); // the same ones run on
    WorldNotice::instance().addNotice(advice_, NAME);
}

} // namespace game
