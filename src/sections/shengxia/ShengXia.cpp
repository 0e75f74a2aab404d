/*
 * Runs a window of four views, a main one and one each for gold, boxes and copper, all drawn on a
 * single page sprite. Every change of view goes through showView, which clears the old page, its
 * timer and its borrowed parts with dropView before it builds the next. The state of the rules is
 * not stored here: present() works it out anew at each question, and only the view, the chosen box
 * and the last count of extra boxes are remembered. Claims leave through send, and a change in the
 * event's data builds the present view again.
 */
#include "sections/shengxia/ShengXia.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/otherclass/ArrowAni.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "component/Taps.h"
#include "component/text/KivCDText.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/message/MsgBox.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;
using rules::Divination;

constexpr auto page = "page", goldSign = "¤", copperSign = "▽";
constexpr int second = 1000;

std::string timeLeft(const Divination& now, const Divination::Window& window)
{
    // Held at zero, so that a window already past does not show a negative time.
    return KivCDText::format("hh:mm:ss", std::max<std::int64_t>(window.until - now.player.now, 0));
}

// --- The missions of the boxes

bool isTaken(const Value& missId) { return UMission::instance().isMissComplete(rules::keyOf(missId)); }
bool isEarned(const Value& missId)
{
    // An index without a mission id is not earned, and neither is a box already taken.
    return missId.truthy() && !isTaken(missId) && UMission::instance().canMissFinish(rules::keyOf(missId));
}

// Boxes are claimed in order: box 2 needs its own mission fulfilled and box 1 already taken, while
// box 0 has none before it.
bool mayClaim(const Divination& now, int index)
{
    const Value ids = now.settings["vipTaskIdArr"];
    return isEarned(ids[index]) && (index <= 0 || isTaken(ids[index - 1]));
}

bool areAllTaken(const Divination& now)
{
    for (const Value id : now.settings["vipTaskIdArr"].items())
        if (!isTaken(id)) return false;
    // A missing list also passes the loop without finding anything untaken, so it is ruled out
    // here; an empty array does count as all taken.
    return now.settings["vipTaskIdArr"].isArray();
}

// Without a heading, since the message's own title says it.
MsgPm::Rwd contentOf(const Value& rwdId)
{
    const auto content = MsgPm::getIndexRwd(textOrEmpty(rwdId));
    content->title.clear();
    return content;
}

} // namespace

// --- What others ask

Divination ShengXia::present() { return Divination(MissCondition::standing()); }

int ShengXia::getLeftZhanbuTime()
{
    const Divination now = present();
    // Zero in every state but WAITING, so zero does not by itself mean that the gold can be
    // claimed.
    return now.goldState() == Divination::WAITING ? int(now.goldWindow().from - now.player.now) : 0;
}

std::string ShengXia::getLeftReardTimeStr() { return timeLeft(present(), present().goldWindow()); }

std::string ShengXia::getLeftReardTimeStrTongqian() { return timeLeft(present(), present().copperWindow()); }

std::string ShengXia::getRewardTime(int type) const
{
    // The answer depends on the view that is up: the copper window in the copper view, the gold
    // window in all others. The end of the gold window shows only its hour, since the start
    // already names the day; copper shows the full date at both ends.
    const auto [from, until] = view_ == COPPER ? present().copperWindow() : present().goldWindow();
    const auto hours = type ? GDate::STYLE_hhShi : GDate::STYLE_yyNianMYuedRi_hhShi;
    return GDate::getTsAutoChgDateName(type ? until : from,
                                       view_ == COPPER ? GDate::STYLE_yyNianMYuedRi_hhShimmFenssMiao : hours);
}

// With exactly the cities that it needs, an extra box can be claimed but does not call.
bool ShengXia::canGetVipRewardAll()
{
    const Divination now = present();
    for (const Value id : now.settings["vipTaskIdArr"].items())
        if (isEarned(id) && canVipReward(UVip::instance().getUsrVipLv())) return true;
    // When the next extra box needs 5 cities, this is false with 5 and true with 6, whereas
    // onVipBox already sends the claim at 5.
    return areAllTaken(now) && now.citiesForExtraBox() < now.cities();
}

std::string ShengXia::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("jpsx_tip"); }

// --- Life

void ShengXia::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &ShengXia::onData));
}

