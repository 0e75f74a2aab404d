#include "world/effect/ObjectAttri.h"

#include "world/lib/FightShowFrame.h"
#include "world/object/DisplayObject.h"

#include <numbers>

namespace game::world {

ObjectAttri::ObjectAttri(const rt::Ref<rt::Object>& target, const rt::Key& property, const AttriTween& tween)
    : target_(target),
      property_(property),
      tween_(tween)
{
    const double now = rt::finiteOr(target->get(property), 0);
    low_ = rt::finiteOr(tween.min, now);
    swing_ = {std::max(now, low_), tween.max, low_, Swing::stepTowards(tween.max, now, tween.speed)};
    if (tween.repeatNum == 0) tween_.repeatNum = 1;
    phase_ = std::asin(std::clamp((2 * swing_.value - low_ - tween.max) / (tween.max - low_), -1.0, 1.0));

    begin();
    FightShowFrame::instance().addSceneFun(rt::handler(this, &ObjectAttri::tick));
    if (const auto model = rt::refCast<DisplayObject>(target))
        model->addEventListener(WorldEvent::RELEASE, rt::handler(this, &ObjectAttri::Release));
}

void ObjectAttri::Release()
{
    const auto self = end();
    if (!self) return;
    FightShowFrame::instance().remFrameFun(rt::handler(this, &ObjectAttri::tick));
    if (const auto model = rt::refCast<DisplayObject>(target_.lock()))
        model->removeEventListener(WorldEvent::RELEASE, rt::handler(this, &ObjectAttri::Release));
}

void ObjectAttri::tick()
{
    const auto target = target_.lock();
    if (!target) return Release();
    bool isFinished = false;
    if (advance()) isFinished = !tween_.repeat || (swing_.value == low_ && ++cycles_ == tween_.repeatNum);
    target->set(property_, swing_.value);
    if (!isFinished) return;
    dispatchEvent(WorldEvent::OBJECT_ATTRI, rt::record({{"id", tween_.id}}));
    Release();
}

bool ObjectAttri::advance()
{
    if (tween_.mode == AttriTween::MODE_TRI) return advanceSine();
    if (!swing_.advance()) return false;
    if (tween_.mode == AttriTween::MODE_LINE_1)
        swing_.value = low_;
    else
        swing_.turnBack();
    return true;
}

// A sine meets its goal only in rare frames, so as a rule it runs until it is released.
bool ObjectAttri::advanceSine()
{
    const double amplitude = (tween_.max - low_) / 2, step = 2 * std::numbers::pi / tween_.speed;
    if (amplitude == 0 || !std::isfinite(amplitude) || !std::isfinite(step)) return false;
    phase_ += step;
    swing_.value = low_ + amplitude + std::sin(phase_) * amplitude;
    const double beyond = swing_.value - tween_.max;
    return beyond * (beyond - step) <= 0;
}

} // namespace game::world
