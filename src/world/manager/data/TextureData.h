// One texture of models. It keeps what it was made from, so that its copy on the GPU can go and come back.
#pragma once

#include "runtime/value/ByteBuffer.h"
#include "world/manager/data/CacheDataBase.h"

namespace game::world {

class TextureData final : public CacheDataBase
{
public:
    // Of the bytes of a file, or else of a picture.
    TextureData(std::string url, const rt::Ref<rt::ByteBuffer>& atfData, const rt::Ref<rt::Bitmap>& bmd = {},
                bool isCube = false);

    const rt::Ref<rt::GpuTexture>& texture() const { return texture_; } // none while released, or if it is unreadable

    void CreateTextureGPU() override;
    void ReleaseTextureGPU() override; // unless a material still shows it
    void Release() override;

private:
    rt::Ref<rt::ByteBuffer> atfData() const { return atfData_; }

    std::string url_;
    rt::Ref<rt::ByteBuffer> atfData_;
    rt::Ref<rt::Bitmap> bmd_;
    bool isCube_;
    rt::Ref<rt::GpuTexture> texture_;
};

} // namespace game::world
