/*
 * Keeps one texture for each distinct text, with a count of its users. The first registration
 * decodes, later ones share the result, and the last removal erases the entry.
 */
#include "basic/component/icon/Base64TextureLoad.h"

#include "runtime/media/Picture.h"
#include "utils/data/Base64.h"

namespace game {

namespace {

struct Shared
{
    rt::Ref<rt::GpuTexture> texture;
    int users = 0;
};
using Heads = std::unordered_map<std::string, Shared>;

rt::Ref<rt::GpuTexture> decode(const std::string& text)
{
    // Checked before decoding, so that an overlong text costs no more than this comparison.
    if (text.size() > Base64TextureLoad::longestText) return {};
    const auto bitmap = rt::decodeNow(Base64::decodeToByteArray(text), Base64TextureLoad::largestSide);
    constexpr bool keepsBitmap = true; // and so comes back when the GPU has forgotten it
    return bitmap ? rt::GpuTexture::fromBitmap(bitmap, "custIcon", "bgra", keepsBitmap) : nullptr;
}

} // namespace

void Base64TextureLoad::rgstCustBtImgTexture(const std::string& base64Text, const Callback& callback)
{
    Shared& head = rt::singleton<Heads>()[base64Text];
    // A text that gives no picture keeps its entry too, with an empty texture, and is not decoded
    // again while it has users.
    if (head.users++ == 0) head.texture = decode(base64Text);
    callback(head.texture);
}

void Base64TextureLoad::dltCustBtImgTexture(const std::string& base64Text)
{
    auto& heads = rt::singleton<Heads>();
    const auto head = heads.find(base64Text);
    // A text that was not registered is passed over.
    if (head != heads.end() && --head->second.users == 0) heads.erase(head);
}

} // namespace game
