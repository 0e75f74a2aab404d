// The pictures on a model: those of its role, those that an action changes, temporary ones, and light maps. Without a
// mesh id a call is for all meshes, with a sub-mesh below 0 for all of that mesh.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/scene/Material.h"
#include "runtime/value/Value.h"

namespace game::world {

class DisplayObject;

class Skin
{
public:
    using Material = rt::scene::Material;

    explicit Skin(DisplayObject& model) : model_(model) {}

    void SetTexture(const rt::Ref<rt::Texture>& texture, const std::string& meshID = {}, int subMesh = -1,
                    const rt::Value& attributes = {}) const;
    void SetOneTextureByName(const std::string& textureId, const std::string& meshID, int subMesh,
                             bool withAttributes = false) const;
    rt::Ref<rt::Texture> GetTextureByTextureId(const std::string& id) const;
    void SetTmpTxt(const std::string& id, const rt::Ref<rt::Texture>& texture) { tmpChangeTxt_[id] = texture; }
    void RefreshTmpTxt() const;
    void dropTmpTxt() { tmpChangeTxt_.clear(); }
    void ResetPaticleTextureByName(const std::string& name, const rt::Ref<rt::Texture>& texture) const;
    void changeWithAction(const std::string& oldAction) const;

    // --- Light maps
    void SetLightMapTexture(const rt::Ref<rt::Texture>& texture, const std::string& meshID = {}, int subMesh = -1,
                            double overLayState = 1) const;
    void ResetLightMap(double overLayState = 0) const;
    bool debugUseLightMap() const { return debugUseLightMap_; }
    void setDebugUseLightMap(bool use);
    void noteLightMaps(); // whether the present body has any

private:
    void show(int subMesh, const rt::Value& textureId) const;
    void forLightMaps(const std::function<void(Material&, const rt::Ref<rt::Texture>&)>& visit) const;

    DisplayObject& model_;
    std::map<std::string, rt::Ref<rt::Texture>> tmpChangeTxt_;
    bool debugUseLightMap_ = false;
};

} // namespace game::world
