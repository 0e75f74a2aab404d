// A keyed animation that plays among 3D models. Seen from above it looks as in 2D, with its lower left corner at the
// origin. AniManager3D makes it and ends it.
#pragma once

#include "ani3d/LayerAni.h"
#include "ani3d/LayerAni3DData.h"

namespace game {

struct Ani3DParam
{
    std::unordered_map<rt::Key, rt::Ref<AniTeam>> image{};               // items, by the name of their layer
    std::unordered_map<rt::Key, rt::Ref<rt::scene::Material>> texture{}; // in place of pictures
};

class LayerAni3D final : public rt::scene::Container
{
public:
    static constexpr auto COMPLETE = "complete"; // it has passed its last frame, and ends by itself

    LayerAni3D(const rt::Key& aniKey, const rt::Ref<LayerAni3DData>& data, Ani3DParam param, bool isAutoDispose);
    void dispose() override;
    const rt::Key& aniKey() const { return aniKey_; } // none once it has ended

    // --- Time
    void onFrame();
    void playFrom(double frame);
    void stopAt(double frame);
    void start() { isStopped_ = false; }
    void stop() { isStopped_ = true; }
    double mFps() const { return mFps_; } // the frame that is shown
    int totleTime() const { return data_ ? data_->config.fpsNum : 0; }
    bool isAutoDispose;

    // --- Layers
    double realWidth() const { return data_ ? data_->config.width * scaleX() : 0; }
    double realHeight() const { return data_ ? data_->config.height * scaleZ() : 0; }
    rt::Ref<AniTeam> getDisplayObject(const rt::Key& name) const { return layers_->getDisplayObject(name); }
    void setDisplayObjectExt(const rt::Key& name, const AniLayerExt& ext) const;
    void resetTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material) const;
    std::optional<rt::Point> getPicWH(const rt::Key& pic) const;

    // --- For its layers
    rt::Ref<AniTeam> givenItem(const rt::Key& layer) const;
    rt::Ref<rt::scene::Material> getTexture(const rt::Key& pic) const;
    rt::Rect getTextureUvRect(const rt::Key& pic) const { return data_->getTextureRect(pic); }

private:
    rt::Key aniKey_;
    rt::Ref<LayerAni3DData> data_;
    Ani3DParam param_;
    rt::Ref<LayerAni> layers_ = rt::make<LayerAni>();
    double mFps_ = 0;
    bool isStopped_ = false;
};

} // namespace game
