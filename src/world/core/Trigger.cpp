/*
 * Plays a list of entries for an object. Play finds an entry's kind in a table by its id, picks
 * the target, tests chance and condition, and hands a Cue to the kind's function. Entries whose id
 * is not in the table are gathered and go to EffectManager after the loop. Whether a blow shakes
 * the enemy is settled at most once in a call, and that answer governs the kinds marked needsReel.
 */
#include "world/core/Trigger.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/core/Buffer.h"
#include "world/core/CallClass.h"
#include "world/core/Condition.h"
#include "world/core/Fight.h"
#include "world/input/HandleInputBase.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/Bullet.h"

namespace game::world {

namespace {

constexpr double usualFriction = 4;

// Holds references alone, so it must not outlive the call that plays it; Play keeps the target's
// Ref meanwhile.
struct Cue
{
    const rt::Value& entry;
    SceneObject &object, &target;
    bool isOnEnemy;

    double number(const char* key, double usual) const { return rt::finiteOr(entry[key], usual); }
    // A bullet drives its victim on along its flight, wherever it meets him.
    double away() const
    {
        // On one spot there is no bearing to take, so the object's own angle serves. That also
        // covers an object that is its own target.
        const bool isApart = MathFun::groundDistance2(object.position(), target.position()) > 1;
        return isApart && !dynamic_cast<Bullet*>(&object) ? MathFun::bearing(object.position(), target.position())
                                                          : object.actionAngle();
    }
    void reel(const std::string& action) const
    {
        // This ends the motion under way, so a caller that wants a new jump has to start it after
        // reel.
        target.motion.Stop(false);
        // The victim faces against the push: driven along 270, he turns to fmod(450, 360) = 90.
        target.PlayAction(action, {.angle = std::fmod(away() + 180, 360), .beginFrame = -1, .times = ActionPlay::ONCE});
    }
};

void playAction(const Cue& cue)
{
    const auto action = cue.entry["action"].text();
    // Comes before the enemy test, since a rider plays through riding and never reels here.
    if (cue.entry["target"] == "rider")
        return void(cue.target.riding.PlayOnHorseback(action, {.beginFrame = -1, .times = ActionPlay::ONCE}));
    if (!cue.isOnEnemy) return void(cue.target.PlayAction(action, {.beginFrame = -1, .times = ActionPlay::ONCE}));
    const bool isDown = cue.target.action().starts_with(SceneObject::ACTION_PICKUP); // and cannot flinch from there
    // An enemy with a horse or a human keeps his present action, even though the blow has shaken
    // him.
    if (!isDown && !cue.target.horse() && !cue.target.human()) cue.reel(action);
}

void pushBack(const Cue& cue)
{
    const auto speed = MathFun::ahead(cue.away(), cue.number("speed", 0));
    cue.target.motion.JumpHor(speed.x, speed.z, cue.number("friction", usualFriction));
}

void throwUp(const Cue& cue)
{
    // The reel has to precede JumpVec, because it stops the target's motion. An enemy without
    // isBeAttackFly gets the first hit action and no jump.
    if (cue.isOnEnemy) cue.reel(cue.target.isBeAttackFly ? SceneObject::ACTION_PICKUP : Actions::HIT_ACTIONS[0].data());
    if (!cue.isOnEnemy || cue.target.isBeAttackFly)
        cue.target.motion.JumpVec(
            {.speed = cue.number("speed", 0), .weight = cue.number("weight", notGiven), .forceSpeed = true});
}

// The delayed call comes at the end of this very step too.
void hitStop(const Cue& cue)
{
    // With a duration of 1 and a scale of 2 this makes 3 steps, one of which the end of the
    // present step uses up.
    const double steps = cue.number("duration", 1) * DefResObj::instance().frameRateScale + 1;
    for (auto* fighter : {&cue.object, &cue.target}) {
        // One who already stands still keeps the end he was given, and no second release is set up
        // for him. This also covers object and target being the same.
        if (fighter->pause() || !fighter->isAlive()) continue;
        fighter->setPause(true);
        DelayExec::DelayCall(steps, rt::handler(fighter, [fighter] { fighter->setPause(false); }));
    }
}

void addBuffer(const Cue& cue)
{
    const auto config = Fight::instance().bufferConfig[cue.entry["buffer"]];
    // An id that gives no config adds nothing. A buff on an enemy is credited to the object's
    // owner, any other to nobody.
    if (config.truthy())
        cue.target.buffs.AddBuffer(
            Fight::CreateOneBuff(config, cue.isOnEnemy ? cue.object.owner() : nullptr, config["action"]));
}

void attackRange(const Cue& cue)
{
    cue.target.signs.ShowAttackRange(rt::toInt(cue.entry["mode"]), cue.entry["action"].text(),
                                     cue.entry["type"].text());
}

// The target plays no part in the shot itself, but Play still drops the entry when it is missing
// or not valid.
void shoot(const Cue& cue) { CallClass::Shoot(cue.object, cue.entry); }

// Turns a fighter to an enemy within his reach, if possible to one whom he can strike. The player's hero also turns to
// enemies behind him, unless the player holds a direction.
void aim(const Cue& cue)
{
    const double angle = cue.number("angle", 90), reach = cue.number("reach", 0);
    const auto hero = SceneObject::master.lock();
    // The hero counts as the target when mounted too, for then the entry may be aimed at his
    // horse.
    const bool isHis = hero && (hero == &cue.target || hero->horse() == &cue.target);
    const bool isFree = isHis && hero->handleInput() && !hero->handleInput()->isDown();
    const double radius = cue.number("radius", 200), around = isFree ? 180 : angle;
    // Distance goes before direction. Reach 80 and angle 60 for a free hero try (80, 60), (80,
    // 180), (200, 60), (200, 180). For others around equals angle, so the second and fourth try
    // repeat the first and third.
    const std::pair<double, double> places[] = {{reach, angle}, {reach, around}, {radius, angle}, {radius, around}};
    for (const auto& [distance, within] : places)
        if (cue.target.AutoAim(distance, within, notGiven, true)) return;
}

// A row of the table: needsReel marks kinds that touch the enemy only if the blow shakes him; on
// other targets it has no effect.
struct Kind
{
    std::string_view id;
    void (*play)(const Cue&);
    bool needsReel = false;
};
constexpr Kind kinds[] = {{"playAction", &playAction, true},
                          {"pushBack", &pushBack, true},
                          {"throwUp", &throwUp, true},
                          {"hitStop", &hitStop},
                          {"addBuffer", &addBuffer},
                          {"attackRange", &attackRange},
                          {"shoot", &shoot},
                          {"aim", &aim}};

// Not a mere question: a yes has already called OnReel on the enemy, so asking twice for one blow
// would count twice.
bool shakes(const SceneObject& attacker, SceneObject& enemy)
{
    // In front means less than 90 degrees between the enemy's facing and his bearing to the
    // attacker.
    const bool isInFront =
        MathFun::angleGap(MathFun::bearing(enemy.position(), attacker.position()), enemy.actionAngle()) < 90;
    // Equal values let the blow through: a defense of 2 against 2 fails, 3 against 2 holds. From
    // behind it is not compared at all.
    if (isInFront && enemy.actionDefense() > attacker.brokenDefense()) return false;
    // The draw comes last, so none is spent on an enemy ruled out before. With a hitPacent of 0.3
    // a draw of 0.2 shakes him and 0.3 does not.
    if (!enemy.CanReel() || !attacker.currentBreakOffEnemy() || rt::random() >= enemy.hitPacent) return false;
    enemy.OnReel();
    return true;
}

bool isDue(const rt::Value& entry, const SceneObject& object, const SceneObject* enemy)
{
    // Without "rand" nothing is drawn. With 0.25 a draw of 0.25 still passes and 0.3 does not.
    if (!entry["rand"].isNothing() && rt::random() > rt::toNumber(entry["rand"])) return false;
    return Condition::Check(object, enemy, entry["condition"]) == Condition::HOLDS;
}

} // namespace

bool Trigger::Play(const rt::Value& list, SceneObject& object, const EffectContext& context)
{
    if (list.size() == 0) return false;
    // Holds the object through the loop, as an entry may remove it while its action is still read
    // at the end.
    const rt::Ref alive(&object);
    const auto action = object.action();
    const auto effects = rt::array();
    std::optional<bool> isShaken; // drawn once for all entries of a blow
    for (const auto& entry : list.items()) {
        const auto kind = std::ranges::find(kinds, entry["id"].text(), &Kind::id);
        if (kind == std::end(kinds)) {
            effects.push(entry);
            continue;
        }
        const auto target = GetTarget(entry["target"], object, context);
        // Asked anew for every entry, because an earlier one may have made the object or the
        // target invalid.
        if (!target || !target->valid() || !object.valid() || !isDue(entry, object, context.enemy)) continue;
        const bool isOnEnemy = target == context.enemy, reels = isOnEnemy && kind->needsReel;
        // Drawn at the first due entry that needs it. Anything in immuneK settles it as no,
        // without a draw and without OnReel.
        if (reels && !isShaken) isShaken = context.immuneK.empty() && shakes(object, *target);
        // Kinds without needsReel reach an enemy who was not shaken as well.
        if (!reels || *isShaken) kind->play({entry, object, *target, isOnEnemy});
    }
    if (effects.size() > 0 && object.valid()) EffectManager::Play(effects, context, alive);
    return object.action() != action;
}

rt::Ref<SceneObject> Trigger::GetTarget(const rt::Value& name, SceneObject& object, const EffectContext& context)
{
    // An explicit "enemy" without one in the context gives an empty Ref, which Play skips; with no
    // name at all the choice falls to the object.
    if (name == "enemy" || (name.isNothing() && context.enemy)) return rt::Ref(context.enemy);
    if (name == "self" || name.isNothing()) return rt::Ref(&object);
    return name == "rider" ? object.human() : SceneManager::instance().GetFighter(rt::toText(name));
}

int Trigger::GetPlayTimes(const rt::Value& jump)
{
    const auto action = jump["action"].text();
    return SceneObject::isIn(Actions::READY_ACTIONS, action) || SceneObject::isIn(Actions::RUN_ACTIONS, action) ? -1
                                                                                                                : 0;
}

} // namespace game::world
