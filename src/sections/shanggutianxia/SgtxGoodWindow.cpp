#include "sections/shanggutianxia/SgtxGoodWindow.h"

#include "basic/component/slidebar/SlideNumBar.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConWorldTradeBase.h"
#include "component/Placing.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/shanggutianxia/TradeBook.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

namespace trade = rules::trade;
using Ui = UiBaseConfig;
using rt::Value;

// By kind.
constexpr struct
{
    const char *price, *noneLeft, *action, *tag, *count, *sum;
} deals[]{
    {.price = "sgtx_shoujia",
     .noneLeft = "sgtx_cityGoodStoreNumEmptyRefreshNextDay",
     .action = "btn_buy",
     .tag = "buy",
     .count = "sgtx_buyNum",
     .sum = "sgtx_huafei"},
    {.price = "sgtx_huishoujia",
     .noneLeft = "sgtx_cityGoodNeedNumEmptyRefreshNextDay",
     .action = "btn_sell",
     .tag = "sell",
     .count = "sgtx_sellNum",
     .sum = "sgtx_huode"},
};
constexpr auto parts = "parts";

rt::Ref<QmTextfield> amount(std::string_view text = "0") { return makeText(QmTFStyle::Price_TF, text); }

} // namespace

void SgtxGoodWindow::showGdWindow(Kind kind, const rt::Key& cityKey, const rt::Key& goodId)
{
    const Value entry = ConWorldTradeBase::instance().getCitySglGoodCfg(cityKey, goodId);
    const Value info = TradeBook::instance().cityInfo(cityKey)["props"][goodId];
    if (isShowing_ || (kind != STORE && entry.isRecord() && !info.isRecord())) return;
    isShowing_ = true;
    std::tie(kind_, goodId_, entry_, info_) = std::tuple(kind, goodId, entry, info);
    held_ = UPropList::instance().getPropNum(goodId);
    count_ = 0;

    widgets_.giveBackAll(parts);
    content_ = widgets_.keep(rt::make<rt::Sprite>(), parts);
    end_ = 0;
    addBody();

    const auto good = Prop::getObject(NAME);
    good->resetProp(goodId);
    const auto icon = widgets_.keep(PropIcon::borrow(), parts);
    icon->resetPropIcon(good, IconBase::SIZE_TYPE1);
    icon->unsetNum();
    const Value buttons =
        most() > 0
            ? QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say(deals[kind].action),
                                                                            deals[kind].tag, "sgtx_deal"))
            : QmBtnPm::getAtsBtns(QmBtnPm::BTN_SURE());
    frame_->open(*this, {.title = good->name(),
                         .close = rt::handler(this, &SgtxGoodWindow::hideGdWindow),
                         .icon = icon,
                         .content = content_,
                         .buttons = buttons,
                         .click = rt::handler(this, &SgtxGoodWindow::clickGdWinBtnEvt),
                         .showLine = true});
    frame_->setRightUpTF(rt::textOf(say("sgtx_chiyou"), "：", held_, good->getRcdLiangCi()));
}

void SgtxGoodWindow::hideGdWindow()
{
    if (std::exchange(isShowing_, false)) frame_->removeFromParent();
}

int SgtxGoodWindow::most() const
{
    return kind_ == STORE ? 0 : kind_ == BUY ? cityWants() : std::min(held_, cityWants());
}

// --- What it shows

void SgtxGoodWindow::addBody()
{
    if (kind_ != STORE && cityWants() <= 0) {
        const auto note = makeText(QmTFStyle::Intro_TF, say(deals[kind_].noneLeft));
        centreIn(*note, {0, end_, frame_->width(), Ui::verSpace6()});
        content_->addChild(note);
        return;
    }
    if (kind_ != STORE) addLine(deals[kind_].price, amount(TradeBook::getGoodPrzStr(price(), currency())));
    if (held_ > 0)
        addLine("sgtx_chiyouchengben", amount(TradeBook::getGoodKeepPrzStr(
                                           goodId_, kind_ == STORE ? std::nullopt : std::optional(currency()))));
    if (most() > 0) addDeal();
}

void SgtxGoodWindow::addLine(const rt::Key& label, const rt::Ref<rt::Node2D>& value)
{
    const auto words = makeText(QmTFStyle::Proper_TF1, say(label) + "：");
    const double height = std::max(words->height(), value->height());
    words->moveTo(DownPubWin::normalStartX() + Ui::leftGap3(), end_ + (height - words->height()) / 2);
    putRightOf(*value, *words);
    content_->addChild(words);
    content_->addChild(value);
    end_ += height + Ui::textVerSpace1();
}

void SgtxGoodWindow::addDeal()
{
    const auto divider = widgets_.keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE), parts);
    divider->setText(say(deals[kind_].action));
    centreIn(*divider, {0, end_, frame_->width(), Ui::verSpace5()});
    content_->addChild(divider);
    end_ += Ui::verSpace5() + Ui::textVerSpace1();

    const auto slider = widgets_.keep(SlideNumBar::borrow(), parts);
    slider->resetSldNumBar(0, most(), 1, rt::handler(this, &SgtxGoodWindow::onCount));
    addLine(deals[kind_].count, slider);
    addLine(deals[kind_].sum, sum_ = amount());
    profit_ = amount();
    if (kind_ == SELL)
        addLine(TradeBook::getGoodKeepPrz(goodId_, currency()) <= price() ? "sgtx_yingli" : "sgtx_kuisun", profit_);
    onCount(count_ = 1);
}

void SgtxGoodWindow::onCount(int count)
{
    if (std::exchange(count_, count) != count) SoundManager::instance().PlaySound("sgtx_abacus");
    const auto inMoney = [this](std::int64_t sum) {
        return currency() == trade::COPPER || currency() == trade::GOLD ? TradeBook::getGoodPrzStr(sum, currency())
                                                                        : "";
    };
    sum_->setText(inMoney(price() * count));
    profit_->setText(inMoney(std::abs(price() - TradeBook::getGoodKeepPrz(goodId_, currency())) * count));
}

// --- The deal

void SgtxGoodWindow::clickGdWinBtnEvt(ButtonBase& button)
{
    if (button.label() == deals[BUY].tag) {
        if (tryBuyGoodsFromCity()) hideGdWindow();
    } else if (button.label() == deals[SELL].tag) {
        const auto sell = rt::handler(this, &SgtxGoodWindow::confirmToSellGoods);
        const bool asksFirst = count_ > 0 && currency() == trade::COPPER &&
                               UMoneyFoodEtc::instance().isOverFlowIfGameMoneyGot(price() * count_, sell);
        if (!asksFirst) confirmToSellGoods();
    } else {
        hideGdWindow();
    }
}

bool SgtxGoodWindow::tryBuyGoodsFromCity()
{
    if (count_ <= 0 || !entry_.isRecord()) return false;
    if (currency() != trade::COPPER && currency() != trade::GOLD) {
        MsgBoxV1::showMsg(NAME, rt::textOf(say("sgtx_canNotTradeInMoneyType"), currency()));
        return false;
    }
    if (!GRwdCost::isUsrWealthEnough(trade::price(price() * count_, currency()), true)) return false;
    send_(trade::BUY, goodId_, count_);
    return true;
}

void SgtxGoodWindow::confirmToSellGoods()
{
    if (count_ <= 0) return;
    send_(trade::SELL, goodId_, count_);
    hideGdWindow();
}

} // namespace game
