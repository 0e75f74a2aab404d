// What a fighter does in one step of the scene, and how the frames of his actions steer him.
#include "world/object/SceneObject.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/core/Condition.h"
#include "world/core/Fight.h"
#include "world/core/Trigger.h"
#include "world/input/HandleInputBase.h"
#include "world/lib/Arithmetic.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

// A jump to another action takes a new direction only when that is to the left or to the right.
bool isSideways(double angle) { return angle >= 292.5 || angle < 67.5 || (angle >= 112.5 && angle < 250.5); }

} // namespace

int SceneObject::Update()
{
    const rt::Ref<SceneObject> alive(this);
    if (!DisplayObject::Update()) {
        if (pause()) stepWhilePaused();
        if (pause() || signs.showLife()) signs.follow();
        return 0;
    }
    if (release_) return 0;
    if (const auto input = input_) input->Update();
    grip.moveCaught();
    if (const auto catcher = grip.catchMaster()) {
        grip.follow(*catcher);
    } else if (!human()) {
        motion.step();
    }
    buffs.step();
    if (isDead() && maxLife_ > 0) SetDie(); // whatever has taken the last of it
    if (release_) return 0;

    skills.step();
    if (isAlive() && SceneManager::instance().currentFrame % rt::toInt(DefResObj::instance().frameTime) == 0)
        attributes.heal();
    signs.follow(); // at the place after this step, not at that of the frame shown before
    signs.showAreas();
    outfit.step();
    return 1;
}

// While his action is paused a fighter still falls and slides. Once a step, although each blow at him asks for it.
void SceneObject::stepWhilePaused()
{
    if (release_ || std::exchange(isUpdate, true) || grip.catchMaster() || human() || !motion.isEnabled()) return;
    motion.step();
}

// --- The logic of a frame

int SceneObject::ProcessFrame(int frame)
{
    const auto logic = GetFrameData(frame);
    signs.showBlow(frame);
    if (!logic.isRecord()) return 0;
    if (!logic["attacState"].isNothing()) attacState = rt::toInt(logic["attacState"]);
    if (logic["distance"].truthy()) motion.displace(rt::toNumber(logic["distance"]));

    if (const auto triggers = logic["frame_trigger"]; triggers.truthy()) {
        frameTrigger = true;
        const bool hasTakenOver = Trigger::Play(triggers, *this, {.effectPos = position(), .offsetScale = scaleX()});
        frameTrigger = false;
        if (hasTakenOver) return 1;
    }
    const auto action = action_;
    if (Fight::instance().Process(*this, frame) == Fight::JUMPED || release_) return 1;
    return action == action_ ? takeJumps(logic) : 1; // struck back, the fighter may be in another action by now
}

int SceneObject::takeJumps(const rt::Value& logic)
{
    static const auto noInput = rt::array({rt::record({{"attri", "attack"}, {"op", "=="}, {"value", 0}})});
    if (logic["wushuangGoto"] == (skills.wushuang() ? 0 : 2)) return 0;
    const auto steeredTo = [this](double wanted) { return playerControlMove() ? wanted : angle(); };
    if (const auto jump = logic["frame_goto"]; jump.truthy()) return FrameJump(jump, {}, steeredTo(notGiven));

    const auto input = input_;
    if (!input) return 0;
    if (const auto jumps = logic["input_goto"]; jumps.truthy()) {
        int result = 0;
        for (const auto& jump : jumps.items()) {
            if (!input->Check(jump["condition"])) continue;
            input->ClearCheck(jump["condition"]);
            // The condition was about the input, so it is not checked again: for a fighter "attack" means how hard he
            // strikes.
            result = jumpTo(jump, {}, steeredTo(input->clickAngle));
        }
        return result;
    }
    const auto jump = logic["noinput_goto"];
    return jump.truthy() && !input->Check(noInput) ? FrameJump(jump) : 0;
}

int SceneObject::FrameJump(const rt::Value& jumpInfo, const ActionPlay::Callback& callback, double clickAngle, bool)
{
    if (Condition::Check(*this, nullptr, jumpInfo["condition"]) != Condition::HOLDS) return 0;
    return jumpTo(jumpInfo, callback, clickAngle);
}

int SceneObject::jumpTo(const rt::Value& jumpInfo, const ActionPlay::Callback& callback, double clickAngle)
{
    if (!jumpInfo["rand"].isNothing() && rt::random() > rt::toNumber(jumpInfo["rand"])) return 0;
    if (!jumpInfo["action"].truthy()) return 1;
    int first = rt::toInt(jumpInfo["frame"]);
    if (const int latest = rt::toInt(jumpInfo["randMaxFrame"]); latest > first)
        first += rt::randomIndex(latest - first + 1);
    const auto offset = jumpInfo["angleOnce"];
    PlayAction(jumpInfo["action"].text(),
               {.angle = jumpAngle(jumpInfo, clickAngle),
                .beginFrame = first,
                .forcePlay = true,
                .times = Trigger::GetPlayTimes(jumpInfo),
                .callback = callback,
                .endFrame = rt::toInt(jumpInfo["endFrame"].orElse(-1)),
                .angleOnce = offset.isNothing() ? notGiven : GetAngleOnce(rt::toText(offset)),
                .goOn = jumpInfo["times"].truthy()});
    return 1;
}

double SceneObject::jumpAngle(const rt::Value& jumpInfo, double clickAngle) const
{
    if (!jumpInfo["angle1"].isNothing()) return jumpInfo["angle1"] == "oppo" ? (angle() + 180) % 360 : angle();
    const auto stick = handleInput();
    const double wanted = rt::finiteOr(clickAngle, stick && stick->isDown() ? stick->angle() : notGiven);
    return jumpInfo["action"] != action_ && isSideways(wanted) ? wanted : angle();
}

double SceneObject::GetAngleOnce(std::string_view formula) const
{
    const auto stick = handleInput();
    if (!stick) return notGiven;
    bool lacksEnemy = false;
    const double angle = Arithmetic::getStrResult(formula, [&](std::string_view word) {
        const double value = word == "angle"      ? stick->enemyAngle()
                             : word == "distance" ? stick->enemyDistance()
                                                  : notGiven;
        lacksEnemy |= std::isnan(value);
        return rt::finiteOr(value, 0);
    });
    return lacksEnemy ? notGiven : angle + (angle < 0 ? 360 : angle >= 360 ? -360 : 0);
}

} // namespace game::world
