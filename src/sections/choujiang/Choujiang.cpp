/*
 * Runs the screen of the board game: its buttons, its dialogs and most requests to the server. A
 * march shows the turntable at rest and offers three kinds of move, two of which ask for
 * confirmation. For the chosen kind the turntable turns first, Choujiang3D sends the number when
 * it rests, and the server's push starts the walk. For the others the request goes first, and the
 * push starts the spin that leads to the walk. After the walk the reward is claimed, and three
 * seconds later the screen is idle again.
 */
#include "sections/choujiang/Choujiang.h"

#include "basic/language/Say.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UChoujiang.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "component/Placing.h"
#include "sections/choujiang/BoxReward.h"
#include "sections/choujiang/Choujiang3D.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using Action = DoChoujiangAction;
using rt::Value;

// By rules::BoardMove.
constexpr struct
{
    const char *tag, *text;
    int color;
    // Null for a move that asks nothing; makeSureDialog() sends that one before it would read
    // these.
    const char *title = nullptr, *question = nullptr;
} moves[]{
    {.tag = "_randomBtn", .text = "choujiang_one", .color = 1},
    {.tag = "_directBtn",
     .text = "choujiang_two",
     .color = 1,
     .title = "choujiang_title1",
     .question = "choujiang_zhixingCost1"},
    {.tag = "_returnLastBtn",
     .text = "choujiang_three",
     .color = 0,
     .title = "choujiang_title2",
     .question = "choujiang_zhixingCost2"},
};

constexpr int secondsBetweenRefreshes = 60, secondsToStop = 5;

const UChoujiang& record() { return UChoujiang::instance(); }
const ConChoujiangBase& config() { return ConChoujiangBase::instance(); }

// The counter is kept by day, so a count of zero makes the day's first refresh free.
bool isFirstRefresh() { return UAny::instance().getDayAny(rules::boardRefreshCounter) == 0; }
bool isHalfTaken() { return rules::isHalfTaken(record().getBox(), record().maxBox()); }

Value costOf(int kind)
{
    return GRwdCost::addPropToParam(config().getChoujiangCostId(), config().getChoujiangConstNum(kind));
}

void sendRolled(int kind)
{
    // A directStep of 0 names no number. Only the chosen move has one, and Choujiang3D sends it
    // once the turntable rests.
    Action::dispatchCommand(Action::STEPCMD, rt::record({{"costType", kind}, {"directStep", 0}}));
}

// For nothing, or else at the price of which he has been told.
void refreshCmd(bool isFree)
{
    Action::dispatchCommand(Action::REFRESHDATA, rt::record({{"price", isFree ? rt::array() : Value()}}));
}

void rewardCmd()
{
    // This is called on opening, after a walk and on going idle, so a negative step must send
    // nothing. Zero still claims, although dataChangeHandler() starts a move only above zero.
    if (record().step() >= 0) Action::dispatchCommand(Action::RWDCMD);
}

} // namespace

Choujiang::Choujiang() : ModWinBase(NAME) {}

Choujiang::~Choujiang() = default;

std::string Choujiang::getTimeOpenStr(const rt::Key&, const rt::Key&) const
{
    // A tip equal to its own key counts as having no text, and the caller gets an empty string
    // instead of the key.
    const std::string tip = say("choujiang_tip");
    return tip == "choujiang_tip" ? "" : tip;
}

// --- Life

void Choujiang::initEvtFun()
{
    Action::dispatchCommand(Action::GETDATA);
    ModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &Choujiang::dataChangeHandler));
    // The arrows are props, and their stock can change without a push for the board, so they are
    // watched apart.
    refreshOn(UPropList::instance(), rt::handler(this, &Choujiang::refreshArrows));
}

void Choujiang::showFun()
{
    ModWinBase::showFun();
    // Timers and dialog answers are bound to this object, which ties them to one opening of the
    // screen. It has to exist before refreshUI(), which sets a timer through later().
    opening_ = rt::make<rt::Counted>();
    makeControls();
    refreshUI(true);
    // A walk from an earlier opening may have ended without its reward being claimed.
    rewardCmd();
    runCurModule();
}

