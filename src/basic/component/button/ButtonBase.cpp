/*
 * Turns touches into handler calls, states and a press motion. init() makes an invisible quad for
 * the touch area and a sprite for picture and label, and has onFrame() called for each frame.
 * onTouch() notes the press and tells the handlers through run(); onFrame() plays the motions,
 * ends lost presses, repeats "down" and moves the scale. Changes of size, picture or words end in
 * layout(), which centres the label and renews the area. sclear() drops all parts, and init() has
 * to come before the next use.
 */
#include "basic/component/button/ButtonBase.h"

#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

const rt::Key ButtonBase::NAME{"ButtonBase"};

namespace {

const rt::Key normal{"normal"}, disabled{"disabled"};
constexpr auto usualSound = "tongyong";

// Down while it is pressed, up after it: from any place to the end, and then it rests.
constexpr std::array scaleVec{0.92, 0.94, 0.96, 1.0, 1.02, 1.04, 1.02, 0.98, 1.0};
// Index of the 1.0 at which an untouched button stands. A press walks down from here to index 0,
// and a release walks up to the last entry.
constexpr std::size_t rest = 3;

// Whether the last time is long enough ago; then it is now.
bool isNext(std::int64_t& last)
{
    const auto now = rt::App::instance().now();
    // A refused call leaves the time as it was, so quick tries do not lengthen the wait: after one
    // at 0 ms, 299 is refused and 300 passes.
    if (now - last < ButtonBase::autoRunDownTimeInterval) return false;
    last = now;
    return true;
}

// Two characters stand closer than the others' words would have them.
std::string spaced(std::string_view text)
{
    // "OK" becomes "O K", while "Yes" stays. Counting code points rather than bytes makes this
    // hold for any script.
    auto points = rt::toCodePoints(text);
    if (points.size() == 2) points.insert(1, 1, U' ');
    return rt::fromCodePoints(points);
}

} // namespace

const rt::ClassInfo& ButtonBase::classInfo()
{
    const auto setPicture = [](ButtonBase& button, const std::string& name) { button.setClsName(name); };
    const auto setLetters = [](ButtonBase& button, const std::string& style) { button.setTStyleStr(style); };
    static const auto info =
        rt::describe<ButtonBase>("ButtonBase", Sprite::classInfo())
            .property("clickEnabled", &ButtonBase::clickEnabled, &ButtonBase::setClickEnabled)
            .property("mouseDownAutoRunning", &ButtonBase::mouseDownAutoRunning, &ButtonBase::setMouseDownAutoRunning)
            .property("playSound", &ButtonBase::playSound, &ButtonBase::setPlaySound)
            .property("soundKey", &ButtonBase::soundKey, &ButtonBase::setSoundKey)
            .property("label", &ButtonBase::label, &ButtonBase::setLabel)
            .property("clsName", &ButtonBase::clsName, setPicture)
            .property("tStyleStr", &ButtonBase::tStyleStr, setLetters)
            .property("tfType", &ButtonBase::tfType, &ButtonBase::setTfType)
            .property("text", &ButtonBase::text, &ButtonBase::setText)
            .property("color", &ButtonBase::color, &ButtonBase::setColor)
            .property("bkWidth", &ButtonBase::bkWidth, &ButtonBase::setBkWidth)
            .property("bkHeight", &ButtonBase::bkHeight, &ButtonBase::setBkHeight)
            .property("stateObj", &ButtonBase::stateObj, &ButtonBase::setStateObj);
    return info;
}

ButtonBase::ButtonBase() : state_(normal), scaleStep_(rest) {}

void ButtonBase::init()
{
    // A second call must not add the parts, the area and the frame function twice. sclear()
    // empties backQuad_ and so opens the way again.
    if (backQuad_) return;
    backQuad_ = rt::make<rt::Quad>(bkWidth(), bkHeight());
    backQuad_->setAlpha(0);
    addChild(backQuad_);
    btnSp_ = rt::make<rt::Sprite>();
    addChild(btnSp_);
    registerArea(touchKey());
    frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &ButtonBase::onFrame));
}

void ButtonBase::sclear()
{
    // The area is registered under the quad's address, so it has to go while the quad still
    // exists.
    if (backQuad_) TouchObjects::remove(backQuad_.get());
    DelayCall::dlt(std::exchange(frameKey_, 0));
    btnImg_.reset();
    btnText_.reset();
    btnSp_ = nullptr;
    backQuad_ = nullptr;
    // Without arguments this empties all four handlers, along with whatever they hold.
    setMouseEvtFun();
    motions_.clear();
    BaseSprite::sclear();
}

// --- The area

rt::Rect ButtonBase::area() const
{
    // With a width of 100, 10 more on the left and 5 on the right, the area begins at -10 and is
    // 115 wide.
    return {backQuad_->x() - left_, backQuad_->y() - top_, bkWidth() + left_ + right_, bkHeight() + top_ + bottom_};
}

