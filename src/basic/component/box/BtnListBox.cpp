/*
 * Shows a row of buttons with an optional text above and hands the pressed button's tag to one
 * handler. Both resets end in resetBtnListBox(), which shows the box first, so that its parts
 * exist, and then fills and places them. The parts hang in main_, which hangs in spring_, the
 * sprite that the opening motion scales.
 */
#include "basic/component/box/BtnListBox.h"

#include "basic/language/Say.h"
#include "component/UiBaseConfig.h"
#include "utils/events/KeptPlace.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double openingScales[]{0.4, 0.8, 1, 0.95, 0.8, 0.9, 1};

} // namespace

// --- What it shows

void BtnListBox::resetBtnListBox(std::string_view title, const rt::Value& buttonList, const Click& click,
                                 double modStageW)
{
    click_ = click;
    width_ = modStageW == -1 ? Ui::stageW() : modStageW;
    // Asked before show() changes the answer: a hidden box springs up, while one that is already
    // open changes in place.
    const bool opens = !showing();
    show();
    ground_->setWidth(width_);
    setUpText(title);
    buttons_->resetQmBtnList(buttonList.isNothing() ? QmBtnPm::getAtsBtns(cancelButton(), confirmButton()) : buttonList,
                             rt::handler(this, &BtnListBox::onButton));
    // A row 300 wide in a box 640 wide begins at 170.
    buttons_->moveTo((width_ - buttons_->width()) / 2, height() - Ui::verSpace4() - buttons_->height());
    if (opens) forcePlayAni();
}

void BtnListBox::resetBatchToFightBox(std::string_view title, const Click& click, double modStageW, bool oneKeyToFight)
{
    if (!oneKeyToFight) return resetBtnListBox(title, {}, click, modStageW);
    const auto batch = button(QmBtnPm::COLOR_GREEN, say("btn_batchToFight"), BTN_KEY_BATCH_TO_FIGHT);
    resetBtnListBox(title, QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_G, 1, cancelButton(), batch, confirmButton()), click,
                    modStageW);
}

rt::Value BtnListBox::button(int color, const std::string& name, const char* tag) const
{
    return QmBtnPm::getSglBtn(color, name, tag, extKey + tag);
}

rt::Value BtnListBox::cancelButton() const { return button(QmBtnPm::COLOR_GREEN, Ui::getBtnName(1), BTN_KEY_CANCEL); }

rt::Value BtnListBox::confirmButton() const { return button(QmBtnPm::COLOR_RED, Ui::getBtnName(0), BTN_KEY_CONFIRM); }

void BtnListBox::setUpText(std::string_view text)
{
    if (!showing()) return; // the reset that shows it brings its own
    titleBar_->init(text, width_);
    // The bar is only taken off the display and stays borrowed, so a later text can put it back.
    text.empty() ? titleBar_->removeFromParent() : main_->addChild(titleBar_.ref());
}

void BtnListBox::setBtnClickEnable(int index, bool isEnabled)
{
    // Nothing happens while the box has no buttons or when none has this index.
    if (const auto button = buttons_ ? buttons_->getIndexBtn(index) : nullptr) button->setClickEnabled(isEnabled);
}

void BtnListBox::forcePlayAni()
{
    if (showing()) opening_.play(NAME, spring_, openingScales, SpringOpen::upright);
}

void BtnListBox::onButton(ButtonBase& button)
{
    // The copy of click_ keeps the handler alive if it takes the box down, which empties the
    // member. A button without a label gives an empty tag.
    rt::guarded(NAME, [click = click_, tag = rt::toText(button.label().orElse(""))] { click(tag); });
}

// --- Its parts

double BtnListBox::height() const { return Ui::confirmBoxH(); }

void BtnListBox::initUiFun()
{
    ground_ = BackGround::borrow();
    ground_->resetBackGround(1, -1, height());
    TouchObjects::add(ground_.ref().get(), NAME, "back", {0, 0, ground_->width(), height()});
    buttons_ = QmBtnList::borrow();
    titleBar_ = MsgFlyTip::borrow();
    titleBar_->setY(-Ui::flyBoxH());
    main_ = rt::make<rt::Sprite>();
    main_->setY(-height());
    main_->addChild(ground_.ref());
    main_->addChild(buttons_.ref());
    spring_ = rt::make<rt::Sprite>();
    // The two shifts cancel out at full size. With a height of 200 and a vertical scale of 0.4,
    // the top edge is at 200 - 80 = 120 and the lower edge stays at 200.
    spring_->setY(height());
    spring_->addChild(main_);
    addChild(spring_);
}

void BtnListBox::disposeEvtFun()
{
    KeptPlace::screenClosed(); // the bottom bar lies beneath
    // The motion works on spring_, so it ends before disposeUiFun() lets that sprite go.
    opening_.stop();
    PooledDisplay::disposeEvtFun();
}

void BtnListBox::disposeUiFun()
{
    buttons_.reset();
    titleBar_.reset();
    ground_.reset();
    removeAll();
    spring_ = main_ = nullptr;
    click_ = {};
}

} // namespace game
