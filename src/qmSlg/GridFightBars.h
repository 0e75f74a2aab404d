// The frame of a fight on a grid: at the top the round and whose turn it is, at the bottom what the chosen general can
// do.
#pragma once

#include "basic/usrdtsystem/rules/GridFight.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class GridFightBars
{
public:
    static constexpr auto NAME = "GridFightBars";
    ~GridFightBars() { clear(); }

    void showTurn(int round, bool isOwn);
    void showOrders(const std::string& name, const rules::GridFight& fight); // of the plan of QmSLGFtCtrl
    void hideOrders() { parts_.giveBackAll("orders"); }
    void clear() { parts_.giveBackAll(); }

private:
    BorrowedGroups parts_;
};

} // namespace game