void ButtonBase::registerArea(const rt::Key& key)
{
    TouchObjects::add(backQuad_.get(), NAME, key, area(), rt::handler(this, &ButtonBase::onTouch));
}

void ButtonBase::resetExtKey()
{
    if (!backQuad_) return;
    // The key is fixed when the area is added, so a new extKey_ needs a new entry: "buttonBk" and
    // "7" give "buttonBk7".
    TouchObjects::remove(backQuad_.get());
    registerArea(touchKey().text() + extKey_);
}

void ButtonBase::resetTouchSize(double top, double bottom, double left, double right)
{
    std::tie(top_, bottom_, left_, right_) = std::tie(top, bottom, left, right);
}

// --- The player

void ButtonBase::setMouseEvtFun(const Handler& click, const Handler& down, const Handler& up, const Handler& upOut)
{
    click_ = click;
    down_ = down;
    up_ = up;
    upOut_ = upOut;
}

void ButtonBase::setClickEnabled(bool isEnabled)
{
    const auto& state = isEnabled ? normal : disabled;
    // Touches leave state_ at "click" or the like. Enabling an enabled button then goes on,
    // returns it to "normal" and applies that look again.
    if (isEnabled && isEnabled_ && state_ == state) return; // a disabled one may have been given another look since
    isEnabled_ = isEnabled;
    isPressed_ = isPressed_ && isEnabled; // its release will not be told
    state_ = state;
    applyState();
}

void ButtonBase::onTouch(const rt::Key&, const rt::Key& type, int, int, int touchId)
{
    if (!isEnabled_) return;
    if (type == TouchType::DOWN) {
        isPressed_ = true;
        touchId_ = touchId;
        // The press shows in any case, but a "down" less than 300 ms after the last is not told.
        // isNext() also sets the time from which onFrame() counts the repeats.
        if (isNext(lastDown_)) run(type, down_);
    } else if (type == TouchType::UP || type == TouchType::UP_OUT) {
        isPressed_ = false;
        run(type, type == TouchType::UP ? up_ : upOut_);
    } else if (type == TouchType::CLICK && isNext(lastClick_)) {
        if (playsSound_) SoundManager::instance().PlaySound(soundKey_.empty() ? usualSound : soundKey_);
        run(type, click_);
    }
}

void ButtonBase::run(const rt::Key& state, const Handler& handler)
{
    // Set first, so that the handler can read it from state(). The look is not applied here.
    state_ = state;
    const Handler called = handler; // it may set another one
    called(*this);
}

// --- Frames. A handler may have given this button back; then it has no parts.

void ButtonBase::onFrame()
{
    if (!motions_.empty()) playMotions();
    // The release is not told to who is hidden, nor to who was put elsewhere meanwhile, nor while a screen loads.
    isPressed_ = isPressed_ && isShown() && TouchPoints::isActiveDot(touchId_);
    const auto now = rt::App::instance().now();
    if (isPressed_ && repeats_ && now - lastDown_ > autoRunDownTimeInterval) {
        // Set before the handler runs, so the wait begins anew even if it fails. With frames 20 ms
        // apart, a repeat comes after 320 ms, as exactly 300 is not enough.
        lastDown_ = now;
        rt::guarded(NAME.text(), [&] { run(TouchType::DOWN, down_); });
    }
    if (backQuad_) playPress();
}

void ButtonBase::playPress()
{
    if (!isPressed_ && !isMoving_) return;
    // Held from rest, the scale goes 0.96, 0.94, 0.92 and stays there. Let go, it climbs to the
    // last entry; one frame later the index returns to rest, where the scale is 1.0 too, so
    // nothing jumps.
    isMoving_ = isPressed_ || scaleStep_ + 1 < scaleVec.size();
    if (isPressed_)
        scaleStep_ -= scaleStep_ > 0;
    else
        scaleStep_ = isMoving_ ? scaleStep_ + 1 : rest;
    const double scale = scaleVec[scaleStep_];
    btnSp_->setScaleX(scale);
    btnSp_->setScaleY(scale);
    // Scaling works from the corner, so the sprite is shifted to keep its centre: 0.92 on a width
    // of 100 moves it by 4.
    btnSp_->moveTo((1 - scale) * bkWidth() / 2, (1 - scale) * bkHeight() / 2);
}

// --- Looks by state

void ButtonBase::setStateObj(const rt::Value& looks)
{
    looks_ = looks;
    applyState();
}

