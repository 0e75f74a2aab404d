/*
 * Turns the entries of an effect list into running effects. Play looks up each entry's "id" in a
 * table of kinds, packs the entry with its context and target into a Cue, lets isDue decide
 * whether it may start, and calls the start function of that kind. Such a function reads its
 * numbers from the Cue and gives back an effect, or none if something it needs is lacking. Effects
 * hold themselves while they run, so Play hands them on only to a caller who asks for them, and
 * Release ends them by class.
 */
#include "world/effect/EffectManager.h"

#include "runtime/value/Random.h"
#include "world/camera/CameraEffects.h"
#include "world/constant/DefResObj.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/core/Condition.h"
#include "world/core/Trigger.h"
#include "world/effect/DieTxtChangeManager.h"
#include "world/effect/HongXueManager.h"
#include "world/effect/LieObjEffect.h"
#include "world/effect/ObjectAttri.h"
#include "world/effect/ObjectTweens.h"
#include "world/effect/SceneOverLay.h"
#include "world/effect/SoundEffect.h"
#include "world/effect/SuperParticle.h"
#include "world/effect/TimeEffects.h"
#include "world/effect/TimedEffects.h"
#include "world/game/GameBase.h"
#include "world/lib/Arithmetic.h"
#include "world/lib/MathFun.h"

namespace game::world {

namespace {

using Effect = rt::Ref<IEffect>;
using rt::scene::Vec3;

// Compared with the count of those met before: the first three whom a blow meets are heard, the
// fourth is not.
constexpr int mostSoundsOfBlow = 3;
constexpr double volumeOfAllies = 0.4;

// What a start function gets to read. It holds references to the locals of Play and lasts for one
// entry, so an effect must be given the values it needs and never the Cue itself.
struct Cue
{
    const rt::Value& entry;
    const EffectContext& context;
    const rt::Ref<rt::Object>& target;
    const rt::Ref<DisplayObject>& model; // the same, if it is one
    const rt::Ref<SceneObject>& fighter;
    bool isAlly;

