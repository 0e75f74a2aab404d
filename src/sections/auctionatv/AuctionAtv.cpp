/*
 * Runs the auction window as three states: the rules, a preview of the day's lots, and the
 * bidding. turnTo draws the two text pages, while the bidding is drawn by the server's answer:
 * onButton sets RUN and asks, onInfo stores what comes, and showBidding tests it before the page
 * appears. That answer, info_, is shared by the page, the bids and the reminders. Two timers,
 * started with the first bidding page, ask again and turn the tips.
 */
#include "sections/auctionatv/AuctionAtv.h"

#include "basic/language/Say.h"
#include "basic/language/TalkText.h"
#include "basic/net/command/EventCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "pushnotifications/PushNotifications.h"
#include "runtime/value/Random.h"
#include "sections/message/FlyBox.h"

namespace game {

namespace {

using rt::Value;
using rules::Auction;

constexpr auto page = "page", speaker = "g1340";
// The first is how long before the end of a round the reminder comes, the second stands in for a
// missing pushTime, the third is the floor for both timers.
constexpr int reminderLead = 600, usualPushTime = 900, shortestInterval = 5; // seconds

Value allAuctions() { return ConAtvPubBase::instance().getAtvConfig(Auction::EVENT); }

} // namespace

// Registered here and not in initEvtFun, so that a logout empties info_ also while the window is
// closed.
AuctionAtv::AuctionAtv() : AtvModWinBase(NAME)
{
    UserData::addStateChangeHandler(rt::handler(this, &AuctionAtv::onUserState));
}

Value AuctionAtv::getAtvImgConfig() const { return ConAtvImgCoordBase::instance().getAtvImgConfig(atvName()); }

// Goes by the mission's own genIcon and not by the section's genId, so it can answer for a mission
// other than the one the window stands for. Without a name in the settings the text is empty.
std::string AuctionAtv::getTimeOpenStr(const rt::Key&, const rt::Key& missId) const
{
    const Value name = allAuctions()[ConMissionBase::instance().getMissCfg(missId)["genIcon"]]["atvName"];
    return name.truthy() ? say(rt::textOf(name, "_BarTip")) : "";
}

void AuctionAtv::judgePush() const
{
    for (const auto& [host, info] : info_.entries()) {
        const Auction auction{allAuctions()[host]};
        const Value bidTime = UAtvList::instance().getUsrAtvValueByKey(NAME, host)["bidPriceTime"];
        // A bid from an earlier round does not count: its time must lie after the start of the
        // round that is held.
        if (!auction.config.isRecord() || rt::toInt64(bidTime) <= auction.startOfRound(info)) continue;
        const std::int64_t left = auction.endOfRound(info) - now();
        // The threshold is at least reminderLead, so the delay below stays positive. With the
        // usual 900, a round with 1500 seconds left gives a reminder in 900 seconds, and one with
        // 800 left gives none.
        if (left > std::max(rt::toInt(auction.config["pushTime"].orFalsy(usualPushTime)), reminderLead))
            PushNotifications::getInstance().AddPushMessage(int(left - reminderLead),
                                                            TalkText::getLanguage(NAME, host, General::ofId(speaker)));
    }
}

// --- Life

void AuctionAtv::disposeFun()
{
    infoTimer_.reset();
    tipTimer_.reset();
    // The next opening begins with a random tip again.
    tipIndex_ = -1;
    AtvModWinBase::disposeFun();
}

void AuctionAtv::disposeUiFun()
{
    // showBidding builds a page only where this is null, so a reference left here would keep the
    // next opening from getting one.
    bidPage_ = nullptr;
    state_ = START;
    AtvModWinBase::disposeUiFun();
}

void AuctionAtv::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    listen(Logic86Editor::EVENT, rt::handler(this, &AuctionAtv::onInfo));
}

// The back key only hides the window, also before the page of bids has come, and what is held may be old by now.
void AuctionAtv::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    state_ == RUN ? askForInfo() : turnTo(state_);
}

