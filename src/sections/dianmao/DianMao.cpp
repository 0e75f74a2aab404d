#include "sections/dianmao/DianMao.h"

#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "runtime/value/Random.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/dianmao/Dm_Card.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/pei/PeiList.h"
#include "sections/pei/RewardWidgets.h"

#include <numeric>

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;
using rules::RollCall;

constexpr auto page = "page", strip = "strip";
constexpr int cardKinds = std::ssize(RollCall::cards);
constexpr const char* daysAround[]{"DayBeforeYesterday", "Yesterday", "Today", "Tommorow", "DayAfterTommorow"};

RollCall present() { return RollCall(MissCondition::standing()); }

// Those that he has never completed come first; the rest is drawn.
Value drawOffer(const RollCall& call)
{
    const int wanted = rt::toInt(call.settings["sltNum"]);
    const Value offer = rt::array(), offered = rt::record();
    const auto add = [&](const Value& training) {
        if (offered.has(rules::keyOf(training["id"]))) return;
        offered.set(rules::keyOf(training["id"]), true);
        offer.push(
            rt::record({{"id", training["id"]},
                        {"info", rt::textOf(training["name"], "（", training["arr"].size(), say("tian"), "）")}}));
    };
    std::vector<Value> rest;
    for (const Value training : call.settings["trains"].items())
        offer.size() < wanted && !call.record["comHistory"][training["id"]].truthy() ? add(training)
                                                                                     : rest.push_back(training);
    while (offer.size() < wanted && !rest.empty()) {
        const auto drawn = rest.begin() + rt::randomIndex(int(rest.size()));
        add(*drawn);
        rest.erase(drawn);
    }
    return offer;
}

} // namespace

// --- What others ask

bool DianMao::canDianMao() { return present().canDianMao(); }

bool DianMao::isCardWaiting()
{
    for (int kind = 0; kind < cardKinds; ++kind)
        if (Dm_Card::isHeld(kind) && !Dm_Card::isTaken(kind)) return true;
    return false;
}

std::string DianMao::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("Dm_BarTip"); }

// --- Life

void DianMao::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    watch(UAtvList::instance(), rt::handler(this, &DianMao::onRecord));
}

void DianMao::disposeEvtFun()
{
    view_ = START;
    dropSignView();
    giveBackAll(page);
    AtvModWinBase::disposeEvtFun();
}

void DianMao::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    showView(view_);
}

void DianMao::clickCloseBtnEvt(ButtonBase& button)
{
    view_ == START ? AtvModWinBase::clickCloseBtnEvt(button) : showView(START);
}

void DianMao::onRecord(const DataChange& change)
{
    if (view_ != CARDS && change.value["atvList"].has(NAME)) showView(view_);
}

void DianMao::showView(View view)
{
    view_ = view == SIGN && !present().running().isRecord() ? START : view;
    giveBackAll(page);
    if (view_ != SIGN) dropSignView();
    if (view_ == START) return addStartView();
    unsetDownBtnVec();
    view_ == SIGN ? addSignView() : addCardView();
}

void DianMao::dropSignView()
{
    selectedDay_ = -1;
    boxes_ = nullptr;
    giveBackAll(strip);
}

// --- The start

void DianMao::addStartView()
{
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say("btn_MonthCard"), "monthCard"),
                                      QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("btn_Dm_Today"), "start")),
                  rt::handler(this, &DianMao::onStartButton));
    downBtnList->getIndexBtn(0)->showRedPoint(rt::handler(&isCardWaiting));
    downBtnList->getIndexBtn(1)->showRedPoint(rt::handler(&canDianMao));
    const rt::Rect box{stX(), stY(), canvasWidth(), btnTopY() - Ui::verSpace2() - stY()};
    bottomSprite()->addChild(
        keep(rt::make<AtvIntro>(say("Dm_BasicTitle"), say("Dm_RuleTip"), box, Scenery::camp), page));
}

void DianMao::onStartButton(ButtonBase& button)
{
    if (button.label() == "monthCard") return showView(CARDS);
    present().running().isRecord() ? showView(SIGN) : offerTrainings();
}

