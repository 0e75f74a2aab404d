// The frame of a fight on a grid: at the top the round and whose turn it is, at the bottom what the chosen general can
// do.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/usrdtsystem/rules/GridFight.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class GridFightBars
{
public:
    static constexpr auto NAME = "GridFightBars";
    ~GridFightBars() { clear(); }

    void showTurn(int round, bool isOwn);
    void showOrders(const std::string& name); // of him for whom QmSLGFtCtrl has a plan
    void hideOrders() { parts_.giveBackAll("orders"); }
    void clear() { parts_.giveBackAll(); }

private:
    rt::Ref<QmButton> makeButton(rules::GridFight::Deed deed);

    BorrowedGroups parts_;
};

} // namespace game
