// A list of data in which only the items in view have a cell. A cell that leaves the view serves the next item that
// enters it. Subclasses say where each item lies; screens take a ScrollItemList, whose header shows the use.
#pragma once

#include "component/otherclass/KivChildItem.h"
#include "component/scroll/KivScrollUiBase.h"

namespace game {

class KivScrollMltItemBase : public KivScrollUiBase
{
public:
    static constexpr auto NAME = "KivScrollMltItemBase";
    using CellHook = rt::Handler<void(KivChildItem& cell)>;
    using CellTouch = rt::Handler<void(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell)>;

    // --- Once, before all else: the first for lists that scroll, the second for the others.
    void setScrollMuliyItem(double scrollW, double scrollH, bool isZDir = true, double childW = 100,
                            double childH = 100, const CellFactory& cells = {});
    void setMuliyItem(double childW = 100, double childH = 100, const CellFactory& cells = {});

    // The array is shared, not copied. All cells in view are filled anew, and the list goes to where code has put it
    // last. Errors of the callbacks are logged.
    //
    //     refresh    fills a cell for its itemDt, and must reuse what the cell holds from the item before
    //     dispose    runs only when the list itself is given back, not when a cell leaves the view
    //     touch      "began", "ended", "upOut" and "click": of the cell as "itemBack", and of what its addTouch added
    void resetItemDtAndDyExtCallFun(const rt::Value& items, const CellHook& refresh = {}, const CellHook& dispose = {},
                                    const CellTouch& touch = {});
    int itemDtLen() const { return items_.isArray() ? items_.size() : 0; }

    // --- One item
    rt::Ref<KivChildItem> getDtIndexItem(int index) const; // none while it is out of view
    void doDtIndexItemRefresh(int index, bool toFront = false);
    void doDtIndexItemRefreshDt(int index, const rt::Value& data, bool toFront = false); // also in the owner's array
    void moveToDtIndex(int index, bool forceToTop = false);                              // as little as shows it whole

    // --- Layout. Without a scroll area the list is as large as its items need.
    virtual double getDtIndexItemX(int index) const = 0;
    virtual double getDtIndexItemY(int index) const = 0;
    double width() const override { return isScrollExist() ? scrollW() : getItemListWidth(); }
    double height() const override { return isScrollExist() ? scrollH() : getItemListHeight(); }

protected:
    virtual double getItemListWidth() const = 0;
    virtual double getItemListHeight() const = 0;
    struct Range
    {
        int first, end;
    };
    virtual Range rangeNear(const rt::Rect&) const { return {0, itemDtLen()}; } // no others can be in this view
    virtual bool isChildItemShowing(int index) const;
    double childW() const { return childSize_.x; }
    double childH() const { return childSize_.y; }
    bool firstOnTop_ = false; // else later cells lie over earlier ones

    virtual void refreshChildListUi(KivChildItem& cell);
    virtual void disposeChildListUi(KivChildItem& cell);
    virtual void touchOnChildListUi(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);

    void refreshUi() override;
    void onViewMoved() override;
    void disposeUiFun() override;
    void disposeFun() override;

private:
    using KivScrollUiBase::setNoScrollBase, KivScrollUiBase::setScrollBase; // they lack the size of the cells
    using Cell = rt::Ref<KivChildItem>;

    void passCells();
    void recycle(bool all);
    void bind(int index);
    Cell takeCell();

    rt::Value items_;
    CellHook refresh_, dispose_;
    CellTouch touch_;
    CellFactory makeCell_;
    rt::Point childSize_{100, 100};
    std::map<int, Cell> live_; // by the index of their items
    std::vector<Cell> spare_;
    std::optional<rt::Rect> passedView_; // none: all cells are to be filled anew
    bool isPassing_ = false;
};

} // namespace game
