/*
 * Holds one texture strongly while it is cached and weakly while others may still show it.
 * CreateTextureGPU tries the strong reference, then the weak one, and only then uploads the
 * picture again. The same picture() serves TextureRestore, from the kept bitmap or else from the
 * file.
 */
#include "particle/TextureParticleData.h"

#include "runtime/media/Picture.h"
#include "utils/Log.h"
#include "utils/resource/Resources.h"
#include "utils/textures/TextureRestore.h"

namespace game::particle {

namespace {

constexpr auto textureModule = "particle.TextureParticleData";

// Plain pointers, so the list keeps no record alive; constructor and destructor enter and remove
// each one.
auto& livingTextures() { return rt::singleton<std::vector<TextureParticleData*>>(); }

} // namespace

TextureParticleData::TextureParticleData(const rt::Ref<rt::GpuTexture>& texture, rt::Ref<rt::Bitmap> bmd)
    : url_(texture->name()),
      format_(texture->format()),
      bmd_(std::move(bmd))
{
    hold(texture);
    livingTextures().push_back(this);
}

TextureParticleData::~TextureParticleData() { std::erase(livingTextures(), this); }

rt::Ref<rt::GpuTexture> TextureParticleData::CreateTextureGPU()
{
    // While an instance still shows the released texture, it is taken back here instead of being
    // uploaded a second time.
    if (!texture_) texture_ = shown_.lock();
    if (!texture_) hold(rt::GpuTexture::fromBitmap(picture(), url_, format_, false, rt::GpuTexture::Use::scene));
    return texture_;
}

void TextureParticleData::ReleaseTextureGPU() { texture_ = nullptr; }

void TextureParticleData::releaseBitmapOf(const rt::Ref<rt::Texture>& texture)
{
    // The test for null matters: the weak reference of a texture that is gone also yields null and
    // would match.
    for (auto* record : livingTextures())
        if (texture && record->shown_.lock() == texture) record->bmd_ = nullptr;
}

void TextureParticleData::hold(const rt::Ref<rt::GpuTexture>& texture)
{
    shown_ = texture_ = texture;
    TextureRestore::addTextureByBmdFun(textureModule, texture, rt::handler(this, &TextureParticleData::picture));
}

rt::Ref<rt::Bitmap> TextureParticleData::picture() const
{
    if (bmd_) return bmd_;
    const auto bytes = Resources::readData(textureModule, url_, DataType::binary).as<rt::ByteBuffer>();
    const auto decoded = bytes ? rt::decodeNow(bytes->view()) : nullptr;
    // The first message means that the file was read but not decoded, the second that it could not
    // be read.
    if (!decoded) Log::print(textureModule, (bytes ? "加载纹理错误 " : "恢复纹理失败 ") + url_);
    return decoded;
}

} // namespace game::particle