void DianMao::offerTrainings()
{
    const Value offer = drawOffer(present());
    MsgPm::Opts trainings;
    for (const Value& training : offer.items())
        trainings.options.push_back(training["info"].text());
    const auto start = [this, offer](const std::string& tag, int option) {
        if (tag == MsgBox::BTN_CONFIRM) send(RollCall::START, rt::record({{"trainId", offer[option]["id"]}}));
    };
    MsgBox::ask(NAME, {.text = say("Dm_BoxTip"),
                       .title = say("Dm_BoxTitle"),
                       .options = MsgPm::getSlgOpts(trainings),
                       .buttons = QmBtnPm::getCancelConfirmBtns(),
                       .answer = rt::handler(this, start)});
}

// --- The days

void DianMao::addSignView()
{
    const RollCall call = present();
    const Value training = call.running();
    if (selectedDay_ < 0) selectedDay_ = std::min(call.today, call.days());
    const auto all = keep(rt::make<rt::Sprite>(), page);
    bottomSprite()->addChild(all);

    const rt::Rect head{stX(), stY() + Ui::verSpace2(), canvasWidth(), Ui::px(190)};
    const auto date = [&](int day) {
        return GDate::getTsDateName(rt::toInt64(call.record["startTime"]) + day * rules::Calendar::day,
                                    GDate::STYLE_MMLdd);
    };
    all->addChild(makeImage("fk_card4_grid_touying", NAME, head));
    addLine(*all, QmTFStyle::Atv_Title, rt::textOf(training["name"], "(", date(0), "-", date(call.days() - 1), ")"),
            {head.x, head.y + Ui::px(30), head.width, Ui::px(70)}, OnPaper::WINE);
    addLine(*all, QmTFStyle::Atv_Mainbody, rt::textOf(say("Dm_ComProcessTip"), call.signedDays(), "/", call.days()),
            {head.x, head.y + Ui::px(100), head.width, Ui::px(56)});
    const rt::Rect line{head.x, head.bottom(), head.width, Ui::px(120)},
        card{head.x, line.bottom(), head.width, Ui::px(270)};
    addLine(*all, QmTFStyle::Atv_Title, caption(call), line);

    std::vector<BoxList::Entry> entries;
    for (int day = 0; day <= call.days(); ++day) {
        const bool isDue = day == selectedDay_ && day <= call.today;
        entries.push_back({call.isSigned(day) ? QmBoxButton::OPENED
                           : isDue            ? QmBoxButton::READY
                                              : QmBoxButton::CLOSED,
                           day < call.days() ? textOrEmpty(training["arr"][day]) : say("Dm_Com")});
    }
    if (boxes_) return boxes_->resetData(entries);
    bottomSprite()->addChild(keep(makeImage("fk_card0_1", NAME, card), strip));
    boxes_ = keep(rt::make<BoxList>(), strip);
    boxes_->showList(entries, card.width - 2 * Ui::leftGap3(), card.height - Ui::verSpace4(),
                     rt::handler(this, &DianMao::onBox));
    boxes_->moveTo(card.x + Ui::leftGap3(), card.y + Ui::standardGap1());
    bottomSprite()->addChild(boxes_);
}

std::string DianMao::caption(const RollCall& call) const
{
    if (selectedDay_ >= call.days()) return say("Dm_ComTip");
    const int offset = selectedDay_ - call.today;
    const std::string day =
        std::abs(offset) <= 2 ? say(daysAround[offset + 2]) : say("IndexDay", rt::record({{"num", selectedDay_ + 1}}));
    return offset > 0 ? day : day + say(call.isSigned(selectedDay_) ? "HasSign" : "HasntSign");
}

void DianMao::rollCall(int day)
{
    const RollCall call = present();
    if (!call.running().isRecord()) return;
    if (call.isSigned(day)) return FlyBox::addFlyMsg(say("Dm_FlyTip"), NAME);
    if (day > call.today) return FlyBox::addFlyMsg(say("DianMao_CanNotPreSign_Tip"), NAME);
    if (day == call.days()) return sign(day, 0);
    if (day == call.today) return pickPlan(day, false);
    const int fee = rt::toInt(call.settings["signCost"]);
    MsgBox::ask(NAME, {.text = say("Dm_ReSignTip"),
                       .title = say("Dm_ReSignTitle"),
                       .cost = MsgPm::getCustCost(GRwdCost::addUMoneyToParam(fee)),
                       .confirm = {rt::handler(this, [this, day] { pickPlan(day, true); })}});
}

