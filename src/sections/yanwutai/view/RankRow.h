// What the rows of the arena's rankings are put together from: a ground, a place, a head, and two lines of words, in
// that order from the left. A row is drawn anew for each record.
#pragma once

#include "basic/component/player/PlayerHead.h"
#include "component/Placing.h"
#include "component/base/BorrowedGroups.h"
#include "component/scroll/KivScrollListBase.h"

namespace game {

class RankRow
{
public:
    static constexpr auto NAME = "RankRow";
    static double usualHeight() { return UiBaseConfig::px(124); }
    static ListLayout layoutIn(const rt::Rect& box, double rowHeight);

    template <class Row>
    static void fill(KivChildItem& cell) // for a list
    {
        cell.extraUiObj<Row>().refresh(cell.itemDt());
    }

    explicit RankRow(KivMltUiItem& cell) : RankRow(cell, {cell.width(), cell.height()}) {}
    RankRow(rt::Sprite& parent, rt::Point size) : parent_(parent), size_(size) {}

protected:
    enum Colour // variants of the rows' text style
    {
        INK,
        BROWN = 2,
        WINE
    };
    enum Line
    {
        UPPER = -1,
        MIDDLE,
        LOWER
    };

    void begin(const rt::Key& ground);
    void beginSlip(bool isOwn) { begin(isOwn ? "rw_di_3" : "rw_di_2"); }
    void addMedal(int index, double scale = 1.6);
    void addSeal(int index); // of a ladder's tablets
    rt::Ref<PlayerHead> addHead(const std::string& uid, int sizeType = CirIconBase::SIZE_TYPE1);
    void addName(const std::string& uid, Line line = UPPER); // it follows what the server tells of him
    rt::Ref<QmTextfield> addWords(const std::string& words, Line line, Colour colour = BROWN);
    rt::Ref<QmTextfield> addAtEnd(const std::string& words, Line line, Colour colour = WINE);

    template <class Part>
    auto add(Part part)
    {
        const auto node = parts_.keep(std::move(part), NAME);
        parent_.addChild(node);
        return node;
    }
    void place(rt::Node2D& part, double gap = UiBaseConfig::verSpace1()); // behind those before it, halfway down
    void putOn(Line line, rt::Node2D& part, double x) const;
    double width() const { return size_.x; }
    double height() const { return size_.y; }
    double right() const { return size_.x - UiBaseConfig::leftGap2(); }

private:
    rt::Sprite& parent_;
    const rt::Point size_;
    double end_ = 0;
    BorrowedGroups parts_;
};

} // namespace game
