// Brings textures back after the GPU lost them: one after the other, in the order in which they were registered, once
// the GPU is ready and the program is in front.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/value/ByteBuffer.h"

namespace game {

class TextureRestore
{
public:
    // What a texture is filled from: a picture file, a function that draws it anew, or one that has its file's bytes.
    // Registering a texture again replaces that. Failures are reported under the module's name.
    using BmdFun = rt::Handler<rt::Ref<rt::Bitmap>()>;
    using AtfFun = rt::Handler<rt::Ref<rt::ByteBuffer>()>;
    static void addTextureByBmdUlr(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture,
                                   const std::string& path);
    static void addTextureByAtfUlr(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture,
                                   const std::string& path) // our textures are pictures like any other
    {
        addTextureByBmdUlr(module, texture, path);
    }
    static void addTextureByBmdFun(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture, const BmdFun& draw);
    static void addTextureByAtfFun(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture, const AtfFun& read);

    static bool isBusy(); // some have not come back yet

    static void dltTexture(const rt::Ref<rt::GpuTexture>& texture); // also done by itself when a texture is gone
};

} // namespace game
