// A loaded effect, from which any number of instances are put together. They share its geometries, animation sets and
// textures; meshes, materials and animators are their own.
#pragma once

#include "particle/TextureParticleData.h"
#include "particle/entities/ParticleGroup.h"

namespace game::particle {

class ResourceParticleData final : public rt::Counted
{
public:
    using Bitmaps = std::map<std::string, rt::Ref<rt::Bitmap>>; // by path: what textures were made from
    ResourceParticleData(const ParticleGroup& parsed, const Bitmaps& bitmaps);

    const ParticleGroup::Facts& facts() const { return facts_; }
    ParticleGroup::Meshes CreateMesh() const;
    void ReleaseTextureGPU();

private:
    struct MeshData
    {
        rt::Ref<rt::scene::Mesh> pattern;                 // never shown, and without its texture
        rt::Ref<TextureParticleData> textureParticleData; // none for a plain colour

        rt::Ref<rt::scene::Mesh> Clone() const;
    };
    void FillMeshData(const ParticleGroup::Meshes& meshes, const Bitmaps& bitmaps);

    ParticleGroup::Facts facts_;
    std::vector<MeshData> particleMeshes_;
    std::map<std::string, rt::Ref<TextureParticleData>> textureData_; // by path
};

} // namespace game::particle