// Works as a step back: from the lots or the bidding it leads to the rules, and from the rules it
// closes the window.
void AuctionAtv::clickCloseBtnEvt(ButtonBase& button)
{
    state_ == START ? AtvModWinBase::clickCloseBtnEvt(button) : turnTo(START);
}

void AuctionAtv::onUserState(UserDataState state)
{
    if (state == UserDataState::LOGOUT) info_ = {};
}

// --- The pages

void AuctionAtv::turnTo(State state)
{
    state_ = state;
    if (!getAtvConfig().isRecord()) return;
    const auto button = [](int colour, const char* text, const char* tag) {
        return QmBtnPm::getSglBtn(colour, say(text), tag);
    };
    if (state == START)
        showText(say(atvName() + "_BasicTitle"), say(atvName() + "_RuleTip"),
                 QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_YELLOW, "btn_JinRiPaiPin", "preview"),
                                     button(QmBtnPm::COLOR_RED, "atv_pub_btn_start", "start")));
    else if (state == PREVIEW)
        showText(say("btn_JinRiPaiPin"), lotsOfTheDay(),
                 QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_YELLOW, "btn_return", "back")))
            ->scrollTo(presentRound());
    else
        showBidding();
}

// The reference to the bid page goes before its group is given back, so that showBidding builds a
// new page when he returns to the bidding.
rt::Ref<AtvIntro> AuctionAtv::showText(const std::string& title, const std::string& text, const Value& buttons)
{
    bidPage_ = nullptr;
    giveBackAll(page);
    setDownBtnVec(buttons, rt::handler(this, &AuctionAtv::onButton));
    const rt::Rect box{stX(), stY(), canvasWidth(), btnTopY() - UiBaseConfig::verSpace2() - stY()};
    const auto intro = keep(rt::make<AtvIntro>(title, text, box, Scenery::wares), page);
    bottomSprite()->addChild(intro);
    return intro;
}

std::int64_t AuctionAtv::startOfDay() const
{
    return GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_START) + auction().opensAt();
}

// Tells PREVIEW how far to scroll. With 8 rounds, at the start of the third, it is 2 / 8 = 0.25;
// without rounds it is 0, which also avoids a division by zero.
double AuctionAtv::presentRound() const
{
    const int rounds = auction().rounds();
    return rounds ? double((now() - startOfDay()) / auction().roundTime()) / rounds : 0;
}

std::string AuctionAtv::lotsOfTheDay() const
{
    // Rounds follow each other without a pause, so the start of the next one serves as the end of
    // this one.
    const auto startOf = [&](int round) {
        return GDate::getTsDateName(startOfDay() + round * auction().roundTime(), GDate::STYLE_hhMhmm);
    };
    std::string text;
    for (int round = 0; round < getAtvConfig()["saleArr"].size(); ++round)
        text += rt::textOf(round ? "\n\n" : "", startOf(round), "~", startOf(round + 1), "\t\t\t",
                           textOrEmpty(getAtvConfig()["salePropName"][round]));
    return text;
}

void AuctionAtv::showBidding()
{
    // This also catches an answer that arrives while the page is up: once the held round is no
    // longer running, he gets a notice and the rules instead of stale prices.
    if (heldInfo().isRecord() && !auction().isRunning(heldInfo(), now())) {
        FlyBox::addFlyMsg(say(rt::textOf("AuctionAtv_", atvName(), "_ErrTip")), NAME);
        return turnTo(START);
    }
    // Later answers only refresh the page that stands, which keeps the chosen step and the present
    // tip. The tip is turned once at the start, after bidPage_ is set, as the strip would
    // otherwise stay empty until the first tick.
    if (!bidPage_) {
        giveBackAll(page);
        unsetDownBtnVec();
        const AuctionBidPage::Calls calls{rt::handler(this, &AuctionAtv::bid),
                                          rt::handler(this, &AuctionAtv::askForInfo)};
        bidPage_ = keep(rt::make<AuctionBidPage>(rt::Rect{stX(), stY(), canvasWidth(), canvasHeight()}, calls), page);
        bottomSprite()->addChild(bidPage_);
        turnTip();
    }
    bidPage_->show(auction(), heldInfo());
    startTimers();
}

