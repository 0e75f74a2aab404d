// A cell of the lists of data. It stands for one item at a time, and for another when that has scrolled out of view;
// what its extraUiObj holds stays with it. ScrollItemList.h shows how a screen fills one.
//
// A cell that draws itself derives from it, overrides refreshUi (and calls this one's), and is named to the list as
// cellsOf<MyCell>.
#pragma once

#include "component/otherclass/KivMltUiItem.h"

namespace game {

class KivChildItem : public PooledDisplay<KivChildItem, KivMltUiItem>
{
public:
    static constexpr auto NAME = "KivChildItem";

    // A negative index hides it. The index that it has already changes nothing, not even the data.
    void resetChildItemDt(int index = -1, const rt::Value& data = {});
    int dataIndex() const { return dataIndex_; } // -1 while it stands for nothing
    int childIndex() const override { throw rt::Error("请使用 dataIndex 属性"); }

    double itemWidth() const { return width(); }
    double itemHeight() const { return height(); }

protected:
    void disposeFun() override;

private:
    friend class KivScrollMltItemBase; // replaces its data
    int dataIndex_ = -1;
};

using CellFactory = std::function<rt::Ref<KivChildItem>()>;

template <std::derived_from<KivChildItem> Cell>
rt::Ref<KivChildItem> cellsOf()
{
    return rt::make<Cell>();
}

} // namespace game
