#include "world/utils/GroundMarks.h"

#include "runtime/scene/Pools.h"
#include "utils/resource/Resources.h"
#include "utils/textures/TextureRestore.h"

namespace game::world {

namespace {

struct SharedByMarks
{
    rt::Ref<rt::scene::PlaneGeometry> plane = rt::make<rt::scene::PlaneGeometry>(256, 256);
    std::map<std::string, rt::Ref<rt::GpuTexture>> textures;
};

} // namespace

rt::Ref<rt::GpuTexture> readSceneTexture(const std::string& path)
{
    const rt::Key requester("SceneObject");
    const auto bytes = Resources::readData(requester, path, DataType::binary).as<rt::ByteBuffer>();
    if (!bytes) return {};
    const auto texture = rt::GpuTexture::fromFile(bytes->view(), path, false, rt::GpuTexture::Use::scene);
    TextureRestore::addTextureByBmdUlr(requester, texture, path);
    return texture;
}

rt::Ref<rt::scene::Mesh> GroundMarks::make(const std::string& path)
{
    auto& shared = rt::singleton<SharedByMarks>();
    const auto [entry, isNew] = shared.textures.try_emplace(path);
    if (isNew) entry->second = readSceneTexture(path);

    const auto material = rt::scene::Pools::textureMaterials().take(entry->second);
    material->alphaBlending = true;
    const auto mesh = rt::scene::Pools::meshes().take(shared.plane, material);
    mesh->mouseChildren = false;
    mesh->castsShadows = false;
    return mesh;
}

void GroundMarks::forget(const std::string& path) { rt::singleton<SharedByMarks>().textures.erase(path); }

} // namespace game::world
