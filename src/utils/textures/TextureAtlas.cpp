#include "utils/textures/TextureAtlas.h"

#include "utils/resource/Resources.h"
#include "utils/textures/TextureRestore.h"

namespace game {

namespace {

constexpr auto NAME = "TextureAtlas";

rt::Rect rectFrom(const rt::Value& numbers, int first)
{
    const auto at = [&](int i) { return rt::finiteOr(numbers[first + i], 0); };
    return {at(0), at(1), at(2), at(3)};
}

} // namespace

bool TextureAtlas::addTexture(const rt::Key& name, const rt::Value& numbers, const rt::Value& cut)
{
    if (numbers.size() < 5) return false;
    Place place{rectFrom(numbers, 0), {}, numbers[4].truthy()};
    if (numbers.size() > 5) place.frame = rectFrom(numbers, 5);
    if (cut.isArray()) {
        const auto [left, top, right, bottom] = rectFrom(cut, 0);
        place.region.x += left;
        place.region.y += top;
        place.region.width += right - left;
        place.region.height += bottom - top;
    }
    places_.insert_or_assign(name, place);
    return true;
}

std::optional<rt::Rect> TextureAtlas::regionOf(const rt::Key& name) const
{
    const auto place = placeOf(name);
    return place ? std::optional(place->region) : std::nullopt;
}

std::optional<BasicTexture::Place> TextureAtlas::placeOf(const rt::Key& name) const
{
    const auto place = places_.find(name);
    return place == places_.end() ? std::nullopt : std::optional(place->second);
}

rt::Ref<rt::GpuTexture> TextureAtlas::create()
{
    const auto bytes = Resources::readData(NAME, path_, DataType::binary).as<rt::ByteBuffer>();
    const auto texture = bytes ? rt::GpuTexture::fromFile(bytes->view(), path_) : nullptr;
    TextureRestore::addTextureByBmdUlr(NAME, texture, path_);
    return texture;
}

} // namespace game
