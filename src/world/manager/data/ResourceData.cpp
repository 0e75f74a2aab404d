#include "world/manager/data/ResourceData.h"

#include "runtime/scene/Pools.h"
#include "runtime/scene/SpriteSheetAnimator.h"
#include "world/constant/DefResObj.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/manager/ResourceManager.h"
#include "world/manager/data/TextureData.h"
#include "world/utils/Config.h"

namespace game::world {

namespace {

constexpr const char* materialAttributes[] = {"alpha",     "smooth",         "alphaBlending",
                                              "blendMode", "alphaThreshold", "alphaThreshold2",
                                              "repeat",    "specular",       "gloss"};
constexpr std::string_view cheapLightMapBlends[] = {"multiply2Ext2", "multiply2Ext",
                                                    "multiply2"}; // the usual one first

void addRimLights(rt::scene::Material& material, const rt::Value& methods)
{
    for (const auto& method : methods.items()) {
        if (method["method"] != "RimLightMethod") continue;
        material.addMethod(rt::make<rt::scene::RimLightMethod>(
            rt::toUint(method["color"].orElse(0xFFFFFF)), rt::finiteOr(method["strength"], 4),
            rt::finiteOr(method["power"], 2), rt::toText(method["blend"].orElse("mix"))));
    }
}

rt::Ref<rt::scene::EnvMapMethod> makeEnvMap(const rt::Value& kind, const rt::Ref<rt::Texture>& cube)
{
    if (kind == "EnvMapMethod") return rt::make<rt::scene::EnvMapMethod>(cube);
    if (kind == "FresnelEnvMapMethod") return rt::make<rt::scene::FresnelEnvMapMethod>(cube);
    return rt::make<rt::scene::RefractionEnvMapMethod>(cube);
}

} // namespace

// --- Copies

rt::Ref<ModelCopy> ResourceData::Clone(bool simple)
{
    const auto copy = rt::make<ModelCopy>(mesh.empty() ? ANIMATION_NONE : mesh[0].animationType, totalData);
    for (MeshData& data : mesh) {
        if (!(simple ? data.geometrySimple : data.geometry)) simple = bool(data.geometrySimple);
        copy->bodyList.push_back(cloneMesh(data, simple));
    }
    copy->textureInfo = textureInfo;
    copy->simple = simple;
    return copy;
}

rt::Ref<rt::scene::Mesh> ResourceData::cloneMesh(MeshData& data, bool simple)
{
    using rt::scene::Pools;
    const auto body = Pools::meshes().take(simple ? data.geometrySimple : data.geometry);
    body->id = body->name = data.textureID;
    if (data.sheet) { // its plane takes the size of each picture, so it cannot be shared
        body->setGeometry(Pools::planes().take(10, 10, true));
        body->setAnimator(rt::make<rt::scene::SpriteSheetAnimator>(data.sheet));
    } else if (data.skeleton) {
        body->setAnimator(Pools::skeletonAnimators().take(data.animationSet, data.skeleton));
        mergeAnimations(data);
    }

    const rt::Value keys = totalData["mesh_texture"][data.textureID];
    body->setMaterial(makeMaterial(keys[0], simple));
    for (std::size_t i = 1; i < body->subMeshes().size(); ++i)
        body->subMeshes()[i]->material = makeMaterial(keys[i].orElse(keys[0]), simple);
    return body;
}

void ResourceData::ReleaseCopy(const rt::Ref<ModelCopy>& copy)
{
    if (!copy) return;
    for (const auto& body : std::exchange(copy->bodyList, {}))
        rt::scene::Pools::meshes().giveBack(body); // its materials and its animator go with it
    copy->totalData = copy->textureInfo = {};
}

// --- Clips

// Each pack only once, since a new action takes the place of the old one with all that was written into that.
void ResourceData::mergeAnimations(MeshData& data)
{
    for (const auto& name : totalData["animation"].items()) {
        const auto packUrl = rt::toText(name);
        if (packUrl.empty() || data.hasAnimations(packUrl)) continue;
        const bool isNew = std::ranges::none_of(mesh, [&](auto& part) { return part.hasAnimations(packUrl); });
        auto use = ResourceManager::instance().Use(packUrl);
        if (const auto pack = use.record<ResourceData>(); pack && !pack->mesh.empty()) {
            data.addAnimations(packUrl);
            pack->mesh[0].animations->Copy(*data.animationSet);
            totalData.ensure("baseAct");
            if (isNew && totalData["createData"].truthy()) addActions(*pack->mesh[0].animations);
        }
        use.giveBack(ResourceManager::usualKeepTime);
    }
    if (totalData["dfAniDataList"].truthy() && !data.hasAnimations(url)) {
        data.addAnimations(url);
        addActions(*data.animations);
    }
}

void ResourceData::addActions(const AnimationData& clips) const
{
    static const rt::Value emptyFrame = rt::record({{"fight", rt::record()}});
    const auto actions = totalData.ensure("baseAct");
    for (const auto& clip : clips.animations) {
        const double length = std::ceil(clip->duration() / DefResObj::instance().framePeriod);
        const auto frames = std::size_t(std::clamp(length, 2.0, 100000.0)); // a file may claim any duration
        actions.set(clip->name(), rt::record({{"show", rt::array(std::vector(frames, emptyFrame))}}));
    }
}

void ResourceData::addClips(const AnimationData& clips) const
{
    const auto moving = std::ranges::find_if(mesh, [](const MeshData& data) { return bool(data.animationSet); });
    if (moving != mesh.end()) clips.Copy(*moving->animationSet);
}

// --- Materials

rt::Ref<rt::Texture> ResourceData::GetTexture(const std::string& key, bool simple) const
{
    for (const bool isSimple : {simple, !simple}) {
        const auto found = allTexture.find(isSimple ? key + simpleEnding : key);
        const auto data = found == allTexture.end() ? nullptr : found->second.record<TextureData>();
        if (!data) continue;
        data->CreateTextureGPU();
        return data->texture();
    }
    return {};
}

rt::Ref<rt::scene::Material> ResourceData::makeMaterial(const rt::Value& key, bool simple) const
{
    const auto material = rt::scene::Pools::textureMaterials().take();
    if (key.isNothing()) return material;
    material->texture = GetTexture(rt::toText(key), simple);
    SetMaterialAttri(*material, totalData["texture"][key], simple);
    return material;
}

void ResourceData::SetMaterialAttri(rt::scene::Material& material, const rt::Value& entry, bool simple) const
{
    for (const auto* name : materialAttributes)
        if (const auto value = entry[name]; !value.isUndefined()) material.set(name, value);
    if (!simple && entry["lightmap"].truthy()) addLightMap(material, entry);
    if (EquipPerforJudge::CouldPlay("FightergUseMethod")) addRimLights(material, entry["method"]);
    if (entry["diffuseTexture"].truthy() && EquipPerforJudge::CouldPlay("EnvMap")) addEnvMap(material, entry, simple);
    if (EquipPerforJudge::CouldPlay("ResourceHighEffect")) addRelief(material, entry, simple);
}

void ResourceData::addLightMap(rt::scene::Material& material, const rt::Value& entry) const
{
    if (!EquipPerforJudge::CouldPlay("LightMap") || param["noLightMap"].truthy()) return;
    if (url.find("world/role/") != url.npos && !EquipPerforJudge::CouldPlay("LightMapMonster")) return;

    auto blend = entry["lightmapBlendMode"].text();
    const bool isAllowed =
        EquipPerforJudge::CouldPlay("LightMapFree") || std::ranges::count(cheapLightMapBlends, blend);
    if (blend.empty() || !isAllowed) blend = cheapLightMapBlends[0];

    const auto lightMap = rt::make<rt::scene::LightMapMethod>(GetTexture(rt::toText(entry["lightmap"])), blend, true);
    lightMap->overLayRefresh = param["overLayRefresh"].truthy();
    lightMap->overLayState = rt::finiteOr(param["overLayState"], lightMap->overLayState);
    material.addMethod(lightMap);
}

void ResourceData::addEnvMap(rt::scene::Material& material, const rt::Value& entry, bool simple) const
{
    const auto cube = GetTexture(rt::toText(entry["diffuseTexture"]), simple);
    if (!cube) return;
    const auto method = makeEnvMap(entry["diffuseTextureMethod"], cube);
    method->alpha = rt::finiteOr(entry["diffuseTextureAlpha"], method->alpha);
    if (const auto mask = entry["diffuseTextureMask"]; mask.truthy())
        method->mask = GetTexture(rt::toText(mask), simple);
    material.addMethod(method);
}

void ResourceData::addRelief(rt::scene::Material& material, const rt::Value& entry, bool simple) const
{
    if (entry["bump"].truthy()) material.normalMap = GetTexture(rt::toText(entry["bump"]), simple);
    if (!entry["specularMap"].truthy()) return;
    material.specularMap = GetTexture(rt::toText(entry["specularMap"]), simple);
    material.gloss = 1;
    material.specular = 0.5;
    material.ambientColor = 0x303040;
    material.ambient = 1;
}

// --- In the cache

std::string ResourceData::GetUUID(const std::string& name) const { return Config::pathOf(name, url); }

void ResourceData::ReleaseTextureGPU()
{
    for (const auto& [key, use] : allTexture)
        use.record()->ReleaseTextureGPU();
}

void ResourceData::Release()
{
    for (const MeshData& data : std::exchange(mesh, {}))
        for (const auto& geometry : {data.geometry, data.geometrySimple})
            if (geometry) geometry->dispose();
    allTexture.clear();
    extendAnimations.clear();
    totalData = textureInfo = param = {};
}

} // namespace game::world
