/*
 * Turns a parsed group into patterns and builds instances from them. The constructor copies the
 * facts and moves each texture out of its mesh's material into a record shared by path; CreateMesh
 * then clones every pattern and gives it a new material, asking the record for the texture, which
 * is uploaded again if it was released.
 */
#include "particle/ResourceParticleData.h"

namespace game::particle {

ResourceParticleData::ResourceParticleData(const ParticleGroup& parsed, const Bitmaps& bitmaps) : facts_(parsed.facts())
{
    // The file's own play time, if it has one, replaces the total time here.
    facts_.totalTime = parsed.getMaxDurationTime();
    FillMeshData(parsed.particleMeshes(), bitmaps);
}

void ResourceParticleData::FillMeshData(const ParticleGroup::Meshes& meshes, const Bitmaps& bitmaps)
{
    for (const auto& mesh : meshes) {
        auto& data = particleMeshes_.emplace_back(MeshData{mesh, {}});
        const auto material = rt::refCast<rt::scene::TextureMaterial>(mesh->material());
        if (!material) continue;
        // The pattern must give up its texture: a reference left in its material would keep it on
        // the GPU after ReleaseTextureGPU.
        const auto texture = rt::refCast<rt::GpuTexture>(std::exchange(material->texture, nullptr));
        const auto bitmap = bitmaps.find(texture->name());
        // Two meshes with a texture of the same name get one record, made from the texture of the
        // first.
        auto& record = textureData_[texture->name()];
        if (!record)
            record = rt::make<TextureParticleData>(texture, bitmap == bitmaps.end() ? nullptr : bitmap->second);
        data.textureParticleData = record;
    }
}

ParticleGroup::Meshes ResourceParticleData::CreateMesh() const
{
    ParticleGroup::Meshes meshes;
    for (const auto& data : particleMeshes_)
        meshes.push_back(data.Clone());
    return meshes;
}

void ResourceParticleData::ReleaseTextureGPU()
{
    for (const auto& [path, record] : textureData_)
        record->ReleaseTextureGPU();
}

rt::Ref<rt::scene::Mesh> ResourceParticleData::MeshData::Clone() const
{
    using namespace rt::scene;
    // The material is built anew and its settings copied, because a shared one would carry a
    // change of alpha or texture in one instance over to all others.
    const Material& from = *pattern->material();
    rt::Ref<Material> material;
    if (textureParticleData)
        material = rt::make<TextureMaterial>(textureParticleData->CreateTextureGPU());
    else
        material = rt::make<ColorMaterial>(from.plainColor());
    material->setBlendMode(from.blendMode());
    material->bothSides = from.bothSides;
    material->repeat = from.repeat;
    material->smooth = from.smooth;
    material->alpha = from.alpha;
    material->alphaBlending = from.alphaBlending;
    material->alphaThreshold = material->alphaThreshold2 = from.alphaThreshold;
    material->specular = from.specular;
    material->gloss = from.gloss;

    const auto mesh = rt::refCast<Mesh>(pattern->clone()); // with its bounding sphere, and an animator of its own
    mesh->setMaterial(material);
    return mesh;
}

} // namespace game::particle