void ShengXia::disposeEvtFun()
{
    // Goes first, so that no tick can reach a text or box after the window has been taken down.
    dropView();
    AtvModWinBase::disposeEvtFun();
}

void ShengXia::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    if (const Value id = getAtvConfig()["animationId"]; id.truthy()) setAnimationId(rules::keyOf(id));
    // Opens on the view that showView last noted in the section switch.
    showView(rt::toInt(sectionSwitch()["uiType"]));
}

void ShengXia::clickCloseBtnEvt(ButtonBase& button)
{
    // In a view below the main one, the close button only leads back to the main view; the window
    // itself closes from there.
    view_ == MAIN ? AtvModWinBase::clickCloseBtnEvt(button) : showView(MAIN);
}

void ShengXia::onData(const DataChange& change)
{
    // The view is built again from scratch, so states, texts and buttons need no updating one by
    // one.
    if (changesMainBlock(change) && change.value["atvList"].has(NAME)) showView(view_);
}

// --- What the views share

void ShengXia::showView(int view)
{
    dropView();
    view_ = view;
    if (sectionSwitch().isRecord()) sectionSwitch().set("uiType", view); // to return to, after a message box
    // The box view sets no lower buttons, and neither does a running income without a start time,
    // so those of the former view must go here.
    unsetDownBtnVec();
    bottomSprite()->addChild(page_ = keep(rt::make<rt::Sprite>(), page));
    if (view == GOLD || view == COPPER) return addIncomeView();
    view == BOXES ? addBoxView() : addMainView();
}

void ShengXia::dropView()
{
    // The key is zeroed in the same step, so that a later call does not cancel by a stale key. The
    // members below are cleared because their objects are given back with the page.
    DelayCall::dlt(std::exchange(timer_, 0));
    giveBackAll(page);
    page_ = nullptr;
    box_ = nullptr;
    firstLine_ = nullptr;
}

void ShengXia::addMainView()
{
    // The view's number travels as the button's label and is read back on the click: BOXES goes
    // out as "2" and comes back as view 2.
    const auto leadingTo = [](View view, const char* text) {
        return QmBtnPm::getSglBtn(view == GOLD ? QmBtnPm::COLOR_RED : QmBtnPm::COLOR_YELLOW, say(text),
                                  rt::textOf(int(view)));
    };
    setDownBtnVec(QmBtnPm::getAtsBtns(leadingTo(BOXES, "jpsx_dafudagui"), leadingTo(GOLD, "jpsx_shengcaiyoudao"),
                                      leadingTo(COPPER, "jpsx_jiujitongqian")),
                  rt::handler(this, [this](ButtonBase& button) { showView(rt::toInt(button.label())); }));
    // The judges stand in the order of the buttons above: boxes, gold, copper. Whoever moves a
    // button must move its judge too, or the red point appears on the wrong one.
    for (int index = 0; const auto judge : {&canGetVipRewardAll, &canGetBuhuoUserMoney, &canGetQiFuGameMoney})
        downBtnList->getIndexBtn(index++)->showRedPoint(rt::handler(judge));

    const auto first = downBtnList->getIndexBtn(0);
    // The button's x counts from the button list, so the list's own x is added to place the
    // caption on the page. The introduction then ends just above the caption.
    const rt::Rect caption{downBtnList->x() + first->x(), btnTopY() - Ui::px(46), first->width(), Ui::px(40)};
    addLine(*page_, QmTFStyle::Atv_Mainbody, say("jpsx_vipzhuanshu"), caption, OnPaper::WINE);
    page_->addChild(rt::make<AtvIntro>(say("jpsx_jichujieshao"), say("jpsx_zhanbudesText"),
                                       rt::Rect{stX(), stY(), canvasWidth(), caption.y - Ui::verSpace1() - stY()}));
}

