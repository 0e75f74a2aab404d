/*
 * Leads through a quiz by views: a cover, a start page, the prize box, a running round, its result
 * and the list of wrong answers. showView closes the former page and builds the next, except that
 * showRound lets a round go on while it still matches the record. Buttons and the round send
 * requests with ask, and onData chooses the next view from the changed record. The answers just
 * given are kept in answers_, which the result and the analysis compare with the record's right
 * ones.
 */
#include "sections/shishuoxinyu/ShiShuoXinYu.h"

#include "basic/component/button/QmBoxButton.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/rules/Quiz.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/message/MsgBox.h"
#include "sections/shishuoxinyu/SsxyRound.h"
#include "sections/shishuoxinyu/TitleResultItem.h"

namespace game {

namespace {

using rt::Value;
using rules::Quiz;
using Ui = UiBaseConfig;
using enum AtvPage::Writing::Side;

Quiz quiz() { return {MissCondition::standing()}; }

std::string missingWords()
{
    // With a threshold of 20 and 13 right so far it names 7. Callers must first rule out a
    // threshold of -1, which means that none is left.
    return say("Ssxy_RwdTip0") + sayNum("Ssxy_RwdTip1", quiz().nextThreshold() - quiz().total()) + say("Ssxy_RwdTip2");
}

} // namespace

int ShiShuoXinYu::getShiShuoXinYuConditionState() const { return quiz().isUsedUp(); }

std::string ShiShuoXinYu::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("Ssxy_BarTip"); }

// --- Life

void ShiShuoXinYu::initEvtFun()
{
    QuestWin::initEvtFun();
    watch(UAtvList::instance(), rt::handler(this, &ShiShuoXinYu::onData));
}

// A round must not go on by itself behind a window that is closed.
void ShiShuoXinYu::disposeEvtFun()
{
    pages.close();
    QuestWin::disposeEvtFun();
}

void ShiShuoXinYu::runCurModFun()
{
    QuestWin::runCurModFun();
    if (config()["animationId"].truthy()) setAnimationId(config()["animationId"].text());
    // A number out of range falls to the nearest end, so this relies on COVER being the first
    // state and RUNNING the last.
    showView(State(std::clamp(rt::toInt(sectionSwitch()["state"]), int(COVER), int(RUNNING))));
}

void ShiShuoXinYu::clickCloseBtnEvt(ButtonBase& button)
{
    // From any other view the button goes back to the cover, which also closes a round's page.
    state_ == COVER ? QuestWin::clickCloseBtnEvt(button) : showView(COVER);
}

void ShiShuoXinYu::onData(const DataChange& change)
{
    if (!isAboutMe(change)) return;
    note("type", atvUserData()["lastType"]);
    // A round under way outranks every view. Otherwise only a window still showing a round moves
    // on, to the result if answers were given and to the cover if not; other views are redrawn in
    // place.
    if (atvUserData()["isRun"].truthy()) return showView(RUNNING);
    const State after = answers_.empty() ? COVER : RESULT; // the server also ends a round that he lets pass
    showView(state_ == RUNNING ? after : state_);
}

// --- Views

void ShiShuoXinYu::showView(State state)
{
    // The state is set before anything is built, because buildHeader and buildBox read it. RUNNING
    // leaves before the close below, or each change of data would end the round.
    note("state", int(state_ = state));
    if (state == RUNNING) return showRound();
    pages.close();
    AtvPage& page = showPage<AtvPage>();
    switch (state) {
    case START: return buildStart(page);
    case BOX: return buildBox(page, buildHeader(page));
    case RESULT: return buildResult(page);
    case ANALYTIC: return buildAnalysis(page);
    default: return buildCover(page);
    }
}

void ShiShuoXinYu::buildCover(AtvPage& page)
{
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say("atv_pub_btn_start"), "start")),
                  rt::handler(this, &ShiShuoXinYu::onButton));
    page.put(
        rt::make<AtvIntro>(say("Ssxy_BasicTitle"), say("Ssxy_TimeTip") + "\n\n" + say("Ssxy_Intro"), page.bodyFrom(0)));
}

