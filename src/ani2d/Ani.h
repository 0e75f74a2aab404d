// One playing animation. AniManager makes it; whoever asked for it adds it to the display, places and scales it.
//
// It steps once a frame, as fast as its file wants, whatever the frame rate. One that has an end raises COMPLETE there
// and is released, unless isAutoDispose is off. Then its aniKey is empty and it shows nothing any more.
#pragma once

#include "ani2d/AniLayer.h"
#include "ani2d/AniResource.h"
#include "basic/component/base/BaseSprite.h"

namespace game {

// What a screen puts into an animation; all of it stays the screen's.
struct AniParam
{
    AniParam() = default;
    template <std::derived_from<rt::Node2D> T>
    AniParam(const rt::Ref<T>& move) // it stands in the layer "move"
    {
        image["move"] = move;
    }

    std::unordered_map<rt::Key, rt::Ref<rt::Node2D>> image;    // objects by the names of the layers they stand in
    std::unordered_map<rt::Key, rt::Ref<rt::Texture>> texture; // by the names of the pictures they replace
};

class Ani final : public BaseSprite
{
public:
    static const rt::Key COMPLETE;

    Ani(const rt::Key& aniKey, const rt::Ref<AniData>& data, const AniParam& param, bool isAutoDispose);
    ~Ani() override { Ani::dispose(); }
    void dispose() override; // as AniManager::disposeAni

    const rt::Key& aniKey() const { return aniKey_; }                               // none once it is released
    int totleTime() const { return data_ ? data_->config.fpsNum : 0; }              // frames; 0: it has no end
    double realWidth() const { return data_ ? data_->config.width * scaleX() : 0; } // of its box
    double realHeight() const { return data_ ? data_->config.height * scaleY() : 0; }

    double mFps() const { return mFps_; } // the frame that it shows, with fractions
    void gotoAndPlay(double frame);       // shows the frame at once
    void gotoAndStop(double frame);
    void stop() { isStopped_ = true; }
    void start() { isStopped_ = false; }
    void onFrame(); // one step

    // A layer by its name; none when there is no such layer.
    rt::Ref<rt::Node2D> getDisplayObject(const rt::Key& name) const { return find(name); }
    void setDisplayObjectExt(const rt::Key& name, const AniLayerExt& ext) const;
    void resetTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture) const; // wherever the picture shows
    std::optional<rt::Point> getPicWH(const rt::Key& pic) const; // its natural size, if the file lists it
    rt::Ref<rt::Node2D> showDis() const { return givenObject("move"); }

    // --- Whether anything shows beyond an edge of its box. At first the file says so.
    void setUpClip(bool isCut) { moveClipEdge(Axis::y, false, isCut); }
    void setDownClip(bool isCut) { moveClipEdge(Axis::y, true, isCut); }
    void setLeftClip(bool isCut) { moveClipEdge(Axis::x, false, isCut); }
    void setRightClip(bool isCut) { moveClipEdge(Axis::x, true, isCut); }

    bool isAutoDispose;

protected:
    double getShowWidth() override { return data_ ? data_->config.width : 0; }

private:
    friend class AniLayer;
    rt::Ref<rt::Node2D> givenObject(const rt::Key& layer) const;
    rt::Ref<rt::Texture> getTexture(const rt::Key& pic) const;
    rt::Ref<AniLayer> find(const rt::Key& name) const;
    void update() const;
    void moveClipEdge(Axis axis, bool isFarEdge, bool isCut);

    rt::Key aniKey_;
    rt::Ref<AniData> data_;
    AniParam param_;
    rt::Ref<rt::Sprite> root_ = rt::make<rt::Sprite>();
    std::vector<rt::Ref<AniLayer>> layers_;
    double mFps_ = 0;
    bool isStopped_ = false;
};

} // namespace game