void ShengXia::addPanels(const std::string& topText)
{
    // Lays out the upper card with its text and leaves in panel_ the room below it. addBox and the
    // income views measure from panel_, so this has to run before them. It reads view_ for the
    // text style, the help button and the foot.
    const rt::Rect top{stX(), stY() + Ui::standardGap1(), canvasWidth(), Ui::px(140)};
    page_->addChild(makeImage("fk_card4_grid_touying", NAME, top));
    const auto words = addParagraph(*page_, view_ == BOXES ? QmTFStyle::Atv_Intro : QmTFStyle::Atv_Mainbody, topText,
                                    {0, 0, top.width - 2 * Ui::leftGap1(), 0}, OnPaper::BLACK, "center");
    centreIn(*words, top);
    if (view_ == GOLD) {
        const auto help = keep(TipHelpBtn::borrow(), page);
        help->resetHelpTipBtn("JPSX_buhuo");
        centreIn(*help, {top.right() - Ui::leftGap5(), top.y, Ui::leftGap5(), top.height});
        page_->addChild(help);
    }
    // The box view has no lower buttons, so its panel may reach further down.
    const double foot = view_ == BOXES ? 0 : Ui::ButtonB_H() + Ui::standardGap1();
    panel_ = {top.x, top.bottom() + Ui::verSpace0(), top.width,
              Ui::stageH() - Ui::verSpace2() - foot - top.bottom() - Ui::verSpace0()};
    page_->addChild(Scenery::card(Scenery::river, panel_));
}

// And the first line under it.
void ShengXia::addBox(int state, const rt::Handler<void()>& tapped)
{
    box_ = keep(QmBoxButton::borrow(NAME), page);
    box_->resetBtn(state);
    box_->callBackFun(rt::handler(this, [tapped](ButtonBase&) { tapped(); }));
    // The box is centred in the upper 82 percent of the panel, which leaves room for lines
    // beneath: in a panel 500 high its middle lies 205 below the top.
    centreIn(*box_, {panel_.x, panel_.y, panel_.width, 0.82 * panel_.height});
    page_->addChild(box_);
    firstLineBox_ = {panel_.x + Ui::leftGap3(), boxOf(*box_).bottom() + Ui::verSpace1(),
                     panel_.width - 2 * Ui::leftGap3(), Ui::px(44)};
    firstLine_ = addLine(*page_, QmTFStyle::Atv_Mainbody, "", firstLineBox_, OnPaper::WINE);
}

void ShengXia::setFirstLine(const std::string& text) const
{
    // The order matters: the text is shrunk to the width only once it is set, and centred only
    // once its final size is known.
    firstLine_->setText(text);
    shrinkTo(*firstLine_, firstLineBox_.width);
    centreIn(*firstLine_, firstLineBox_);
}

void ShengXia::setButton(const rt::Key& text, Divination::Action action)
{
    // The action is captured in the handler, so the label plays no part in what is sent.
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say(text), "act", "shengxia_act")),
                  rt::handler(this, [this, action](ButtonBase&) { send(action); }));
    downBtnList->getIndexBtn(0)->setClickEnabled(true);
}

// --- Gold and copper

void ShengXia::addIncomeView()
{
    addPanels(incomeText());
    // Once an income is under way, the box with its countdown or times takes the place of the
    // explanation and the start button.
    if (incomeState() != Divination::IDLE) return addRunningIncome();
    const bool isGold = view_ == GOLD;
    std::string text = say(isGold ? "jpsx_zhanbudesText1" : "jpsx_zhanbudesText2");
    // The extra sentence needs a field that is there but falsy, such as 0. A record without the
    // field gets the plain text.
    if (const Value claimed = present().record[isGold ? "lastLingqu" : "isTongqianLingqu"];
        !claimed.isNothing() && !claimed.truthy())
        text += "\n" + say(isGold ? "jpsx_zhanbudesText1_buchong" : "jpsx_zhanbudesText2_buchong");
    addParagraph(*page_, QmTFStyle::Atv_Mainbody, text + "\n" + lastStartLine(),
                 {panel_.x + Ui::leftGap2(), panel_.y + Ui::leftGap2(), panel_.width - 2 * Ui::leftGap2(), 0});
    setButton(isGold ? "jpsx_buhuo" : "jpsx_qitao", isGold ? Divination::DIVINE : Divination::BEG);
}

std::string ShengXia::incomeText() const
{
    const Divination now = present();
    if (view_ == COPPER)
        return say(
            "jpsx_qitaoReward",
            rt::record(
                {{"flag0", copperSign},
                 {"flag1", copperSign},
                 {"num0", now.copper()},
                 {"num1",
                  Value(UAtvList::instance().getUsrAtvValueByKeyNum(NAME, "totalRewardNumTongqian")).orFalsy("0")},
                 {"flag2", UAny::instance().getDayAny(Divination::RELIEFS)},
                 {"num2", now.settings["LingquTongqianMaxTimes"]}}));
    // With a plain amount of 100 and a factor of 2 the number reads "100×2" and a label follows;
    // with a factor of 1 it is just 100.
    const std::string more = now.goldFactor() > 1 ? rt::textOf("×", now.goldFactor(), "  ", say("jpsx_jiabei")) : "";
    return say("jpsx_zhanbuReward", rt::record({{"flag0", goldSign},
                                                {"flag1", goldSign},
                                                {"num0", rt::textOf(now.plainGold(), more)},
                                                {"num1", rt::toInt(now.record["totalRewardNum"])}}));
}