// Midnight may pass while he chooses. Then the day costs its fee, and he is asked.
void DianMao::pickPlan(int day, bool isFeeAgreed)
{
    const Value plans = getAtvConfig()["trainPlans"];
    std::vector<int> shuffled(std::size_t(plans.size()));
    std::iota(shuffled.begin(), shuffled.end(), 0);
    for (int& plan : shuffled)
        std::swap(plan, shuffled[std::size_t(rt::randomIndex(plans.size()))]);
    MsgPm::Opts options;
    for (const int plan : shuffled)
        options.options.push_back(rt::toText(plans[plan]));
    const auto signAs = [=, this](const std::string& tag, int option) {
        if (tag != MsgBox::BTN_CONFIRM) return;
        if (!isFeeAgreed && day != present().today) return rollCall(day);
        sign(day, shuffled.empty() ? 0 : shuffled[std::size_t(option)]);
    };
    MsgBox::ask(NAME, {.text = say("Dm_SltPlanTip"),
                       .title = say("Dm_SltTitle"),
                       .options = MsgPm::getSlgOpts(options),
                       .buttons = QmBtnPm::getCancelConfirmBtns(),
                       .answer = rt::handler(this, signAs)});
}

void DianMao::sign(int day, int planIndex) const
{
    send(RollCall::SIGN,
         rt::record({{"trainId", present().record["curTrain"]}, {"dayIndex", day}, {"planIndex", planIndex}}));
}

// --- The cards

void DianMao::addCardView()
{
    const auto all = keep(rt::make<rt::Sprite>(), page);
    bottomSprite()->addChild(all);
    const rt::Rect tip{stX(), stY() + Ui::standardGap1(), canvasWidth(), Ui::px(96)};
    all->addChild(makeImage("fk_card4_grid_touying", NAME, tip));
    addLine(*all, QmTFStyle::Atv_Mainbody, say("Dm_CardTip"), tip);

    const double gap = Ui::verSpace1(), top = tip.bottom() + gap, pitch = (canvasWidth() + gap) / cardKinds;
    for (int kind = 0; kind < cardKinds; ++kind) {
        const auto card = keep(Dm_Card::borrow(), page);
        card->resetCard(kind, rt::handler(this, &DianMao::takeCardReward), rt::handler(this, &DianMao::renewCard),
                        {pitch - gap, Ui::stageH() - Ui::verSpace2() - top});
        card->moveTo(stX() + kind * pitch, top);
        all->addChild(card);
    }
}

void DianMao::takeCardReward(int kind)
{
    const RollCall::Card& card = RollCall::cards[kind];
    if (Dm_Card::isHeld(kind)) {
        if (Dm_Card::isTaken(kind)) return FlyBox::addFlyMsg(say("Dm_MissHasCom_Tip"), NAME);
        return send(RollCall::CARD, rt::record({{"missId", card.missId}}));
    }
    const Value daily = ConRwdListBase::instance().getPreViewRwdList(card.rwdId)[0]["num"].orElse(0);
    MsgBox::ask(NAME, {.text = say(rt::textOf(card.tag, "_Box_Msg"), rt::record({{"num", daily}})),
                       .title = say(rt::textOf(card.tag, "_Tip")),
                       .reward = MsgPm::getIndexRwd(card.rwdId, say(rt::textOf(card.tag, "_RwdTitle"))),
                       .confirm = {rt::handler(this, [this, kind] { renewCard(kind); }),
                                   say(rt::textOf("btn_Buy", card.tag))}});
}

void DianMao::renewCard(int) { Sections::show(PeiList::NAME, asideName(), PeiList::createParam()); }

void DianMao::send(RollCall::Action action, const Value& data) const
{
    DoAtvAction::dispatchCommand(NAME, rt::record({{"actType", int(action)}, {"data", data}}),
                                 textOrEmpty(sectionSwitch()["missId"]));
}

} // namespace game
