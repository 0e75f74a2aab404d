/*
 * Reads animation files on demand into a cache by key and hands the same data to all who ask for
 * that key. getAniData goes through readyAniData, so a caller need not prepare anything first.
 * Whoever took data hands it back with returnAniData, and the sweep started by initTextureAtlas
 * runs over the cache every CHECKTIME.
 */
#include "ani2d/AniResource.h"

#include "ani2d/AniCache.h"
#include "basic/LocalResPath.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "utils/DelayCall.h"
#include "utils/resource/Resources.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

constexpr auto NAME = "AniResouce";

using Cache = AniCache<AniData>;

} // namespace

AniData::~AniData()
{
    for (const auto& [pic, texture] : textures_)
        if (texture) texture->dispose();
}

rt::Ref<rt::Texture> AniData::getTexture(const rt::Key& pic)
{
    // A reference into the map, so the assignment below also stores the texture for the next
    // caller.
    auto& texture = textures_[pic];
    if (texture) return texture;
    const bool isFile = pic.text().find('/') != std::string::npos; // read at once, for layers take their size from it
    texture =
        isFile ? Textures::getTextureByUrl("AniData", pic.text(), false, false) : Textures::getTexture("AniData", pic);
    return texture;
}

void AniData::setTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture)
{
    // The old texture is disposed only if it differs, for setting the same one again must not
    // destroy what is still in use.
    const auto before = std::exchange(textures_[pic], texture);
    if (before && before != texture) before->dispose();
}

void AniResource::initTextureAtlas()
{
    DelayCall::addTimeEvtFun(NAME, rt::function(&Cache::instance(), &Cache::sweep), 0, CHECKTIME, CHECKTIME);
}

std::string AniResource::getCfgUrl(const rt::Key& aniKey) { return LocalResPath::getAniPath(aniKey.text()); }

bool AniResource::hasAniKey(const rt::Key& aniKey)
{
    // Keys that begin with "gh" count as absent while isHeadAni is false, even if their file
    // exists.
    if (!aniKey || (aniKey.text().starts_with("gh") && !BanHaoVerifying::isHeadAni())) return false;
    return Resources::hasData(getCfgUrl(aniKey));
}

void AniResource::readyAniData(const rt::Key& aniKey, const rt::Handler<void(const rt::Key&)>& call)
{
    auto& cache = Cache::instance();
    if (!cache.find(aniKey)) {
        // Without a record nothing is cached, so a missing file is looked for again at the next
        // request, and getAniData throws.
        const auto file = Resources::readData(NAME, getCfgUrl(aniKey), DataType::object);
        if (file.isRecord()) cache.put(aniKey, rt::make<AniData>(file));
    }
    call(aniKey);
}

rt::Ref<AniData> AniResource::getAniData(const rt::Key& aniKey)
{
    readyAniData(aniKey);
    if (const auto data = Cache::instance().find(aniKey)) return data;
    throw rt::Error("there is no animation " + aniKey.text());
}

void AniResource::returnAniData(const rt::Key& aniKey, rt::Ref<AniData>&& data, int time)
{
    // The caller's reference is moved into a temporary and dropped here, before the cache is told
    // that the data came back.
    rt::Ref<AniData>(std::move(data)) = nullptr;
    Cache::instance().giveBack(aniKey, time < 0 ? CHECKTIME : time);
}

} // namespace game
