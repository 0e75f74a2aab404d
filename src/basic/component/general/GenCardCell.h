// What the scrolling grids of generals share: their layout, and the card that a cell keeps from item to item.
//
//     list_ = keep(ScrollItemList::borrow(GenCardCell::layout(width, height), GenCardCell::itemsOf(generals),
//                                         rt::handler(&GenCardCell::fill), rt::handler(this, &Hall::onTouch)));
//
// A card's touch key is "icon_" and the general's id. An item that is no general shows the card that edits the list.
#pragma once

#include "basic/component/general/GenCard.h"
#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "component/scroll/KivScrollListBase.h"

namespace game {

using Generals = GenSltTerm::Generals;

struct GenCardCell
{
    static constexpr auto PLUS_KEY = "icon_plus";

    static ListLayout layout(double width, double height);
    static rt::Value itemsOf(const Generals& generals);

    static GenCard& fill(KivChildItem& cell); // without the marks of the item before
    static rt::Ref<General> generalOf(const KivChildItem& cell) { return cell.itemDt().as<General>(); }
    static bool isTap(const rt::Key& key, const rt::Key& type); // on a card

    rt::Borrowed<GenCard> genCard = GenCard::borrow();
};

} // namespace game
