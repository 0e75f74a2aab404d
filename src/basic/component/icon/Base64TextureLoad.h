// The textures of heads that players have uploaded. Equal texts share one, which is freed with its last user.
#pragma once

#include "runtime/display/Texture.h"

namespace game {

class Base64TextureLoad
{
public:
    // The text is another player's, so its cost has limits.
    static constexpr std::size_t longestText = 256 * 1024;
    static constexpr int largestSide = 512;

    // Calls back once and at once: with the texture, or with none for what is no picture within the limits.
    using Callback = rt::Handler<void(const rt::Ref<rt::Texture>& texture)>;
    static void rgstCustBtImgTexture(const std::string& base64Text, const Callback& callback);
    static void dltCustBtImgTexture(const std::string& base64Text); // once for each of the above
};

} // namespace game
