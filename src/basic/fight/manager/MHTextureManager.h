// What generals wear once they are transformed. Each texture is read once and stays.
#pragma once

#include "runtime/display/Texture.h"

namespace game {

class General;

class MHTextureManager
{
public:
    static constexpr auto NAME = "MHTextureManager";

    static std::string getMHTextureWithGid(const rt::Key& genId);              // its name; "" when he has none
    static rt::Ref<rt::Texture> getMHTexture(const rt::Ref<General>& general); // none: he keeps his own
};

} // namespace game
