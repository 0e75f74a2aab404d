#include "ani2d/AniResource.h"

#include "basic/LocalResPath.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "runtime/app/App.h"
#include "utils/DelayCall.h"
#include "utils/resource/Resources.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

constexpr auto NAME = "AniResouce";

struct Entry
{
    rt::Ref<AniData> data;
    std::optional<std::int64_t> dltTime; // set when the last user has given it back

    bool isUsed() const { return data->holders() > 1; }
};

class Cache : public rt::Counted
{
public:
    static Cache& instance() { return rt::singleton<Cache>(); }

    void check()
    {
        const auto now = rt::App::instance().now();
        std::erase_if(entries, [now](const auto& row) {
            const Entry& entry = row.second;
            return !entry.isUsed() && entry.dltTime && *entry.dltTime <= now;
        });
    }

    std::unordered_map<rt::Key, Entry> entries;
};

} // namespace

AniData::~AniData()
{
    for (const auto& [pic, texture] : textures_)
        if (texture) texture->dispose();
}

rt::Ref<rt::Texture> AniData::getTexture(const rt::Key& pic)
{
    auto& texture = textures_[pic];
    if (texture) return texture;
    const bool isFile = pic.text().find('/') != std::string::npos; // read at once, for layers take their size from it
    texture =
        isFile ? Textures::getTextureByUrl("AniData", pic.text(), false, false) : Textures::getTexture("AniData", pic);
    return texture;
}

void AniData::setTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture)
{
    const auto before = std::exchange(textures_[pic], texture);
    if (before && before != texture) before->dispose();
}

void AniResource::initTextureAtlas()
{
    DelayCall::addTimeEvtFun(NAME, rt::function(&Cache::instance(), &Cache::check), 0, CHECKTIME, CHECKTIME);
}

std::string AniResource::getCfgUrl(const rt::Key& aniKey) { return LocalResPath::getAniPath(aniKey.text()); }

bool AniResource::hasAniKey(const rt::Key& aniKey)
{
    if (!aniKey || (aniKey.text().starts_with("gh") && !BanHaoVerifying::isHeadAni())) return false;
    return Resources::hasData(getCfgUrl(aniKey));
}

void AniResource::readyAniData(const rt::Key& aniKey, const rt::Handler<void(const rt::Key&)>& call)
{
    auto& entries = Cache::instance().entries;
    if (!entries.contains(aniKey)) {
        const auto file = Resources::readData(NAME, getCfgUrl(aniKey), DataType::object);
        if (file.isRecord()) entries[aniKey].data = rt::make<AniData>(file);
    }
    call(aniKey);
}

rt::Ref<AniData> AniResource::getAniData(const rt::Key& aniKey)
{
    readyAniData(aniKey);
    const auto& entries = Cache::instance().entries;
    const auto entry = entries.find(aniKey);
    if (entry == entries.end()) throw rt::Error("there is no animation " + aniKey.text());
    return entry->second.data;
}

void AniResource::returnAniData(const rt::Key& aniKey, rt::Ref<AniData>&& data, int time)
{
    rt::Ref<AniData>(std::move(data)) = nullptr;
    auto& entries = Cache::instance().entries;
    const auto entry = entries.find(aniKey);
    if (entry != entries.end() && !entry->second.isUsed())
        entry->second.dltTime = rt::App::instance().now() + (time < 0 ? CHECKTIME : time);
    Cache::instance().check();
}

} // namespace game
