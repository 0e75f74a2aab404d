/*
 * Shows a pooled box made of one borrowed QmButton, an optional border of four strips and a
 * playing mark. resetBtn() has to come first: it borrows the button, then settles the border, then
 * the mark, and this order matters because the mark is placed by a width() that includes the
 * border. Taps go from the inner button to click(), which passes them to the stored callback only
 * while the box is enabled and not opened. sclear() lets go of the parts and the callback.
 */
#include "basic/component/button/QmBoxButton.h"

#include "ani2d/AniManager.h"
#include "basic/TextureID.h"
#include "component/UiBaseConfig.h"

#include <numbers>

namespace game {

namespace {

constexpr auto markKey = "btnciricon_gth";
constexpr double boxSide = 130, markScale = 0.8; // in pixels of the design
constexpr double quarter = std::numbers::pi / 2;
// Indexed by State. Closed and ready share a picture, so only the mark tells them apart.
constexpr std::array pictures{"icon_mainbtn_atv", "box_open", "icon_mainbtn_atv", "textures/goodIcon/s2003.atf",
                              "textures/payIcon/pay05.atf"};

rt::Pool<QmBoxButton>& pool()
{
    static rt::Pool<QmBoxButton> one(QmBoxButton::NAME, &QmBoxButton::sclear);
    return one;
}

} // namespace

// --- Pool

rt::Ref<QmBoxButton> QmBoxButton::getQmBoxButton(std::string_view extKey)
{
    const auto box = pool().take();
    box->extKey_ = extKey;
    return box;
}

void QmBoxButton::disQmBoxButton(const rt::Ref<QmBoxButton>& box)
{
    pool().giveBack(box, "有东西重复还给缓存，QmBoxButton");
}

rt::Borrowed<QmBoxButton> QmBoxButton::borrow(std::string_view extKey) { return {pool(), getQmBoxButton(extKey)}; }

void QmBoxButton::sclear()
{
    AniManager::disposeAni(std::exchange(mark_, nullptr));
    button_.reset();
    for (auto& image : border_)
        image.reset();
    clicked_ = {};
    Sprite::sclear();
}

// --- Look

void QmBoxButton::resetBtn(int boxState, bool showBord, int /*all sizes are one*/, int turnType)
{
    boxState_ = boxState;
    turnType_ = turnType;
    // The button is borrowed once and kept through later resets. With "Shop" in extKey_ its own
    // key is "Shop_QmBoxButton".
    if (!button_) button_ = QmButton::borrow(QmButtonStyle::iconBtnBuild, extKey_ + "_" + NAME);
    // A state outside the table, such as -1 or 5, gets the closed picture, while boxState_ keeps
    // the number as given.
    const bool isKnown = boxState >= 0 && boxState < int(pictures.size());
    const double side = UiBaseConfig::px(boxSide);
    button_->setClsName(pictures[std::size_t(isKnown ? boxState : CLOSED)]);
    button_->setBkWidth(side);
    button_->setBkHeight(side);
    button_->setMouseEvtFun(rt::handler(this, &QmBoxButton::click));
    button_->setClickEnabled(boxState != OPENED);
    addChild(button_.ref());
    if (showBord)
        showBorder();
    else
        for (auto& image : border_)
            image.reset();
    showMark(boxState == READY);
}

// One picture in four turns. It runs into the next side at each corner.
void QmBoxButton::showBorder()
{
    // In the order of Side: left, right, top, bottom.
    constexpr std::array turns{3 * quarter, quarter, 2 * quarter, 0.0};
    for (std::size_t side = 0; side < border_.size(); ++side) {
        auto& image = border_[side];
        if (!image) image = QmImage::borrow(TextureID::title_LR_pattern(), NAME);
        image->setRotation(turns[side]);
        addChild(image.ref());
    }
    // The distance counts on both sides: a button 130 wide with a horDistance() of 10 gives an
    // outer width of 150. At the lower left and upper right corners each strip stops halfway into
    // the other.
    const double across = 2 * horDistance(), down = 2 * verDistance();
    const double width = button_->width(), height = button_->height();
    const auto wide = [&](Side side) { return border_[side]->width(); };
    const auto high = [&](Side side) { return border_[side]->height(); };
    button_->moveTo(horDistance(), verDistance());
    border_[left]->moveTo(0, height - high(bottom) / 2 - high(left) + down);
    border_[bottom]->moveTo(wide(left) / 2, height - high(bottom) + down);
    border_[right]->moveTo(width - wide(right) + across, high(top) / 2);
    border_[top]->moveTo(width - wide(top) - wide(right) / 2 + across, 0);
}

void QmBoxButton::showMark(bool isReady)
{
    if (!isReady) {
        // The mark only leaves the display and stays in mark_, so a later ready state shows the
        // same one again.
        if (mark_) mark_->removeFromParent();
        return;
    }
    if (!mark_) {
        // Without the animation mark_ stays null, and the next reset to READY asks again.
        if (!AniResource::hasAniKey(markKey)) return;
        mark_ = AniManager::playAni(markKey);
        mark_->setScaleX(markScale * UiBaseConfig::standardScale());
        mark_->setScaleY(markScale * UiBaseConfig::standardScale());
        mark_->moveTo(width() - mark_->realWidth() / 2, 0); // a strip may end where the box does
    }
    addChild(mark_);
}

// --- Size

double QmBoxButton::verDistance() const { return turnType_ ? UiBaseConfig::leftGap2() : 0; }

// Without a turnType_ the border keeps no distance above and below, yet still stands off at the
// sides.
double QmBoxButton::horDistance() const { return turnType_ ? UiBaseConfig::leftGap3() : UiBaseConfig::leftGap2(); }

double QmBoxButton::width() const
{
    if (!button_) return Sprite::width();
    // The four strips come and go together, so the left one answers for all.
    return border_[left] ? border_[right]->x() + border_[right]->width() - border_[left]->x() : button_->width();
}

double QmBoxButton::height() const
{
    if (!button_) return Sprite::height();
    return border_[left] ? border_[bottom]->y() + border_[bottom]->height() - border_[top]->y() : button_->height();
}

// --- Clicks

void QmBoxButton::setTag(const rt::Value& tag)
{
    if (button_) button_->setLabel(tag);
}

void QmBoxButton::setClickEnabled(bool isEnabled)
{
    isEnabled_ = isEnabled;
    if (button_) button_->setClickEnabled(isEnabled);
}

void QmBoxButton::click(ButtonBase& button)
{
    // The callback may give this box back, and sclear() empties clicked_, so a copy is called.
    const auto called = clicked_;
    // setClickEnabled(true) also enables the inner button of an opened box, so the state is tested
    // here too.
    if (isEnabled_ && boxState_ != OPENED) called(button);
}

} // namespace game
