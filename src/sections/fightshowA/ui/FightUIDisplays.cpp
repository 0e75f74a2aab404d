// What the controls of a fight show: the two bands, round and wave, skill points, who fights, and who is waited for.
#include "ani2d/AniManager.h"
#include "basic/TextureID.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "component/Taps.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "sections/fightshowA/ui/SkillPoints.h"
#include "sections/fightshowA/ui/Switches.h"
#include "utils/Cookie.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// MINTOTLEWAITFRAME is the least number of frames that the sign of waiting stands; hideWait counts
// against it.
constexpr int tipFrames = 51, turnMs = 1000, MINTOTLEWAITFRAME = 14;

double bandHeight() { return Ui::topH1() + Ui::px(20); }
rt::Rect textLine() { return {0, Ui::extH() + Ui::px(16), Ui::stageW(), Ui::moveTextBoxH()}; }

// An empty node is let through, since callers hand over whatever a member held, made or not.
void takeOff(const rt::Ref<rt::Node2D>& node)
{
    if (node) node->dispose();
}

} // namespace

// --- The bands

void FightUI::makeBands()
{
    // The band begins a tenth of the stage to the left of it and is 1.2 stages wide, so it reaches
    // a tenth past either side. Its height comes from bandHeight, which showHead also uses to hang
    // the enemy's card and the watching banner below it.
    const auto top = makeImage("back0", NAME, {-0.1 * Ui::stageW(), 0, 1.2 * Ui::stageW(), bandHeight()});
    const auto bottom = makeImage("f_back", NAME, {0, FightLayout::barY(), Ui::stageW(), FightLayout::barHeight()});
    contain_->addChild(top);
    contain_->addChild(enemyDumpT_ = makeText(QmTFStyle::Proper_TF2, "", 3));
    contain_->addChild(turnT_ = makeText(QmTFStyle::Proper_TF2, ""));
    contain_->addChild(enemyDotUI_ = rt::make<EnemyDotUI>());
    contain_->addChild(headSpr_);
    headSpr_->addChild(bottom);
    TouchObjects::add(bottom.get(), NAME, "bar", boxOf(*bottom));
}

// game_turn counts from 0, so 1 is added for display. With a limit of 20, turn 2 reads "3/20"; a
// limit of 0 or less leaves out the slash and reads "3".
void FightUI::refreshTopTexts()
{
    const int limit = FightData::maxTurn(), waves = FightData::maxEnemySceneNum();
    const auto round = rt::textOf(FightData::game_turn() + 1, limit > 0 ? rt::textOf("/", limit) : "");
    enemyDumpT_->setText(say("fd_bonum", rt::record({{"num0", FightData::curEnemySceneNum()}, {"num1", waves}})));
    turnT_->setText(sayNum("fd_turndes", round));

    const auto line = textLine();
    const double right = Ui::stageW() - Ui::leftGap3(), middle = line.y + line.height / 2;
    // With several waves the two texts share the line: the wave ends at the middle and the round
    // begins just above it. With a single wave the round alone is centred on the middle.
    enemyDumpT_->moveTo(right - enemyDumpT_->width(), middle - enemyDumpT_->height());
    turnT_->moveTo(right - turnT_->width(), waves > 1 ? middle - Ui::px(2) : middle - turnT_->height() / 2);
    // The running text is made once, and its window keeps the width measured now. It must follow
    // the two moveTo calls above, because its right end is taken from where those texts begin.
    // After disposeDisplays the next refresh builds it again.
    if (!moveT_) {
        const double left = boxOf(*btn_help_).right() + Ui::leftGap3(), fade = Ui::px(50);
        const double end = std::min(turnT_->x(), waves > 1 ? enemyDumpT_->x() : right) - Ui::leftGap2();
        moveT_ = KivMoveTextBox::borrow();
        moveT_->init(end - left, line.height);
        moveT_->moveTo(left, line.y);
        moveT_->loopLast = true;
        moveT_->putNewText(FightData::fightTopTip());
        // The same picture serves for the right end: a scale of -1 turns it round, so that it
        // reaches leftwards from its x.
        const auto mirrored = makeImage("jianbian", NAME, {end, line.y, fade, line.height});
        mirrored->setScaleX(-1);
        // The box goes in at 1 and the two fades at 2 and 3, so the fades are drawn over the ends
        // of the running text.
        for (int index = 1; const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{
                                moveT_.ref(), makeImage("jianbian", NAME, {left, line.y, fade, line.height}), mirrored})
            contain_->insertChild(part, index++);
    }
    // While a skill is being announced in the band, SkillShowUI has a parent; a refresh at that
    // time must not bring the texts back over it.
    setTopTextsShown(!SkillShowUI::instance().parent());
}

