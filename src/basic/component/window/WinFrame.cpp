/*
 * Builds a window frame from stacked layers: for kinds other than PLAIN a mask beneath, then the
 * bottom, middle and top sprites, with the back and both content areas in the middle one. open()
 * takes off the last contents, puts in the new ones, joins the parent and starts the slide. Once
 * resetHeight() has fixed the height, place() and dock() derive the back, the touch areas and the
 * docked y from it. Changes of y go through moveDownTo(), which shifts the mask the opposite way,
 * so that it stays put while the frame slides.
 */
#include "basic/component/window/WinFrame.h"

#include "component/Placing.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// An opening frame is thus sunk by 1, 0.6, 0.3, 0.1, 0 and 0 of the slide. The second 1.0 lets it
// rest in its dock for a frame before the callback runs.
constexpr std::array slide{0.4, 0.7, 0.9, 1.0, 1.0}; // how much of the way is behind it after each frame
const rt::Key maskKey{"maskQuad"}, iconKey{"iconBase"};

} // namespace

// --- Life

void WinFrame::initUiFun()
{
    if (kind() != PLAIN) {
        mask_ = rt::make<rt::Quad>(2 * std::trunc(Ui::stageW()), 2 * std::trunc(Ui::stageH()), BLACK_MASK_COLOR);
        addChild(mask_);
        setMaskQuadVisible(kind() == DOCKED);
    }
    back_->resetWinBack(width(), height());
    middle_->addChild(back_.ref());
    middle_->addChild(upSpr_);
    middle_->addChild(downSpr_);
    for (const auto& layer : {bottom_, middle_, top_})
        addChild(layer);
}

void WinFrame::disposeUiFun()
{
    DelayCall::dlt(std::exchange(animKey_, 0));
    for (const auto& layer : {upSpr_, downSpr_, bottom_, middle_, top_})
        layer->removeAll();
    buttons_.reset();
    line_.reset();
    help_.reset();
    rightUp_.reset();
    back_.reset();
    mask_ = iconQuad_ = nullptr;
    icon_ = content_ = nullptr;
}

void WinFrame::open(rt::Sprite& parent, const FrameContents& contents)
{
    reset();
    fill(contents);
    setBottom(contents);
    parent.addChild(rt::Ref<rt::Node2D>(this));
    showAnim(OPEN);
}

void WinFrame::fill(const FrameContents& contents)
{
    addIconToPubWin(contents.icon);
    setTitle(contents.title);
    setTitleXType(contents.icon ? 1 : 0);
    contents.helpId ? setTipHelpBtn(contents.helpId) : unsetTipHelpBtn();
    // Only the mask's callback is passed, so those for window and icon arrive empty and replace
    // what the last contents had set.
    setTouchEvtFun(contents.close ? Touch(rt::handler(this, [close = contents.close] { close(); })) : Touch());
    if (content_) content_->removeFromParent();
    content_ = contents.content;
    if (content_) upSpr_->addChild(content_);
}

// --- Height and place

void WinFrame::resetHeight(double height)
{
    // On a stage 1000 high with a gap of 20, a request for 300 becomes 320 and dock() sets y to
    // 700: 300 show and 20 lie below. The limits apply to the 320.
    if (kind() == DOCKED) height += Ui::kivBoxBotGap(); // so much of it lies below the stage
    custHeight_ = std::max(std::min(height, Ui::downPubWin_MaxHeight()), minHeight());
    place();
    if (kind() == DOCKED) dock();
}

void WinFrame::place()
{
    if (!showing()) return;
    back_->setHeight(height());
    refreshBack();
    if (!mask_) return;
    // The class's own setX() would throw for a masked frame. x has to be set before moveDownTo(),
    // which reads it to place the mask.
    DisplayBase::setX(Ui::downPubWin_GapLeft());
    moveDownTo(y());
    const TouchHandler touched = rt::handler(this, &WinFrame::onTouch);
    TouchObjects::add(mask_.get(), maskModule(), maskKey, maskArea(), touched);
    TouchObjects::add(back_.ref().get(), maskModule(), backKey(), boxOf(*back_), touched);
}

void WinFrame::setX(double x)
{
    if (kind() != PLAIN) throw rt::Error(kind() == DOCKED ? "禁止设置x" : "禁止设置 x");
    DisplayBase::setX(x);
}

void WinFrame::setY(double y)
{
    if (kind() == DOCKED) throw rt::Error("禁止设置y");
    moveDownTo(y);
}

void WinFrame::moveDownTo(double y)
{
    DisplayBase::setY(y);
    if (!mask_) return;
    // The mask is a child, so the frame's own place is taken off again. With x at 20 on a stage
    // 800 wide it starts at -820, which is -800 for the parent, and being two stages wide it
    // reaches to 800.
    mask_->moveTo(-x() - Ui::stageW(), -y);
    TouchObjects::setTouchSize(mask_.get(), maskArea());
}

// sunk_ is part of the sum, so a change of height in mid-slide does not make the frame jump to its
// dock.
void WinFrame::dock() { moveDownTo(Ui::stageH() - height() + Ui::kivBoxBotGap() + sunk_ * Ui::downPubWin_AnimDis()); }

// --- The title row

void WinFrame::setTitle(const std::string& text)
{
    titleText_ = text;
    if (showing()) refreshTitle();
}

