// The scrolling list or grid of every screen: one call, and one function that fills a cell.
//
//     struct Row                                              what a cell keeps; it gives itself back
//     {
//         explicit Row(rt::Sprite& cell) { cell.addChild(name.ref()); }
//         rt::Borrowed<QmTextfield> name = QmTextfield::borrow(QmTFStyle::Rank_Name);
//     };
//     void Ranks::fill(KivChildItem& cell) { cell.extraUiObj<Row>().name->setText(cell.itemDt()["name"].text()); }
//
//     list_ = keep(ScrollItemList::borrow({.view = {width, height}, .cell = {width, 90}, .gap = {0, 6}}, ranks,
//                                         rt::handler(this, &Ranks::fill), rt::handler(this, &Ranks::onCell)));
//     list_->resetItemDtAndDyExtCallFun(newRanks, ...);       when the data change
//
// Or borrow() it plain, and then setScrollListV. Cells are reused as they scroll: fill must set all that differs
// between two items. KivScrollMltItemBase.h tells the rest.
#pragma once

#include "component/scroll/KivScrollListBase.h"

namespace game {

class ScrollItemList final : public PooledList<ScrollItemList>
{
public:
    static constexpr auto NAME = "ScrollItemList";
};

} // namespace game
