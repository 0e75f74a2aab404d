/*
 * Loads the three files of a 3D animation (configuration, atlas and picture places) into one
 * cached object per key. Users take it with getAniData and report back with returnAniData, while a
 * timer sweeps the cache every three seconds.
 */
#include "ani3d/LayerAni3DResource.h"

#include "ani2d/AniCache.h"
#include "basic/LocalResPath.h"
#include "runtime/app/Timer.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

constexpr double aniSweepMs = 3000;

using Cache = AniCache<LayerAni3DData>;

} // namespace

void LayerAni3DResource::initTextureAtlas()
{
    // Made once and never destroyed, so a repeated call starts the same timer rather than a second
    // one.
    static auto& timer = *new rt::Timer(aniSweepMs, 0, rt::handler(&Cache::instance(), &Cache::sweep));
    timer.start();
}

std::string LayerAni3DResource::getCfgUrl(const rt::Key& aniKey) { return LocalResPath::getAniPath(aniKey.text()); }

void LayerAni3DResource::readyAniData(const rt::Key& aniKey, const rt::Handler<void(const rt::Key&)>& call)
{
    auto& cache = Cache::instance();
    // A cached key yields an empty value here, which skips all reading below. Without a
    // configuration the atlas is not read either, and getAniData returns none.
    const auto file = cache.find(aniKey) ? rt::Value() : Resources::readData(NAME, getCfgUrl(aniKey), DataType::object);
    if (file.isRecord()) {
        const auto path = getTextureUrl(aniKey);
        const auto bytes = Resources::readData(NAME, path, DataType::binary).as<rt::ByteBuffer>();
        const auto atlas = rt::make<world::TextureData>(path, bytes);
        const auto places = Resources::readData(NAME, getObjUrl(aniKey), DataType::object);
        cache.put(aniKey, rt::make<LayerAni3DData>(file, atlas, places));
    }
    call(aniKey);
}

rt::Ref<LayerAni3DData> LayerAni3DResource::getAniData(const rt::Key& aniKey)
{
    readyAniData(aniKey);
    return Cache::instance().find(aniKey);
}

void LayerAni3DResource::returnAniData(const rt::Key& aniKey, int keepMs)
{
    // Only a negative time means the usual 5000 ms; 0 is passed on as it is.
    Cache::instance().giveBack(aniKey, keepMs < 0 ? CHECKTIME : keepMs);
}

} // namespace game
