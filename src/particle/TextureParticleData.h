// One texture of a loaded effect: it can leave the GPU, comes back for the next instance, and after a loss of the GPU.
#pragma once

#include "runtime/display/Texture.h"

namespace game::particle {

class TextureParticleData final : public rt::Counted
{
public:
    // The texture's name is the path of its file. One that was made from a decoded picture comes with that.
    TextureParticleData(const rt::Ref<rt::GpuTexture>& texture, rt::Ref<rt::Bitmap> bmd);
    ~TextureParticleData() override;

    rt::Ref<rt::GpuTexture> CreateTextureGPU(); // none when its file cannot be read any more
    void ReleaseTextureGPU();                   // instances that show it keep it until they go

    static void releaseBitmapOf(const rt::Ref<rt::Texture>& texture); // it comes from its file from now on

private:
    void hold(const rt::Ref<rt::GpuTexture>& texture);
    rt::Ref<rt::Bitmap> picture() const;

    const std::string url_, format_;
    rt::Ref<rt::Bitmap> bmd_;
    rt::Ref<rt::GpuTexture> texture_;
    rt::Weak<rt::GpuTexture> shown_;
};

} // namespace game::particle
