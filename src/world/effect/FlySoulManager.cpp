/*
 * Makes souls, at most four in a step, and moves each one from stage to stage until it reaches its
 * owner. Requests beyond that wait in a queue, which FrameCashFlySoul empties step by step. A soul
 * that has arrived, or cannot go on, has itself deleted through the manager, which lights up the
 * owner. The map of souls, the queue and the set of lit owners are shared by these calls and
 * emptied by Release.
 */
#include "world/effect/FlySoulManager.h"

#include "runtime/value/Random.h"
#include "utils/sound/SoundManager.h"
#include "world/constant/DefResObj.h"
#include "world/effect/SuperParticle.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;

constexpr int mostInOneStep = 4, risingSteps = 8, hoveringSteps = 12, flashSteps = 40;
constexpr double soulScale = 0.28, risingSpeed = 10, jitter = 40, hopSpeed = 30, homingGain = 2, chestHeight = 100;

double aroundZero(double width) { return (0.5 - rt::random()) * width; }

// Half of the draws give exactly 4, the others a value from -4 down to -9: 0.75 gives -4 - 2.5 =
// -6.5.
double hopDrift()
{
    const double drawn = rt::random();
    return drawn < 0.5 ? 4 : -4 + (0.5 - drawn) * 10;
}

} // namespace

// One soul in flight. stage_ points to the method that step() runs, and each stage names its
// successor through enter().
class FlySoulManager::FlySoul final : public rt::Counted
{
public:
    FlySoul(std::string id, const Request& request)
        : id_(std::move(id)),
          own(request.own ? request.own : SceneObject::master.lock())
    {
        body_->id = id_;
        body_->setUseShadow(DisplayObject::SHADOW_NONE);
        body_->setScale(soulScale, soulScale, soulScale);
        body_->setBeAttacked(0);
        body_->aiValid = body_->isAttack = 0;
        body_->motion.fly = body_->motion.igoreHeightArea = true;
        body_->motion.StopAcceleY();
        body_->SetPosition(request.place, true);
        body_->SetURL("world/prop/flysoul");
        SceneManager::instance().AddObject(body_);
        SceneManager::instance().eachStep(rt::handler(this, &FlySoul::step));
    }

    void Release()
    {
        endLife();
        SceneManager::instance().RemoveObject(id_);
    }

private:
    using Stage = void (FlySoul::*)();

    void step()
    {
        const bool canFly = body_->valid() && body_->hasAnimation();
        // Ends the soul after its arrival, when the owner or the body is no longer valid, or when
        // the animation has been missing for more than 40 steps.
        if (!stage_ || !own || !own->valid() || (!canFly && (!body_->valid() || ++stepsUnloaded_ > flashSteps)))
            return instance().DelOneFlySoul(id_);
        if (canFly) (this->*stage_)();
    }

    void enter(Stage stage, const char* sound = nullptr)
    {
        stage_ = stage;
        steps_ = 0;
        if (sound) SoundManager::instance().PlaySound(sound);
    }
    // Counts by being called, so a stage must ask once in each step. At a scale of 1, eight steps
    // are over on the ninth call.
    bool hasLasted(int steps) { return ++steps_ > steps * DefResObj::instance().frameRateScale; }

    void rise()
    {
        // The speed is divided by the scale by which hasLasted() lengthens the stage, so the
        // height stays about the same.
        body_->SetPosition(body_->position() + Vec3(0, risingSpeed / DefResObj::instance().frameRateScale, 0), true);
        if (hasLasted(risingSteps)) enter(&FlySoul::hover);
    }

    void hover()
    {
        if (steps_ % 2) body_->SetPosition(body_->position() + Vec3{aroundZero(jitter), 0, aroundZero(jitter)}, true);
        if (!hasLasted(hoveringSteps)) return;
        body_->motion.fly = false;
        body_->motion.JumpVec({.speed = hopSpeed, .weight = -3 + aroundZero(1), .factor = 1, .forceSpeed = true});
        const Vec3 drift{hopDrift(), 0, hopDrift()};
        body_->motion.JumpHor(drift.x, drift.z, 0);
        enter(&FlySoul::hop);
    }

