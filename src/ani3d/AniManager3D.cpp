/*
 * Holds a reference to each running 3D animation in one shared list and steps them on the app's
 * frame event. playAni adds to the list, and an animation leaves it in the first step after its
 * dispose has emptied its key. init has to run once, or nothing moves.
 */
#include "ani3d/AniManager3D.h"

#include "ani3d/LayerAni3DResource.h"
#include "runtime/app/App.h"

namespace game {

namespace {

using Playing3D = std::vector<rt::Ref<LayerAni3D>>;

void stepAll()
{
    auto& playing = rt::singleton<Playing3D>();
    // Steps a copy, since a listener to COMPLETE may call playAni, which appends to the list and
    // could move its elements during the loop.
    for (const auto& ani : Playing3D(playing))
        ani->onFrame();
    std::erase_if(playing, [](const auto& ani) { return !ani->aniKey(); });
}

} // namespace

void AniManager3D::init()
{
    LayerAni3DResource::initTextureAtlas();
    rt::App::instance().addEventListener(rt::App::frame, rt::handler(&stepAll));
}

rt::Ref<LayerAni3D> AniManager3D::playAni(const rt::Key& aniKey, Ani3DParam param, bool isAutoDispose)
{
    const auto data = LayerAni3DResource::getAniData(aniKey);
    if (!data) return {};
    return rt::singleton<Playing3D>().emplace_back(rt::make<LayerAni3D>(aniKey, data, std::move(param), isAutoDispose));
}

rt::Ref<LayerAni3D> AniManager3D::aniShow(const rt::Key& aniKey, const rt::Ref<AniTeam>& item)
{
    return playAni(aniKey, {.image = {{"move", item}}});
}

void AniManager3D::disposeAni(const rt::Ref<LayerAni3D>& ani)
{
    if (ani) ani->dispose();
}

} // namespace game
