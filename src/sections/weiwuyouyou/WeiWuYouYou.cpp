#include "sections/weiwuyouyou/WeiWuYouYou.h"

#include "basic/language/Say.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/weiwuyouyou/WwyyItem.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;

constexpr const char* slots[]{WeiWuYouYou::ZHENXUAN, WeiWuYouYou::XIUSE, WeiWuYouYou::OTHER};
constexpr auto page = "page";

Value recordOf(const rt::Key& slotKey) { return UAtvList::instance().getUsrAtvValueByKey(WeiWuYouYou::NAME, slotKey); }

} // namespace

std::string WeiWuYouYou::getTimeOpenStr(const rt::Key&, const rt::Key&) const { return say("wwyy_BarTip"); }

// --- Life

void WeiWuYouYou::initUiFun()
{
    ResumingAtvWin::initUiFun();
    state_ = START;
}

void WeiWuYouYou::initEvtFun()
{
    ResumingAtvWin::initEvtFun();
    watch(UAtvList::instance(), rt::handler(this, &WeiWuYouYou::atvUsrDtChangeFun));
}

void WeiWuYouYou::runCurModFun()
{
    ResumingAtvWin::runCurModFun();
    send(INFO, nullptr);
    refreshUi();
}

bool WeiWuYouYou::dormant(const rt::Key& nextSecName)
{
    ResumingAtvWin::dormant(nextSecName);
    setCloseBtnVisible();
    return true;
}

void WeiWuYouYou::atvUsrDtChangeFun(const DataChange& change)
{
    if (change.value["atvList"].has(NAME)) refreshUi();
}

// --- The two pages

void WeiWuYouYou::refreshUi()
{
    giveBackAll(page);
    state_ == START ? addStartPage() : addShopPage();
}

void WeiWuYouYou::addStartPage()
{
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say("atv_pub_btn_start"), "start")),
                  rt::handler(this, &WeiWuYouYou::onStart));
    const rt::Rect box{stX(), stY(), canvasWidth(), btnTopY() - Ui::verSpace2() - stY()};
    bottomSprite()->addChild(
        keep(rt::make<AtvIntro>(say("wwyy_title0"), say("wwyy_intro0"), box, Scenery::friends), page));
}

void WeiWuYouYou::onStart(ButtonBase&)
{
    state_ = RUN;
    refreshUi();
}

void WeiWuYouYou::addShopPage()
{
    unsetDownBtnVec();
    const rt::Rect bar{stX(), stY() + Ui::standardGap1(), canvasWidth(), Ui::px(96)};
    const auto words = keep(makeText(QmTFStyle::Atv_Mainbody, say("wwyy_intro1")), page);
    shrinkTo(*words, bar.width - 2 * Ui::leftGap2());
    centreIn(*words, bar);
    bottomSprite()->addChild(keep(makeImage("fk_card4_grid_touying", NAME, bar), page));
    bottomSprite()->addChild(words);

    const double gap = Ui::verSpace1(), top = bar.bottom() + gap, pitch = (canvasWidth() + gap) / std::size(slots);
    for (int column = 0; const rt::Key slot : slots) {
        const auto row = keep(WwyyItem::borrow(), page);
        row->resetData(pitch - gap, Ui::stageH() - Ui::verSpace2() - top, recordOf(slot), slot,
                       rt::handler(this, &WeiWuYouYou::clickRef), rt::handler(this, &WeiWuYouYou::clickBuy));
        row->setText(rt::textOf(bought(slot), "/", costsOf(slot).size()));
        row->moveTo(stX() + column++ * pitch, top);
        bottomSprite()->addChild(row);
    }
}

// --- Buying

int WeiWuYouYou::bought(const rt::Key& slotKey) const { return rt::toInt(recordOf(slotKey)["buyNum"]); }

void WeiWuYouYou::clickRef(const rt::Key& slotKey)
{
    if (bought(slotKey) >= costsOf(slotKey).size()) return FlyBox::addFlyMsg(say("Wwyy_RefLmtTip"), NAME);
    askToPay(REFRESH, slotKey, rt::textOf("wwyy_", slotKey, "_intro"), WwyyItem::getTitle(slotKey.text()),
             getAtvConfig()[slotKey]["refCostID"]);
}

void WeiWuYouYou::clickBuy(const rt::Key& slotKey)
{
    if (bought(slotKey) >= costsOf(slotKey).size()) return FlyBox::addFlyMsg(say("Wwyy_BuyLmtTip"), NAME);
    askToPay(BUY, slotKey, "Wwyy_ConfirmBuyTip", say("Wwyy_BuyTitle"), costsOf(slotKey)[bought(slotKey)]);
}

void WeiWuYouYou::askToPay(Action action, const rt::Key& slotKey, const rt::Key& text, const std::string& title,
                           const Value& costId)
{
    const Value price = ConRwdListBase::instance().getRealRwdList(textOrEmpty(costId)),
                offer = recordOf(slotKey)["salePropArr"][0]["id"];
    MsgBox::ask(NAME, {.text = say(text),
                       .title = title,
                       .cost = MsgPm::getCustCost(price),
                       .confirm = {rt::handler(this, [=, this] { send(action, slotKey, price, offer); })}});
}

void WeiWuYouYou::send(Action action, const Value& slotKey, const Value& price, const Value& offer) const
{
    const Value data = rt::record({{"tabID", slotKey}, {"offer", offer}});
    DoAtvAction::dispatchCommand(NAME, rt::record({{"actType", int(action)}, {"data", data}}),
                                 textOrEmpty(sectionSwitch()["missId"]), price);
}

} // namespace game