void Choujiang::hideFun()
{
    stopCurModule();
    // The key goes back to 0, because dataChangeHandler() takes any other value for a countdown
    // that is still running.
    DelayCall::dlt(std::exchange(tickKey_, 0));
    if (board_) std::exchange(board_, nullptr)->dispose();
    opening_ = nullptr;
    // The wait between two refreshes does not outlast the screen; after reopening, the first one
    // is let through.
    refreshTime_ = 0;
    giveBackAll("def");
    ModWinBase::hideFun();
}

bool Choujiang::dormant(const rt::Key& nextSecName)
{
    // Only hides the board if the next section does not leave it showing beneath. runCurModFun()
    // shows it again.
    if (!SectionRow::leavesAsIs(nextSecName.text(), Beneath::BOARD)) setShown(false);
    return true;
}

void Choujiang::setShown(bool isShown)
{
    controls_->setVisible(isShown);
    if (board_) isShown ? board_->show() : board_->hide();
}

void Choujiang::later(double milliseconds, void (Choujiang::*step)())
{
    rt::App::instance().after(milliseconds, rt::handler(opening_.get(), [this, step] { (this->*step)(); }));
}

// --- The controls

void Choujiang::makeControls()
{
    const double width = Ui::stageW(), bandTop = Ui::bottomY1();
    const rt::Rect stage{0, 0, width, Ui::stageH()}, band{0, bandTop, width, Ui::stageH() - bandTop};
    const auto ground = keep(makeImage("res/textures/patterns/patterns3.atf", NAME, stage));
    bottomSprite()->addChild(ground);
    TouchObjects::add(ground.get(), NAME, "ground", stage);
    topSprite()->addChild(controls_ = keep(rt::make<rt::Sprite>()));
    controls_->addChild(makeImage("textures/patterns/patterns1.atf", NAME, band));

    controls_->addChild(
        makeImage("huid", NAME, {width - Ui::px(480), Ui::topH1() + Ui::px(20), Ui::px(380), Ui::px(60)}));
    returnIcon_ = addButton(QmButtonStyle::iconBtnBack, "_returnBtn");
    centreIn(*returnIcon_, {width - Ui::px(110), Ui::topH1(), Ui::px(110), Ui::px(100)});
    controls_->addChild(boxSign_ = makeImage("box_open", NAME, {0, Ui::topH1() + Ui::px(16), Ui::px(64), Ui::px(64)}));
    controls_->addChild(progress_ = makeText(QmTFStyle::Attribute_TF, ""));
    controls_->addChild(arrows_ = makeText(QmTFStyle::Attribute_TF, ""));
    boxSign_->setX(width - Ui::px(464));

    refresh_ = addButton(QmButtonStyle::BtnC_V2, "_refreshBtn");
    march_ = addButton(QmButtonStyle::BtnC_V2, "_xingjunBtn", say("usr_xingjun"));
    bottomReturn_ = addButton(QmButtonStyle::BtnC_V2, "_btnReturn", "返回");
    stop_ = addButton(QmButtonStyle::BtnC_V2, "_tingzhiBtn");
    // Three equal gaps if both buttons are equally wide: on a stage of 640 with buttons of 200 the
    // gap is 80, refresh starts at 80 and march at 2 * 80 + 200 = 360.
    const double gap = (width - 2 * march_->width()) / 3;
    refresh_->setType(1);
    centreIn(*refresh_, {gap, band.y, refresh_->width(), band.height});
    centreIn(*march_, {2 * gap + refresh_->width(), band.y, march_->width(), band.height});
    centreIn(*bottomReturn_, band);

    const rt::Rect strip{0, bandTop - Ui::px(120), width, Ui::px(120)};
    const auto button = [](int kind) {
        return QmBtnPm::getSglBtn(moves[kind].color, say(moves[kind].text), moves[kind].tag,
                                  rt::textOf(NAME, moves[kind].tag));
    };
    const auto row = keep(QmBtnList::borrow());
    row->resetQmBtnList(QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_G, 0, button(0), button(1), button(2)),
                        rt::handler(this, &Choujiang::clickFun));
    // The moves and the stop button share one strip, so the code of a move shows one in place of
    // the other.
    centreIn(*row, strip);
    centreIn(*stop_, strip);
    controls_->addChild(moveBand_ = rt::make<rt::Sprite>());
    moveBand_->addChild(makeImage("renwu_tuan0", NAME, strip));
    moveBand_->addChild(row);
    moveBand_->setVisible(false);
    stop_->setVisible(false);
    bottomReturn_->setVisible(false);
}