// Every answer comes through here, so a timer that exists is left alone; restarting it would put
// off its tick again and again. The settings are in seconds: 30 gives 30000 and 3 is raised to
// 5000. Both run until disposeFun, also behind the text pages.
void AuctionAtv::startTimers()
{
    const auto start = [this](std::optional<rt::Timer>& timer, const char* interval, const rt::Handler<void()>& tick) {
        if (!timer)
            timer.emplace(1000.0 * std::max(rt::toInt(getAtvConfig()[interval]), shortestInterval), 0, tick).start();
    };
    start(infoTimer_, "reReqInterval", rt::handler(this, &AuctionAtv::askForInfo));
    start(tipTimer_, "turnTfInterval", rt::handler(this, &AuctionAtv::turnTip));
}

void AuctionAtv::turnTip()
{
    const Value tips = getAtvConfig()["tipArr"];
    // The tips' size is tested before it serves as a divisor below. Without a bid page, as on the
    // text pages, the tick does nothing.
    if (!showing() || !bidPage_ || !tips.size()) return;
    // Random at first, then in order and round again: of 3 tips, number 2 is followed by number 0.
    tipIndex_ = tipIndex_ < 0 ? rt::randomIndex(tips.size()) : (tipIndex_ + 1) % tips.size();
    bidPage_->showTip(tips[tipIndex_].text());
}

// What is held may be yesterday's, so the start always asks, and the answer is tested.
void AuctionAtv::onButton(ButtonBase& button)
{
    if (button.label() != "start") return turnTo(button.label() == "preview" ? PREVIEW : START);
    // Set directly and not by turnTo, so the rules stay on the screen until onInfo has an answer
    // to draw.
    state_ = RUN;
    askForInfo();
}

// --- The server

void AuctionAtv::askForInfo()
{
    if (!curModRunning()) return;
    // Emptied before the request, so that bid cannot reckon from an old price while the answer is
    // under way. The bid page keeps its own copy of the reference and goes on showing it.
    info_ = {};
    send(Auction::INFO, rt::record());
}

void AuctionAtv::bid(int step, bool isAnonymous)
{
    const Value info = heldInfo();
    if (!info.isRecord()) return askForInfo(); // again, since the last answer may have been lost
    // The server gets the whole price and not the raise: at 500 with a step of 50 it is 550. The
    // steps differ by round, and step is the position among the three options.
    const std::int64_t price =
        rt::toInt64(info["curPrice"]) + rt::toInt(auction().steps(rt::toInt(info["round"]))[step]);
    send(Auction::BID,
         rt::record({{"isAnonymous", int(isAnonymous)}, {"tarPropId", info["saleProp"]["id"]}, {"bidPrice", price}}));
}

void AuctionAtv::send(Auction::Action action, const Value& data) const
{
    DoAtvAction::dispatchCommand(NAME, rt::record({{"actType", int(action)}, {"data", data}}),
                                 textOrEmpty(sectionSwitch()["missId"]));
}

void AuctionAtv::onInfo(const rt::Key&, const Value& all)
{
    // An answer without this host's auction is dropped whole, and what is held stays.
    if (!all[sectionSwitch()["genId"]].isRecord()) return;
    // All hosts are held, not just this one, since judgePush goes through them all. The copy keeps
    // later changes to the delivered value out of it.
    info_ = rt::deepCopy(all);
    // If he has gone back to a text page meanwhile, the answer is stored but not drawn.
    if (state_ == RUN && curModRunning()) showBidding();
}

} // namespace game