void ButtonBase::applyState()
{
    if (!looks_.truthy()) return;
    // A state with a list replaces the running motions. One without keeps them, and they start
    // again from frame 0 below.
    if (const auto targets = looks_[state_]["targetArr"]; targets.isArray()) {
        motions_.clear();
        for (const auto& target : targets.items()) {
            const rt::Key property(rt::toText(target["properName"]));
            const auto values = target["motionArr"];
            // A single value is set at once and needs no frames. For longer lists the interval is
            // at least 1, because playMotions() divides by it.
            if (values.size() == 1)
                set(property, UiBaseConfig::getProper(values[0]));
            else
                motions_.push_back(
                    {property, values, std::max(rt::toInt(target["frameInterval"]), 1), target["isLoop"].truthy()});
        }
    }
    for (auto& motion : motions_)
        motion.frame = 0;
}

void ButtonBase::playMotions()
{
    for (std::size_t i = 0; i < motions_.size(); ++i) { // a property may be the one that begins other motions
        const Motion motion = motions_[i];
        ++motions_[i].frame;
        const int count = motion.values.size();
        // With an interval of 5 and three values, frames 5 and 10 set values 1 and 2. Frame 15
        // sets value 0 again in a loop and nothing otherwise.
        int step = motion.frame / motion.interval;
        if (motion.isLoop && count) step %= count;
        if (motion.frame % motion.interval == 0 && step < count)
            set(motion.property, UiBaseConfig::getProper(motion.values[step]));
    }
}

// --- Picture

void ButtonBase::setClsName(const rt::Key& name)
{
    if (name == clsName_) return;
    clsName_ = name;
    if (name.text().empty()) {
        btnImg_.reset();
        return layout();
    }
    if (btnImg_)
        btnImg_->setTextureName(name);
    else
        btnImg_ = QmImage::borrow(name, NAME);
    // With a size given, the new picture is stretched to it; without one, bkWidth() is the
    // picture's own width.
    btnImg_->setWidth(bkWidth());
    btnImg_->setHeight(bkHeight());
    btnImg_->setColor(color_);
    // Index 0 puts the picture beneath a label that may be there already.
    if (!btnImg_->parent()) btnSp_->insertChild(btnImg_.ref(), 0);
    layout();
}

void ButtonBase::resetTextureByByteArray(const std::string& key, const rt::Ref<rt::ByteBuffer>& bytes)
{
    if (btnImg_) btnImg_->resetTextureByByteArray(key, bytes);
}

void ButtonBase::setColor(std::uint32_t rgb)
{
    color_ = rgb;
    if (btnImg_) btnImg_->setColor(rgb);
}

void ButtonBase::addChildToBtn(const rt::Ref<rt::Node2D>& child)
{
    if (btnSp_) btnSp_->addChild(child);
}

// --- Label

void ButtonBase::needLabel()
{
    // The label is borrowed when a style or text first asks for it. It goes into btnSp_, so init()
    // must have run.
    if (btnText_) return;
    btnText_ = QmTextfield::borrow(textStyle_);
    btnSp_->addChild(btnText_.ref());
}

void ButtonBase::setTStyleStr(const rt::Key& style)
{
    if (style == textStyle_) return;
    textStyle_ = style;
    if (btnText_) btnText_->resetTextStyle(style);
    needLabel();
    // The variant may have been chosen before there was a label to take it.
    btnText_->setType(textVariant_);
    layout();
}

void ButtonBase::setTfType(int variant)
{
    if (variant == textVariant_) return;
    textVariant_ = variant;
    if (btnText_) btnText_->setType(variant);
    layout();
}

void ButtonBase::setText(std::string_view text)
{
    const auto shown = spaced(text);
    // text_ holds the spaced form, so the comparison needs it too, and text() returns "O K" after
    // "OK".
    if (shown == text_) return;
    text_ = shown;
    needLabel();
    btnText_->setText(shown);
    if (!btnImg_) {
        // A label 60 wide with a gap of 8 makes the button 76 wide. This counts as a given size,
        // so a picture set later is stretched to it.
        setBkWidth(btnText_->width() + 2 * UiBaseConfig::textGap());
        setBkHeight(btnText_->height() + 2 * UiBaseConfig::textGap());
    }
    layout();
}

// --- Size

void ButtonBase::setBkWidth(double width)
{
    // NaN and infinity are ignored, as they would spread into the layout and the area. A 0 counts
    // as no width given.
    if (width == setWidth_ || !std::isfinite(width)) return;
    setWidth_ = width;
    if (btnImg_) btnImg_->setWidth(bkWidth());
    layout();
}

void ButtonBase::setBkHeight(double height)
{
    if (height == setHeight_ || !std::isfinite(height)) return;
    setHeight_ = height;
    if (btnImg_) btnImg_->setHeight(bkHeight());
    layout();
}

void ButtonBase::layout()
{
    // Sizes may be set before init(), when there is no area to renew yet.
    if (!backQuad_) return;
    if (btnText_) btnText_->moveTo((bkWidth() - btnText_->width()) / 2, (bkHeight() - btnText_->height()) / 2);
    TouchObjects::setTouchSize(backQuad_.get(), area());
}

} // namespace game
