/*
 * Binds the meshes of an effect to one animator and passes settings on to all of them or to those
 * of one name. The constructor applies each mesh's instance property and hands its time offset to
 * the animator. Most setters write straight to the meshes or their materials, so they act on what
 * the group holds at that moment. Clearing stops the animator first and then lets go of the meshes
 * and facts.
 */
#include "particle/entities/ParticleGroup.h"

#include "particle/TextureParticleData.h"
#include "runtime/value/Convert.h"

namespace game::particle {

namespace {

rt::scene::TextureMaterial* texturedMaterialOf(const rt::scene::Mesh& mesh)
{
    // Null for a plain colour, which has no texture to exchange and is passed over by the callers.
    return dynamic_cast<rt::scene::TextureMaterial*>(mesh.material().get());
}

rt::Ref<rt::scene::Method> onTopMethod()
{
    // One method object serves all groups, so setMeshTop can find and remove later what it added
    // before.
    auto& method = rt::singleton<rt::Ref<rt::scene::XrayMethod>>();
    if (!method) method = rt::make<rt::scene::XrayMethod>();
    method->onTop = true;
    return method;
}

} // namespace

rt::Ref<rt::scene::ParticleFollowState> followStateOf(const rt::scene::Mesh& mesh)
{
    using namespace rt::scene;
    // The mesh must have a particle animator; only a missing follow state yields null.
    return rt::refCast<ParticleFollowState>(mesh.particleAnimator()->state(ParticleFollowNode::nodeName));
}

const rt::ClassInfo& ParticleGroup::classInfo()
{
    // The setter is virtual, so a change through the property also reaches an override in a
    // derived class.
    static const auto info = rt::describe<ParticleGroup>("ParticleGroup", Container::classInfo())
                                 .property("alpha", &ParticleGroup::alpha, &ParticleGroup::setAlpha);
    return info;
}

ParticleGroup::ParticleGroup(Meshes meshes, Facts facts) : meshes_(std::move(meshes)), facts_(std::move(facts))
{
    // From here on every mesh has an entry: missing ones become empty, and surplus ones are cut
    // off.
    facts_.instanceProperties.resize(meshes_.size());
    std::vector<ParticleGroupAnimator::Member> members;
    for (std::size_t i = 0; i < meshes_.size(); ++i) {
        const auto& property = facts_.instanceProperties[i];
        if (property) property->apply(*meshes_[i]);
        // Seconds become whole milliseconds, 1.5 to 1500; a mesh without a property starts with
        // the group.
        members.push_back(
            {rt::Ref(meshes_[i]->particleAnimator()), property ? rt::toInt(property->timeOffset * 1000) : 0});
    }
    animator_ = rt::make<ParticleGroupAnimator>(std::move(members), facts_.eventList);
}

double ParticleGroup::getMaxDurationTime() const
{
    // A play time that is absent, not finite or 0 leaves the decision to the total time.
    const double playTime = rt::finiteOr(initialData()["playTime"], 0);
    return playTime != 0 ? playTime : facts_.totalTime;
}

void ParticleGroup::setAnimator(const rt::Ref<ParticleGroupAnimator>& animator)
{
    // The old animator is cleared after the new one is in place, and setting the same one again
    // must not clear it. Null is not allowed, since clear() calls the animator without a check.
    if (animator != animator_) std::exchange(animator_, animator)->clear();
}

// --- All meshes

void ParticleGroup::setAlpha(double alpha)
{
    alpha_ = alpha;
    // Overwrites what the meshes had, so differences between them are lost; setMeshAlpha keeps
    // them.
    for (const auto& mesh : meshes_)
        mesh->material()->alpha = alpha;
}

void ParticleGroup::setMeshAlpha(double alpha, double outSideAlpha)
{
    if (alpha == 0 || outSideAlpha == 0) return; // no proportion leads back from 0
    for (const auto& mesh : meshes_) {
        mesh->material()->alphaBlending = true;
        // From 0.8 to 0.5 the factor is 0.625, so a mesh at 0.4 goes to 0.25. Calls build on each
        // other, and alpha_ does not follow.
        mesh->material()->alpha *= alpha / outSideAlpha;
    }
}

void ParticleGroup::setMeshxRay(int type)
{
    for (const auto& mesh : meshes_)
        mesh->material()->xrayType = type == 1;
}

void ParticleGroup::setMeshTop(int isOnTop)
{
    const auto method = onTopMethod();
    for (const auto& mesh : meshes_) {
        auto* material = texturedMaterialOf(*mesh);
        // Passes over materials that are already as wanted, so that repeated calls do not add the
        // method twice.
        if (!material || material->hasMethod(method) == (isOnTop != 0)) continue;
        isOnTop ? material->addMethod(method) : material->removeMethod(method);
    }
}

void ParticleGroup::setMeshIsShowAll(int isShowAll)
{
    if (isShowAll == -1) isShowAll = rt::toInt(customParamters()["isShowAll"]);
    // Still -1 means that the effect does not decide either, and the draw styles stay as they are.
    if (isShowAll == -1) return;
    for (const auto& mesh : meshes_) // a trail lies far from where its mesh stands
        mesh->drawStyle = isShowAll || followStateOf(*mesh) ? alwaysInView : "";
}

void ParticleGroup::setZOffset(double offset)
{
    Container::setZOffset(offset);
    // The group does not take its meshes as children, so each gets the offset itself.
    for (const auto& mesh : meshes_)
        mesh->setZOffset(offset);
}

void ParticleGroup::setMouseEnabled(bool enabled)
{
    for (const auto& mesh : meshes_)
        mesh->setMouseEnabled(enabled);
}

void ParticleGroup::setCastsShadows(bool casts)
{
    for (const auto& mesh : meshes_)
        mesh->castsShadows = casts;
}

void ParticleGroup::setShowBounds(bool shown)
{
    showBounds_ = shown;
    for (const auto& mesh : meshes_)
        mesh->showBounds = shown;
}

void ParticleGroup::releaseBitmapData()
{
    // The record behind a texture is shared by the instances of an effect, so its bitmap goes for
    // all of them.
    for (const auto& mesh : meshes_)
        if (const auto* material = texturedMaterialOf(*mesh)) TextureParticleData::releaseBitmapOf(material->texture);
}

// --- Those of one name

void ParticleGroup::SetMeshVisible(std::string_view name, bool visible)
{
    // Names may repeat: each mesh that bears this one is switched.
    for (const auto& mesh : meshes_)
        if (mesh->name == name) mesh->setVisible(visible);
}

void ParticleGroup::resetTextureByName(std::string_view name, const rt::Ref<rt::Texture>& texture)
{
    for (const auto& mesh : meshes_)
        if (auto* material = texturedMaterialOf(*mesh); material && mesh->name == name) material->texture = texture;
}

// --- End

rt::Ref<rt::scene::Node> ParticleGroup::clone() const { throw rt::Error("不应该走到这里，如果走到，立刻找"); }

// The animator stays, stopped and without members, so that whoever still holds the group does no harm.
void ParticleGroup::clear()
{
    // Keeps the group alive to the end of the call, should something released here hold the last
    // reference to it.
    const rt::Ref self(this);
    animator_->clear();
    meshes_.clear();
    facts_ = {};
    alpha_ = 1;
    showBounds_ = false;
    Container::clear();
}

void ParticleGroup::dispose()
{
    // Needed here as well: the reference inside clear() ends with it, and the base is still to be
    // disposed.
    const rt::Ref self(this);
    clear();
    Container::dispose();
}

} // namespace game::particle