std::string ShengXia::lastStartLine() const
{
    const Value time = present().record[view_ == GOLD ? "lastZhanbu" : "tongqianStartTime"];
    // The empty text is also a signal: addRunningIncome and tick take it to mean that there is no
    // start time, and so no lower button.
    if (time.isNothing()) return "";
    return say(view_ == GOLD ? "jpsx_zhanbutime" : "jpsx_zhanbutime1",
               rt::record({{"time", GDate::getTsAutoChgDateName(rt::toInt64(time),
                                                                GDate::STYLE_yyNianMYuedRi_hhShimmFenssMiao)}}));
}

std::string ShengXia::timeLeftLine() const
{
    return say("jpsx_validtime",
               rt::record({{"time", view_ == GOLD ? getLeftReardTimeStr() : getLeftReardTimeStrTongqian()}}));
}

void ShengXia::addRunningIncome()
{
    const bool isGold = view_ == GOLD;
    const auto claim = isGold ? Divination::CLAIM_GOLD : Divination::CLAIM_COPPER;
    const std::string title = lastStartLine();
    // There are two ways to claim. With a start time the button below sends the claim and the box
    // has none of its own; without one, a tap on the box sends it.
    addBox(isGold ? QmBoxButton::PAY : QmBoxButton::GOODS,
           title.empty() ? rt::handler(this, [this, claim] { send(claim); }) : Work());
    if (!title.empty()) {
        addLine(*page_, QmTFStyle::Atv_Mainbody, title,
                {panel_.x, panel_.y + Ui::standardGap2(), panel_.width, Ui::verSpace5()}, OnPaper::BROWN);
        setButton("fenghou_c_ljBtn", claim);
        // Stays off until tick finds the income claimable.
        downBtnList->getIndexBtn(0)->setClickEnabled(false);
    }
    if (incomeState() == Divination::CLAIMABLE) {
        setFirstLine(timeLeftLine());
        timer_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &ShengXia::tick), 0, second, second);
    } else {
        setFirstLine(say(isGold ? "jpsx_rewardtimeZhanbu" : "jpsx_rewardtime",
                         rt::record({{"time0", getRewardTime(0)}, {"time1", getRewardTime(1)}})));
    }
    if (!isGold) return;

    // The counted amount wins if it is positive. With 150 counted and 100 normal, the lines show
    // 150 and then the surplus of 50; with 0 counted, the normal 100 stands alone.
    const int normal = present().gold(), counted = int(UAny::instance().getNormalAny(Divination::AMOUNT)),
              amount = counted > 0 ? counted : normal;
    rt::Rect line = firstLineBox_;
    const auto addAmount = [&](const char* text, const char* hole, int number) {
        // Moves down before drawing, so each amount lands one line below the last and the first
        // one clears the line under the box.
        line.y += line.height;
        addLine(*page_, QmTFStyle::Atv_Mainbody, say(text, rt::record({{"flag0", goldSign}, {hole, number}})), line);
    };
    if (Languages::isLanguageExist("zhanbuBuling")) addAmount("zhanbuBuling", "num0", amount);
    if (amount > normal) addAmount("jpsx_leiji", "num", amount - normal);
}

void ShengXia::tick()
{
    // The claiming may end while the view is open; the countdown then stops itself and its line is
    // emptied.
    if (incomeState() != Divination::CLAIMABLE) {
        DelayCall::dlt(std::exchange(timer_, 0));
        return setFirstLine("");
    }
    setFirstLine(timeLeftLine());
    box_->resetBtn(QmBoxButton::READY);
    if (!lastStartLine().empty()) downBtnList->getIndexBtn(0)->setClickEnabled(true);
}

// --- The boxes

