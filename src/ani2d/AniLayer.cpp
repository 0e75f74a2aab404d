#include "ani2d/AniLayer.h"

#include "ani2d/Ani.h"

namespace game {

AniLayer::AniLayer(const AniLayerConfig& config, const Ani& ani) : config_(config)
{
    if (const auto object = ani.givenObject(config.name))
        showObject(object);
    else if (config.pic)
        showPicture(ani.getTexture(config.pic));
    for (const auto& inner : config.layers) {
        layers_.push_back(rt::make<AniLayer>(inner, ani));
        addChild(layers_.back());
    }
}

void AniLayer::showPicture(const rt::Ref<rt::Texture>& texture)
{
    image_ = rt::make<rt::Image>(texture);
    if (config_.width > 0) image_->setWidth(config_.width);
    if (config_.height > 0) image_->setHeight(config_.height);
    image_->moveTo(-image_->width() / 2, -image_->height() / 2);
    addChild(image_);
}

// The object keeps the place that its owner gave it, within the box that it fills here.
void AniLayer::showObject(const rt::Ref<rt::Node2D>& object)
{
    const auto box = rt::make<rt::Sprite>();
    box->moveTo(-config_.width / 2, -config_.height / 2);
    box->addChild(object);
    addChild(box);
}

void AniLayer::update(double frame)
{
    const AniPose pose = config_.at(frame);
    moveTo(pose.x, pose.y + ext_.y);
    setScaleX(pose.scaleX * ext_.scaleX);
    setScaleY(pose.scaleY * ext_.scaleY);
    setRotation(pose.rotation);
    setAlpha(pose.alpha);
    for (const auto& layer : layers_)
        layer->update(frame);
}

rt::Ref<AniLayer> AniLayer::find(const rt::Key& name)
{
    if (name == config_.name) return rt::Ref(this);
    for (const auto& layer : layers_)
        if (const auto found = layer->find(name)) return found;
    return {};
}

void AniLayer::resetTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture)
{
    if (image_ && pic == config_.pic) image_->setTexture(texture);
    for (const auto& layer : layers_)
        layer->resetTexture(pic, texture);
}

} // namespace game
