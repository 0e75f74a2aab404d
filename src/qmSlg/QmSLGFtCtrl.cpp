/*
 * Turns taps, drags and buttons into a plan for one general, and the plan into an order to the
 * server. letAct() picks the first general who may act; tap(), lead() and press() then change
 * plan_, and give() sends it and drops it. The plan is only a proposal: the fight itself still has
 * him on his old cell until the answer has been played in QmSLGFtDt. While an answer is awaited
 * letAct() makes no new plan, and who() may be called only while there is one.
 */
#include "qmSlg/QmSLGFtCtrl.h"

#include "basic/language/Say.h"
#include "core/Sections.h"
#include "qmSlg/QmSLGExtFtItf.h"
#include "qmSlg/QmSLGFtDt.h"
#include "qmSlg/QmSLGFtStage.h"
#include "qmSlg/QmSLGViewPlayer.h"
#include "sections/battle/SLGBatResult.h"
#include "sections/message/FlyBox.h"

namespace game {

using Who = rules::GridFight::Who;

namespace {

QmSLGViewPlayer& view() { return QmSLGViewPlayer::instance(); }

void leave()
{
    // Goes back only if the fight is still the uppermost section. The test of top matters when
    // both are null, since they would then count as equal.
    if (const auto top = Sections::nearActSection(); top && top == QmSLGFtStage::screen) Sections::backSection(true);
}

} // namespace

const rules::GridFight& QmSLGFtCtrl::fight() const { return QmSLGFtDt::instance().fight(); }

void QmSLGFtCtrl::dispose()
{
    plan_.reset();
    framesToWait_ = 0;
    isEndTold_ = false;
    ISLGExtFtCtrl::dispose();
}

// --- His turn

void QmSLGFtCtrl::letAct()
{
    if (fight().winner() >= 0) return tellEnd();
    // The wait ends once another order has been played: given at 5, it is over when orders() says
    // 6. Otherwise each call counts one down, and at 0 the fights are requested anew and he may
    // choose again.
    if (fight().orders() != given_) framesToWait_ = 0;
    if (framesToWait_ > 0 && --framesToWait_ == 0) QmSLGReqSrv::instance().requestFights(); // the answer may be lost
    if (framesToWait_ > 0 || plan_ || !QmSLGFtDt::instance().isOwn(fight().turnOf())) return;
    for (const Who one : fight().standing(fight().turnOf()))
        if (fight().mayAct(one)) return choose(one);
}

void QmSLGFtCtrl::choose(Who one)
{
    plan_ = {.order = {one.member, fight().cellOf(one)}};
    view().showPlan();
}

void QmSLGFtCtrl::dropPlan()
{
    if (!plan_) return;
    plan_.reset();
    view().showPlan();
}

// The order is taken by value because callers pass plan_->order, which dropPlan() destroys.
void QmSLGFtCtrl::give(GridFight::Order order)
{
    dropPlan();
    given_ = fight().orders();
    framesToWait_ = QmSLGExtFtItf::instance().WAIT_SRV_CMD_DELAY();
    QmSLGReqSrv::instance().giveOrder(order);
}

void QmSLGFtCtrl::tellEnd()
{
    // letAct() comes here on every call after the end, but the result may be shown only once.
    if (std::exchange(isEndTold_, true)) return;
    const bool isWon = QmSLGFtDt::instance().isOwn(fight().winner());
    const bool isOutOfRounds = !fight().standing(1 - fight().winner()).empty(); // the others still stand
    const char* text = isOutOfRounds ? "grid_outOfRounds" : isWon ? "grid_won" : "grid_lost";
    Sections::show(SLGBatResult::NAME, NAME,
                   SLGBatResult::createParam(isWon ? SLGBatResult::TYPE_WIN : SLGBatResult::TYPE_FAIL,
                                             rt::handler(&leave), say(text)));
}

// --- What he considers

// The cell beside the foe from which it costs him least; of equal ones one to the side, where neither hides the other,
// and the nearest.
bool QmSLGFtCtrl::aimAt(Who foe)
{
    // Both are read before the loop, which overwrites the plan's cell with each better one.
    const int target = fight().cellOf(foe), here = plan_->order.cell;
    std::optional<std::tuple<int, bool, int>> least;
    for (const int cell : fight().reach(who())) {
        if (GridFight::distance(cell, target) != 1) continue;
        // Compared from left to right: (5, false, 3) beats both (5, true, 1) and (6, false, 1).
        // The -1 puts the cell he has already chosen ahead of one that costs 0, so aiming does not
        // move him without need.
        const std::tuple cost{cell == here ? -1 : fight().answer(foe, who(), cell) + fight().burnOn(cell, who()),
                              GridFight::rowOf(cell) != GridFight::rowOf(target),
                              int(fight().wayTo(who(), cell).size())};
        if (least && *least <= cost) continue;
        least = cost;
        plan_->order = {plan_->order.member, cell, GridFight::STRIKE, target};
    }
    return least.has_value();
}

bool QmSLGFtCtrl::consider(int cell)
{
    if (!GridFight::isCell(cell)) return false;
    auto& order = plan_->order;
    if (plan_->laysFire) {
        // If the rules refuse this place, the earlier order stays, and the result is true only if
        // that one already aimed here.
        const GridFight::Order fire{order.member, order.cell, GridFight::FIRE, cell};
        if (fight().allows(fire)) order = fire;
        return order.target == cell;
    }
    // His own old cell is let through to the test below, so he can step back to it.
    if (const Who there = fight().at(cell); there && there != who()) return there.team != who().team && aimAt(there);
    if (!fight().allows({order.member, cell})) return false;
    order = {order.member, cell};
    return true;
}

// --- The finger

void QmSLGFtCtrl::tap(int cell)
{
    if (!plan_ || !GridFight::isCell(cell)) return;
    const Who there = fight().at(cell);
    // While fire is being laid, a tap on one of his own is a place for the fire and chooses
    // nobody.
    if (!plan_->laysFire && there != who() && there.team == who().team)
        return fight().mayAct(there) ? choose(there) : void();
    const bool isSecond = plan_->order.deed != GridFight::REST && plan_->order.target == cell;
    if (isSecond) return give(plan_->order);
    if (!consider(cell)) FlyBox::addFlyMsg(say("grid_tooFar"), NAME);
    view().showPlan();
}

bool QmSLGFtCtrl::take(int cell)
{
    if (!plan_ || plan_->laysFire || !GridFight::isCell(cell)) return false;
    // This is the cell where the plan puts him. Once he has stepped away in the plan, his old cell
    // no longer takes hold of him.
    if (cell == plan_->order.cell) return true;
    const Who there = fight().at(cell);
    if (there == who() || !fight().mayAct(there)) return false;
    choose(there);
    return true;
}

void QmSLGFtCtrl::lead(int cell)
{
    if (!plan_) return;
    if (!consider(cell)) plan_->order = {plan_->order.member, plan_->order.cell}; // he thinks better of it
    view().showPlan(true);
}

void QmSLGFtCtrl::letGo()
{
    // Only a strike is settled by letting go; after a mere step the plan stays open for a tap or a
    // button.
    if (plan_ && plan_->order.deed == GridFight::STRIKE) give(plan_->order);
}

// --- The buttons

void QmSLGFtCtrl::press(GridFight::Deed deed)
{
    if (!plan_) return;
    const auto order = plan_->order;
    if (deed == GridFight::FIRE && order.deed != GridFight::FIRE) { // it begins to choose a place, or gives that up
        plan_->order = {order.member, order.cell};
        plan_->laysFire = !plan_->laysFire;
        return view().showPlan();
    }
    // The deed already aimed keeps its target. Any other, such as guard or rest, is given from the
    // planned cell without one.
    give(deed == order.deed ? order : GridFight::Order{order.member, order.cell, deed});
}

} // namespace game
