// Which action a fighter really plays, and what that action allows.
#include "world/object/SceneObject.h"

#include "runtime/value/Random.h"
#include "world/input/HandleInputBase.h"

namespace game::world {

namespace {

// Turns the action a caller wants into the one that suits the fighter, and answers what the
// present action allows. PlayAction sends the wish through the horse, then the pose, then the
// stance, and hands the result to DisplayObject. The permissions read the current frame and the
// action's record. Area changes write into data shared by the whole role, so a lent area stays
// until RestoreAreaType gets the same change.
constexpr int attackStance = 2;
constexpr double levelWithin = 20; // an enemy who stands higher or lower than this is aimed at so

// A missing flag is not zero, so rules built on this forbid only where the data says 0.
bool isZero(const rt::Value& flag) { return !flag.isNothing() && !flag.truthy(); }

std::string eitherPose(const std::string& action, const std::string& standing, const std::string& moving)
{
    if (SceneObject::isIn(Actions::READY_ACTIONS, action)) return standing;
    return SceneObject::isIn(Actions::RUN_ACTIONS, action) ? moving : action;
}

void lendAreas(const rt::Value& logic, const SceneObject::AreaChange& change)
{
    const auto lent = logic[change.srcType];
    if (!logic[change.destType].isArray()) logic.set(change.destType, rt::array());
    // The last lent area serves as the mark: once it is found, a repeated call adds nothing.
    // forAreaFrames has checked that there is at least one.
    if (logic[change.destType].indexOf(lent[lent.size() - 1]) < 0) logic[change.destType].append(lent);
}

void takeAreasBack(const rt::Value& logic, const SceneObject::AreaChange& change)
{
    const auto lent = logic[change.srcType], areas = logic[change.destType];
    int last = areas.size() - 1;
    while (last >= 0 && areas[last] != lent[lent.size() - 1])
        --last;
    // With lent areas a, b and a list c, a, b, last is 2, so places 2 and 1 go and c stays. Going
    // downwards keeps the remaining places right; without a match last is -1 and nothing goes.
    for (int i = last; i >= 0 && i > last - lent.size(); --i)
        areas.removeAt(i);
}

} // namespace

// --- The action that fits

bool SceneObject::PlayAction(const std::string& wanted, const ActionPlay& given)
{
    // Holds a reference to itself, so that nothing set off by playing can destroy it before the
    // end.
    const rt::Ref<SceneObject> alive(this);
    auto how = given;
    const auto action = inStance(inPose(riding.lead(wanted, how)));

    // Drawn before the base class plays, while action_ still names the former one; repeating an
    // action keeps its draw.
    if (action != action_) isNowActionCrit = attributes.crit() > rt::random();
    const bool began = DisplayObject::PlayAction(action, how);
    if (began && action == SKILL1) skills.beginWushuang();
    return began;
}

std::string SceneObject::inPose(const std::string& action) const
{
    if (interest) return eitherPose(action, "K_show_village0_readySide", "K_show_village0_run");
    return grip.catchSlave() ? eitherPose(action, ACTION_READYCATCH, ACTION_WALK_CATCH) : action;
}

std::string SceneObject::inStance(const std::string& action) const
{
    const auto blow = input_ ? input_->GetNowAttactAction() : std::string();
    if (blow.empty() || (attacState != attackStance && currentData()["attacState"] != attackStance)) return action;
    const auto aiming = eitherPose(action, blow + "_readySide", blow + "_walk");
    const auto enemy = handleInput() ? handleInput()->targetEnemy() : nullptr;
    // From y 60, an enemy at 100 with bodyExtY 10 is 50 above, more than levelWithin, so "_up" is
    // tried. Without an enemy it is 0, and the level action stays.
    const double above = enemy ? enemy->y() + enemy->bodyExtY - y() : 0;
    const auto slanted = aiming + (above > 0 ? "_up" : "_down");
    return std::abs(above) > levelWithin && HasAction(slanted) ? slanted : aiming;
}

// --- What the action allows. A frame's word counts before that of its action.

bool SceneObject::playerControlMove() const
{
    if (horse() && riding.rideOnlyReady()) return horse()->playerControlMove();
    return currentData()["playerFrameControlMove"].orElse(actionRecord()["playerControlMove"]).truthy();
}

bool SceneObject::isOwnBreakOff() const
{
    return !isZero(currentData()["breakoff_self"].orElse(actionRecord()["breakoff_action_self"]));
}

bool SceneObject::isBreakOff() const
{
    return isOwnBreakOff() && (!horse() || !riding.rideOnlyReady() || horse()->isBreakOff());
}

bool SceneObject::isSkillBreakOff() const
{
    const auto rule = currentData()["breakoff_self_skill"].orElse(actionRecord()["breakoff_action_self_skill"]);
    // Without a rule in the frame or the action, the state of the fighter decides.
    return rule.isNothing() ? !fixedBody && !motion.IsJumping() && !isIn(PICKUP_ACTIONS, action_) : rule.truthy();
}

bool SceneObject::isSuoDiAngle() const
{
    return !isStanding() && !isRunning() && action_ != SKILL2 && !actionRecord()["noSuoDiAngle"].truthy();
}

bool SceneObject::currentBreakOffEnemy() const
{
    // A 0 in either place refuses. The draw comes last, so two calls in one frame may differ.
    return breakOffEnemy && !isZero(currentData()["breakoff_enmy"]) &&
           !isZero(actionRecord()["breakoff_action_enmy"]) && rt::random() <= breakOffEnemyWeight;
}

void SceneObject::ChangeAreaType(const AreaChange& change) const { forAreaFrames(change, &lendAreas); }

void SceneObject::RestoreAreaType(const AreaChange& change) const { forAreaFrames(change, &takeAreasBack); }

void SceneObject::forAreaFrames(const AreaChange& change, void (*visit)(const rt::Value&, const AreaChange&)) const
{
    const auto record = totalData()["baseAct"][change.action];
    // The index advances on skipped frames too, since it has to match change.frame; a negative
    // frame takes them all.
    for (const auto& angle : (std::isnan(change.angle) ? record["angleList"] : rt::array({change.angle})).items())
        for (int index = 0; const auto& frame : record[rt::textOf("show_", angle)].items())
            if ((index++ == change.frame || change.frame < 0) && frame["fight"][change.srcType].size() > 0)
                visit(frame["fight"], change);
}

} // namespace game::world
