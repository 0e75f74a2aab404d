// How a model looks: its shadow, the lights on it, its materials, and how far one sees through it.
#include "world/object/DisplayObject.h"

#include "runtime/scene/Pools.h"
#include "world/effect/SuperParticle.h"
#include "world/manager/HighLightManager.h"
#include "world/manager/data/ResourceData.h"
#include "world/map/Map.h"

namespace game::world {

namespace {

constexpr auto shadowPath = "fight/atf/shadow.atf";
constexpr double shadowAboveGround = 3, shadowLostPerUnit = 0.003, faintestShadow = 0.1;

} // namespace

// --- With each body

void DisplayObject::applyLooks()
{
    // The setters below keep their arguments in fields, and this method plays them back on the
    // meshes of a new body.
    skin.noteLightMaps();

    const auto described = totalData_["fight"]["useShadow"].orElse(totalData_["useShadow"]);
    // Equal values mean that nobody has chosen a mode since the role's data set it, so the new
    // data may replace it. An explicit setUseShadow resets shadowOfRole_ and so outlives a change
    // of body.
    const bool isLeftToRole = useShadow_ == shadowOfRole_;
    // This must be read before setUseShadow, which changes both fields. It keeps casting that was
    // switched on apart from the role, and SetCastShadows below restores it.
    const bool casts = castShadows_ && shadowOfRole_ != SHADOW_CAST;
    setUseShadow(isLeftToRole ? rt::toInt(described) : useShadow_);
    // setUseShadow has just cleared this mark, so it is set again to show that the mode came from
    // the data.
    if (isLeftToRole) shadowOfRole_ = useShadow_;
    DisplayFrameShadow();
    if (lightPicker_) SetLightPicker(true, lightMesh_, lightsYMeshOnly_);
    if (lightShadows_) SetLightShadows(true, shadowMesh_, lightsYMeshOnly_);
    if (casts) SetCastShadows(true);
    // For this and for meshTop, -1 means that no value was set.
    if (xRayNoActive != -1) SetxRayNoActive(xRayNoActive);
    if (meshTop != -1) SetMeshTop(meshTop);
    if (revealState_ == 0) setReveal(REVEAL_HIDDEN);

    if (selfColorMatrixMethod) AddMethod(selfColorMatrixMethod);
    for (const auto& record : selfMethodDataArr.items()) {
        if (record["type"] != "FogMethod") continue;
        // The fogs are made anew from their records and kept in selfMethodArr_, because
        // removeOwnMethods needs the same objects to take them off again.
        selfMethodArr_.push_back(rt::make<rt::scene::FogMethod>(
            record["minDistance"].number(), record["maxDistance"].number(), rt::toUint(record["fogColor"]), true));
        AddMethod(selfMethodArr_.back());
    }
    // The shadow's size without the fade: the field wins over the data, and the data over 1. With
    // no shadowScaleX, a shadowScale of 2 and a scaleX of 1.5 it is 3.
    const auto size = totalData_["shadowScaleX"].orElse(totalData_["shadowScale"]);
    boundScale = shadowScale.value_or(rt::finiteOr(size, 1)) * scaleX();
}

void DisplayObject::removeOwnMethods()
{
    if (selfColorMatrixMethod) RemoveMethod(selfColorMatrixMethod);
    // The exchange empties the list before the loop, so no fog stays noted as being on the body.
    for (const auto& fog : std::exchange(selfMethodArr_, {}))
        RemoveMethod(fog);
}

void DisplayObject::releaseLooks()
{
    // The manager is told by id while the mesh is still held; only then does the mesh go back to
    // the pool.
    if (highLightObject_) HighLightManager::instance().BackOneHighLightMesh(id);
    for (auto* mark : {&highLightObject_, &shadow_})
        rt::scene::Pools::meshes().giveBack(std::exchange(*mark, nullptr));
    // Only the references are dropped here. Taking methods off the materials is the work of
    // removeOwnMethods and RemoveMethod.
    selfColorMatrixMethod = nullptr;
    xrayMethod_ = nullptr;
}

// --- Shadow

void DisplayObject::setUseShadow(int mode)
{
    useShadow_ = mode == 3 ? SHADOW_PLANE : mode;
    shadowOfRole_ = SHADOW_UNSET;
    // Without role data the mode is only remembered, and applyLooks puts it into effect with the
    // body.
    if (totalData_.isNothing()) return;
    if (useShadow_ == SHADOW_PLANE && !shadow_) {
        shadow_ = GroundMarks::make(shadowPath);
        // Its container lies 3 above the ground, so the mark lies 3.5 above it, and the highlight
        // at 4 in the same container covers it.
        shadow_->setY(0.5);
        shadowContain_->addChild(shadow_);
    }
    if (shadow_) shadow_->setVisible(useShadow_ == SHADOW_PLANE && visible_ && shadow_->material()->picture());
    // Casting is switched only when it differs from what the mode asks for.
    if (castShadows_ != (useShadow_ == SHADOW_CAST)) SetCastShadows(!castShadows_);
    shadowDirty_ = true;
}

void DisplayObject::ClearShadow() { GroundMarks::forget(shadowPath); }

void DisplayObject::refreshShadow()
{
    // The order of the two tests matters: without role data the flag is not consumed, and the
    // shadow is still placed later.
    if (!totalData_.isNothing() && std::exchange(shadowDirty_, false)) DisplayFrameShadow();
}

void DisplayObject::DisplayFrameShadow()
{
    // Only x and z of the sum are used, so the mark follows a bone sideways while its height comes
    // from the map or from the body.
    const Vec3 ground = position() + (shadowIgnoreSkeleton ? Vec3() : GetSkeletonPose(shadowSkeletonIndex_));
    const double height = shadowByBodyY ? y() : Map::instance().GetHeight(x(), y(), z());
    shadowContain_->setPosition({ground.x, height + shadowAboveGround, ground.z});
    scaleShadow();
}

// The higher the model is above the ground, the smaller and fainter its shadow.
void DisplayObject::scaleShadow()
{
    if (!shadow_ || !shadow_->visible()) return;
    // Heights count from the container, so a model standing on the ground is 3 below it and gets
    // 1.009, a little more than full size.
    const double fade = std::max(1 - shadowLostPerUnit * (y() - shadowContain_->y()), faintestShadow);
    const double usual = shadowScale.value_or(rt::finiteOr(totalData_["shadowScale"], 1));
    // shadowScaleFix replaces both data and fade; otherwise an axis without its own value takes
    // the usual size. A usual size of 2, a fade of 0.7 and a scaleX of 1.5 give 2.1.
    const auto along = [&](const char* axis) {
        return shadowScaleFix.value_or(rt::finiteOr(totalData_[axis], usual) * fade);
    };
    shadow_->material()->alpha = shadowScaleFix ? 1 : fade * alpha();
    shadow_->setScale(along("shadowScaleX") * scaleX(), along("shadowScaleY") * scaleY(),
                      along("shadowScaleZ") * scaleZ());
    boundScale = shadow_->scaleX();
}

void DisplayObject::setHighLightShadow(int kind)
{
    highLightShadow_ = kind;
    // The mesh is fetched once, for the first kind that is not 0; later calls only show or hide
    // it. After release none is fetched.
    if (kind && !highLightObject_ && !release_) {
        highLightObject_ = HighLightManager::instance().GetOneHighLightMesh(id, kind);
        highLightObject_->setY(4);
        shadowContain_->addChild(highLightObject_);
    }
    if (highLightObject_) highLightObject_->setVisible(kind);
}

// --- Lights

void DisplayObject::SetLightPicker(bool on, const std::string& meshID, bool yMeshOnly)
{
    lightPicker_ = on;
    lightMesh_ = meshID;
    // SetLightShadows writes the same field, so the last call decides for both. It must be set
    // before lightMeshes reads it.
    lightsYMeshOnly_ = yMeshOnly;
    lightMeshes(on, meshID, [](Material& material, bool on) {
        on ? Map::instance().AddMaterialLightPicker(material) : Map::instance().RemObjectLightPicker(material);
    });
}

void DisplayObject::SetLightShadows(bool on, const std::string& meshID, bool yMeshOnly)
{
    lightShadows_ = on;
    shadowMesh_ = meshID;
    lightsYMeshOnly_ = yMeshOnly;
    lightMeshes(on, meshID, [](Material& material, bool on) {
        on ? Map::instance().AddShadows(material) : Map::instance().RemShadows(material);
    });
}

void DisplayObject::lightMeshes(bool on, const std::string& meshID, void (*light)(Material&, bool)) const
{
    // The limit holds only for switching on without a named mesh. Switching off reaches the other
    // meshes too, so that lights given before the limit also go.
    const bool isRestricted = on && lightsYMeshOnly_ && meshID.empty();
    for (const auto& mesh : meshes(meshID))
        if (!isRestricted || mesh->id.find("_y") != std::string::npos) light(*mesh->material(), on);
}

void DisplayObject::SetCastShadows(bool on, const std::string& meshID)
{
    castShadows_ = on;
    if (particle_) particle_->SetParticleShadowByName(on);
    for (const auto& mesh : meshes(meshID))
        mesh->castsShadows = on;
}

// --- Materials

// The sub-mesh counts only together with a mesh.
std::vector<rt::Ref<rt::scene::Material>> DisplayObject::materials(const std::string& meshID, int subMesh) const
{
    std::vector<rt::Ref<Material>> list;
    for (const auto& mesh : meshes(meshID))
        for (int i = 0; const auto& part : mesh->subMeshes())
            if ((i++ == subMesh || subMesh < 0 || meshID.empty()) && part->material) list.push_back(part->material);
    return list;
}

void DisplayObject::AddMethod(const rt::Ref<Method>& method)
{
    const auto xray = rt::refCast<rt::scene::XrayMethod>(method);
    for (const auto& material : materials()) {
        // A material has one place for an x-ray method, apart from its list of other methods, so a
        // new one replaces the old.
        if (xray)
            material->xrayMethod = xray;
        else
            material->addMethod(method);
    }
    if (!xray || !body()) return;
    // The first one is kept, so that ActiveXrayMethod can put the same object back after a
    // removal.
    if (!xrayMethod_) xrayMethod_ = xray;
    for (const auto& mesh : bodyList())
        mesh->renderLayer = "avatar_layer";
}

void DisplayObject::RemoveMethod(const rt::Ref<Method>& method)
{
    const bool isXray = bool(rt::refCast<rt::scene::XrayMethod>(method));
    for (const auto& material : materials()) {
        // The place is emptied whichever x-ray method was passed. xrayMethod_ stays, with its
        // settings.
        if (isXray)
            material->xrayMethod = nullptr;
        else
            material->removeMethod(method);
    }
    if (!isXray) return;
    for (const auto& mesh : bodyList())
        mesh->renderLayer.clear();
}

bool DisplayObject::HasMethod(const rt::Ref<Method>& method) const
{
    // Without the test of the method, a null one would match an empty x-ray place. The first
    // body's material answers for the whole model.
    return method && body() && (body()->material()->hasMethod(method) || body()->material()->xrayMethod == method);
}

void DisplayObject::SetMaterialAttri(const rt::Key& name, const rt::Value& value, const std::string& meshID,
                                     int subMesh)
{
    // Without a mesh id this map goes only to the main material of each body mesh, not to the
    // sub-meshes.
    if (meshID.empty() && name.text() == "specularMap") {
        for (const auto& mesh : bodyList())
            mesh->material()->set(name, value);
        return;
    }
    // A method meant for the whole model is copied for each material, so that they do not share
    // one object. For a named mesh the value is passed as it is.
    const auto method = meshID.empty() ? value.as<Method>() : nullptr;
    for (const auto& material : materials(meshID, subMesh))
        material->set(name, method ? rt::Value(method->copy()) : value);
}

std::string DisplayObject::blendMode() const { return body() ? body()->material()->blendMode() : "normal"; }

void DisplayObject::setBlendMode(const std::string& mode)
{
    for (const auto& mesh : bodyList())
        mesh->material()->setBlendMode(mode);
}

void DisplayObject::RemoveBump()
{
    // oldBump_ changes only if a map is found, so a second call does not lose the map kept by the
    // first.
    for (const auto& mesh : bodyList())
        if (mesh->material()->normalMap) oldBump_ = mesh->material()->normalMap;
    setBump({});
}

void DisplayObject::setBump(const rt::Ref<rt::Texture>& normalMap)
{
    for (const auto& material : materials())
        material->normalMap = normalMap;
}

// --- Seeing through it

double DisplayObject::alpha() const
{
    if (particle_) return particle_->alpha();
    return bodyList().empty() ? 1 : bodyList()[0]->material()->alpha;
}

void DisplayObject::setAlpha(double alpha)
{
    if (particle_) return particle_->setAlpha(alpha);
    // Without a body the value is not kept, and alpha() goes on giving 1.
    if (!body()) return;
    for (const auto& material : materials())
        material->alpha = alpha;
    carried.setAlpha(alpha);
    // The marks get the plain value here; the next scaleShadow multiplies the shadow's by its fade
    // again.
    for (const auto& mark : {shadow_, highLightObject_})
        if (mark) mark->material()->alpha = alpha;
}

void DisplayObject::setAlphaRadius(double radius)
{
    alphaRadius_ = radius;
    // Radius 0 ends the fading and makes the model fully opaque again.
    if (radius != 0) return;
    dropFade();
    setAlpha(1);
}

rt::Ref<rt::scene::XrayMethod> DisplayObject::ActiveXrayMethod(bool)
{
    if (!xrayMethod_) xrayMethod_ = rt::make<rt::scene::XrayMethod>();
    if (!HasMethod(xrayMethod_)) AddMethod(xrayMethod_);
    return xrayMethod_;
}

void DisplayObject::SetRevealXrayMethod(int state)
{
    setAlpha(state == REVEAL_HIDDEN ? 0 : 1);
    if (state == REVEAL_SILHOUETTE) {
        ActiveXrayMethod()->shadow = true;
    } else if (xrayMethod_) {
        // This comes before the removal because the master keeps the method when plain, and would
        // otherwise keep the silhouette too. When hidden, he loses the method like the others.
        if (state == REVEAL_PLAIN) xrayMethod_->shadow = false;
        const bool staysSeenBehindWalls = state == REVEAL_PLAIN && isMaster();
        if (!staysSeenBehindWalls && HasMethod(xrayMethod_)) RemoveMethod(xrayMethod_);
    }
}

void DisplayObject::setReveal(int state)
{
    reveal_ = state;
    SetRevealXrayMethod(state);
}

void DisplayObject::setRevealState(int state)
{
    // Without a body only the state is stored; applyLooks then hides a new body if it is 0.
    if (std::exchange(revealState_, state) != state && body()) setReveal(state ? REVEAL_PLAIN : REVEAL_HIDDEN);
}

void DisplayObject::SetxRayNoActive(int flag)
{
    xRayNoActive = flag;
    if (particle_) particle_->SetxRayNoActive(flag);
    for (const auto& mesh : bodyList())
        mesh->material()->xrayType = flag == 1;
}

void DisplayObject::SetMeshTop(int flag)
{
    meshTop = flag;
    if (particle_) particle_->SetMeshTop(flag);
}

} // namespace game::world
