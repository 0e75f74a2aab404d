// The parser of all model files, whatever their ending: first the textures that are not cached, then the model, then
// the simple one if that is wanted. A descriptor with "resourceData" names a file of clips for that loaded role
// instead.
#pragma once

#include "runtime/scene/ModelFile.h"
#include "world/manager/data/ResourceData.h"
#include "world/manager/parser/Parser.h"
#include "world/utils/LoadTextures.h"

namespace game::world {

struct MeshParsing
{
    int meshType = 1;       // the bits of LoadItem
    bool isSheet = false;   // the model is a plane that shows the file's sprite sheet
    bool isDelayed = false; // the answer comes a frame later
};

class MeshParser final : public Parser
{
public:
    MeshParser(const rt::Ref<Config>& config, const MeshParsing& how);

    void Parse() override;
    void Release() override;

private:
    struct WantedTexture
    {
        std::string url;
        bool isCube;
    };
    void wantTextures(const std::string& key, const rt::Value& entry);
    void wantTexture(const std::string& id, const rt::Value& url, bool isCube);
    void loadTextures();
    void onTexture(const rt::Event& event);
    void onTextureError(const rt::Event& event);
    void failTexture(const std::string& id);

    void loadModels();
    rt::scene::Model read(const rt::Value& name) const;
    void fileModel(rt::scene::Model model);
    void fileGeometries(rt::scene::Model& model, rt::Ref<rt::scene::Geometry> MeshData::* field);
    void fileSheet(rt::scene::SpriteSheet::Data sheet);
    void fileAnimations(const rt::Ref<AnimationData>& clips);
    void finish();

    const MeshParsing how_;
    rt::Ref<ResourceData> resource_;
    const bool isAddition_;
    std::map<std::string, WantedTexture> wanted_; // by id
    rt::Ref<LoadTextures> textures_;
};

} // namespace game::world
