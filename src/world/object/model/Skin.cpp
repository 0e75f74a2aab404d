#include "world/object/model/Skin.h"

#include "world/effect/SuperParticle.h"
#include "world/manager/data/ResourceData.h"
#include "world/object/DisplayObject.h"

namespace game::world {

namespace {

void showLightMap(const rt::scene::Material& material, const rt::Ref<rt::Texture>& texture, double overLayState)
{
    const auto method = material.firstMethod<rt::scene::LightMapMethod>();
    if (!method) return;
    method->texture = texture;
    method->overLayState = overLayState;
}

} // namespace

void Skin::SetTexture(const rt::Ref<rt::Texture>& texture, const std::string& meshID, int subMesh,
                      const rt::Value& attributes) const
{
    const bool takesAttributes = !attributes.isNothing() && !meshID.empty() && subMesh >= 0;
    for (const auto& material : model_.materials(meshID, subMesh)) {
        material->set("texture", texture);
        if (takesAttributes) model_.orgData()->SetMaterialAttri(*material, attributes);
    }
}

void Skin::SetOneTextureByName(const std::string& textureId, const std::string& meshID, int subMesh,
                               bool withAttributes) const
{
    if (const auto texture = GetTextureByTextureId(textureId))
        SetTexture(texture, meshID, subMesh, withAttributes ? model_.totalData()["texture"][textureId] : rt::Value());
}

rt::Ref<rt::Texture> Skin::GetTextureByTextureId(const std::string& id) const
{
    const auto role = model_.orgData();
    return role ? role->GetTexture(id) : nullptr;
}

// On the first mesh; a temporary texture counts before the role's own.
void Skin::show(int subMesh, const rt::Value& textureId) const
{
    const auto name = rt::toText(textureId);
    const auto temporary = tmpChangeTxt_.find(name);
    const auto texture = temporary == tmpChangeTxt_.end() ? GetTextureByTextureId(name) : temporary->second;
    if (texture && model_.body() && subMesh >= 0) SetTexture(texture, model_.body()->id, subMesh);
}

void Skin::RefreshTmpTxt() const
{
    if (!model_.body()) return;
    const auto ids = model_.totalData()["mesh_texture"][model_.body()->name];
    for (int i = 0; i < ids.size(); ++i)
        show(i, ids[i]);
}

void Skin::changeWithAction(const std::string& oldAction) const
{
    if (!model_.body()) return;
    const auto actions = model_.totalData()["baseAct"], usual = model_.totalData()["mesh_texture"][model_.body()->name];
    for (const auto& swap : actions[oldAction]["texture"].items())
        show(rt::toInt(swap["subMesh"]), usual[rt::toInt(swap["subMesh"])].orElse(usual[0]));
    for (const auto& swap : actions[model_.action()]["texture"].items())
        show(rt::toInt(swap["subMesh"]), swap["texture"]);
}

void Skin::ResetPaticleTextureByName(const std::string& name, const rt::Ref<rt::Texture>& texture) const
{
    if (model_.particle()) model_.particle()->ResetTextureByName(name, texture);
}

// --- Light maps

void Skin::SetLightMapTexture(const rt::Ref<rt::Texture>& texture, const std::string& meshID, int subMesh,
                              double overLayState) const
{
    for (const auto& material : model_.materials(meshID, subMesh))
        showLightMap(*material, texture, overLayState);
}

void Skin::ResetLightMap(double overLayState) const
{
    if (overLayState == 0) overLayState = rt::toNumber(model_.loadParam["overLayState"].orFalsy(1));
    forLightMaps([&](Material& material, const auto& texture) { showLightMap(material, texture, overLayState); });
}

void Skin::setDebugUseLightMap(bool use)
{
    if (!model_.body() || std::exchange(debugUseLightMap_, use) == use) return;
    for (const auto& material : model_.materials())
        while (const auto method = material->firstMethod<rt::scene::LightMapMethod>())
            material->removeMethod(method);
    if (!use) return;
    forLightMaps([](Material& material, const auto& texture) {
        material.addMethod(rt::make<rt::scene::LightMapMethod>(texture, "softLight"));
    });
}

// Each material for which the descriptor names a light map.
void Skin::forLightMaps(const std::function<void(Material&, const rt::Ref<rt::Texture>&)>& visit) const
{
    for (const auto& mesh : model_.bodyList()) {
        const auto ids = model_.totalData()["mesh_texture"][mesh->name];
        for (int i = 0; const auto& material : model_.materials(mesh->id)) {
            const auto lightMap = model_.totalData()["texture"][ids[i++]]["lightmap"];
            if (const auto texture = GetTextureByTextureId(rt::toText(lightMap))) visit(*material, texture);
        }
    }
}

void Skin::noteLightMaps()
{
    debugUseLightMap_ = std::ranges::any_of(model_.materials(), [](const rt::Ref<Material>& one) {
        return bool(one->firstMethod<rt::scene::LightMapMethod>());
    });
}

} // namespace game::world
