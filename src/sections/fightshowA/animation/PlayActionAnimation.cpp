#include "sections/fightshowA/animation/PlayActionAnimation.h"

#include "ani2d/AniManager.h"
#include "basic/fight/FightClassData.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"
#include "component/Placing.h"
#include "runtime/scene/EdgeFilter.h"
#include "sections/fightshowA/animation/ActionAnimationData.h"
#include "utils/view/View.h"

namespace game {

namespace {

using rt::Value;
using Data = ActionAnimationData;

struct Cast
{
    rt::Ref<General> general, partner;
};

template <class Item>
rt::Ref<PlayABase> plain(const Cast&)
{
    return rt::make<Item>();
}
template <class Item, rt::Ref<General> Cast::* who>
rt::Ref<PlayABase> acted(const Cast& cast)
{
    const auto item = rt::make<Item>();
    item->general = cast.*who;
    return item;
}

struct Track
{
    const char* key;
    rt::Ref<PlayABase> (*make)(const Cast& cast);
};
constexpr Track tracks[] = {{Data::CAMERAPOS, &plain<CAMPosIteam>},
                            {Data::CAMERALOOK, &plain<CAMLookIteam>},
                            {Data::ROLE, &acted<ROIteam, &Cast::general>},
                            {Data::EXTROLE, &acted<EROIteam, &Cast::partner>},
                            {Data::PARTICLE, &plain<PARIteam>},
                            {Data::ANI, &plain<ANIIteam>},
                            {Data::SOUND, &plain<SOUIteam>}};

Value sceneOf(const General& general, const rt::Key& skillId)
{
    return Data::getData(skillId.text() + (general.fightingHorse() ? GenBase::HORSEOVER : ""),
                         FightClassData::getSkeleton(general.modelId()));
}

void preload(const Value& particles)
{
    std::vector<std::string> names;
    for (const auto& key : particles.items())
        if (const auto name = key["name"].text(); !name.empty() && !std::ranges::count(names, name))
            names.push_back(name);
    if (!names.empty()) world::BaseParticle::preloadParticle({.names = names, .callBackID = PlayActionAnimation::NAME});
}

} // namespace

void PlayActionAnimation::play(const View3D& view, const rt::Key& skillId, const rt::Ref<General>& general,
                               const rt::Handler<void()>& ended, int, const rt::Ref<General>& partner)
{
    playByData(view, skillId, general ? sceneOf(*general, skillId) : Value(), general, ended, partner);
}

void PlayActionAnimation::playByData(const View3D& view, const rt::Key& skillId, const Value& scene,
                                     const rt::Ref<General>& general, const rt::Handler<void()>& ended,
                                     const rt::Ref<General>& partner)
{
    if (!view || rt::toInt(scene["totalFrame"]) <= 0 || !ConGenSkillBase::instance().isSkillIdLegal(skillId) ||
        isPlay())
        return ended();
    view->scene()->addChild(contain3D_);
    ActionAnimationCamera::instance().init(view);
    ActionAnimationCamera::instance().show();
    rt::scene::EdgeFilter::mayEnlarge = false;
    playData_ = scene;
    ended_ = ended;
    frameNum_ = 0;
    isStopped_ = false;
    ticking_.eachFrame(rt::handler(this, &PlayActionAnimation::onFrame));

    preload(scene[Data::PARTICLE]);
    for (const auto& [key, make] : tracks)
        if (scene[key].size() > 0) playIteamVec_.emplace_back(make({general, partner}))->init(scene[key]);
    dimAndTitle(skillId);
    onFrame();
}

void PlayActionAnimation::dimAndTitle(const rt::Key& skillId)
{
    backdrop_ = rt::make<rt::Quad>(UiBaseConfig::stageW(), UiBaseConfig::stageH(), 0x000000);
    backdrop_->setAlpha(0.55);
    View::getContainByKey("bottomSprite")->addChild(backdrop_);
    if (!AniResource::hasAniKey(skillId)) return;
    title_ = AniManager::playAni(skillId);
    setScale(*title_, UiBaseConfig::stageH() / title_->realHeight());
    title_->setX((UiBaseConfig::stageW() - title_->realWidth()) / 2);
    View::getContainByKey("topSprite")->addChild(title_);
}

void PlayActionAnimation::onFrame()
{
    if (isStopped_) return;
    for (const auto& item : playIteamVec_)
        rt::guarded(NAME, [&] { item->update(frameNum_); }); // the fight must get its clock back
    if (++frameNum_ >= rt::toInt(playData_["totalFrame"])) dispose();
}

void PlayActionAnimation::gotoAndStop(int frame)
{
    stop();
    for (const auto& item : playIteamVec_)
        item->update(frame);
    if (const auto figure = showGen()) figure->setAutoUpdate(false);
}

void PlayActionAnimation::dispose()
{
    if (backdrop_) std::exchange(backdrop_, nullptr)->removeFromParent();
    AniManager::disposeAni(std::exchange(title_, nullptr));
    std::exchange(ended_, {})();
    ticking_.cancel();
    for (const auto& item : std::exchange(playIteamVec_, {}))
        item->dispose();
    contain3D_->removeFromParent();
    ActionAnimationCamera::instance().hide();
    rt::scene::EdgeFilter::mayEnlarge = true;
    playData_ = {};
}

Value PlayActionAnimation::getParticleDataBySkill(const General& general, const rt::Key& skillId)
{
    return sceneOf(general, skillId)[Data::PARTICLE];
}

rt::Ref<GenBase> PlayActionAnimation::showGen() const
{
    for (const auto& item : playIteamVec_)
        if (const auto role = rt::refCast<ROIteam>(item)) return role->showGen();
    return {};
}

} // namespace game
