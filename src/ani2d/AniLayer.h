// One layer of a playing animation, with the layers inside it. Its x and y are the middle of what it shows.
#pragma once

#include "ani2d/AniConfig.h"
#include "runtime/display/Image.h"
#include "runtime/display/Sprite.h"

namespace game {

class Ani;

// What a screen adds to the moves of a layer, for as long as the animation plays.
struct AniLayerExt
{
    double scaleX = 1, scaleY = 1; // factors
    double y = 0;                  // in the animation's own units
};

class AniLayer final : public rt::Sprite
{
public:
    AniLayer(const AniLayerConfig& config, const Ani& ani);

    void update(double frame);
    rt::Ref<AniLayer> find(const rt::Key& name); // itself or one inside
    void resetTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture);
    void setExt(const AniLayerExt& ext) { ext_ = ext; }

private:
    void showPicture(const rt::Ref<rt::Texture>& texture);
    void showObject(const rt::Ref<rt::Node2D>& object);

    const AniLayerConfig& config_; // of the data that the animation holds
    rt::Ref<rt::Image> image_;
    std::vector<rt::Ref<AniLayer>> layers_;
    AniLayerExt ext_;
};

} // namespace game
