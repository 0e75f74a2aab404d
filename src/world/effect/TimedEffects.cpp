/*
 * Switches a colour, a pause or a buzz on for a number of steps and then off again. The
 * constructors begin, make the change and leave the end to DelayExec. The ids of those delays are
 * not kept, so an effect that was ended early relies on end() giving nothing when its delay calls
 * Release() again.
 */
#include "world/effect/TimedEffects.h"

#include "runtime/app/Device.h"
#include "world/World.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/DisplayObject.h"

namespace game::world {

SceneColor::SceneColor(int duration, const rt::scene::ColorTransform& colors)
{
    // The earlier one resets the view's colours as it ends, so this has to happen before the new
    // ones are set.
    Clear();
    if (!World::defaultView) return;
    begin();
    World::defaultView->colorTransform = colors;
    DelayExec::DelayCall(duration, rt::handler(this, &SceneColor::Release));
}

void SceneColor::Release()
{
    if (const auto self = end()) World::defaultView->colorTransform = {};
}

rt::Ref<SceneColor> EffectFilter3D::start(const rt::Value& filter3DID, int duration)
{
    using rt::scene::ColorTransform;
    static const std::pair<const char*, ColorTransform> filters[] = {
        {"night", {.factors = {0.45, 0.55, 0.85, 1}}},
        {"blood", {.factors = {1.1, 0.45, 0.4, 1}}},
        {"dust", {.factors = {0.8, 0.72, 0.55, 1}, .offsets = {40, 32, 18, 0}}},
        {"flash", {.offsets = {120, 120, 120, 0}}}};
    // An unknown name makes no SceneColor, and so a running one stays.
    for (const auto& [name, colors] : filters)
        if (filter3DID == name) return rt::make<SceneColor>(duration, colors);
    return {};
}

RGBChange::RGBChange(const rt::Ref<DisplayObject>& target, int duration, const rt::scene::ColorTransform& colors)
    : target_(target),
      method_(rt::make<rt::scene::ColorTransformMethod>(colors))
{
    // The target must exist here. Each change removes just the method it added, so several can lie
    // on one model.
    begin();
    target->AddMethod(method_);
    DelayExec::DelayCall(duration, rt::handler(this, &RGBChange::Release));
}

void RGBChange::Release()
{
    const auto self = end();
    if (const auto target = target_.lock(); self && target) target->RemoveMethod(method_);
}

PlayerPause::PlayerPause(std::string id, int duration, int delay) : id_(std::move(id))
{
    begin();
    // With a delay of 10 and a duration of 30 the object is held at 10 and let go at 40. A
    // negative delay counts as 0.
    delay > 0 ? void(DelayExec::DelayCall(delay, rt::handler(this, [this] { hold(true); }))) : hold(true);
    DelayExec::DelayCall(std::max(delay, 0) + duration, rt::handler(this, &PlayerPause::Release));
}

void PlayerPause::hold(bool isHeld)
{
    const auto object = SceneManager::instance().GetObject(id_);
    // Acts only on a change, so a pause that ends before it took hold does not touch the object.
    if (std::exchange(isHeld_, isHeld) != isHeld && object) object->setPause(isHeld);
}

void PlayerPause::Release()
{
    const auto self = end();
    if (!self) return;
    // Comes before letting go, so that a start which is still waiting cannot hold the object
    // afterwards.
    endLife();
    hold(false);
}

VibrationEffect::VibrationEffect(double duration, int times, double interval)
    : duration_(duration),
      interval_(rt::finiteOr(interval, duration)),
      times_(times)
{
    begin();
    DelayExec::DelayCall(0, rt::handler(this, &VibrationEffect::buzz));
}

void VibrationEffect::buzz()
{
    const auto motor = rt::Device::instance().findExtension("Vibration");
    // With 3 times and an interval of 8 it buzzes at 0, 8 and 16, and the call at 24 finds none
    // left and ends it. Without a motor it ends at the first call.
    if (!motor || times_-- <= 0) return Release();
    motor->call("vibrate", {duration_ * DefResObj::instance().framePeriod});
    DelayExec::DelayCall(interval_, rt::handler(this, &VibrationEffect::buzz));
}

void VibrationEffect::Release()
{
    if (const auto self = end()) endLife();
}

} // namespace game::world