// refreshTopTexts must have run once before this is called with a live contain_, since moveT_ is
// made there. The wave text has a condition of its own: it stays hidden in a fight of one wave
// even when the others are shown.
void FightUI::setTopTextsShown(bool areShown) const
{
    if (!contain_) return;
    btn_help_->setVisible(areShown);
    turnT_->setVisible(areShown);
    moveT_->setVisible(areShown);
    enemyDumpT_->setVisible(areShown && FightData::maxEnemySceneNum() > 1);
}

void FightUI::showSkillDes(const std::string& text)
{
    if (!contain_) return;
    SkillShowUI::instance().show(*contain_, text, rt::handler(this, &FightUI::skillCallback));
    setTopTextsShown(false);
}

// A text that comes before refreshTopTexts has made the box is dropped, not kept for later.
void FightUI::pushMoveText(const std::string& text) const
{
    if (moveT_) moveT_->putNewText(text);
}

// --- Skill points

void FightUI::refreshCosetNum(int dot)
{
    if (!contain_) return;
    // The sum is started anew on each call, so it follows whatever skills the fighters of wuList_
    // have chosen now.
    costNum = 0;
    for (const auto& fighter : wuList_)
        costNum += fighter->getJiCostDot();
    auto& points = JinengPointsUI::instance();
    points.init(*headSpr_, FightLayout::halfBarY());
    // A negative dot means that the present value is read from FightData. With 5 points and chosen
    // skills of 2 and 1, refreshCosetNum(-1) shows 5 with a cost of 3, while refreshCosetNum(4)
    // shows 4 with a cost of 0. The cost is also 0 during auto fight or when the player has no
    // control.
    points.nowNum = dot < 0 ? FightData::myDot() : dot;
    points.costNum = dot < 0 && FightData::isMyControl() && !isAutoFight_ ? costNum : 0;
    points.userMax = FightData::myMaxDot();
    points.refreshUI();
}

void FightUI::refreshDots(int dot, bool isMy)
{
    // A missing contain_ may go this way too: refreshCosetNum checks for it first and returns.
    if (isMy || !contain_) return refreshCosetNum(dot);
    enemyDotUI_->setVisible(ConVipBase::instance().isEnemyDotShow(UVip::instance().getUsrVipLv()));
    enemyDotUI_->show(dot < 0 ? FightData::enemyDot() : dot);
    // The bounds are read after show, so that the area for taps fits the dots as they stand now.
    onTap(*enemyDotUI_, NAME, "enemyDotUI", enemyDotUI_->boundsIn(*contain_), [this] { enemyDotUIHandler(); });
}

void FightUI::enemyDotUIHandler()
{
    // A tap while the tip still stands does nothing, so it does not add a second bubble or
    // lengthen the first one's time.
    if (dotTip_) return;
    const auto words = makeText(QmTFStyle::Proper_TF2, "敌方当前技能点");
    const auto dots = enemyDotUI_->boundsIn(*contain_);
    const double width = words->width() + 2 * Ui::textGap(), height = words->height() + Ui::textGap();
    // The bubble is centred over the dots unless that would carry it past the right margin. With
    // dots at 500 and 40 wide, a bubble of 140 would begin at 450; if the margin allows only 440,
    // it begins there.
    const double left = std::min(dots.x + (dots.width - width) / 2, Ui::stageW() - Ui::leftGap4() - width);
    const auto bubble = makeImage(TextureID::textBubbleBk(), NAME, {left, dots.y - height, width, height});
    centreIn(*words, boxOf(*bubble));
    contain_->addChild(dotTip_ = rt::make<rt::Sprite>());
    dotTip_->addChild(bubble);
    dotTip_->addChild(words);
    // The member is emptied as the tip is taken off, which lets the next tap make a new one.
    tipEnd_.afterFrames(tipFrames, rt::handler(this, [this] { takeOff(std::exchange(dotTip_, nullptr)); }));
}

// --- Whose move it is

void FightUI::showTurn()
{
    if (!contain_) return;
    // A number still on the stage is reused and given the new text, so two rounds never stand over
    // each other.
    if (!roundT_) roundT_ = KivRoundText::borrow();
    roundT_->setText(rt::toText(FightData::game_turn() + 1));
    roundT_->setY(Ui::roundNumY());
    contain_->addChild(roundT_.ref());
    turnEnd_.afterMs(turnMs, rt::handler(this, &FightUI::hideTurn));
}

void FightUI::hideTurn() { roundT_.reset(); }

