// A row or grid that does not scroll: every item has its cell, and the list is as large as they need.
//
//     const auto team = keep(ItemList::borrow({.cell = {90, 90}, .gap = {8, 0}, .isVertical = false}, generals,
//                                             rt::handler(this, &Team::fill)));
//
// Or borrow() it plain, and then setListV or setListH. Cells are filled as those of a ScrollItemList.
#pragma once

#include "component/scroll/KivScrollListBase.h"

namespace game {

class ItemList final : public PooledList<ItemList>
{
public:
    static constexpr auto NAME = "ItemList";

    bool isScrollExist() const override { return false; }
};

} // namespace game
