/*
 * Lays the items of a list out as a grid of equal cells, by division and remainder of their index.
 * setLayout turns cell and gap into one pitch per axis; the other four setters only convert their
 * arguments for it. The base class then asks for positions, for the total size and for the range
 * of items near the view.
 */
#include "component/scroll/KivScrollListBase.h"

namespace game {

// --- Setting it up

void KivScrollListBase::setLayout(const ListLayout& layout)
{
    if (running()) return;
    lanes_ = std::max(layout.lanes, 1);
    margin_ = layout.margin;
    pitch_ = {layout.cell.x + layout.gap.x, layout.cell.y + layout.gap.y};
    isZDir_ = layout.isVertical;
    // The grid fields above must be set by now: both calls below show the list, which asks for its
    // size and positions.
    if (isScrollExist())
        setScrollMuliyItem(layout.view.x, layout.view.y, isZDir_, layout.cell.x, layout.cell.y, layout.cells);
    else
        setMuliyItem(layout.cell.x, layout.cell.y, layout.cells);
}

void KivScrollListBase::setScrollListV(double scrollW, double scrollH, int maxCol, double stX, double stY,
                                       double childW, double childH, double offsetX, double offsetY,
                                       const CellFactory& cells)
{
    if (!isScrollExist()) throw rt::Error("无拖动框请使用 setListV 方法");
    // The offsets run from cell to cell, so the cell is taken off to get the gap: an offset of 110
    // with a cell of 100 gives 10, and setLayout adds the two up again.
    setLayout(
        {{scrollW, scrollH}, {childW, childH}, {offsetX - childW, offsetY - childH}, {stX, stY}, maxCol, true, cells});
}

void KivScrollListBase::setScrollListH(double scrollW, double scrollH, int maxRow, double stX, double stY,
                                       double childW, double childH, double offsetX, double offsetY,
                                       const CellFactory& cells)
{
    if (!isScrollExist()) throw rt::Error("无拖动框请使用 setListH 方法");
    setLayout(
        {{scrollW, scrollH}, {childW, childH}, {offsetX - childW, offsetY - childH}, {stX, stY}, maxRow, false, cells});
}

void KivScrollListBase::setListV(int maxCol, double stX, double stY, double childW, double childH, double offsetX,
                                 double offsetY, const CellFactory& cells)
{
    if (isScrollExist()) throw rt::Error("有拖动框请使用 setScrollListV 方法");
    setLayout({{}, {childW, childH}, {offsetX - childW, offsetY - childH}, {stX, stY}, maxCol, true, cells});
}

void KivScrollListBase::setListH(int maxRow, double stX, double stY, double childW, double childH, double offsetX,
                                 double offsetY, const CellFactory& cells)
{
    if (isScrollExist()) throw rt::Error("有拖动框请使用 setScrollListH 方法");
    setLayout({{}, {childW, childH}, {offsetX - childW, offsetY - childH}, {stX, stY}, maxRow, false, cells});
}

// --- The grid

double KivScrollListBase::getDtIndexItemX(int index) const
{
    // With 3 lanes, item 7 of a vertical list is in column 7 % 3 = 1 and row 7 / 3 = 2; in a
    // horizontal list the two change places.
    return margin_.x + pitch_.x * (isZDir_ ? index % lanes_ : index / lanes_);
}

double KivScrollListBase::getDtIndexItemY(int index) const
{
    return margin_.y + pitch_.y * (isZDir_ ? index / lanes_ : index % lanes_);
}

double KivScrollListBase::getItemListWidth() const
{
    return extent(isZDir_ ? laneCount() : lineCount(), margin_.x, pitch_.x, childW());
}

double KivScrollListBase::getItemListHeight() const
{
    return extent(isZDir_ ? lineCount() : laneCount(), margin_.y, pitch_.y, childH());
}

double KivScrollListBase::extent(int cells, double margin, double pitch, double cell) const
{
    // No gap follows the last cell: 3 cells of 100 with a pitch of 110 and margins of 5 take 330 +
    // 10 - 10 = 330. An empty list that does not scroll has no gap to take off, which leaves the
    // two margins.
    const bool hasLastGap = cells > 0 || isScrollExist();
    return pitch * cells + 2 * margin - (hasLastGap ? pitch - cell : 0);
}

// So a frame costs the same however long the list is.
KivScrollListBase::Range KivScrollListBase::rangeNear(const rt::Rect& view) const
{
    const double pitch = isZDir_ ? pitch_.y : pitch_.x, start = isZDir_ ? view.y - margin_.y : view.x - margin_.x;
    // Without a positive pitch the divisions below mean nothing, so all items are offered.
    if (!(pitch > 0)) return {0, itemDtLen()};
    const double cell = isZDir_ ? childH() : childW(), length = isZDir_ ? view.height : view.width;
    const auto firstOfLine = [this](double line) {
        // Clamped before the conversion, so a far-off view still gives a valid line. The end may
        // pass the last item: 7 items in 3 lanes make 3 lines, thus 9. passCells checks each
        // index.
        return rt::toInt(std::clamp<double>(line, 0, lineCount())) * lanes_;
    };
    return {firstOfLine((start - cell) / pitch), firstOfLine((start + length) / pitch + 1)};
}

} // namespace game
