#include "world/manager/data/TextureData.h"

#include "utils/textures/TextureRestore.h"

namespace game::world {

TextureData::TextureData(std::string url, const rt::Ref<rt::ByteBuffer>& atfData, const rt::Ref<rt::Bitmap>& bmd,
                         bool isCube)
    : url_(std::move(url)),
      atfData_(atfData),
      bmd_(bmd),
      isCube_(isCube)
{
    CreateTextureGPU();
}

void TextureData::CreateTextureGPU()
{
    if (texture_) return;
    const auto use = isCube_ ? rt::GpuTexture::Use::cube : rt::GpuTexture::Use::scene;
    if (atfData_) {
        texture_ = rt::GpuTexture::fromFile(atfData_->view(), url_, false, use);
        TextureRestore::addTextureByAtfFun("TextureData", texture_, rt::handler(this, &TextureData::atfData));
    } else {
        texture_ = rt::GpuTexture::fromBitmap(bmd_, url_, "bgra", true, use);
    }
}

void TextureData::ReleaseTextureGPU()
{
    if (texture_ && texture_->holders() == 1) texture_ = nullptr;
}

void TextureData::Release()
{
    if (texture_) std::exchange(texture_, nullptr)->dispose();
    atfData_ = nullptr;
    bmd_ = nullptr;
}

} // namespace game::world
