// How the player gives orders in a fight on a grid. He chooses one of his generals, sees where he would stand and what
// he would do there, and only then gives the order.
//
//   By tap     One of his own: he is chosen. A free cell: he steps there. A foe: he goes and aims at him;
//              the second tap strikes. Nothing is settled until he has struck, used a skill or rests.
//   By drag    He follows the finger over the cells; over a foe he aims, and letting go strikes.
#pragma once

#include "basic/usrdtsystem/rules/GridFight.h"
#include "slg/extInterface/ISLGExtFtInterface.h"

namespace game {

class QmSLGFtCtrl final : public rt::Counted, public ISLGExtFtCtrl
{
public:
    static constexpr auto NAME = "QmSLGFtCtrl";
    static QmSLGFtCtrl& instance() { return rt::singleton<QmSLGFtCtrl>(); }
    using GridFight = rules::GridFight;

    void letAct() override;
    void dispose() override;

    // --- What he considers
    struct Plan
    {
        GridFight::Order order;
        bool laysFire = false; // his next tap says where
    };
    const std::optional<Plan>& plan() const { return plan_; } // none while it is not his turn
    void dropPlan();                                          // the situation is another

    // --- The finger, by cells; -1 is beside the board
    void tap(int cell);
    bool take(int cell); // whether one can be led from there
    void lead(int cell);
    void letGo();

    // --- The buttons
    void press(GridFight::Deed deed);

private:
    friend QmSLGFtCtrl& rt::singleton<QmSLGFtCtrl>();
    QmSLGFtCtrl() = default;

    const GridFight& fight() const;
    GridFight::Who who() const { return {fight().turnOf(), plan_->order.member}; }
    void choose(GridFight::Who who);
    bool consider(int cell); // what he would do there; false: nothing
    bool aimAt(GridFight::Who foe);
    void give(GridFight::Order order);
    void tellEnd();

    std::optional<Plan> plan_;
    int framesToWait_ = 0, given_ = 0; // for the answer to his last order, which had that number
    bool isEndTold_ = false;
};

} // namespace game