rt::Ref<QmButton> Choujiang::addButton(const rt::Key& style, const char* tag, const std::string& text)
{
    const auto button = keep(QmButton::borrow(style, rt::textOf(NAME, tag)));
    // clickFun() tells the buttons apart by this label, so it has to stay the tag and not the text
    // the player reads.
    button->setLabel(tag);
    if (!text.empty()) button->setText(text);
    button->setMouseEvtFun(rt::handler(this, &Choujiang::clickFun));
    controls_->addChild(button);
    return button;
}

void Choujiang::refreshUI(bool laysAnew)
{
    // Or-ed in, since the board is refreshed only later: an ordinary refresh in between must not
    // drop the wish for a new layout.
    laysAnew_ |= laysAnew;
    const int taken = record().getBox(), boxes = record().maxBox();
    refresh_->setText(
        say((isHalfTaken() && boxes > 1) || isFirstRefresh() ? "choujiang_freeRefreshBtn" : "choujiang_refresh"));
    showMarch(true);
    progress_->setText(rt::textOf(taken, "/", boxes));
    putRightOf(*progress_, *boxSign_, Ui::leftGap4());
    refreshArrows();

    // Until this has run once board_ is null, which is why march(), setShown() and
    // dataChangeHandler() test it.
    later(3, &Choujiang::refreshBoard);
    // When the last box is taken a free board is asked for without a tap. A record of 0 out of 0
    // would pass the first test too, so more than one box is required.
    if (taken >= boxes && boxes > 1) refreshCmd(true);
}

void Choujiang::refreshArrows()
{
    arrows_->setText(rt::textOf("≱ ", GRwdCost::getStockNum(GRwdCost::TYPE_PROP, config().getChoujiangCostId())));
    putRightOf(*arrows_, *boxSign_, Ui::px(140));
}

void Choujiang::refreshBoard()
{
    if (!board_) {
        board_ = rt::make<Choujiang3D>();
        board_->init(topView3D(), controls_);
    }
    board_->setNowPos(record().nowPos());
    board_->refreshBoxList(std::exchange(laysAnew_, false));
    // While there was no board, setShown() could reach only the controls. Their state is now
    // passed on to it.
    setShown(controls_->visible());
}

// On a narrow stage the two leave no room for the button between them.
void Choujiang::showMarch(bool isShown)
{
    refresh_->setVisible(isShown);
    march_->setVisible(isShown);
    if (isShown && bottomReturn_->x() < refresh_->x() + refresh_->width()) bottomReturn_->setVisible(false);
}

void Choujiang::showXingjunButton()
{
    showMarch(true);
    bottomReturn_->setVisible(false);
    // dispose() does not run the card's close handler, so the board is told by hand on the next
    // line.
    BoxReward::instance().dispose();
    board_->boxRewardCallback();
    // Undoes half of disableReturns(). The other return button is hidden here and is enabled again
    // by hideXingjunButton().
    returnIcon_->setClickEnabled(true);
}

void Choujiang::hideXingjunButton()
{
    showMarch(false);
    bottomReturn_->setVisible(true);
    // Enables the button as well as showing it, so a caller that wants it locked has to call
    // disableReturns() afterwards.
    bottomReturn_->setClickEnabled(true);
}

void Choujiang::disableReturns()
{
    bottomReturn_->setClickEnabled(false);
    returnIcon_->setClickEnabled(false);
}

void Choujiang::showStop(const std::string& suffix)
{
    stop_->setText(say("choujiang_stop") + suffix);
    stop_->setVisible(true);
}

// A walk whose box he has not got, since the request was lost, would keep him from the next one.
void Choujiang::backToIdle()
{
    rewardCmd();
    moveBand_->setVisible(false);
    stop_->setVisible(false);
    showXingjunButton();
    board_->hidePanzi();
}