    double number(const char* key, double usual = notGiven) const { return rt::finiteOr(entry[key], usual); }
    int whole(const char* key, int usual = 0) const { return rt::toInt(number(key, usual)); }
    // For times that must last equally long at another frame rate: 30 at a scale of 2 gives 60
    // steps. Kinds that read their duration with whole() take it as it stands.
    int scaled(const char* key) const { return rt::toInt(number(key) * DefResObj::instance().frameRateScale); }
    // None if the model has its camera effects switched off, so each caller tests for that first.
    // A list without a model gets the camera of the scene.
    rt::Ref<Camera> camera() const
    {
        return !model || model->cameraEffectEnable ? SceneManager::instance().camera : nullptr;
    }
};

Effect sound(const Cue& cue)
{
    const auto& level = SceneManager::instance().currentGame;
    const auto* enemy = cue.context.enemy;
    if (cue.context.attMore >= mostSoundsOfBlow || !cue.context.immuneK.empty() || (level && !level->initOk()))
        return {};
    if (enemy && enemy->totalData()["fight"]["attackerSound"] == 0) return {};
    if (cue.isAlly && !EquipPerforJudge::CouldPlay("selfGroupSound")) return {};
    // An ally is tested first, so his own soundScale does not count. A sound without a fighter has
    // full volume.
    return rt::make<SoundEffect>(cue.entry, cue.model,
                                 cue.isAlly    ? volumeOfAllies
                                 : cue.fighter ? cue.fighter->soundScale
                                               : 1);
}

// A "maxPiYiAngle" of 30 turns the result by a random amount between -30 and 30. The angle "line"
// points from the enemy to the model and needs both of them; without them the result is notGiven,
// on which particle() gives up.
double angleOfParticle(const Cue& cue)
{
    const auto angle = cue.entry["angle"];
    const double spread = cue.entry["maxPiYiAngle"].truthy() ? (rt::random() * 2 - 1) * cue.number("maxPiYiAngle") : 0;
    if (angle != "line") return EffectManager::GetAngle(angle, cue.model.get()) + spread;
    if (!cue.model || !cue.context.enemy) return notGiven;
    return MathFun::bearing(cue.context.enemy->position(), cue.model->position()) + spread;
}

Effect particle(const Cue& cue)
{
    if (cue.context.attMore >= EquipPerforJudge::GetEffectNum() || !cue.context.immuneK.empty()) return {};
    const bool follows = cue.entry["follow"] == 1;
    // A model decides by its own switch. Without one an effect that follows has nothing to hang
    // on, and the use of cue.model for the container below relies on this test.
    if (cue.model ? !cue.model->allowParticle : follows) return {};
    if (!EquipPerforJudge::ParticleCouldPlay(cue.entry["className"].text())) return {};

    // An effect that follows is placed relative to its container, hence the zero position; any
    // other stands at the place of the moment.
    ParticlePlay how{.position = follows ? Vec3() : cue.context.effectPos,
                     .angle = angleOfParticle(cue),
                     .time = cue.entry["duration"].truthy() ? cue.scaled("duration") : notGiven,
                     .delay = double(cue.scaled("delay")),
                     .isShowAll = cue.whole("isShowAll", -1),
                     .offsetScale = cue.context.offsetScale,
                     .targetObj = cue.model};
    // notGiven is not a number and stays so when the spread is added, so one test here is enough.
    if (std::isnan(how.angle)) return {};
    if (const auto joint = cue.entry["skeleton"]; follows)
        how.contain3D =
            joint.truthy() ? cue.model->carried.GetSkeletonPoseSprite(rt::toText(joint)) : cue.model->pointer();
    return SuperParticle::CreateParticle(cue.entry, how);
}

Effect slowOne(const Cue& cue)
{
    // The table only makes sure of a target, which may also be a light or a model that is no
    // fighter.
    if (!cue.fighter) return {};
    return rt::make<TimeSlowSingle>(Trigger::GetTarget(cue.entry["target"], *cue.fighter, cue.context),
                                    cue.number("scale"), cue.scaled("duration"), cue.scaled("delay"));
}

Effect shake(const Cue& cue)
{
    // A missing or zero "power" counts as 40.
    if (!cue.camera()) return {};
    return rt::make<CameraShake>(cue.camera(), cue.scaled("duration"), rt::toInt(cue.entry["power"].orFalsy(40)),
                                 cue.whole("type", CameraShake::TYPE_Y), cue.whole("reduction"));
}

Effect moveCamera(const Cue& cue)
{
    if (!cue.camera()) return {};
    return rt::make<CameraMove>(cue.camera(), cue.number("pos"), cue.number("speed"), cue.scaled("duration"),
                                cue.number("reSpeed"));
}

Effect turnCamera(const Cue& cue)
{
    if (!cue.camera()) return {};
    return rt::make<CameraRotation>(cue.camera(), Vec3(cue.number("rotationX"), cue.number("rotationY"), 0),
                                    cue.number("speed"), cue.whole("duration"));
}

// A channel that the entry leaves out keeps the factor 1 and the offset 0, and so its colour. With
// "redOffset" 50 alone, only the red is raised. The index moves on after the offset, when both
// values of the channel are written.
Effect colourScene(const Cue& cue)
{
    rt::scene::ColorTransform colors;
    for (std::size_t channel = 0; const std::string name : {"red", "green", "blue", "alpha"}) {
        colors.factors[channel] = cue.number((name + "Multiplier").c_str(), 1);
        colors.offsets[channel++] = cue.number((name + "Offset").c_str(), 0);
    }
    return rt::make<SceneColor>(cue.whole("duration"), colors);
}

Effect filterView(const Cue& cue) { return EffectFilter3D::start(cue.entry["filter3DID"], cue.scaled("duration")); }

// "self" and "enemy" stand for the ids of the model and the enemy; other text is taken as an id
// itself. If the one meant is absent the id is empty, and nobody is paused.
Effect pauseOne(const Cue& cue)
{
    auto id = cue.entry["target"].text();
    if (id == "self") id = cue.model ? cue.model->id : "";
    if (id == "enemy") id = cue.context.enemy ? cue.context.enemy->id : "";
    return id.empty() ? nullptr : rt::make<PlayerPause>(id, cue.scaled("duration"), cue.scaled("delay"));
}

Effect vibrate(const Cue& cue)
{
    if (cue.entry["duration"].isNothing()) return {};
    // An "interval" is scaled with the frame rate, while "time", which stands in for it, is passed
    // on unscaled.
    return rt::make<VibrationEffect>(cue.scaled("duration"), cue.whole("times", 1),
                                     cue.entry["interval"].isNothing() ? cue.number("time") : cue.scaled("interval"));
}

Effect scaleObject(const Cue& cue)
{
    return rt::make<ObjectScaling>(cue.target, cue.number("max"), cue.number("speed", 0), cue.entry["repeat"].truthy(),
                                   cue.entry["eventID"]);
}

// Coordinates left out of the pivot come from the target's own place, so that an entry with none
// of them turns it on the spot. An axis of length zero has no direction, and the upright one is
// used instead.
Effect turnObject(const Cue& cue)
{
    const auto own = [&](const char* axis) { return rt::toNumber(cue.target->get(axis)); };
    const Vec3 pivot(cue.number("pointX", own("x")), cue.number("pointY", own("y")), cue.number("pointZ", own("z")));
    const Vec3 axis(cue.number("normalX", 0), cue.number("normalY", 0), cue.number("normalZ", 0));
    return rt::make<ObjectRotation>(cue.target, pivot, axis.length() > 0 ? axis : Vec3(0, 1, 0), cue.number("speed", 0),
                                    cue.number("max"), cue.entry["repeat"].truthy(), cue.entry["eventID"]);
}

Effect driveObject(const Cue& cue)
{
    return rt::make<ObjectAttri>(cue.target, rt::Key(cue.entry["attri"].text()),
                                 AttriTween{cue.number("max"), cue.number("speed", 0), cue.entry["repeat"].truthy(),
                                            cue.entry["eventID"], cue.whole("repeatNum", -1), cue.whole("mode"),
                                            cue.number("min")});
}

// The table guarantees a target but not a model, so a light does not blink.
Effect blink(const Cue& cue) { return cue.model ? rt::make<LieObjEffect>(cue.model, cue.whole("time")) : nullptr; }
Effect stopTime(const Cue& cue) { return rt::make<TimeStop>(cue.whole("duration")); }
Effect flash(const Cue& cue) { return rt::make<SceneOverLay>(cue.whole("duration"), cue.number("overLay", 3)); }
Effect stopOthers(const Cue& cue) { return rt::make<OtherTimeStop>(cue.fighter, cue.whole("duration")); }

struct Kind
{
    // Whose effects may start. NO_ALLY shuts out just the allies: enemies and lists without a
    // fighter pass. MASTER lets only the player's own fighter through.
    enum Who
    {
        ANYBODY,
        NO_ALLY,
        MASTER
    };

