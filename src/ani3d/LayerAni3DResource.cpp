#include "ani3d/LayerAni3DResource.h"

#include "basic/LocalResPath.h"
#include "runtime/app/Timer.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

constexpr double aniSweepMs = 3000;

struct Ani3DCache : rt::Counted
{
    static Ani3DCache& instance() { return rt::singleton<Ani3DCache>(); }

    void sweep()
    {
        std::erase_if(entries, [now = rt::App::instance().now()](const auto& entry) {
            LayerAni3DData& data = *entry.second;
            const bool isOver = data.count == 0 && data.dltTime && *data.dltTime <= now;
            if (isOver) data.dispos();
            return isOver;
        });
    }

    rt::Ref<LayerAni3DData> find(const rt::Key& aniKey) const
    {
        const auto found = entries.find(aniKey);
        return found == entries.end() ? nullptr : found->second;
    }

    std::unordered_map<rt::Key, rt::Ref<LayerAni3DData>> entries;
    rt::Timer timer{aniSweepMs, 0, rt::handler(this, &Ani3DCache::sweep)};
};

} // namespace

void LayerAni3DResource::initTextureAtlas() { Ani3DCache::instance().timer.start(); }

std::string LayerAni3DResource::getCfgUrl(const rt::Key& aniKey) { return LocalResPath::getAniPath(aniKey.text()); }

void LayerAni3DResource::readyAniData(const rt::Key& aniKey, const rt::Handler<void(const rt::Key&)>& call)
{
    auto& cache = Ani3DCache::instance();
    const auto file = cache.find(aniKey) ? rt::Value() : Resources::readData(NAME, getCfgUrl(aniKey), DataType::object);
    if (file.isRecord()) {
        const auto path = getTextureUrl(aniKey);
        const auto bytes = Resources::readData(NAME, path, DataType::binary).as<rt::ByteBuffer>();
        cache.entries[aniKey] =
            rt::make<LayerAni3DData>(file, rt::make<world::TextureData>(path, bytes),
                                     Resources::readData(NAME, getObjUrl(aniKey), DataType::object));
    }
    call(aniKey);
}

rt::Ref<LayerAni3DData> LayerAni3DResource::getAniData(const rt::Key& aniKey)
{
    readyAniData(aniKey);
    const auto data = Ani3DCache::instance().find(aniKey);
    if (data) ++data->count;
    return data;
}

void LayerAni3DResource::returnAniData(const rt::Key& aniKey, int keepMs)
{
    const auto data = Ani3DCache::instance().find(aniKey);
    if (!data) return;
    data->count = std::max(data->count - 1, 0);
    if (data->count == 0) data->dltTime = rt::App::instance().now() + (keepMs < 0 ? CHECKTIME : keepMs);
    Ani3DCache::instance().sweep();
}

} // namespace game