void WinFrame::setTitleXType(int type)
{
    if (std::exchange(titleXType_, type) != type && showing()) refreshTitle();
}

void WinFrame::setRightUpTF(const std::string& text)
{
    if (text.empty() || !showing()) return rightUp_.reset();
    if (!rightUp_) rightUp_ = QmTextfield::borrow(QmTFStyle::Proper_TF2);
    rightUp_->setText(text);
    centreOnTitleRow(*rightUp_, endX() - rightUp_->width() - Ui::leftGap1()); // clear of a close button
    middle_->addChild(rightUp_.ref());
}

void WinFrame::setTipHelpBtn(const rt::Key& helpId, int style)
{
    if (!showing()) return;
    help_ = TipHelpBtn::borrow();
    help_->resetHelpTipBtn(helpId, style);
    centreOnTitleRow(*help_, helpX(help_->width()));
    middle_->addChild(help_.ref());
}

void WinFrame::centreOnTitleRow(rt::Node2D& part, double x) const { part.moveTo(x, titleRowY() - part.height() / 2); }

// --- Buttons

void WinFrame::setButtons(rt::Sprite& parent, const rt::Value& list, bool showLine, const Click& click,
                          const Click& down, const Click& up, const Click& upOut)
{
    line_.reset();
    buttons_.reset();
    if (showLine) {
        line_ = SplitComponent::borrow(SplitStyle::LINE_H1);
        line_->setX((width() - line_->width()) / 2);
        parent.addChild(line_.ref());
    }
    if (list.isNothing()) return;
    buttons_ = QmBtnList::borrow();
    buttons_->resetQmBtnList(list, click, down, up, upOut);
    buttons_->setX((width() - buttons_->width()) / 2);
    parent.addChild(buttons_.ref());
}

// --- Mask, icon and touches

void WinFrame::setMaskQuadVisible(bool isVisible)
{
    if (mask_) mask_->setAlpha(isVisible ? BLACK_MASK_ALPHA : 0);
}

rt::Rect WinFrame::maskArea() const { return {mask_->x(), mask_->y() - Ui::topH1(), mask_->width(), mask_->height()}; }

void WinFrame::addIconToPubWin(const rt::Ref<rt::Node2D>& icon)
{
    if (icon_) icon_->removeFromParent();
    if (iconQuad_) std::exchange(iconQuad_, nullptr)->removeFromParent();
    icon_ = icon;
    if (!icon) return;
    // An icon 80 high without lift gets y -40, so its middle lies on the frame's top edge.
    icon->moveTo(normalStartX(), -icon->height() / 2 - iconLift());
    iconQuad_ = rt::make<rt::Quad>(2, 2);
    iconQuad_->setAlpha(0);
    top_->addChild(icon);
    top_->addChild(iconQuad_);
    TouchObjects::add(iconQuad_.get(), maskModule(), iconKey, boxOf(*icon), rt::handler(this, &WinFrame::onTouch));
}

void WinFrame::setTouchEvtFun(const Touch& mask, const Touch& window, const Touch& icon)
{
    onMask_ = mask;
    onWindow_ = window;
    onIcon_ = icon;
}

void WinFrame::onTouch(const rt::Key& key, const rt::Key& type, int x, int y)
{
    if (type != TouchType::CLICK) return;
    tell(key == maskKey ? onMask_ : key == iconKey && onIcon_ ? onIcon_ : onWindow_, key, x, y);
}

// The callback may give the frame back, or set another in its own place.
void WinFrame::tell(const Touch& callback, const rt::Key& key, int x, int y) const
{
    // The copy is needed because callback refers to a member of the frame, which setTouchEvtFun()
    // may overwrite while the call is still running.
    rt::guarded("WinFrame", [&, call = callback] { call(key, TouchType::CLICK, x, y); });
}

// --- The slide

void WinFrame::showAnim(int type, const rt::Handler<void()>& onComplete)
{
    const bool opens = type == OPEN;
    // hasShow_ changes for every kind, but a frame that is not docked, or is in the wanted state
    // already, returns without calling onComplete.
    if (std::exchange(hasShow_, opens) == opens || kind() != DOCKED) return;
    DelayCall::dlt(animKey_);
    // A slide that is cut short by the opposite one loses its callback uncalled.
    onAnimComplete_ = onComplete;
    curFrame_ = 0;
    sink(opens ? 1 : 0); // at once, or it would be seen in its dock for one frame
    animKey_ = DelayCall::addFrameEvtFun(maskModule(), rt::handler(this, &WinFrame::doAnim));
}

void WinFrame::doAnim()
{
    const double done = slide[curFrame_++];
    sink(hasShow_ ? 1 - done : done);
    if (curFrame_ < slide.size()) return;
    // Key and callback are cleared before the call, so that the callback can start another slide
    // without having its key or callback wiped afterwards.
    DelayCall::dlt(std::exchange(animKey_, 0));
    std::exchange(onAnimComplete_, nullptr)();
}

void WinFrame::sink(double share)
{
    sunk_ = share;
    // If downPubWin_AnimAlpha() were 0.2, a share of 0.6 would give 1 - 0.6 * 0.8 = 0.52.
    setAlpha(1 - share * (1 - Ui::downPubWin_AnimAlpha()));
    dock();
}

} // namespace game
