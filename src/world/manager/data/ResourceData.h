// One loaded role, from which every user gets a copy. Its descriptor says:
//
//     ver                  "2.00"
//     mesh, meshSimple     the model file, and one with less detail; the ending tells the kind of model
//     texture              by key: {url, simple_url, cube}, and how a material shows it
//     mesh_texture         by the name of a mesh: the texture key of each sub-mesh
//     dependList           roles that are loaded first and stay as long as this one
//     animation            roles whose clips the skeleton can play; with createData each clip becomes an action
//     dfAniDataList        the same for the clips of its own file
//     onlyAnimations       it is such a pack of clips, and nobody is answered for it
//     skeletonJoints       how many joints move one point
//
// A file name without "/" lies in the role's folder. DisplayObject.h tells of the fields for actions and looks.
#pragma once

#include "world/manager/data/MeshData.h"

namespace game::world {

class ResourceData final : public CacheDataBase
{
public:
    rt::Ref<ModelCopy> Clone(bool simple = false) override;
    static void ReleaseCopy(const rt::Ref<ModelCopy>& copy);

    // The wanted one of the full and the simple texture, else the other one, else none.
    rt::Ref<rt::Texture> GetTexture(const std::string& key, bool simple = false) const;
    void SetMaterialAttri(rt::scene::Material& material, const rt::Value& entry, bool simple = false) const;

    std::string GetUUID(const std::string& name) const; // under which one of its files is cached
    void addClips(const AnimationData& clips) const;    // to its skeleton

    void ReleaseTextureGPU() override;
    void Release() override;

    static constexpr auto simpleEnding = "_simple";
    std::string url;
    rt::Value param; // of the request that took it last: noLightMap, overLayRefresh, overLayState
    rt::Value textureInfo;
    std::vector<MeshData> mesh;
    std::map<std::string, CacheUse> allTexture; // by key; simple ones with the ending
    std::vector<CacheUse> extendAnimations;     // files of clips that were loaded for it later

private:
    rt::Ref<rt::scene::Mesh> cloneMesh(MeshData& data, bool simple);
    rt::Ref<rt::scene::Material> makeMaterial(const rt::Value& key, bool simple) const;
    void mergeAnimations(MeshData& data);
    void addActions(const AnimationData& clips) const;

    void addLightMap(rt::scene::Material& material, const rt::Value& entry) const;
    void addEnvMap(rt::scene::Material& material, const rt::Value& entry, bool simple) const;
    void addRelief(rt::scene::Material& material, const rt::Value& entry, bool simple) const;
};

} // namespace game::world
