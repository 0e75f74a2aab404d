// The meshes of one effect, one for each entry of its file, and the animator that plays them together.
#pragma once

#include "particle/animators/ParticleGroupAnimator.h"
#include "particle/animators/ParticleInstanceProperty.h"

namespace game::particle {

rt::Ref<rt::scene::ParticleFollowState> followStateOf(const rt::scene::Mesh& mesh); // none unless it leaves a trail

class ParticleGroup : public rt::scene::Container
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    static constexpr auto alwaysInView = "particle"; // the style of a mesh that is never culled

    using Meshes = std::vector<rt::Ref<rt::scene::Mesh>>; // each with a material and a particle animator
    struct Facts                                          // the same for all instances of an effect
    {
        std::vector<std::optional<ParticleInstanceProperty>> instanceProperties = {}; // by mesh
        rt::Value customParameters = rt::record();
        std::vector<ParticleGroupEventProperty> eventList = {};
        double totalTime = 0; // seconds; -1: it loops
    };
    ParticleGroup(Meshes meshes, Facts facts); // neither takes the meshes as children nor starts them

    const Meshes& particleMeshes() const { return meshes_; }
    const Facts& facts() const { return facts_; }
    const rt::Value& customParamters() const { return facts_.customParameters; }
    rt::Value initialData() const { return customParamters()["dynamicData"]; }
    rt::Value animationData() const { return customParamters()["animationData"]; }
    double getMaxDurationTime() const; // the file's own play time, or else the total time

    const rt::Ref<ParticleGroupAnimator>& animator() const { return animator_; }
    void setAnimator(const rt::Ref<ParticleGroupAnimator>& animator);

    // --- All meshes
    double alpha() const { return alpha_; }
    virtual void setAlpha(double alpha);
    void setMeshAlpha(double alpha, double outSideAlpha); // from the second to the first, each mesh in proportion
    void setMeshxRay(int type);                           // 1: calls up no silhouette of what it hides
    void setMeshTop(int isOnTop);                         // nothing hides it
    void setMeshIsShowAll(int isShowAll);                 // never culled; -1: as the effect was loaded
    void setZOffset(double offset) override;
    void setMouseEnabled(bool enabled) override;
    virtual void setCastsShadows(bool casts);
    bool showBounds() const { return showBounds_; }
    void setShowBounds(bool shown);
    void releaseBitmapData(); // the pixels that are kept beside the GPU's

    // --- Those of one name
    void SetMeshVisible(std::string_view name, bool visible);
    void resetTextureByName(std::string_view name, const rt::Ref<rt::Texture>& texture);

    rt::Ref<Node> clone() const override; // throws: instances come from the player
    void clear() override;
    void dispose() override;

private:
    Meshes meshes_;
    Facts facts_;
    rt::Ref<ParticleGroupAnimator> animator_;
    double alpha_ = 1;
    bool showBounds_ = false;
};

} // namespace game::particle