    void hop()
    {
        if (body_->motion.jumpTimes() <= 1 && body_->motion.IsJumping()) return;
        // At least 1, as it is divided by. Half the way is covered by the top of the jump: 300
        // away with 10 steps to go gives 15 a step, so 150.
        const int stepsToTop = std::max(rt::toInt(body_->motion.stepsToTop()), 1);
        const auto speed = (own->position() - body_->position()) * (0.5 / stepsToTop);
        body_->motion.ignoreMapHeight = true;
        body_->motion.JumpHor(speed.x, speed.z, 0);
        speed_ = std::hypot(speed.x, speed.z);
        enter(&FlySoul::leap, "sound_yaohun02");
    }

    void leap()
    {
        if (!body_->motion.isAtTop()) return;
        body_->motion.StopAcceleXZ();
        body_->motion.StopAcceleY();
        body_->motion.fly = true;
        enter(&FlySoul::home, "sound_yaohun01");
    }

    void home()
    {
        const auto place = body_->position(), goal = own->position() + Vec3(0, chestHeight, 0);
        // Raised before the division, which thus never meets a zero even if the leap went straight
        // up.
        speed_ += homingGain;
        const double stepsLeft = MathFun::groundDistance(place, goal) / speed_;
        if (stepsLeft < 1) {
            // Less than one step is left, so it is set on the goal instead of flying past. The
            // next step() finds no stage and deletes it.
            body_->SetPosition(goal);
            return enter(nullptr, "sound_yaohun03");
        }
        // The steady acceleration that brings it to the goal's height just as the ground distance
        // runs out. With 100 to climb, 10 steps left and no climb yet, it adds 2 * 100 / 100 = 2.
        climb_ += 2 * (goal.y - place.y - climb_ * stepsLeft) / (stepsLeft * stepsLeft);
        body_->SetPosition(place + MathFun::ahead(MathFun::bearing(place, goal), speed_) + Vec3(0, climb_, 0));
    }

    const std::string id_;
    const rt::Ref<SceneObject> body_ = rt::make<SceneObject>();
    Stage stage_ = &FlySoul::rise; // none once it has arrived
    int steps_ = 0, stepsUnloaded_ = 0;
    double speed_ = 0, climb_ = 0;

public:
    const rt::Ref<SceneObject> own;
};

// Defined here because FlySoul, which the map holds, is incomplete in the header.
FlySoulManager::FlySoulManager() = default;
FlySoulManager::~FlySoulManager() = default;

void FlySoulManager::CreateOneFlySoul(const Request& request)
{
    if (madeInStep_ >= mostInOneStep) return SetCashFlySoul(request);
    ++madeInStep_;
    const auto id = rt::textOf("flySou", madeInAll_++);
    souls_[id] = rt::make<FlySoul>(id, request);
}

void FlySoulManager::SetCashFlySoul(const Request& request) { waiting_.push_back(request); }

void FlySoulManager::FrameCashFlySoul()
{
    // CreateOneFlySoul does the counting. Of six that wait, four are made and two stay, and new
    // requests in that step join them at the back.
    for (madeInStep_ = 0; madeInStep_ < mostInOneStep && !waiting_.empty(); waiting_.pop_front())
        CreateOneFlySoul(waiting_.front());
}

void FlySoulManager::DelOneFlySoul(const std::string& id)
{
    // Taken out of the map first, so a second call finds nothing, and the entry keeps the soul
    // alive while it is released.
    const auto entry = souls_.extract(id);
    if (!entry) return;
    if (entry.mapped()->own) CreateOwnPa(*entry.mapped()->own);
    entry.mapped()->Release();
}

void FlySoulManager::CreateOwnPa(SceneObject& own)
{
    // Several souls may arrive together; the set lets one light burn at a time for each owner.
    if (!own.valid() || !ownParticleObj.insert(own.id).second) return;
    SuperParticle::CreateParticle(rt::record({{"className", "show-openHulu"}, {"scale", 0.7}}),
                                  {.position = {0, chestHeight, 0}, .contain3D = own.pointer()});
    DelayExec::DelayCall(flashSteps * DefResObj::instance().frameRateScale,
                         rt::handler(this, [this, id = own.id] { ownParticleObj.erase(id); }));
}

// What waits belongs to this level too: in the next one it would rise out of nothing.
void FlySoulManager::Release()
{
    // Each deletion may light up an owner and enter him in the set, which is therefore cleared
    // afterwards.
    while (!souls_.empty())
        DelOneFlySoul(std::string(souls_.begin()->first));
    endLife();
    ownParticleObj.clear();
    waiting_.clear();
}

} // namespace game::world
