#include "sections/fightshowA/animation/TrackItems.h"

#include "ani2d/AniManager.h"
#include "component/Placing.h"
#include "sections/fightshowA/Places.h"
#include "sections/fightshowA/animation/PlayActionAnimation.h"
#include "sections/fightshowA/effects/InstantEffects.h"
#include "utils/view/View.h"

namespace game {

using rt::Value;

// On a tall stage the same width must fit.
void ActionAnimationCamera::show()
{
    camera3D()->lens()->setFieldOfView(UiBaseConfig::isHorVersionClient() ? 40 : 62);
    setActive(1);
}

void PlayABase::update(int frame)
{
    while (next_ < keys_.size() && rt::toInt(keys_[next_]["frame"]) <= frame)
        reach(keys_[next_++]);
}

field::Vec3 PlayABase::pointAt(int frame) const
{
    int next = 0;
    while (next + 1 < keys_.size() && rt::toInt(keys_[next]["frame"]) < frame)
        ++next;
    const auto to = keys_[next], from = keys_[std::max(next - 1, 0)];
    const double first = from["frame"].number(), length = to["frame"].number() - first;
    return field::between(field::pointOf(from), field::pointOf(to),
                          length > 0 ? std::min((frame - first) / length, 1.0) : 1);
}

// --- The camera

void CAMPosIteam::update(int frame)
{
    auto& camera = ActionAnimationCamera::instance();
    camera.setPosition(pointAt(frame));
    camera.setLookAt(field::Vec3(camera.nowLook())); // whichever track comes first
}

void CAMLookIteam::update(int frame) { ActionAnimationCamera::instance().setLookAt(pointAt(frame)); }

// --- The generals

void ROIteam::reach(const Value& key)
{
    if (!general) return;
    if (!figure_) {
        figure_ = rt::make<GenBase>();
        figure_->SetParentContain(PlayActionAnimation::instance().contain3D());
        figure_->horseType = 1;
        figure_->setGeneral(general);
        if (figure_->fightingHorse()) figure_->initHorse(); // or he would be on foot for a frame
        figure_->setAutoUpdate(true);
    }
    figure_->takeBow(key["bow"] == 1);
    figure_->moveTo(field::pointOf(key));
    const auto action = key["action"].text();
    figure_->PlayAction(figure_->HasAction(action) ? action : GenBase::ACTION_READY,
                        {.angle = rt::toNumber(key["angle"]), .forcePlay = true, .times = 0});
}

void ROIteam::dispose()
{
    if (figure_) std::exchange(figure_, nullptr)->Release(0);
}

// --- All else

void PARIteam::reach(const Value& key)
{
    if (key["name"].truthy()) particles_.emplace_back(key, PlayActionAnimation::instance().contain3D());
}

void ANIIteam::reach(const Value& key)
{
    const auto clip = clips_.emplace_back(AniManager::playAni(keyOf(key["name"])));
    setScale(*clip, UiBaseConfig::standardScale());
    clip->moveTo(rt::finiteOr(key["x"], 0.5) * UiBaseConfig::stageW() - clip->realWidth() / 2,
                 rt::finiteOr(key["y"], 0.5) * UiBaseConfig::stageH() - clip->realHeight() / 2);
    View::getContainByKey("bottomSprite")->addChild(clip); // behind the general
}

void ANIIteam::dispose()
{
    for (const auto& clip : std::exchange(clips_, {}))
        AniManager::disposeAni(clip);
}

void SOUIteam::reach(const Value& key) { playFightSound(key["name"].text()); }

} // namespace game
