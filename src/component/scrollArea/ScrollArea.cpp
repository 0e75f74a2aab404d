/*
 * Scrolls a content sprite inside a clipped view and ties touch, frame and wheel input to one
 * position. onTouch only records the finger and the state of the press; step, run each frame,
 * feeds that finger to motion_ and passes the result to place, which moves the content, the thumb
 * and the end mark and then tells the handler. Code that sets a position enters at place as well.
 * setStyle has to succeed before anything moves; clearStyle undoes it and allows another, while
 * after sclear setStyle returns false.
 */
#include "component/scrollArea/ScrollArea.h"

#include "component/scrollArea/ScrollBottom.h"
#include "component/scrollArea/ScrollThumb.h"
#include "component/scrollArea/ScrollWheel.h"
#include "utils/FrameRate.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr int pullLimit = 100; // pixels beyond an end
constexpr double movingFrameRate = 30;

rt::Key nextModule()
{
    // The count gives each area a key of its own, under which its touches, its frame function and
    // its frame rate request are filed.
    static int count = 0;
    return rt::textOf(ScrollArea::NAME, count++);
}

} // namespace

// --- Life

const rt::ClassInfo& ScrollArea::classInfo()
{
    static const auto info = rt::describe<ScrollArea>("ScrollArea", Sprite::classInfo());
    return info;
}

ScrollArea::ScrollArea() : module_(nextModule()), thumb_(rt::make<ScrollThumb>()), bottom_(rt::make<ScrollBottom>())
{
    addChild(thumb_);
    addChild(bottom_);
    setClipRect(rt::Rect{});
}

ScrollArea::~ScrollArea() { askForFrames(false); }

void ScrollArea::sclear()
{
    const rt::Ref<ScrollArea> alive(this); // its parent may be the last who holds it
    // The wheel is left here and not in clearStyle: an area without content may stay joined, as
    // place returns when there is no item_.
    ScrollWheel::instance().leave(*this);
    clearStyle();
    // From here on setStyle refuses, since it tests thumb_. clearStyle has already dropped item_,
    // so place and setItemSize return before they would use the thumb or the mark.
    thumb_ = nullptr;
    bottom_ = nullptr;
    lock_ = false;
    Sprite::sclear();
}

bool ScrollArea::setStyle(double showWidth, double showHeight, const rt::Ref<rt::Sprite>& item, int type, double itemX,
                          double itemY, double itemWidth, double itemHeight, bool autoScroll)
{
    const bool isType = type == ScrollType::VERTICAL || type == ScrollType::HORIZONTAL;
    // The sizes are tested without their fractions, so a width of 0.6 counts as 0 and is refused.
    // Nothing has been changed by then, and an earlier style stays in force.
    if (!thumb_ || rt::toInt(showWidth) <= 0 || rt::toInt(showHeight) <= 0 || !item || !isType) return false;
    showWidth_ = rt::toInt(showWidth);
    showHeight_ = rt::toInt(showHeight);
    type_ = type;
    autoScroll_ = autoScroll;
    if (item_ != item) removeChild(item_);
    item_ = item;
    // Index 0 puts the content below the thumb and the mark, which were added in the constructor.
    insertChild(item_, 0);
    setClipRect(contentBounds());
    registerTouch();
    // A second setStyle keeps the running frame function. The key also tells clearStyle whether
    // there is a style to undo.
    if (!frameKey_) frameKey_ = DelayCall::addFrameEvtFun(module_, rt::function(this, &ScrollArea::step));
    if (isVertical()) ScrollWheel::instance().join(*this);
    // This comes last because it reads the view, the type and the content set above. Sizes left at
    // 0 are raised to those of the view.
    setItemSize(itemX, itemY, itemWidth, itemHeight);
    return true;
}

void ScrollArea::clearStyle()
{
    if (!frameKey_) return;
    DelayCall::dlt(std::exchange(frameKey_, 0));
    askForFrames(false);
    TouchObjects::remove(this);
    removeChild(std::exchange(item_, nullptr));
    noOutside_ = lockDirection_ = isPressed_ = isDecided_ = mayMove_ = false;
    motion_ = {};
    nowPos_ = 0;
}

// --- The view

void ScrollArea::registerTouch()
{
    // The touch area contains x() and y(), so it does not follow the sprite by itself: setX, setY
    // and resizeView have to hand it over again.
    TouchObjects::add(this, module_, module_, touchArea(), rt::handler(this, &ScrollArea::onTouch),
                      {.stopEvt = stopEvt_});
}

void ScrollArea::resizeView(double width, double height)
{
    showWidth_ = rt::toInt(width);
    showHeight_ = rt::toInt(height);
    setClipRect(contentBounds());
    TouchObjects::setTouchSize(this, touchArea());
    setItemSize(0, 0, itemWidth_, itemHeight_);
}

void ScrollArea::setX(double x)
{
    Sprite::setX(x);
    TouchObjects::setTouchSize(this, touchArea());
}

void ScrollArea::setY(double y)
{
    Sprite::setY(y);
    TouchObjects::setTouchSize(this, touchArea());
}

// --- The content