// --- A move

void Choujiang::clickFun(ButtonBase& button)
{
    const Value tag = button.label();
    if (tag == "_returnBtn") return Sections::hide(NAME, NAME, true);
    if (tag == "_xingjunBtn") return march();
    if (tag == "_refreshBtn") return askToRefresh();
    if (tag == "_tingzhiBtn") return stopTurntable();
    if (tag == "_btnReturn") return backToIdle();
    // The place in the table is the kind, which also picks the price and goes to the server as
    // costType. Reordering the table would change what each button does.
    for (int kind = 0; kind < int(std::size(moves)); ++kind)
        if (tag == moves[kind].tag) makeSureDialog(kind);
}

void Choujiang::march()
{
    if (BoxReward::instance().isShow() || !board_) return;
    if (board_->isRunning()) return FlyBox::addFlyMsg(say("choujiang_running"), NAME);
    board_->showZhuanPan(rt::handler(this, &Choujiang::zhuanpanOverFun));
    moveBand_->setVisible(true);
    hideXingjunButton();
}

void Choujiang::makeSureDialog(int kind)
{
    // The rolled move has no dialog, so its limit and price are checked here. The other two are
    // checked in confirmFun(), after the answer.
    if (kind == rules::MOVE_ROLLED && !(canUseLingjian() && canPay(kind))) return;
    moveBand_->setVisible(false);
    // Kept for later: it tells dataChangeHandler() whether the push starts a spin or a walk, and
    // stopTurntable() how to stop.
    optStepType_ = kind;
    if (kind == rules::MOVE_ROLLED) return sendRolled(kind);

    showStop();
    MsgBox::ask(NAME, {.text = say(moves[kind].question),
                       .title = say(moves[kind].title),
                       .cost = MsgPm::getCustCost(costOf(kind)),
                       .buttons = QmBtnPm::getCancelConfirmBtns(),
                       .answer = rt::handler(opening_.get(), [this](const std::string& tag) { confirmFun(tag); })});
}

void Choujiang::confirmFun(const std::string& tag)
{
    // canPay() is tested last, so that pressing cancel does not bring up the recharge dialog. A
    // refusal on any ground leads back to the choice of moves, with the turntable still in view.
    if (!canUseLingjian() || tag != MsgBox::BTN_CONFIRM || !canPay(optStepType_)) {
        moveBand_->setVisible(true);
        stop_->setVisible(false);
        hideXingjunButton();
    } else if (optStepType_ == rules::MOVE_CHOSEN) {
        // Nothing is sent yet. The turntable turns until he stops it, and only then is its number
        // known.
        board_->setSlowRotation();
        disableReturns();
    } else {
        // Going idle first sends the claim for an earlier box ahead of the new step, and hides the
        // turntable until the push brings it back.
        backToIdle();
        sendRolled(optStepType_);
    }
}

// This and the next also tell him why not.
bool Choujiang::canUseLingjian() const
{
    const auto allowedAt = [](int level) {
        return rt::toInt(ConVipBase::instance().getKeyValDtIndexVal("useLingJianNum", level));
    };
    const auto used = UAny::instance().getDayAny(rules::boardMovesCounter);
    const int own = UVip::instance().getUsrVipLv();
    // With 3 moves allowed, counts of 0, 1 and 2 pass and the fourth move is refused.
    if (used < allowedAt(own)) return true;

    bool helpsVip = false;
    // Looks for a higher level that allows more than his own. If his level allows 5, the next also
    // 5 and the one after 8, he is told to rise; at the top level the loop does not run and he
    // gets the plain message.
    for (int level = own + 1; level <= UVip::instance().getUsrVipTopLv(); ++level)
        helpsVip |= allowedAt(level) > allowedAt(own);
    if (helpsVip)
        MsgBox::addMsg(say("choujiang_UseLingJianNumVipUp", rt::record({{"num", used}})), NAME);
    else
        FlyBox::addFlyMsg(say("choujiang_lackUseLingJianNum"), NAME);
    return false;
}

