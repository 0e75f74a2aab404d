/*
 * Shows one amount beside its sign and answers taps. resetMoneyFoodEtcBar() stores what the bar
 * stands for, calls show() and then fits the amount to the room left. A tap goes to the owner's
 * handler first, and for an item it also opens a name bubble that a frame timer closes. Parts and
 * touch area are set up in the init steps and given back in the dispose steps.
 */
#include "basic/component/bar/MoneyFoodEtcBar.h"

#include "basic/TextureID.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "component/text/CustSignText.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int DEF_FADE_DELAY = 50;                // frames from a tap until the name goes
constexpr std::int64_t longestAmount = 8'888'000; // of those that are shortened

} // namespace

void MoneyFoodEtcBar::resetMoneyFoodEtcBar(int type, const std::string& id, std::int64_t num, bool isTopLmt,
                                           bool numAutoSort, bool addSign, std::string_view extKey)
{
    type_ = type;
    id_ = id;
    extKey_ = extKey;
    // extKey_ must be set by now, because initEvtFun() builds the touch key from it.
    show();
    sign_->setText(CustSignText::getTypeIdText(type, id));
    sign_->moveTo(Ui::leftGap4(), (height() - sign_->height()) / 2 + Ui::px(3));
    amount_->setType(isTopLmt ? 1 : 0);
    plus_->setVisible(addSign);

    // All amounts have the size at which the longest one fits beside a plus.
    const auto write = [&](const std::string& amount) {
        amount_->setText(amount);
        return amount_->textWidth();
    };
    const double begin = sign_->x() + sign_->width(), besidePlus = plus_->x() - Ui::verSpace0();
    const double end = addSign ? besidePlus : width() - Ui::leftGap4();
    // The longest amount is only measured; the bar's own is written second, so its text is the one
    // that stays.
    const double longest = write(ConResortUsrValue::getSortedNumTxt(longestAmount));
    const double own = write(numAutoSort ? ConResortUsrValue::getSortedNumTxt(num) : rt::toText(num));
    // With 100 free beside the plus and a longest amount of 125, the scale is 0.8 even for a short
    // amount or a bar without a plus. The last bound catches an amount that is not shortened and
    // is wider still.
    const double scale = std::min({1.0, (besidePlus - begin) / longest, (end - begin) / own});
    setScale(*amount_, scale);
    // The right edge is fixed, so the scaled width is taken off: an end of 180 and an own width of
    // 50 at 0.8 begin at 140.
    amount_->moveTo(end - own * scale, (height() - amount_->height()) / 2 + Ui::px(3) * scale);
}

// --- Its parts

// A wide stage has room for the longest amount at its full size.
double MoneyFoodEtcBar::width() const { return Ui::barW() * (Ui::isHorVersionClient() ? 1.35 : 1); }

double MoneyFoodEtcBar::height() const { return Ui::barH(); }

void MoneyFoodEtcBar::initUiFun()
{
    card_ = QmImage::borrow("fk_card20", NAME);
    card_->setWidth(width());
    card_->setHeight(height());
    sign_ = QmTextfield::borrow(QmTFStyle::Currency_TF);
    amount_ = QmTextfield::borrow(QmTFStyle::Currency_TF);
    plus_ = QmImage::borrow("sign_plus", NAME);
    plus_->setWidth(height());
    plus_->setHeight(height());
    plus_->setX(width() - height() * 2 / 3);
    addChild(card_.ref());
    addChild(sign_.ref());
    addChild(amount_.ref());
    addChild(plus_.ref());
}

void MoneyFoodEtcBar::disposeUiFun()
{
    plus_.reset();
    amount_.reset();
    sign_.reset();
    card_.reset();
    // The next user of the pooled bar must not reach the former owner's handler.
    tap_ = {};
}

// --- The player

void MoneyFoodEtcBar::initEvtFun()
{
    const double reach = Ui::topH1() - Ui::extH(); // the card alone is too low for a finger
    TouchObjects::add(card_.ref().get(), NAME, extKey_ + "back", {0, (height() - reach) / 2, width(), reach},
                      rt::handler(this, &MoneyFoodEtcBar::onTouch));
}

void MoneyFoodEtcBar::disposeEvtFun()
{
    TouchObjects::remove(card_.ref().get());
    hideName();
    PooledDisplay::disposeEvtFun();
}

void MoneyFoodEtcBar::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type != TouchType::CLICK) return;
    // The handler is copied because the call may replace or clear tap_. It may also reset the bar
    // or give it back, hence the checks that follow.
    rt::guarded(NAME, [this, tap = tap_] { tap(*this); });
    if (type_ != GRwdCost::TYPE_PROP || !showing()) return;
    if (!bubble_) showName();
    // A further tap keeps the bubble and starts the 50 frames afresh.
    DelayCall::dlt(nameKey_);
    nameKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &MoneyFoodEtcBar::hideName), 1, DEF_FADE_DELAY);
}

void MoneyFoodEtcBar::showName()
{
    name_ = QmTextfield::borrow(QmTFStyle::Proper_TF2);
    name_->setText(GRwdCost::getTypeIdName(type_, id_));
    bubble_ = QmImage::borrow(TextureID::textBubbleBk(), NAME);
    bubble_->moveTo(sign_->x(), sign_->y() + sign_->height());
    bubble_->setWidth(name_->width() + 2 * Ui::textGap());
    bubble_->setHeight(name_->height() + Ui::textGap());
    name_->moveTo(bubble_->x() + Ui::textGap(), bubble_->y() + Ui::textGap() / 2);
    addChild(bubble_.ref());
    addChild(name_.ref());
}

void MoneyFoodEtcBar::hideName()
{
    DelayCall::dlt(std::exchange(nameKey_, 0));
    name_.reset();
    bubble_.reset();
}

} // namespace game