void ShengXia::addBoxView()
{
    addPanels(say("jpsx_vipzhuanshulibao"));
    addBox(QmBoxButton::CLOSED, rt::handler(this, &ShengXia::onVipBox));
    const Divination now = present();
    // Counting down leaves the lowest claimable box chosen. If none can be claimed, the one last
    // looked at stays, and refreshBox brings it into range.
    for (int index = now.settings["vipCityNeed"].size() - 1; index >= 0; --index)
        if (mayClaim(now, index)) boxIndex_ = index;
    // The extra boxes come one after another, so there is nothing to leaf through and the arrows
    // are left out.
    if (areAllTaken(now)) return refreshExtraBox();

    for (const int step : {-1, 1}) {
        const auto arrow = keep(ArrowAni::borrow(step < 0 ? ArrowAni::LEFT : ArrowAni::RIGHT), page);
        const rt::Rect box{box_->x() + step * Ui::px(200), box_->y(), box_->width(), box_->height()};
        centreIn(*arrow, box);
        page_->addChild(arrow);
        onTap(*arrow, NAME, step < 0 ? "left" : "right", box, [this, step] {
            // May step past either end; refreshBox puts the index back in range before using it.
            boxIndex_ += step;
            refreshBox();
        });
    }
    refreshBox();
}

void ShengXia::refreshBox()
{
    const Value settings = getAtvConfig();
    // With 4 boxes, 4 becomes 3 and -1 becomes 0. The outer max comes last so that an empty list,
    // whose last index would be -1, still gives 0.
    boxIndex_ = std::max(std::min(boxIndex_, settings["vipCityNeed"].size() - 1), 0);
    const Value id = settings["vipTaskIdArr"][boxIndex_];
    setFirstLine(say("jpsx_gongzhanCity", rt::record({{"num", getJPSXCityNumNeed(boxIndex_)}})));
    box_->resetBtn(isTaken(id) ? QmBoxButton::OPENED : isEarned(id) ? QmBoxButton::READY : QmBoxButton::CLOSED);
}

// One that has just been claimed stands open for a second.
void ShengXia::refreshExtraBox()
{
    // Also runs as the timer's own callback, after which the old key is of no more use.
    timer_ = 0;
    const Divination now = present();
    const int taken = now.extraBoxesTaken();
    // The exchange stores the new count on every call. If 2 were seen and 3 are taken, the box
    // shows open; the call a second later finds 3 already seen and shows the next box. The test
    // for more than 0 is needed because the starting -1 would otherwise match a count of 0.
    if (std::exchange(extraBoxesSeen_, taken) == taken - 1 && taken > 0) {
        box_->resetBtn(QmBoxButton::OPENED);
        timer_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &ShengXia::refreshExtraBox), 1, second);
        return;
    }
    setFirstLine(say("jpsx_yuwaiGongzhanCity", rt::record({{"num", now.citiesForExtraBox()}})));
    box_->resetBtn(now.citiesForExtraBox() > now.cities() ? QmBoxButton::CLOSED : QmBoxButton::READY);
}

void ShengXia::onVipBox()
{
    const Divination now = present();
    if (!areAllTaken(now)) {
        // A box that cannot be claimed yet shows what it holds instead.
        if (mayClaim(now, boxIndex_)) return send(Divination::CLAIM_BOX, boxIndex_);
        return MsgBox::ask(NAME, {.text = say("jpsx_viprewardDes"),
                                  .title = say("jm_lingjiang"),
                                  .reward = contentOf(now.settings["vipReward"][boxIndex_])});
    }
    if (now.cities() >= now.citiesForExtraBox()) return send(Divination::CLAIM_EXTRA_BOX);
    const auto claim = [this] { send(Divination::CLAIM_EXTRA_BOX); };
    MsgBox::ask(NAME, {.text = say("jm_lingjiangYuwaiWin"),
                       .title = say("jm_lingjiang"),
                       .reward = contentOf(now.settings["yuwaiVipRewardBagId"]),
                       .confirm = {rt::handler(this, claim), say("jm_lingjiang")}});
}

void ShengXia::send(Divination::Action action, const Value& index) const
{
    // The index matters only for the ordinary boxes and stays empty for the other actions. The
    // mission id comes from the section switch, so the command carries the mission the window was
    // opened with, if there is one.
    DoAtvAction::dispatchCommand(NAME, rt::record({{"atvId", NAME}, {"doType", int(action)}, {"index", index}}),
                                 textOrEmpty(sectionSwitch()["missId"]));
}

} // namespace game