bool Choujiang::canPay(int kind)
{
    if (GRwdCost::isUsrWealthEnough(costOf(kind))) return true;
    const auto recharge = [this] { Sections::show("PayList", asideName(), rt::record({{"showType", 0}})); };
    MsgBox::ask(NAME, {.text = say("choujiang_jumpToPay"),
                       .confirm = {rt::handler(opening_.get(), recharge), say("choujiang_likehuoqu")}});
    // False even if he goes on to recharge, so he has to start the move again.
    return false;
}

void Choujiang::dataChangeHandler(const DataChange& change)
{
    const Value pushed = change.value["choujiang"];
    if (!changesMainBlock(change) || !pushed.truthy()) return;
    // Only a push that carries the reward list lays the boxes anew; others update the board as it
    // stands.
    const bool isNewBoard = pushed["choujiangRwdList"].truthy();
    // Comes before the test of board_ below, since this is also what gets the board made.
    refreshUI(isNewBoard);
    if (isNewBoard) SoundManager::instance().PlaySound("sou_rxql_1");
    if (!board_) return;
    if (!isNewBoard) board_->hidePanzi();
    if (rt::toInt(pushed["step"]) <= 0) return;

    if (optStepType_ == rules::MOVE_CHOSEN) {
        disableReturns();
        // His turntable has already stopped, so the walk starts at once.
        return board_->startWalk(rt::handler(this, &Choujiang::zhuanpanOverFun));
    }
    // The result is known already, but the turntable spins first and the walk waits for it to
    // rest.
    board_->showZhuanPanX(rt::handler(this, &Choujiang::zhuanpanOverFun));
    moveBand_->setVisible(false);
    hideXingjunButton();
    // Has to follow hideXingjunButton(), which enables the lower return button.
    disableReturns();
    countdown_ = secondsToStop;
    // A countdown that is still ticking is only set back to its start, not added a second time.
    if (!tickKey_) tickKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &Choujiang::tingzhiFun), 0, 1000, 1000);
}

void Choujiang::tingzhiFun()
{
    // The label counts 5, 4, 3, 2, 1, 0, and the tick after that stops the turntable for him.
    if (countdown_ < 0) return stopTurntable();
    showStop(rt::textOf(" ", countdown_--, "s"));
}

// A chosen move is only asked for now. Should the server refuse it, he has to find a way back.
void Choujiang::stopTurntable()
{
    const bool isChosen = optStepType_ == rules::MOVE_CHOSEN;
    isChosen ? board_->setSlowStop() : board_->setTingzhi();
    bottomReturn_->setClickEnabled(isChosen);
    stop_->setVisible(false);
    DelayCall::dlt(std::exchange(tickKey_, 0));
}

void Choujiang::zhuanpanOverFun()
{
    rewardCmd();
    // Closing the screen within these three seconds cancels the step, as later() binds it to
    // opening_.
    later(3000, &Choujiang::zhuanpanOverFun1);
}

// Unless he has begun the next move already.
void Choujiang::zhuanpanOverFun1()
{
    if (!board_->isShow() && !board_->isRunning()) backToIdle();
}

// --- A new board

void Choujiang::askToRefresh()
{
    if (BoxReward::instance().isShow()) return;
    // After a refresh at second 1000 a tap at 1059 is turned away and one at 1060 goes through.
    if (now() - refreshTime_ < secondsBetweenRefreshes) return FlyBox::addFlyMsg(say("choujiang_refreshPinfan"), NAME);

    const std::string price = ConRwdListBase::instance().getStrById(config().refreshCostMoney());
    // Settled before the dialog opens and captured, so the request matches the question even if
    // the record changes while he thinks.
    const bool isFree = isHalfTaken() || isFirstRefresh();
    const auto refresh = [this, isFree] {
        refreshCmd(isFree);
        // Set only on confirmation, so a cancelled dialog costs him no wait.
        refreshTime_ = now();
    };
    const char* const question = isFree ? "choujiang_freeRefresh" : "choujiang_costRefresh";
    MsgBox::ask(NAME, {.text = say(question, rt::record({{"costStr", price}})),
                       .confirm = {rt::handler(opening_.get(), refresh)}});
}

} // namespace game