void ScrollArea::setItemSize(double x, double y, double width, double height)
{
    if (!item_) return;
    const rt::Point wanted{double(rt::toInt(x)), double(rt::toInt(y))};
    itemWidth_ = std::max(rt::toInt(width), showWidth_);
    itemHeight_ = std::max(rt::toInt(height), showHeight_);
    const int length = isVertical() ? itemHeight_ : itemWidth_, view = isVertical() ? showHeight_ : showWidth_;
    // The place at which the end of the content meets the end of the view: a view of 400 and a
    // content of 1000 give -600. A content of 300 was raised to 400 above and gives 0, so this is
    // never positive.
    minPos_ = view - length;
    // A wanted place of 0 starts the motion at 0, any other at where the content stands now. The
    // setters below then bring the motion to the wanted place, but not during a press, when place
    // leaves it alone.
    motion_.init(length, view, pullLimit, along(wanted) ? along({itemX(), itemY()}) : 0);
    // The reset comes before the setters, so that the thumb takes the first place it is given as
    // its start and stays hidden.
    thumb_->reset(showWidth_, showHeight_, itemWidth_, itemHeight_, type_);
    bottom_->resetScrollBottom(showWidth_, showHeight_, itemWidth_, itemHeight_, type_, pullLimit);
    setItemX(wanted.x);
    setItemY(wanted.y);
    // The position handler has run in the setters and may have cleared the content, hence the
    // second look at item_. What counts is the drawn size: at y 0 a height of 500 in a view of 400
    // can be dragged, one of 400 cannot.
    if (autoScroll_ && item_) scroll_ = (isVertical() ? itemY() + item_->height() : itemX() + item_->width()) > view;
}

// While a finger is down the motion takes a place only from the content, so that is moved first.
void ScrollArea::resetItemHeight(double height, double y)
{
    // With a view of 400 and a height of 1000, a y of -700 is held at -600; with a height of 300
    // any y becomes 0.
    const double held = std::clamp(y, std::min(showHeight_ - height, 0.0), 0.0);
    setItemY(held);
    setItemSize(0, held, showWidth_, height);
}

void ScrollArea::place(Axis axis, double position)
{
    if (!item_ || !std::isfinite(position)) return;
    if ((axis == Axis::y) == isVertical()) {
        // The thumb gets the position before it is clamped, as it shows a pull by shrinking. With
        // noOutside_ the mark gets the pull instead of the content: at 30 the mark is given 30 and
        // the content stays at 0.
        thumb_->refresh(position);
        if (noOutside_) {
            bottom_->refresh(position);
            position = std::clamp(position, double(minPos_), 0.0);
        }
        // During a press the finger decides, so the motion is not told. Otherwise a clamped place
        // differs from the motion's own and stops it, which ends the spring at once when
        // noOutside_ is on.
        if (!isPressed_) motion_.setNowPos(nowPos_ = rt::toInt(position));
    }
    axis == Axis::y ? item_->setY(position) : item_->setX(position);
    // Called for either axis, with the place really set. The local copy lets the handler replace
    // itself, and nothing follows that would need the content it may have cleared.
    if (const auto handler = posChangeHandler_) handler(position);
}

// --- Switches

void ScrollArea::setStopEvt(bool isOn)
{
    if (std::exchange(stopEvt_, isOn) != isOn && thumb_) registerTouch();
}

void ScrollArea::setThumbVisible(bool isVisible)
{
    if (thumb_) thumb_->setVisible(isVisible);
}

void ScrollArea::setLock(bool isLocked)
{
    lock_ = isLocked;
    // While locked, onTouch returns before it sees the UP, so the press has to end here.
    if (isPressed_) release();
    if (isLocked) askForFrames(false);
}

// --- The player

void ScrollArea::onTouch(const rt::Key&, const rt::Key& type, int x, int y, int touchId)
{
    if (lock_ || !scrollEnable_ || !scroll_ || !item_) return;
    if (!Touch::hasLeft(x, y)) finger_ = {double(x), double(y)};
    if (type == TouchType::DOWN) {
        isPressed_ = true;
        // With lockDirection_ the content waits for the first MOVED, which decides; until then
        // step does not ask the motion for a place.
        isDecided_ = mayMove_ = !lockDirection_;
        touchId_ = touchId;
        down_ = finger_;
        motion_.onDown(along(finger_));
    } else if (isPressed_ && type == TouchType::MOVED) {
        // A move shifts nothing here. step reads finger_ on the next frame, however many moves
        // came in between.
        if (!isDecided_) decideDirection();
    } else if (isPressed_ && (type == TouchType::UP || type == TouchType::UP_OUT)) {
        release();
    }
}

void ScrollArea::decideDirection()
{
    // Moved 3 across and 8 down, a vertical area takes the drag and a horizontal one refuses it; a
    // tie goes to the area. The answer holds until the next DOWN.
    const double dx = std::abs(finger_.x - down_.x), dy = std::abs(finger_.y - down_.y);
    isDecided_ = true;
    mayMove_ = isVertical() ? dy >= dx : dx >= dy;
}

// A press that was not for this area has moved nothing, but may have caught the content on its way back to an end.
void ScrollArea::release()
{
    isPressed_ = false;
    motion_.onUp(along(mayMove_ ? finger_ : down_));
    // Without this step would go on returning early after a refused drag, and content caught
    // beyond an end would stay there.
    mayMove_ = true;
}

void ScrollArea::step()
{
    if (isPressed_ && !TouchPoints::isActiveDot(touchId_)) release(); // it was hidden or switched off meanwhile
    if (lock_ || !mayMove_) return askForFrames(false);
    const int position = motion_.onEnterFrame(along(finger_));
    const bool isMoving = std::exchange(nowPos_, position) != position;
    // Asked before place, whose handler may clear the area: the other way round, this would renew
    // a request that clearStyle had just withdrawn.
    askForFrames(isMoving);
    if (isMoving) place(isVertical() ? Axis::y : Axis::x, position);
}

void ScrollArea::askForFrames(bool isMoving)
{
    // Only a change is passed on, so step can call this every frame and the destructor can call it
    // without a request pending.
    if (std::exchange(asksForFrames_, isMoving) != isMoving)
        FrameRate::instance().setFrameRate(module_, isMoving, movingFrameRate);
}

} // namespace game
