// How a fighter looks. His props look as he does, and so does what stands over his head.
#include "world/object/HeadDisplay.h"
#include "world/object/SceneObject.h"

namespace game::world {

void SceneObject::SetFutureShowState(const rt::Value& state)
{
    if (const auto kind = state["AIControlType"]; !kind.isNothing()) {
        if (kind != "warnMusic") return;
        state.set("monsterId", id);
        if (const auto player = master.lock()) player->dispatchEvent(WorldEvent::FUTURESHOWSTATE, state);
        return;
    }
    if (!state["type"].isNothing()) dispatchEvent(WorldEvent::FUTURESHOWSTATE, state);
    if (state["hide"].truthy())
        signs.HideAttackRange(state);
    else if (!state["action"].isNothing() && !state["mode"].isNothing())
        signs.ShowAttackRange(rt::toInt(state["mode"]), state["action"].text(), state["showAttackRangeType"].text());
}

void SceneObject::DisplayFrame(int frame)
{
    DisplayObject::DisplayFrame(frame);
    if (isInFrustumActive) isInFrustumCash = isInFrustum();
    mind.lookAround(frame);
}

void SceneObject::setVisible(bool visible)
{
    DisplayObject::setVisible(visible);
    if (!outfit.isVisibilityKept()) outfit.SetPropVisible(visible);
    signs.head().setVisible(visible);
}

void SceneObject::setAlpha(double alpha)
{
    DisplayObject::setAlpha(alpha);
    outfit.forModels([&](DisplayObject& model) { model.setAlpha(alpha); });
    signs.head().setAlpha(alpha);
}

void SceneObject::setReveal(int state)
{
    reveal_ = state;
    SetRevealXrayMethod(state == REVEAL_HIDDEN && (isOnMastersSide() || !revealEnable) ? REVEAL_SILHOUETTE : state);
    dispatchEvent(WorldEvent::SETREVEAL);
}

void SceneObject::setUseShadow(int mode)
{
    DisplayObject::setUseShadow(mode);
    outfit.shareLights();
}

void SceneObject::SetLightShadows(bool on, const std::string& meshID, bool yMeshOnly)
{
    DisplayObject::SetLightShadows(on, meshID, yMeshOnly);
    outfit.shareLights();
}

void SceneObject::SetLightPicker(bool on, const std::string& meshID, bool yMeshOnly)
{
    DisplayObject::SetLightPicker(on, meshID, yMeshOnly);
    outfit.shareLights();
}

void SceneObject::AddMethod(const rt::Ref<Method>& method)
{
    outfit.forModels([&](DisplayObject& model) { model.AddMethod(method); });
    DisplayObject::AddMethod(method);
}

void SceneObject::RemoveMethod(const rt::Ref<Method>& method)
{
    outfit.forModels([&](DisplayObject& model) { model.RemoveMethod(method); });
    DisplayObject::RemoveMethod(method);
}

void SceneObject::SetMaterialAttri(const rt::Key& attribute, const rt::Value& value, const std::string& meshID,
                                   int subMesh)
{
    const bool fitsOnlyTheBody = attribute.text() == "specularMap" || attribute.text() == "normalMap";
    if (!fitsOnlyTheBody) outfit.forModels([&](DisplayObject& model) { model.SetMaterialAttri(attribute, value); });
    DisplayObject::SetMaterialAttri(attribute, value, meshID, subMesh);
}

} // namespace game::world
