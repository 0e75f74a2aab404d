/*
 * Picks the buttons of the lower left column and hangs a bar with the chapter's text on the
 * chapter button. The bar is not changed in place: a refresh, a change of missions or the closing
 * of the city's detail takes it down and builds it anew if there is a text. A delayed call then
 * lays an animation over it. Bar, animation and pending call are given up together in
 * hideChapterBar.
 */
#include "sections/mainWindow/otherclass/BtnListLeftDown.h"

#include "ani2d/AniManager.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "sections/chapter/Chapter.h"
#include "sections/worldmap/CityMiniDetail.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

const rt::Key chapter{"juQing"};
constexpr double JQ_H_SCALE = 0.7; // of a button's height
constexpr int gleamAfterMs = 6000;

} // namespace

// --- The group

GBtnList::Rows BtnListLeftDown::atvBtns() const
{
    if (isReviewBuild()) return {{chapter}};
    if (isReviewServer()) return {};
    return eachInARow(MainBtn::keysAt(MainBtn::Look::LOWER_LEFT));
}

void BtnListLeftDown::initEvtFun()
{
    MainBtnList::initEvtFun();
    watchUserData(rt::handler(this, &BtnListLeftDown::onData));
    listen("CityDetialEvent_SHOWING", rt::handler(this, &BtnListLeftDown::hideChapterBar));
    listen("CityDetialEvent_HIDE", rt::handler(this, &BtnListLeftDown::showChapterBar));
}

void BtnListLeftDown::refreshUi()
{
    // The buttons come first, because the bar takes its height on the stage from the chapter's
    // button.
    MainBtnList::refreshUi();
    showChapterBar();
}

void BtnListLeftDown::disposeUiFun()
{
    hideChapterBar();
    MainBtnList::disposeUiFun();
}

void BtnListLeftDown::onData(const DataChange& change)
{
    if (changesMainBlock(change) && change.value.has("mission")) showChapterBar();
}

// --- The chapter's bar, which comes out from under its button

void BtnListLeftDown::showChapterBar()
{
    hideChapterBar();
    const auto shown = button(chapter);
    // The empty text covers three cases: no such button, the city's detail open, or nothing to
    // say.
    const std::string text = shown && !CityMiniDetail::instance().showing() ? Chapter::getShowStr() : "";
    if (text.empty()) return;

    const auto words = makeText(QmTFStyle::Task_Section_TF, text, 4);
    // With a button 80 wide and a space of 10, half is 40 and margin 90. Words 200 wide give a bar
    // of 200 + 180 - 40 = 340, which starts at 40. The words stand at 50 inside it, so at 90 in
    // the list, 10 past a button that starts at 0.
    const double half = Ui::modBtnW() / 2, margin = Ui::verSpace1() + Ui::modBtnW();
    shrinkTo(*words, Ui::stageW() - 2 * (x() + margin) - Ui::modBtnW()); // short of the buttons at the right
    const rt::Rect bar{0, 0, words->width() + 2 * margin - half, Ui::modBtnH() * JQ_H_SCALE};
    words->moveTo(margin - half, (bar.height - words->height()) / 2);
    jqSpr_ = rt::make<rt::Sprite>();
    jqSpr_->addChild(makeImage("renwu_di_3", NAME, bar));
    jqSpr_->addChild(words);
    jqSpr_->moveTo(half, shown->y() + (Ui::modBtnH() - bar.height) / 2);
    // Child 0 lies behind the buttons, which hides the bar's left end.
    insertChild(jqSpr_, 0);
    onTap(*jqSpr_, NAME, "jqPromptBar", [] { Sections::show("Chapter", NAME, rt::record()); });
    aniDelayKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &BtnListLeftDown::addGleam), 1, gleamAfterMs);
}

void BtnListLeftDown::hideChapterBar()
{
    // Each field is emptied as it is handed over, so nothing is released twice however often this
    // runs.
    DelayCall::dlt(std::exchange(aniDelayKey_, 0));
    AniManager::disposeAni(std::exchange(barAni_, nullptr));
    if (jqSpr_) std::exchange(jqSpr_, nullptr)->removeFromParent();
}

void BtnListLeftDown::addGleam()
{
    // The bar is used without a test: hideChapterBar cancels this call before it drops the bar.
    // The animation becomes a child of the list, not of the bar, and so has to be disposed of
    // separately.
    barAni_ = AniManager::playAni("juqing");
    setScale(*barAni_, Ui::standardScale());
    barAni_->moveTo(jqSpr_->x(), jqSpr_->y() + (jqSpr_->height() - barAni_->realHeight()) / 2);
    addChild(barAni_);
}

} // namespace game
