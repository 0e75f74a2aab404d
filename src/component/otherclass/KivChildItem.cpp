/*
 * Binds a cell to one data index at a time: a negative index clears and hides it, another shows it
 * with its new data.
 */
#include "component/otherclass/KivChildItem.h"

namespace game {

void KivChildItem::resetChildItemDt(int index, const rt::Value& data)
{
    if (index >= 0 && index == dataIndex_) return;
    dataIndex_ = index;
    itemDt_ = index < 0 ? rt::Value() : data;
    index < 0 ? hide() : doShowFun();
}

void KivChildItem::disposeFun()
{
    KivMltUiItem::disposeFun();
    dataIndex_ = -1;
}

} // namespace game
