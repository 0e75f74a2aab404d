/*
 * Adds dragging between seats to the formation display. A press on a filled, unlocked seat starts
 * a drag, the frame event lifts the general's icon after a short hold, and the pointer handler
 * records where the finger is or drops him. The frame event also moves the icon and turns pages.
 * All of this shares drag_, which is empty when nobody is held, and every way out goes through
 * endDrag.
 */
#include "basic/component/ftTeam/DragFtTeams.h"

#include "basic/GameShell.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int READY_WAIT_TIME = 4, AUTO_MOVE_TEAM_INDEX_TIME = 8; // frames
constexpr double liftedBy = 0.33, liftedAlpha = 0.7;              // so that the finger hides neither him nor the seat

} // namespace

void DragFtTeams::resetFtTeam(MultiTeamsPm formation, const SeatClick& onMember, const SeatClick& onStar,
                              double backWidth)
{
    locks_.clear();
    endDrag();
    FtTeams::resetFtTeam(std::move(formation), onMember, onStar, backWidth);
}

bool DragFtTeams::isGenFtTeamPstChgEnable(const TeamPst& seat, bool msgIfNot) const
{
    // An entry means locked, even with an empty prompt; the general message is then shown instead.
    const auto lock = locks_.find(seat.pstValKey());
    if (lock == locks_.end()) return true;
    if (msgIfNot) GameShell::addFlyMsg(lock->second.empty() ? say("ftTeam_genPstLocked") : lock->second, NAME);
    return false;
}

// The finger is followed on the stage, since the seat that it pressed may be paged away under it.
void DragFtTeams::initEvtFun()
{
    FtTeams::initEvtFun();
    TouchPoints::addHandler(rt::handler(this, &DragFtTeams::onPointer), true);
    // When the display ends, the stage handler is taken off and a drag in progress is ended, so no
    // icon stays in the top container.
    atEnd([listener = TouchPoints::Listener(rt::handler(this, &DragFtTeams::onPointer)),
           end = Work(rt::handler(this, &DragFtTeams::endDrag))] {
        TouchPoints::dltHandler(listener);
        end();
    });
}

// --- A drag

void DragFtTeams::touchSeat(const TeamPst& seat, const rt::Key& phase, int x, int y, int touchId)
{
    if (phase != TouchType::DOWN) return FtTeams::touchSeat(seat, phase, x, y, touchId);
    const auto general = getGenFromTeamPst(seat);
    // A second finger cannot start another drag while one is held. The lock of the starting seat
    // is checked here, with its message, and not again at the drop.
    if (general && !drag_ && isGenFtTeamPstChgEnable(seat, true))
        drag_ = Drag{general, seat, touchId, {double(x), double(y)}};
}

void DragFtTeams::onPointer(const Touch& touch)
{
    if (!drag_ || touch.id != drag_->touchId) return;
    const rt::Point at{double(touch.x), double(touch.y)};
    if (touch.phase == Touch::up) return drop(at);
    if (drag_->lifted)
        drag_->pointer = at;
    else if (touch.moved)
        endDrag();
}

void DragFtTeams::ftTeamsFrameEvt()
{
    FtTeams::ftTeamsFrameEvt();
    if (!drag_) return;
    if (!TouchPoints::isActiveDot(drag_->touchId)) return endDrag(); // input is off: no release will come
    if (drag_->lifted)
        pageUnderPointer();
    else if (++drag_->readyTime >= READY_WAIT_TIME)
        lift();
    if (drag_->lifted) drag_->lifted->moveTo(drag_->pointer.x, drag_->pointer.y);
}

void DragFtTeams::lift()
{
    const auto icon = GenReadyFightIcon::getObject();
    icon->resetGenReadyFightIcon(drag_->general, IconBase::SIZE_TYPE5);
    const double side = icon->width();
    // The sprite's origin is the finger's point. With a side of 90 the icon starts at x -45 and y
    // -74.7, so its middle is about 30 above the finger.
    icon->moveTo(-side / 2, -side / 2 - liftedBy * side);
    icon->setAlpha(liftedAlpha);
    drag_->lifted = rt::make<rt::Sprite>();
    drag_->lifted->addChild(makeImage("team_shadow", NAME, {-0.55 * side, 0.2 * side, 1.2 * side, 0.4 * side}));
    drag_->lifted->addChild(icon);
    if (const auto container = topContainer()) container->addChild(drag_->lifted);
}

void DragFtTeams::pageUnderPointer()
{
    const int step = getGlobalXYArrow(drag_->pointer.x, drag_->pointer.y);
    // Coming onto an arrow or changing it restarts the count. The first frame sets it to 0 and the
    // tenth brings it to 9, which turns the page. Clearing the type then makes the next frame
    // count as a new arrival, so a finger that stays turns a page every ten frames.
    if (std::exchange(drag_->autoMoveType, step) != step) {
        drag_->autoMoveTime = 0;
    } else if (step && ++drag_->autoMoveTime > AUTO_MOVE_TEAM_INDEX_TIME) {
        drag_->autoMoveType = 0;
        setTeamIndex(curTeamIndex() + step);
    }
}

void DragFtTeams::drop(const rt::Point& at)
{
    // The copy is needed because endDrag empties drag_. Its lifted sprite still tells whether he
    // was held long enough; a shorter press exchanges nobody.
    const Drag drag = *drag_;
    endDrag();
    if (!drag.lifted || !rt::Rect{0, 0, Ui::stageW(), Ui::stageH()}.contains(at.x, at.y)) return;
    if (getGenFromTeamPst(drag.startPst) != drag.general) return; // another finger has taken him off meanwhile
    const TeamPst endPst = getGlobalXYTeamPst(at.x, at.y);
    if (endPst && isGenFtTeamPstChgEnable(endPst, true) && tryExchangeMember(drag.startPst, endPst))
        SoundManager::instance().PlaySound("sou_seat");
}

// This may be called with no drag under way, as the reset and the end of the display do.
void DragFtTeams::endDrag()
{
    if (drag_ && drag_->lifted) drag_->lifted->removeFromParent();
    drag_.reset();
}

} // namespace game
