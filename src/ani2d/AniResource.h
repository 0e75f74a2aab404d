// The files of the animations and the pictures they use, shared by all that play the same one and kept for three
// seconds after the last.
#pragma once

#include "ani2d/AniConfig.h"
#include "runtime/display/Texture.h"

namespace game {

class AniData : public rt::Counted
{
public:
    explicit AniData(const rt::Value& file) : config(file) {}
    ~AniData() override;

    rt::Ref<rt::Texture> getTexture(const rt::Key& pic);                      // a region or a file, taken once
    void setTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture); // takes it over, for later animations

    const AniConfig config;

private:
    std::unordered_map<rt::Key, rt::Ref<rt::Texture>> textures_;
};

class AniResource
{
public:
    static constexpr int CHECKTIME = 3000; // milliseconds
    static void initTextureAtlas();        // begins to look for what nobody plays any more

    static std::string getCfgUrl(const rt::Key& aniKey); // the path of its file
    static bool hasAniKey(const rt::Key& aniKey);
    // Reads the file, if there is one, and calls at once in any case.
    static void readyAniData(const rt::Key& aniKey, const rt::Handler<void(const rt::Key& aniKey)>& call = {});
    static rt::Ref<AniData> getAniData(const rt::Key& aniKey); // throws when there is no such animation
    static void returnAniData(const rt::Key& aniKey, rt::Ref<AniData>&& data, int time = -1); // ms that it is kept
};

} // namespace game