// Gives the room on the card below it; the start view has a card of its own.
rt::Rect ShiShuoXinYu::buildHeader(AtvPage& page)
{
    const std::string price = rt::textOf("¤", config()["typeCost"][int(Quiz::SUPER)], " ", say("btn_SuperMode"));
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, price, "super"),
                                      QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("btn_NormalMode"), "normal")),
                  rt::handler(this, &ShiShuoXinYu::onButton));

    std::string progress = sayNum("Ssxy_TotalRight", quiz().total());
    // The box view leaves this out because buildBox writes the same words under the box. With no
    // threshold left there is nothing to add.
    if (state_ != BOX && quiz().nextThreshold() != -1)
        progress += "，" + (quiz().isReached() ? say("Ssxy_RwdTip3") : missingWords());
    // The start view keeps 90 free at the right, where buildStart puts its box button of 70.
    rt::Rect lines{0, Ui::standardGap2(), canvasWidth() - (state_ == START ? Ui::px(90) : 0), 0};
    page.putLine(sayNum("Ssxy_LeftTimes", quiz().roundsLeft()), AtvPage::cut(lines, Ui::verSpace4()), {left});
    page.putLine(progress, AtvPage::cut(lines, Ui::verSpace4()), {left, AtvPage::wine});

    const rt::Rect card = page.bodyFrom(lines.y + Ui::verSpace1());
    if (state_ == START) return card;
    page.putPaintedCard(card, Scenery::friends);
    return shrunk(card, Ui::verSpace2());
}

void ShiShuoXinYu::buildStart(AtvPage& page)
{
    page.put(rt::make<AtvIntro>(say("Ssxy_Title0"), say("Ssxy_Intro"), buildHeader(page), Scenery::friends));
    const double side = Ui::px(70);
    const rt::Rect place{canvasWidth() - side, Ui::verSpace3(), side, side};
    // Asks again at the tap whether the prize is reached: then it claims at once, else it shows
    // the box.
    const auto onBox = [this] { quiz().isReached() ? claim() : showView(BOX); };
    const auto box = page.putButton(QmButtonStyle::iconBtnSearch, "Ssxy_box", "", place, rt::handler(this, onBox));
    if (!quiz().isReached()) return;
    box->setClsName("icon_mainbtn_atv");
    box->setBkWidth(side);
    box->setBkHeight(side);
    centreIn(*box, place);
}

void ShiShuoXinYu::buildResult(AtvPage& page)
{
    int right = 0;
    for (int i = 0; i < std::ssize(answers_); ++i)
        right += atvUserData()["answers"][i] == answers_[std::size_t(i)];
    const Value counts =
        rt::record({{"num", rt::textOf("<#0xff0000>", right, "</#>")}, {"num1", int(answers_.size())}});
    const std::string mode = say(atvUserData()["lastType"] == int(Quiz::SUPER) ? "btn_SuperMode" : "btn_NormalMode");

    // The top 150 of the room holds the words, with 130 at their right kept for the check button;
    // what remains goes to buildBox.
    rt::Rect room = buildHeader(page), words = AtvPage::cut(room, Ui::px(150));
    const rt::Rect check{words.right() - Ui::px(130), words.y, Ui::px(130), Ui::px(90)};
    words.width -= check.width;
    page.putLine(say("Ssxy_Result0", counts), AtvPage::cut(words, check.height), {left, 0, QmTFStyle::Atv_Title});
    page.putLine(say("Ssxy_RwdTip4", rt::record({{"num", right}, {"name", mode}})),
                 AtvPage::cut(words, Ui::verSpace4()), {left, AtvPage::brown});
    page.putButton(QmButtonStyle::iconBtnDetail, "Ssxy_check", "", check,
                   rt::handler(this, [this] { showView(ANALYTIC); }));
    page.putLine(say("Ssxy_CheckErr"), {check.x, check.bottom(), check.width, Ui::verSpace4()});
    buildBox(page, room);
}

