/*
 * Builds the texts and signs that the controls put up, and keeps the moving and timed ones going.
 * The single parts begin show with their own dispose, so a new call replaces what stood there.
 * KivMoveTextBox takes its texts from a queue, one line at a time, driven by the frame event.
 * FightHeadUI holds a PlayerHead obtained from outside, which its dispose must give back.
 */
#include "sections/fightshowA/ui/Notices.h"

#include "basic/component/player/PlayerHead.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/rules/records/SideRecord.h"
#include "sections/fightshowA/data/FightData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto owner = "FightUI";
constexpr int skillNamedMs = 1300;
constexpr double runsInSecond = 90; // pixels of the design

} // namespace

void SkillDesUI::show(rt::Sprite& contain, const std::string& text, double y, bool isBetweenArmies)
{
    dispose();
    const bool isColumn = isBetweenArmies && Ui::isHorVersionClient(); // they stand beside each other
    const double widest = isColumn ? Ui::px(310) : Ui::standardStageWidth1();
    const auto words = makeText(QmTFStyle::Fight_genName_TF, text, 2);
    // The width is set only for a text that is too long, so a short one keeps a narrow band. The
    // band is measured afterwards, from the wrapped text.
    if (words->width() > widest) {
        words->setMultiLine(true);
        words->setWidth(widest);
    }
    const double width = words->width() + Ui::px(isColumn ? 150 : 200); // the band fades at both ends
    const auto band =
        makeImage("back_wait", owner, {(Ui::stageW() - width) / 2, 0, width, words->height() + Ui::px(26)});
    centreIn(*words, boxOf(*band));
    addChild(band);
    addChild(words);
    // Between the armies y is where the band must end, otherwise where it begins. With y at 400
    // and a band of 80, it starts at 320 in a column and, if px(50) is 50, at 270 without one.
    setY(isBetweenArmies ? y - band->height() - Ui::px(isColumn ? 0 : 50) : y); // over the names of the nearer one
    contain.insertChild(rt::Ref(this), 0); // an open list of skills may reach so far
}

void SkillShowUI::show(rt::Sprite& contain, const std::string& text, const rt::Handler<void()>& closed)
{
    dispose();
    const auto words = makeText(QmTFStyle::FightTop_TF, text);
    centreIn(*words, {0, Ui::extH(), Ui::stageW(), Ui::topH2() + Ui::px(10)});
    addChild(words);
    enter(contain);
    // closed is copied into the handler, since the reference is gone when the time is up. dispose
    // runs first, so the callback finds the announcement already taken down.
    closing_.afterMs(skillNamedMs, rt::handler(this, [this, closed] {
                         dispose();
                         closed();
                     }));
}

void SkillShowUI::dispose()
{
    // Without this, the time of a replaced text would run out on the new one and close it early.
    closing_.cancel();
    SinglePart::dispose();
}

void WatchUI::show(rt::Sprite& contain, double y)
{
    // The old line goes even when nobody watches any more and no new one is made.
    dispose();
    const int watchers = FightData::witnessNum();
    if (watchers == 0) return;
    const auto words = makeText(QmTFStyle::GenFight_TipTF, sayNum("fight_watchers", watchers), 2);
    words->moveTo(Ui::stageW() - Ui::leftGap3() - words->width(), y);
    addChild(words);
    enter(contain);
}

// --- Running texts

void KivMoveTextBox::init(double width, double height)
{
    setClipRect(rt::Rect{0, 0, width, height});
    addEventListener(frame, rt::handler(this, &KivMoveTextBox::onFrame));
}

void KivMoveTextBox::onFrame()
{
    const auto window = *clipRect();
    const auto middle = [&] { return (window.width - line_->width()) / 2; }; // below 0: it does not fit
    // A line rests once it has reached the middle, if it is the last and fits. In a window of 400
    // a line of 300 stops at 50; one of 500 has a middle of -50 and keeps running. line_ is tested
    // first because middle reads it.
    if (line_ && loopLast && waiting_.empty() && middle() >= 0 && line_->x() <= middle()) return;
    // Dividing by the frame rate keeps the pace the same at any rate: at 60 frames a step is
    // px(90) / 60.
    if (line_) line_->setX(line_->x() - Ui::px(runsInSecond) / rt::App::instance().frameRate());
    if (line_ && line_->x() + line_->width() > 0) return;
    // Reached only when there is no line or it has left the window on the left. The very first
    // text starts in the middle, or at a fifth of the window if it is too long; later ones enter
    // from the right edge. With nothing waiting, loopLast sends the same line round again.
    if (!waiting_.empty()) {
        const bool isFirst = !line_;
        removeAll();
        addChild(line_ = makeText(QmTFStyle::Proper_TF2, waiting_.front(), 2));
        waiting_.pop_front();
        centreIn(*line_, window);
        if (!isFirst) line_->setX(window.width);
        if (isFirst && middle() < 0) line_->setX(0.2 * window.width); // it is read at once
    } else if (line_ && loopLast) {
        line_->setX(window.width);
    }
}

void KivRoundText::setText(const std::string& number)
{
    // showTurn may set a new number on a text already shown, so the old band and words must go
    // first.
    removeAll();
    const auto words = makeText(QmTFStyle::battle_bigTitle_TF, sayNum("fight_round", number), 3);
    words->setFontSize(Ui::fontSize5());
    const double width = words->width() + Ui::px(320);
    const auto band =
        makeImage("back_wait", NAME, {(Ui::stageW() - width) / 2, 0, width, words->height() + Ui::px(34)});
    centreIn(*words, boxOf(*band));
    addChild(band);
    addChild(words);
}

// --- A lord

void FightHeadUI::showInfo(const std::string& uid, const std::string& power, bool isEnemy)
{
    uid_ = uid;
    const auto head = PlayerHead::getObject(uid, CirIconBase::SIZE_TYPE1, rt::handler(this, &FightHeadUI::showName));
    const double side = head->width(), left = side + Ui::px(8);
    // The tray starts under the middle of the head and ends px(210) beyond it. It is added first,
    // so the head covers its left end.
    addChild(makeImage("fight_tray", owner, {side / 2, side * 0.06, side / 2 + Ui::px(210), side * 0.88}));
    addChild(head_ = head);

    addChild(name_ = makeText(QmTFStyle::Fight_genName_TF, "", isEnemy ? 0 : 2));
    name_->moveTo(left, side * 0.1);
    showName();
    const auto strength = makeText(QmTFStyle::GenFight_TipTF, sayNum("fight_power", power), 3);
    strength->moveTo(left, side * 0.52);
    addChild(strength);
}

void FightHeadUI::showName() const
{
    // The head's callback may come before showInfo has made the name; showInfo calls this itself
    // once the name exists.
    if (!name_) return;
    const bool isNobodys = uid_ == rules::SideRecord::nobody; // the people of a free city
    name_->setText(isNobodys ? say("fd_df") : UsrInfoList::instance().getUsrInfo(owner, uid_)->nickName());
    // Repeated after each change of text, because the new name has a length of its own. It starts
    // px(8) after the head, so it ends by 198 and stays on the tray.
    shrinkTo(*name_, Ui::px(190));
}

void FightHeadUI::dispose()
{
    PlayerHead::disObject(rt::refCast<PlayerHead>(std::exchange(head_, nullptr)));
    Sprite::dispose();
}

} // namespace game
