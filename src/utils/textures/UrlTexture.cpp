/*
 * Reads a picture file's bytes at construction, so that its region stands before any upload, and
 * hands them over once. The name goes to TextureRestore with each texture.
 */
#include "utils/textures/UrlTexture.h"

#include "runtime/media/Picture.h"
#include "utils/resource/Resources.h"
#include "utils/textures/TextureRestore.h"

namespace game {

namespace {
constexpr auto NAME = "UrlTexture";
}

UrlTexture::UrlTexture(std::string url, bool autoFree, bool async)
    : BasicTexture(autoFree),
      url_(std::move(url)),
      async_(async)
{
    readSource();
}

bool UrlTexture::readSource()
{
    if (source_) return true;
    source_ = Resources::readData(NAME, url_, DataType::binary).as<rt::ByteBuffer>();
    if (!source_) return false;
    const auto size = rt::pictureSize(source_->view());
    if (size.width && size.height) region_ = {0, 0, double(size.width), double(size.height)};
    return true;
}

rt::Ref<rt::GpuTexture> UrlTexture::create()
{
    if (!readSource()) return {};
    // The bytes are given up with this call, so a second create() finds source_ empty and reads
    // the file again.
    const auto texture = rt::GpuTexture::fromFile(std::exchange(source_, {})->view(), url_, async_);
    TextureRestore::addTextureByBmdUlr(NAME, texture, url_);
    return texture;
}

} // namespace game
