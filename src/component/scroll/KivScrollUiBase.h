// The base of scroll panels: a view of a fixed size on a content that is as large as it is told. Screens take a
// ScrollUiDisplay, whose header shows the use.
//
// A new size puts the content where code has put it last, not where the player has dragged it. To keep his place, read
// itemY before and write it back after.
#pragma once

#include "component/base/PooledDisplay.h"
#include "component/scrollArea/ScrollArea.h"
#include "runtime/display/Quad.h"

namespace game {

class KivScrollUiBase : public PooledDisplay<KivScrollUiBase>
{
public:
    static constexpr auto NAME = "KivScrollUiBase";

    // --- Once, before all else: the first for panels that scroll, the second for the others.
    void setScrollBase(double scrollW, double scrollH, bool isZDir = true); // vertical, or else horizontal
    void setNoScrollBase();
    virtual bool isScrollExist() const { return true; }
    int type() const { return area_ ? area_->type() : 0; }

    // --- The view
    double scrollW() const { return scrollW_; }
    double scrollH() const { return scrollH_; }
    void resetScrollWH(double width, double height);
    double width() const override { return scrollW_; }
    double height() const override { return scrollH_; }
    void setWidth(double) override {}
    void setHeight(double) override {}
    void setScaleX(double) override {}
    void setScaleY(double) override {}

    // --- The content. What is put there stays its owner's.
    const rt::Ref<rt::Sprite>& itemMainSpr() const { return content_; }
    void addToItemSpr(const rt::Ref<rt::Node2D>& display, double x = 0, double y = 0, bool bottom = false);
    void removeFromItemSpr(const rt::Ref<rt::Node2D>& display);
    virtual void setBottomDisplay(const rt::Ref<rt::Node2D>& display); // behind it all, and always as large
    double itemWidth() const { return itemWidth_; }
    double itemHeight() const { return itemHeight_; }
    void refreshItemSize(double width, double height);
    // More room behind the content's end, and where the content is put.
    void resetScrollExtSize(double extWidth = 0, double extHeight = 0, double rfItemX = 0, double rfItemY = 0);

    // --- Its place: 0 at the start, negative towards the end. What is written stays between the two.
    double itemX() const { return area_ ? area_->itemX() : 0; }
    void setItemX(double x);
    double itemY() const { return area_ ? area_->itemY() : 0; }
    void setItemY(double y);
    double itemVal() const { return isZDir_ ? itemY() : itemX(); } // along its axis
    void setItemVal(double position) { isZDir_ ? setItemY(position) : setItemX(position); }
    void delaySetScrollItemVal(double position); // in the next frame
    void setLockPst(double position);            // held there, also beyond an end
    void unsetLockPst();

    // --- Switches
    void setScrollEnable(bool isOn);                      // off: it cannot be pulled beyond its ends
    void setDragEnable(bool isOn) { dragEnable_ = isOn; } // short content gives way too, from the next size on
    void setStopEvt(bool isOn);                           // off: what lies behind it gets its touches as well
    void setLockDirection(bool isOn);                     // a drag that begins across its axis is not for it
    void setThumbVisible(bool isVisible);

protected:
    virtual void refreshUi() {}   // at each show
    virtual void onViewMoved() {} // the content has been placed, by the player or by code
    rt::Rect viewRect() const { return {-itemX(), -itemY(), scrollW_, scrollH_}; } // in the content

    void initFun() override;
    void initUiFun() override;
    void showFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

    bool isZDir_ = false;

private:
    void styleArea();
    void refreshSize() { refreshItemSize(itemWidth_, itemHeight_); }
    void sizeBottomDisplay();

    double scrollW_ = 100, scrollH_ = 100, itemWidth_ = 100, itemHeight_ = 100;
    rt::Point extSize_, reference_;
    bool dragEnable_ = false;
    rt::Ref<rt::Sprite> content_;
    rt::Ref<rt::Quad> contentBack_; // gives the content its size
    rt::Ref<rt::Node2D> bottomDisplay_;
    rt::Borrowed<ScrollArea> area_;
    DelayCall::Key delayKey_ = 0;
};

} // namespace game
