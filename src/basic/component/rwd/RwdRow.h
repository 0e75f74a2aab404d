// What the two rows of rewards have in common: a cell for each record, in a grid or in one line that scrolls. A tap on
// a cell tells more of its thing. RwdCmpt.h shows the use.
#pragma once

#include "component/base/PooledDisplay.h"
#include "component/scrollArea/ScrollArea.h"

namespace game {

template <class Cell>
class RwdRow : public DisplayBase
{
public:
    enum ShowType
    {
        GRID,
        LINE
    };

    // A list that is missing, empty, or has one incomplete record says "none". What the player lacks gets the alpha.
    void resetItems(const rt::Value& rewards, double lackAlpha = 1);
    void resetItemsById(const rt::Key& rwdId, double lackAlpha = 1);
    int curItemCount() const { return rewards_.size(); }

    // --- Until the next reset
    void setIconLackAlpha(double alpha = 1); // never makes one brighter
    void setShowIconsNum(bool isShown);

    void setIconClickEnable(bool isEnabled) { isClickable_ = isEnabled; }

    // --- The size follows from the list.
    double width() const final { return size_.x; }
    double height() const final { return size_.y; }
    void setWidth(double) final {}
    void setHeight(double) final {}

protected:
    struct Measures
    {
        rt::Point cell;
        double gap;
        int columns;
    };
    virtual rt::Key module() const = 0;
    virtual Measures measures() const = 0;
    virtual void fill(Cell& cell, const rt::Value& record) const = 0;

    void reset(int showType, const rt::Value& rewards);
    void disposeUiFun() override;

    std::vector<rt::Borrowed<Cell>> cells_;

private:
    void sayNone();
    void addCell(rt::Sprite& content, const rt::Value& record, const rt::Rect& box);
    void scroll(const rt::Ref<rt::Sprite>& content);

    int showType_ = GRID;
    rt::Value rewards_;
    rt::Point size_;
    bool showsNums_ = true, isClickable_ = true;
    rt::Borrowed<ScrollArea> scrollArea_;
};

} // namespace game