// The line about what is missing stands above the box in the result, and else below it.
void ShiShuoXinYu::buildBox(AtvPage& page, rt::Rect room)
{
    const bool isSpent = quiz().nextThreshold() == -1;
    auto box = QmBoxButton::borrow("Ssxy");
    box->resetBtn(isSpent ? QmBoxButton::OPENED : quiz().isReached() ? QmBoxButton::READY : QmBoxButton::CLOSED);
    box->callBackFun(rt::handler(this, [this](ButtonBase&) { claim(); }));
    // The height is read here because the box is moved into the page further down.
    const double line = Ui::verSpace5(), high = box->height();
    const auto addLine = [&] {
        const auto words = isSpent              ? say("Ssxy_RwdAllTaken")
                           : quiz().isReached() ? say("Ssxy_RwdTip3")
                                                : missingWords();
        page.putLine(words, AtvPage::cut(room, line));
    };
    // Half of the spare height goes above, so box and line stand centred together: a room of 400
    // with a box of 200 and a line of 40 leaves 80 on top.
    AtvPage::cut(room, (room.height - high - line) / 2);
    if (state_ == RESULT) addLine();
    page.putInto(std::move(box), AtvPage::cut(room, high));
    if (state_ != RESULT) addLine();
}

void ShiShuoXinYu::buildAnalysis(AtvPage& page)
{
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, say("btn_cancel"), "result")),
                  rt::handler(this, &ShiShuoXinYu::onButton));
    const rt::Rect card = page.bodyFrom(Ui::standardGap2());
    page.putPaintedCard(card, Scenery::friends);
    rt::Rect column = page.beginScroll(shrunk(card, Ui::verSpace2()));
    const Value questions = atvUserData()["questions"], rights = atvUserData()["answers"];
    for (int i = 0; i < questions.size(); ++i) {
        // A question without an answer gets an empty value and is listed like a wrong one.
        const Value given = i < std::ssize(answers_) ? Value(answers_[std::size_t(i)]) : Value();
        if (rights[i] == given) continue;
        const auto item = page.put(TitleResultItem::borrow(column.width), 0, column.y);
        item->resetData(questions[i], rt::toInt(rights[i]), given);
        AtvPage::cut(column, item->height());
    }
    // The column moves down by the height of each item, so a y of 0 means that nothing was listed;
    // otherwise y is the length to scroll.
    if (column.y == 0) page.putLine(say("Ssxy_NoErr"), column);
    page.endScroll(column.y);
}

// A round that is under way goes on, unless the record is already that of another.
void ShiShuoXinYu::showRound()
{
    unsetDownBtnVec();
    if (const auto* round = pages.get<SsxyRound>(); round && round->isOf(atvUserData())) return;
    pages.close();
    // Emptied for each new round, since onData takes an empty list to mean that the round ended
    // without answers.
    answers_.clear();
    showPage<SsxyRound>(quiz(), rt::handler(this, &ShiShuoXinYu::onAnswered),
                        rt::handler(this, &ShiShuoXinYu::onOvertime))
        .open();
}

// --- What he does

void ShiShuoXinYu::onButton(ButtonBase& button)
{
    const Value tag = button.label();
    if (tag == "start") return showView(START);
    if (tag == "result") return showView(RESULT);
    // Labels other than the two above come from the mode buttons, so whatever is not "super" is
    // the normal mode.
    const int type = tag == "super" ? Quiz::SUPER : Quiz::NORMAL;
    note("type", type);
    ask(Quiz::ASK, rt::record({{"type", type}, {"round", quiz().roundsToday()}}));
}

void ShiShuoXinYu::claim()
{
    if (quiz().isReached()) return ask(Quiz::CLAIM, rt::record());
    // Short of the threshold nothing is sent; the next prize, found from the last one claimed, is
    // only shown.
    const rt::Key next = ConAtvPubBase::instance().getAtvRwdId(Quiz::TIERS, quiz().lastClaimed());
    MsgBox::ask(NAME, {.text = say("Ssxy_RwdPreView_Tip"),
                       .title = say("ssxy_lingjiang"),
                       .reward = MsgPm::getIndexRwd(next, say("Ssxy_Preview_GetTip"))});
}

void ShiShuoXinYu::onAnswered(const std::vector<int>& answers)
{
    // Stored before the request goes out, because onData needs them to choose the result view.
    answers_ = answers;
    ask(Quiz::ANSWER, rt::record({{"answers", rt::array(std::vector<Value>(answers.begin(), answers.end()))}}));
}

void ShiShuoXinYu::onOvertime()
{
    MsgBox::ask(NAME, {.text = say("Ssxy_OverTimeTip"), .answer = rt::handler(this, [this] { showView(COVER); })});
}

} // namespace game
