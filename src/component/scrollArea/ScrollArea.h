// A window on a larger sprite, which the player drags, throws and wheels along one axis:
//
//     area_ = keep(ScrollArea::borrow());                                   or rt::make, and dispose at the end
//     area_->setStyle(width, height, content);                              the content stays its owner's
//     area_->setItemSize(0, 0, content->width(), content->height());        again whenever it grows
//     area_->setItemY(remembered);
//
// What lies in the content still gets its clicks, but none while it is out of view and none from a drag. For rows of
// data take a ScrollItemList; for a panel that minds its own content, a ScrollUiDisplay.
#pragma once

#include "component/base/PooledSprite.h"
#include "component/scrollArea/ScrollType.h"
#include "component/scrollArea/ScrollUtils.h"
#include "utils/DelayCall.h"

namespace game {

class ScrollBottom;
class ScrollThumb;

class ScrollArea final : public PooledSprite<ScrollArea>
{
public:
    static constexpr auto NAME = "SLScrollArea";
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    ScrollArea();
    ~ScrollArea() override;
    void dispose() override { sclear(); }
    void sclear() override;

    // False without a size, a content or a known type. With autoScroll it can be dragged only while what the content
    // draws reaches beyond the view. Sizes lose their fractions.
    bool setStyle(double showWidth, double showHeight, const rt::Ref<rt::Sprite>& item, int type = ScrollType::VERTICAL,
                  double itemX = 0, double itemY = 0, double itemWidth = 0, double itemHeight = 0,
                  bool autoScroll = false);
    void clearStyle();
    int type() const { return type_; }

    // --- The view. A new size brings the content back to its start.
    int showWidth() const { return showWidth_; }
    void setShowWidth(double width) { resizeView(width, showHeight_); }
    int showHeight() const { return showHeight_; }
    void setShowHeight(double height) { resizeView(showWidth_, height); }
    rt::Rect contentBounds() const override { return {0, 0, double(showWidth_), double(showHeight_)}; }
    void setX(double x) override;
    void setY(double y) override;

    // --- The content: never smaller than the view. Its place is 0 at the start and negative towards the end.
    void setItemSize(double x, double y, double width, double height);
    void resetItemHeight(double height, double y); // and its place, held within its ends; also from a tap on it
    double itemWidth() const { return itemWidth_; }
    double itemHeight() const { return itemHeight_; }
    double itemX() const { return item_ ? item_->x() : 0; }
    void setItemX(double x) { place(Axis::x, x); }
    double itemY() const { return item_ ? item_->y() : 0; }
    void setItemY(double y) { place(Axis::y, y); }

    // --- Switches
    void setPosChangeHandler(const rt::Handler<void(double)>& handler) { posChangeHandler_ = handler; } // x or y
    void setNoOutside(bool isOn) { noOutside_ = isOn; }         // it cannot be pulled beyond its ends
    void setLockDirection(bool isOn) { lockDirection_ = isOn; } // a drag that begins across its axis is not for it
    void setScroll(bool isOn) { scroll_ = isOn; }               // what autoScroll sets
    void setScrollEnable(bool isOn) { scrollEnable_ = isOn; }
    void setStopEvt(bool isOn); // off: what lies behind it gets its touches as well
    void setThumbVisible(bool isVisible);
    bool lock() const { return lock_; }
    void setLock(bool isLocked); // only code moves it

private:
    bool isVertical() const { return type_ == ScrollType::VERTICAL; }
    int along(const rt::Point& point) const { return int(isVertical() ? point.y : point.x); }
    rt::Rect touchArea() const { return {x(), y(), double(showWidth_), double(showHeight_)}; }
    void registerTouch();
    void resizeView(double width, double height);
    void place(Axis axis, double position);

    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y, int touchId);
    void decideDirection();
    void release();
    void step();
    void askForFrames(bool isMoving);

    const rt::Key module_;
    rt::Ref<rt::Sprite> item_;
    rt::Ref<ScrollThumb> thumb_; // none once it is disposed
    rt::Ref<ScrollBottom> bottom_;
    ScrollUtils motion_;
    rt::Handler<void(double)> posChangeHandler_;

    int type_ = ScrollType::VERTICAL;
    int showWidth_ = 0, showHeight_ = 0, itemWidth_ = 0, itemHeight_ = 0, minPos_ = 0;
    int nowPos_ = 0; // what the motion gave last
    bool noOutside_ = false, lockDirection_ = false, scroll_ = true, scrollEnable_ = true, stopEvt_ = true;
    bool lock_ = false, autoScroll_ = false;

    bool isPressed_ = false, isDecided_ = false, mayMove_ = false;
    int touchId_ = 0;
    rt::Point down_, finger_;
    DelayCall::Key frameKey_ = 0;
    bool asksForFrames_ = false;
};

} // namespace game
