// The data of 3D animations by their key, kept for a while after their last user.
#pragma once

#include "ani3d/LayerAni3DData.h"

namespace game {

class LayerAni3DResource
{
public:
    static constexpr auto NAME = "LayerAni3DResource";
    static constexpr int CHECKTIME = 5000; // ms
    static void initTextureAtlas();        // begins to look for what nobody uses any more

    static bool hasAniKey(const rt::Key&) { return true; }
    static std::string getCfgUrl(const rt::Key& aniKey);
    static std::string getTextureUrl(const rt::Key& aniKey)
    {
        return "textures/textureAtlas/" + aniKey.text() + ".atf";
    }
    static std::string getObjUrl(const rt::Key& aniKey) { return "textures/textureAtlasObj/" + aniKey.text() + ".obj"; }

    // Reads the files, if there are any, and calls at once in any case.
    static void readyAniData(const rt::Key& aniKey, const rt::Handler<void(const rt::Key& aniKey)>& call = {});
    static rt::Ref<LayerAni3DData> getAniData(const rt::Key& aniKey); // none without a file
    // Once the user has let go of it. It is kept for the usual time where that is below 0.
    static void returnAniData(const rt::Key& aniKey, int keepMs = -1);
};

} // namespace game
