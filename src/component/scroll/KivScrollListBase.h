// The list of equal cells in a grid: vertical ones fill their rows from the left, horizontal ones their columns from
// the top. Screens take a ScrollItemList or an ItemList, whose headers show the use.
#pragma once

#include "component/scroll/KivScrollMltItemBase.h"

namespace game {

// A grid by its cells and the gaps between them.
struct ListLayout
{
    rt::Point view = {}; // width and height; not for lists that do not scroll
    rt::Point cell = {100, 100};
    rt::Point gap = {};
    rt::Point margin = {}; // before the first column and row, and behind the last
    int lanes = 1;         // columns of a vertical list, rows of a horizontal one
    bool isVertical = true;
    CellFactory cells = {};
};

class KivScrollListBase : public PooledDisplay<KivScrollListBase, KivScrollMltItemBase>
{
public:
    static constexpr auto NAME = "KivScrollListBase";

    // --- Once, before all else: one of these five. stX and stY are margins, offsetX and offsetY the distance from the
    // start of one cell to that of the next. The last two are for lists that do not scroll.
    void setLayout(const ListLayout& layout);
    void setScrollListV(double scrollW, double scrollH, int maxCol = 1, double stX = 0, double stY = 0,
                        double childW = 100, double childH = 100, double offsetX = 100, double offsetY = 100,
                        const CellFactory& cells = {});
    void setScrollListH(double scrollW, double scrollH, int maxRow = 1, double stX = 0, double stY = 0,
                        double childW = 100, double childH = 100, double offsetX = 100, double offsetY = 100,
                        const CellFactory& cells = {});
    void setListV(int maxCol = 1, double stX = 0, double stY = 0, double childW = 100, double childH = 100,
                  double offsetX = 100, double offsetY = 100, const CellFactory& cells = {});
    void setListH(int maxRow = 1, double stX = 0, double stY = 0, double childW = 100, double childH = 100,
                  double offsetX = 100, double offsetY = 100, const CellFactory& cells = {});

    double getDtIndexItemX(int index) const override;
    double getDtIndexItemY(int index) const override;

protected:
    double getItemListWidth() const override;
    double getItemListHeight() const override;
    Range rangeNear(const rt::Rect& view) const override;

private:
    using KivScrollMltItemBase::setMuliyItem, KivScrollMltItemBase::setScrollMuliyItem; // they lack the grid

    int lineCount() const { return (itemDtLen() + lanes_ - 1) / lanes_; }
    int laneCount() const { return isScrollExist() ? lanes_ : std::min(lanes_, itemDtLen()); }
    double extent(int cells, double margin, double pitch, double cell) const;

    int lanes_ = 1;
    rt::Point margin_, pitch_;
};

// What the two lists that screens borrow have in common.
template <class T>
class PooledList : public PooledDisplay<T, KivScrollListBase>
{
public:
    using PooledDisplay<T, KivScrollListBase>::borrow;
    static rt::Borrowed<T> borrow(const ListLayout& layout, const rt::Value& items,
                                  const KivScrollListBase::CellHook& refresh,
                                  const KivScrollListBase::CellTouch& touch = {})
    {
        auto list = borrow();
        list->setLayout(layout);
        list->resetItemDtAndDyExtCallFun(items, refresh, {}, touch);
        return list;
    }
};

} // namespace game
