// Every picture of the game, by name, file or colour.
//
//     const auto point = Textures::getTexture(NAME, "red_point");
//     image->setTexture(point);
//
// What comes back is a handle that belongs to the module which asked, see DynamicSubTexture. The names stand in
// atlases, which the configuration "textureSetInfo" lists; one picture of each is on the GPU, made at the first
// request.
#pragma once

#include "utils/textures/DynamicSubTexture.h"

namespace game {

class Textures
{
public:
    static constexpr auto NAME = "Textures";
    // ARGB: what stands for a picture that is missing.
    static inline std::uint32_t DEFAULT_MISS_COLOR = 0x33FF0000;

    // Once the layers of the display stand, and before anything else here. The colour is that of the default texture,
    // which pictures show until they are on the GPU; the handler is called when it exists, which may be at once.
    static void initDefaultTexture(const rt::Handler<void()>& handler, std::uint32_t color = DEFAULT_MISS_COLOR);

    // --- Handles. A name that nobody knows is logged and gives the colour of missing pictures; the others give none
    // when they are asked for nothing.
    using Handle = rt::Ref<DynamicSubTexture>;
    static Handle getTexture(const rt::Key& requester, const rt::Key& name);
    static Handle getTextureByColor(const rt::Key& requester, std::uint32_t color); // ARGB
    // With autoFree it leaves the GPU as soon as nobody holds it. Without async the picture is there on return.
    static Handle getTextureByUrl(const rt::Key& requester, const std::string& url, bool autoFree = false,
                                  bool async = true);
    static Handle getTextureByText(const rt::Key& requester, const std::string& text, const rt::Value& textFieldArgus);

    // --- What is known of a name
    static bool hasTexture(const rt::Key& name);
    static std::optional<rt::Rect> getTextureCfg(const rt::Key& name); // its region in the atlas
    static std::optional<rt::Rect> getScaleGrid(const rt::Key& name);  // the middle that stretches
    // The picture is 1: the left half of what is shown, 2: its top left quarter. The rest is mirrored.
    static int getReversal(const rt::Key& name);

    // --- Atlases
    static bool addOneTextureAtlas(const std::string& cfgPath); // without ending; false when it is known or not there
    static void ResetTextureAtlas();                            // after their files have changed
    static void freeMemary();                                   // frees all pictures that nobody holds
};

} // namespace game