    std::string_view id;
    Effect (*start)(const Cue&);
    Who who;
    // Must be set for each kind whose start function uses cue.target without a test of its own.
    bool needsTarget = false;
};

// A new kind needs a row here and nothing else. The ids are compared exactly, and the first match
// counts.
constexpr Kind kinds[] = {{"sound", &sound, Kind::ANYBODY},
                          {"particle", &particle, Kind::ANYBODY},
                          {"lieobj", &blink, Kind::ANYBODY, true},
                          {"objectScale", &scaleObject, Kind::ANYBODY, true},
                          {"objectRotation", &turnObject, Kind::ANYBODY, true},
                          {"objectAttri", &driveObject, Kind::ANYBODY, true},
                          {"motionSingle", &slowOne, Kind::NO_ALLY, true},
                          {"otherTimeStop", &stopOthers, Kind::NO_ALLY, true},
                          {"time", &stopTime, Kind::NO_ALLY},
                          {"scene", &shake, Kind::NO_ALLY},
                          {"sceneColor", &colourScene, Kind::NO_ALLY},
                          {"overlay", &flash, Kind::NO_ALLY},
                          {"filter3d", &filterView, Kind::NO_ALLY},
                          {"playerPause", &pauseOne, Kind::NO_ALLY},
                          {"vibration", &vibrate, Kind::NO_ALLY},
                          {"cameraMove", &moveCamera, Kind::MASTER},
                          {"cameraRotation", &turnCamera, Kind::MASTER}};

// The player's own bullets and his horse are none.
bool isAlly(const SceneObject& fighter)
{
    // The master is on his own side too and is ruled out by address; what bears his id as masterID
    // belongs to him.
    const auto master = SceneObject::master.lock();
    return fighter.isOnMastersSide() && &fighter != master.get() && fighter.masterID != master->id && !fighter.human();
}

bool isDue(const Cue& cue, const Kind& kind)
{
    // A "rand" of 0.3 lets about three in ten through; an entry without it is not drawn for.
    if (cue.entry.has("rand") && rt::random() > cue.number("rand")) return false;
    // A condition is checked on a fighter, so an entry that has one never plays for a light or a
    // plain model.
    if (const auto condition = cue.entry["condition"]; condition.truthy())
        if (!cue.fighter || Condition::Check(*cue.fighter, cue.context.enemy, condition) != Condition::HOLDS)
            return false;

    // Without the test for a fighter, a list with none would pass as the master's whenever there
    // is no master either.
    const bool isMaster = cue.fighter && cue.fighter == SceneObject::master.lock();
    if (!isMaster && (kind.who == Kind::MASTER || cue.entry["isMaster"].truthy())) return false;
    if ((kind.needsTarget && !cue.target) || (cue.isAlly && kind.who != Kind::ANYBODY)) return false;
    // A hidden model may still play if it is shown for the moment, or if its fighter has the
    // buffer of one under attack. Without a model there is nothing to be hidden.
    return !cue.model || cue.model->visible() || cue.model->isTmpVisible() ||
           (cue.fighter && cue.fighter->buffs.HasBuffer("self.isBeAttacked"));
}

} // namespace

void EffectManager::Init(const rt::Value& config)
{
    if (config["particleCacheNum"].isRecord()) SuperParticle::SetParticleCacheNum(config["particleCacheNum"]);
}

void EffectManager::Play(const rt::Value& list, const EffectContext& context, const rt::Ref<rt::Object>& target)
{
    // Both casts give none for a light, and the second one also for a model that is no fighter;
    // the start functions build on that difference.
    const auto model = rt::refCast<DisplayObject>(target);
    const auto fighter = rt::refCast<SceneObject>(target);
    for (const auto& entry : list.items()) {
        const auto kind = std::ranges::find(kinds, entry["id"].text(), &Kind::id);
        const Cue cue{entry, context, target, model, fighter, fighter && isAlly(*fighter)};
        // The end of the table has to be tested first, since isDue reads the row.
        if (kind == std::end(kinds) || !isDue(cue, *kind)) continue;
        if (const auto effect = kind->start(cue); effect && context.instances) context.instances->push_back(effect);
    }
}

double EffectManager::GetAngle(const rt::Value& angle, const DisplayObject* target)
{
    // Without a target "same" and "oppo" have no meaning, so even a text is then read as a plain
    // number.
    if (!angle.isText() || !target) return angle.number();
    const double same = target->GetActionAngle(target->angle());
    return Arithmetic::getStrResult(angle.text(), [&](std::string_view word) -> std::optional<double> {
        if (word == "same") return same;
        // Kept below a full turn: if "same" is 270, "oppo" is 450 - 360 = 90.
        return word == "oppo" ? std::optional(std::fmod(same + 180, 360)) : std::nullopt;
    });
}

void EffectManager::Release()
{
    HongXueManager::instance().Clear();
    // A class of running effects that must not reach the next level has to be listed here, as its
    // effects hold themselves.
    for (const auto clear :
         {&ObjectAttri::Clear, &ObjectRotation::Clear, &ObjectScaling::Clear, &SuperParticle::Clear, &RGBChange::Clear,
          &SoundEffect::Clear, &TimeSlow::Clear, &SceneOverLay::Clear, &OtherTimeStop::Clear, &LieObjEffect::Clear,
          &TimeStop::Clear, &TimeSlowSingle::Clear, &PlayerPause::Clear, &VibrationEffect::Clear, &SceneColor::Clear})
        clear();
    // This goes through the fighters of the scene, so it has to run while they are still in it.
    DieTxtChangeManager::instance().Release();
}

} // namespace game::world
