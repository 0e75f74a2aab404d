/*
 * Draws a back and a picture at the normal width, scales the main sprite to the size type, and
 * turns touches into the three handlers and a press motion. The back is registered for touches in
 * initUiFun; a reset only redraws. While the icon is held or springs back, a frame function walks
 * through pressScales, and it removes itself once the full size has been reached.
 */
#include "basic/component/cirIcon/CirIconBase.h"

#include "basic/TextureID.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::array scales{&Ui::cirIconScale0, &Ui::cirIconScale1, &Ui::cirIconScale2, &Ui::cirIconScale3};
constexpr double margin = 0.04; // around the picture

} // namespace

// --- Life

void CirIconBase::resetCirIconBase(int sizeType)
{
    // The unsigned comparison also sends negative sizes to the first one, which keeps sizeType_ a
    // valid index for scales.
    sizeType_ = std::size_t(sizeType) < scales.size() ? sizeType : SIZE_TYPE0;
    show();
    refreshUi();
}

void CirIconBase::initUiFun()
{
    LayeredDisplay::initUiFun();
    back_ = QmImage::borrow(backStyle(), NAME);
    addToBotMainSpr(back_.ref(), 0);
    addToMidMainSpr(picture_.ref(), 0);
    // touchKey() is read here and not at later resets, so whatever a subclass builds it from must
    // be set by then.
    TouchObjects::add(back_.ref().get(), NAME, touchKey(), normalBox(), rt::handler(this, &CirIconBase::onTouch));
}

void CirIconBase::refreshUi()
{
    dropMarks();
    setBackKey();
    setScale(*mainSpr_, iconScale());
}

void CirIconBase::disposeUiFun()
{
    // The motion is stopped before the layers it moves are disposed of. The key becomes 0, so that
    // a later press can start a new one.
    DelayCall::dlt(std::exchange(motionKey_, 0));
    back_.reset();
    picture_.reset();
    LayeredDisplay::disposeUiFun();
}

// --- Look

double CirIconBase::normalIconWidth() { return Ui::cirStandardWH(); }

double CirIconBase::iconScale() const { return scales[std::size_t(sizeType_)](); }

std::string CirIconBase::backStyle() const { return TextureID::cirIconBack(); }

void CirIconBase::setBackKey(const std::string& picture)
{
    // There is no back before initUiFun or after disposeUiFun, and then nothing is done.
    if (!back_) return;
    back_->resetImgPlan(picture.empty() ? backStyle() : picture);
    back_->setWidth(normalIconWidth());
    back_->setHeight(normalIconWidth());
}

void CirIconBase::setIconImg(const std::string& key, int posType, int style)
{
    setPicture(IconImage::TYPE_TEXTKEY_IMAGE, key, posType, style);
}

void CirIconBase::setIconImgData(const std::string& base64Text, int posType, int style)
{
    setPicture(IconImage::TYPE_BASE64_STR_IMAGE, base64Text, posType, style);
}

void CirIconBase::setPicture(int type, const std::string& source, int posType, int style)
{
    // For a normal width of 100 the inset is 4 and the picture 92 wide.
    const double inset = margin * normalIconWidth();
    picture_->resetTypeIconImage(type, style, source);
    picture_->setWidth(normalIconWidth() - 2 * inset);
    picture_->setHeight(normalIconWidth() - 2 * inset);
    picture_->moveTo(inset, posType == 0 ? inset : inset - 0.6 * Ui::verSpace0());
}

// --- The player

void CirIconBase::setMouseEvtFun(const Handler& click, const Handler& down, const Handler& up)
{
    click_ = click;
    down_ = down;
    up_ = up;
}

void CirIconBase::removeTouch() { TouchObjects::remove(back_.ref().get()); }

void CirIconBase::setIconTouchEnable(bool isEnabled) { TouchObjects::setTouchable(back_.ref().get(), isEnabled); }

void CirIconBase::onTouch(const rt::Key&, const rt::Key& type)
{
    // The time is stored only when a touch is accepted, so dropped ones do not prolong the wait:
    // of clicks at 0, 200 and 350 ms the first and the third pass. Clicks and presses keep
    // separate times.
    const auto isDue = [now = rt::App::instance().now()](std::int64_t& last) {
        return now - last >= guardMs && (last = now, true);
    };
    if (type == TouchType::CLICK && isDue(lastClick_)) click_(*this);
    if (type == TouchType::DOWN) {
        isPressed_ = true;
        // A key other than 0 means that the icon is still springing back; the running motion then
        // just turns round.
        if (!motionKey_) motionKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &CirIconBase::playPress));
        if (isDue(lastDown_)) down_(*this);
    }
    // A release is not held back by the guard, so up_ also runs after a press whose down_ was
    // dropped. Letting go outside the icon counts too, or it would stay shrunk.
    if (type == TouchType::UP || type == TouchType::UP_OUT) {
        isPressed_ = false;
        up_(*this);
    }
}

void CirIconBase::playPress()
{
    if (!isPressed_ && pressStep_ == pressScales.size() - 1) {
        DelayCall::dlt(std::exchange(motionKey_, 0));
        return;
    }
    // Held, the step falls from 3 to 0, so the scale goes 0.96, 0.94, 0.92 and stays there.
    // Released, it climbs back to 1.
    pressStep_ = !isPressed_ ? pressStep_ + 1 : pressStep_ > 0 ? pressStep_ - 1 : 0;
    // Half of the lost width keeps the icon centred: 4 for a width of 100 at 0.92. The top layer
    // is left out and does not shrink.
    const double scale = pressScales[pressStep_], shift = normalIconWidth() * (1 - scale) / 2;
    for (const auto& layer : {layers_[BOTTOM], layers_[MIDDLE]}) {
        setScale(*layer, scale);
        layer->moveTo(shift, shift);
    }
}

} // namespace game
