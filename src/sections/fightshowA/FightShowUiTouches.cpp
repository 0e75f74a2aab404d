// A tap on a fighter tells about him; one's own can be dragged to the next place. All else turns the camera.
#include "ani2d/AniManager.h"
#include "basic/language/Say.h"
#include "basic/net/command/FightCmd.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/effects/manager/TurnManager.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/ui/Notices.h"
#include "sections/general/GenFightDetail.h"
#include "sections/message/FlyBox.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/styles/UIStyle.h"

namespace game {

namespace {

using rt::Value;

// Places in the order they stand side by side. Neighbours are told by their index here and not by
// their number, and the marks in downMeshVec_ follow the same order.
constexpr auto& line = FighterTeam::teamPosArr;
// The first two are half the size of a place on the ground. The last is how far a finger may slip,
// in centimetres of the screen, before a tap becomes a drag.
constexpr double placeHalfWidth = 80, placeHalfDepth = 150, toleranceCm = 0.5;
constexpr double wallTop = 0.15, wallBottom = 0.35; // shares of the stage's height

// In its clip the fingertip goes from the corner to the right, as far as the clip is wide.
constexpr auto draggingHand = "wjjh_1";
constexpr double chestHeight = 90;

// The index is not checked, so -1 for "no place" must be ruled out before calling.
const rt::scene::Vec3& ownPoint(int pos) { return FighterTeam::side(FighterTeam::SELF).points[std::size_t(pos)]; }

} // namespace

void FightShowUi::initTouches()
{
    // An unseen sheet over the whole stage catches the touches. Fighters have no touch areas of
    // their own; getMouseRole works out who was meant.
    touchImg_ = rt::make<rt::Quad>(UiBaseConfig::stageW(), UiBaseConfig::stageH());
    touchImg_->setAlpha(0);
    roleLayer_->addChild(touchImg_);
    TouchObjects::add(touchImg_.get(), NAME, NAME, boxOf(*touchImg_), rt::handler(this, &FightShowUi::touchButFun));
}

void FightShowUi::disposeTouches()
{
    clearChangePosGuide();
    Notice::removeEventListener(NAME, "fightChangePos", rt::handler(this, &FightShowUi::changePosOk));
    // The marks are borrowed from TurnManager and go back to it. The list is emptied too, so that
    // refreshCanMove fetches new ones for the next fight.
    for (const auto& mark : std::exchange(downMeshVec_, {}))
        TurnManager::returnOneTurnMesh(mark);
    // The sheet is registered by its bare pointer, so it must be taken off the list before the
    // last line lets go of it.
    TouchObjects::remove(touchImg_.get());
    std::exchange(touchImg_, nullptr)->removeFromParent();
    tmpRole_ = nullptr;
    lastPos_ = -1;
}

// --- Touches

void FightShowUi::touchButFun(const rt::Key&, const rt::Key& phase, int x, int y)
{
    auto& camera = FightCamera::instance();
    if (phase == TouchType::DOWN) { // also where nothing may be dragged, or an old drag would spoil this tap
        moved_ = false;
        down_ = {double(x), double(y)};
    }
    // While the camera plays an effect, a held fighter is left where he is and the touch goes on
    // to the camera.
    if ((FightData::state() == FightData::WAITC || FightData::selfStation() == FightData::WITNESS) &&
        !(tmpRole_ && camera.isEffect()) && guideCanContinue(phase))
    {
        // A touch that takes or drags a fighter stops here, so the camera does not turn under him.
        // Letting go is passed on in either case.
        if (phase == TouchType::DOWN && takeRole(x, y)) return;
        if (phase == TouchType::MOVED && dragRole(x, y)) return;
        if (phase == TouchType::UP || phase == TouchType::UP_OUT) dropRole(x, y);
        // moved_ keeps its value until the next DOWN, so a click that ends a drag, be it of a
        // fighter or of the camera, opens nothing.
        if (phase == TouchType::CLICK && !moved_) showDetail(x, y);
    }
    camera.setMouseFun(phase, x, y);
}

bool FightShowUi::guideCanContinue(const rt::Key& phase) const
{
    // A click passes at any time. Dragging needs the right to switch and, under a forced guide,
    // that the guide is the one about changing places.
    return phase == TouchType::CLICK || (FightData::canSwitch() && (!TouchGuideManager::isForce || posGuideParam_));
}

bool FightShowUi::takeRole(int x, int y)
{
    tmpRole_ = getMouseRole(x, y, true);
    if (!tmpRole_) return false;
    const auto feet = tmpRole_->position();
    // Remembers where on his figure he was gripped. If the finger is 90 above his feet, dragRole
    // keeps his feet 90 below it, and he does not jump when the drag begins.
    chaVec_ = MathEx::GetMousePoint(x, y, feet.z, feet, feet.y, view_.get(), {0, 0, 1}) - feet;
    return true;
}

bool FightShowUi::dragRole(int x, int y)
{
    // moved_ is set even if nobody is held, since turning the camera must not count as a tap
    // either. Once it is set, coming back near the start does not undo it.
    if (!moved_ && std::hypot(x - down_.x, y - down_.y) > UIStyle::translateCmToPx(toleranceCm)) {
        moved_ = true;
        if (tmpRole_) {
            // Set only now, so lastPos_ stays -1 for a mere tap and getTmpRolePos then finds no
            // place.
            lastPos_ = tmpRole_->pos;
            tmpRole_->setDownState(TurnManager::HELD + 1);
        }
    }
    // A fighter who is held but not yet dragged still answers true: small slips of the finger must
    // not turn the camera.
    if (!tmpRole_ || !moved_) return bool(tmpRole_);
    const auto held = tmpRole_->position() + chaVec_;
    tmpRole_->standAt(MathEx::GetMousePoint(x, y, held.z, held, held.y, view_.get()) - chaVec_);
    refreshCanMove();
    return true;
}

// Dropped on another place, the fighter waits there until the server has agreed to the change or refused it.
void FightShowUi::dropRole(int x, int y)
{
    if (!Touch::hasLeft(x, y)) dragRole(x, y); // a quick hand lets go far from where it was last seen
    if (!tmpRole_) return;
    // Found while tmpRole_ and lastPos_ are still set, as getTmpRolePos needs both. After a mere
    // tap it is -1 and moved_ is false, so he just goes home.
    int destPos = getTmpRolePos();
    // From a low camera a few pixels are a long way on the ground. So letting go on a figure means the place where that
    // figure stands.
    if (const auto other = moved_ && destPos == -1 ? getMouseRole(x, y, true) : nullptr) destPos = other->pos;
    if (destPos == -1 || destPos == lastPos_)
        tmpRole_->goHome();
    else
        changePos(lastPos_, destPos);
    // Let go of him before clearSwitch, which would otherwise send him home while the server is
    // still deciding. It must also come after changePos, since a refusal there sends home whoever
    // is in tmpRole_.
    tmpRole_ = nullptr;
    clearSwitch();
}

void FightShowUi::clearSwitch()
{
    if (tmpRole_) std::exchange(tmpRole_, nullptr)->goHome();
    lastPos_ = -1;
    // Comes last: with tmpRole_ empty it hides the marks and clears the down state of the whole
    // team.
    refreshCanMove();
}

void FightShowUi::showDetail(int x, int y) const
{
    // Forced, so it works when the player has no control, and for fighters of both teams.
    if (const auto role = getMouseRole(x, y, false, true))
        Sections::show(GenFightDetail::NAME, NAME,
                       GenFightDetail::createParam(role->curStartData(), role->curGenData(), role->curGeneral()));
}

rt::Ref<Fighter> FightShowUi::getMouseRole(double x, double y, bool move, bool force) const
{
    // With move only living fighters of the player's own team are looked at; without it, those of
    // both teams.
    if (!view_ || (!force && !FightData::isMyControl())) return {};
    const auto isHit = [&](const Fighter& role) {
        // A city is hit by height alone, at any x, and can't be dragged. On a view 1000 high that
        // is between 150 and 350.
        if (role.isCity) return !move && y > wallTop * view_->height() && y < wallBottom * view_->height();
        const auto isUnder = [&](const world::DisplayObject& body) {
            return MathEx::ClickOneSce(*body.bodyContainer(), *view_->camera(), x, y, view_->width(), view_->height(),
                                       move ? 1 : 0.8);
        };
        // A fighter without a body can't be hit. A touch on the horse counts as one on its rider.
        return role.body() && (isUnder(role) || (role.horse() && isUnder(*role.horse())));
    };
    // Figures overlap on the screen: the one whose middle is nearest to the finger is meant.
    const auto distance = [&](const Fighter& role) {
        const auto middle = middleOf(role);
        return std::hypot(middle.x - x, middle.y - y);
    };
    // Once a drag has begun, the held fighter is passed over. He is right under the finger and
    // would hide the one he is dropped on.
    rt::Ref<Fighter> found;
    for (int team = 0; team < int(teams_.size()); ++team)
        for (const auto& role : move && !FightData::isMyTeam(team) ? Fighters() : getExistFigherByTeam(team))
            if (!(moved_ && role == tmpRole_) && isHit(*role) && (!found || distance(*role) < distance(*found)))
                found = role;
    return found;
}

rt::scene::Vec3 FightShowUi::middleOf(const Fighter& role) const
{
    // Half the height of his life bar, with his scale: at scale 1 and a bar at 180, the point is
    // 90 above his feet.
    return project(role.position() + Vec3(0, role.extScale() * role.lifeBarExtY() / 2, 0));
}

// --- Dragging

// The nearest of the places that he may be let go at: they overlap.
int FightShowUi::getTmpRolePos() const
{
    if (!tmpRole_ || lastPos_ == -1) return -1;
    int nearest = -1;
    // 1 is the edge of a place. Being 40 off in x and 120 in z gives max(0.5, 0.8) = 0.8, inside;
    // 90 off in x gives 1.125, outside. If no place is below 1, the answer is -1.
    double least = 1;
    for (const int pos : line) {
        const auto off = tmpRole_->position() - ownPoint(pos);
        if (const double away = std::max(std::abs(off.x) / placeHalfWidth, std::abs(off.z) / placeHalfDepth);
            away < least)
            least = away, nearest = pos;
    }
    return nearest;
}

void FightShowUi::refreshCanMove()
{
    if (!tmpRole_) eachOf(FightData::myTeamIndex(), [](Fighter& role) { role.setDownState(0); });
    // The marks are made at the first drag and reused afterwards, as the loop starts at the number
    // already there.
    for (std::size_t i = downMeshVec_.size(); tmpRole_ && i < line.size(); ++i) {
        const auto mark = downMeshVec_.emplace_back(TurnManager::getOneTurnMesh(TurnManager::OPEN));
        mark->setPosition({ownPoint(line[i]).x, 3, ownPoint(line[i]).z});
        scParCtn_->addChild(mark);
    }
    for (std::size_t i = 0; i < downMeshVec_.size(); ++i) {
        // The place he came from gets no mark, since dropping him there changes nothing.
        downMeshVec_[i]->setVisible(tmpRole_ && line[i] != lastPos_);
        TurnManager::setKind(*downMeshVec_[i], line[i] == getTmpRolePos() ? TurnManager::CHOSEN : TurnManager::OPEN);
    }
}

// --- Changing places

void FightShowUi::changePos(int from, int to)
{
    const auto left = std::ranges::find(line, from), taken = std::ranges::find(line, to);
    // Either direction will do: a guide for 1 and 2 also accepts dragging 2 to 1.
    if (posGuideParam_ && !std::ranges::is_permutation(*posGuideParam_, std::array{from, to}))
        return refuseChange("fightShowA_guideTurn");
    if (FightData::roleMove() > 0) return refuseChange("fightShowA_oneTurn");
    // Refused without a word, since the fighter has no place in the line to leave.
    if (left == line.end()) return refuseChange(nullptr);
    // Counted along the line: were it 2, 0, 1, 3, the one on 0 could go to 2 or 1, but not to 3.
    if (taken == line.end() || std::abs(taken - left) != 1) return refuseChange("fightShowA_nearTurn");

    // Only a request. The teams stay as they are until changePosOk gets the answer.
    FightCmd::changePos(FightData::nowArea(), rt::record({{"city", FightData::nowCity()},
                                                          {"id", FightData::id()},
                                                          {"team", FightData::myTeamIndex()},
                                                          {"pos", from},
                                                          {"destPos", to}}));
    clearChangePosGuide();
}

void FightShowUi::refuseChange(const char* why)
{
    if (why) FlyBox::addFlyMsg(say(why), NAME);
    if (tmpRole_) tmpRole_->goHome();
}

void FightShowUi::changePosOk(const rt::Key&, const Value& answer) const
{
    if (answer.isNothing()) return;
    const int team = rt::toInt(answer["team"]), pos = rt::toInt(answer["pos"]);
    // The server answers with a text, so it is compared with the wording in the language tables.
    // Anything else counts as a refusal: it is logged and the waiting fighter goes home.
    if (answer["result"] == say("FIGHT_MOVE_OK")) {
        swapPos(team, pos, rt::toInt(answer["destPos"]), true);
        return FightShowAInterface::showController();
    }
    Log::pushLogToNet(rt::textOf("换位置出错了：", answer["result"]));
    if (const auto role = getObjectByInt(pos, team)) role->goHome();
}

void FightShowUi::addChangePosGuide(const Value& step)
{
    const int from = rt::toInt(step["pos0"]), to = rt::toInt(step["pos1"]);
    // The step can't be played if the move is used up or nobody stands on the first place.
    // Clearing then goes on to the next step, so that the guide does not get stuck.
    if (FightData::roleMove() > 0 || !getObjectByInt(from, FightData::myTeamIndex())) return clearChangePosGuide();
    posGuideParam_ = {from, to};
    // Called again while the hand is shown, it only takes the new pair of places.
    if (posGuideAni_) return;
    if (step["text"].truthy()) { // the adviser does not speak in steps that a screen plays itself
        const auto words = rt::make<SkillDesUI>();
        words->show(*FightShowA::instance().controlSpContain, say(keyOf(step["text"])), UiBaseConfig::enemySkillY());
        posGuideWords_ = words;
    }

    // On the two figures themselves, since the player drags exactly where he is shown to.
    const auto chestAt = [&](int pos) {
        const auto role = getObjectByInt(pos, FightData::myTeamIndex());
        return role ? middleOf(*role) : project(ownPoint(pos) + Vec3(0, chestHeight, 0));
    };
    const auto start = chestAt(from), end = chestAt(to);
    posGuideAni_ = AniManager::playAni(draggingHand);
    // Stretched to span the way: from (100, 300) to (400, 300) a clip 150 wide is scaled by 2 and
    // not turned.
    setScale(*posGuideAni_, std::hypot(end.x - start.x, end.y - start.y) / posGuideAni_->realWidth());
    posGuideAni_->setRotation(std::atan2(end.y - start.y, end.x - start.x));
    if (end.x < start.x) posGuideAni_->setScaleY(-posGuideAni_->scaleY()); // or it would hang upside down
    posGuideAni_->moveTo(start.x, start.y);
    FightShowA::instance().topSprite()->addChild(posGuideAni_);
}

void FightShowUi::clearChangePosGuide()
{
    posGuideParam_.reset();
    if (posGuideWords_) std::exchange(posGuideWords_, nullptr)->dispose();
    AniManager::disposeAni(std::exchange(posGuideAni_, nullptr));
    // Reached after a request as well as when the stage is taken down, so both finish a waiting
    // step of this type.
    if (TouchGuideManager::recordParam["type"] == changePosStep) TouchGuideManager::nextStep(); // no step of the map's
}

} // namespace game