void FightUI::showWait()
{
    // An onlooker is not shown that anyone is waited for.
    if (!contain_ || !FightData::isMyBattle()) return;
    if (FightData::isPvp()) {
        if (!ani_) ani_ = AniManager::playAni("sikao");
        setScale(*ani_, Ui::standardScale());
        ani_->moveTo((Ui::stageW() - ani_->realWidth()) / 2, 0.4 * Ui::stageH());
        contain_->addChild(ani_);
    } else {
        waitUI_ = MsgFlyTip::borrow();
        waitUI_->init(say("fg_dfzhzskzh"), Ui::px(560));
        waitUI_->changeBack("back_wait");
        waitUI_->moveTo((Ui::stageW() - waitUI_->barWidth()) / 2, Ui::waitingConsiderY());
        contain_->addChild(waitUI_.ref());
    }
    // The count begins at 0 for each wait, as hideWait goes by the frames since this call.
    waitFrame_ = 0;
    waitInt_.eachFrame(rt::handler(this, &FightUI::hideWait));
}

void FightUI::hideWait()
{
    // Both conditions must be met: 13 calls have gone by without effect, and the state is no
    // longer WAITC1. A quick answer therefore still leaves the sign up until the 14th frame
    // instead of letting it flash.
    if (++waitFrame_ < MINTOTLEWAITFRAME || FightData::state() == FightData::WAITC1) return;
    waitInt_.cancel();
    // Either kind of sign is cleared here, so this need not know which one showWait put up.
    waitUI_.reset();
    AniManager::disposeAni(std::exchange(ani_, nullptr));
}

// --- Who fights

void FightUI::showHead()
{
    const auto card = [&](int team, bool isEnemy) {
        const auto head = rt::make<FightHeadUI>();
        head->showInfo(FightData::getTeamId(team), rt::toText(FightData::getZhanliByTeam(team)), isEnemy);
        headSpr_->insertChild(head, 1);
        return head;
    };
    // Each card is made only while its member is empty, so showHead can be called again when the
    // data changes.
    if (!enemyHead_ && FightData::isShowEnemyHead() && !FightData::noEnemyHead())
        (enemyHead_ = card(FightData::enemyTeamIndex(), true))->moveTo(Ui::leftGap4(), bandHeight() + Ui::verSpace1());
    // Everything below is for an onlooker: the card of the near team and the banner that says he
    // is watching. myHead_ also guards the banner against being made twice.
    if (FightData::isMyBattle() || myHead_) return;

    myHead_ = card(FightData::myTeamIndex(), false);
    myHead_->moveTo(Ui::stageW() - Ui::leftGap4() - myHead_->width(),
                    FightLayout::halfBarY() - Ui::verSpace1() - myHead_->height());
    const auto banner = QmImage::getQmImage("pvpbattle_watchingtextbk", NAME),
               words = QmImage::getQmImage("pvpbattle_watching", NAME);
    banner->moveTo((Ui::stageW() - banner->width()) / 2, bandHeight());
    centreIn(*words, boxOf(*banner));
    headSpr_->addChild(watchBanner_ = rt::make<rt::Sprite>());
    watchBanner_->addChild(banner);
    watchBanner_->addChild(words);
}

// --- Speed

void FightUI::applySpeed() const
{
    const auto settings = Cookie::user();
    // Against another player, or when watching, the stored choice is passed over and the rate is
    // 1.
    if (FightData::isPvp() || FightData::witness()) {
        FightShowAInterface::setFrameRateScale(1);
    } else {
        if (settings["speed"].isNothing()) {
            settings.set("speed", 1);
            Cookie::flush();
        }
        // A stored speed that is 0, or that canSpeed refuses, leaves the frame rate as it was.
        if (const int speed = rt::toInt(settings["speed"]); speed != 0 && ConVipBase::instance().canSpeed(speed))
            FightShowAInterface::setFrameRateScale(speed);
    }
    SpeedUpUI::instance().show(*headSpr_, FightLayout::barY(), FightLayout::barHeight());
}

void FightUI::disposeDisplays()
{
    // The appointments go first: their handlers work on the parts that are released below.
    for (auto* appointment : {&tipEnd_, &turnEnd_, &waitInt_})
        appointment->cancel();
    moveT_.reset();
    roundT_.reset();
    waitUI_.reset();
    AniManager::disposeAni(std::exchange(ani_, nullptr));
    takeOff(std::exchange(enemyHead_, nullptr));
    takeOff(std::exchange(myHead_, nullptr));
    enemyDotUI_ = nullptr;
    enemyDumpT_ = turnT_ = nullptr;
    dotTip_ = watchBanner_ = nullptr;
    JinengPointsUI::instance().dispose();
    SpeedUpUI::instance().dispose();
    WatchUI::instance().dispose();
    SkillShowUI::instance().dispose();
}

} // namespace game
