// The layers of a 3D animation, each a little above the one before.
#pragma once

#include "ani3d/AniTeam.h"
#include "runtime/scene/Mesh.h"

namespace game {

class LayerAni3D;

class LayerAni : public AniTeam
{
public:
    void init(const std::vector<AniLayerConfig>& layers, const LayerAni3D& ani);

    void update(double frame) override;
    rt::Ref<AniTeam> getDisplayObject(const rt::Key& name) override;
    void resetTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material) override;
    void dispose() override;

protected:
    double shownAlpha_ = 1; // with that of the layers around it

private:
    std::vector<rt::Ref<AniTeam>> layers_;
};

// One layer, with those inside it. It shows its picture, or the item that was given under its name.
class MoveAni final : public LayerAni
{
public:
    void init(const AniLayerConfig& config, const LayerAni3D& ani);

    void update(double frame) override;
    rt::Ref<AniTeam> getDisplayObject(const rt::Key& name) override;
    void resetTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material) override;

private:
    void showMaterial();

    const AniLayerConfig* config_ = nullptr; // of the data that the animation holds
    rt::Ref<rt::scene::Mesh> picture_;
    rt::Ref<rt::scene::Material> material_;      // which others show too,
    rt::Ref<rt::scene::TextureMaterial> fading_; // so it fades in one of its own
};

} // namespace game
