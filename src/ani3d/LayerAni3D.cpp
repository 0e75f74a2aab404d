/*
 * Runs one animation from its construction to its end. The constructor builds the layers, which
 * ask it for given items and materials, and onFrame then moves the time on and poses them. Past
 * the last frame it reports COMPLETE and disposes itself, unless isAutoDispose is false. An empty
 * data_ marks the end, after which onFrame does nothing and the sizes are 0.
 */
#include "ani3d/LayerAni3D.h"

#include "ani3d/LayerAni3DResource.h"
#include "runtime/app/App.h"

namespace game {

namespace {

// Searches depth first, so a layer's inner layers come before its next neighbour. If several show
// the picture, the first one found gives the size.
const AniLayerConfig* layerShowing(const rt::Key& pic, const std::vector<AniLayerConfig>& layers)
{
    for (const auto& layer : layers)
        if (const auto* found = layer.pic == pic ? &layer : layerShowing(pic, layer.layers)) return found;
    return nullptr;
}

} // namespace

LayerAni3D::LayerAni3D(const rt::Key& aniKey, const rt::Ref<LayerAni3DData>& data, Ani3DParam param, bool isAutoDispose)
    : isAutoDispose(isAutoDispose),
      aniKey_(aniKey),
      data_(data),
      param_(std::move(param))
{
    layers_->setScaleZ(-1); // the layout's y runs down the picture, and z up
    // With the mirror above, a layout y of 30 in a height of 100 lands at z 70, and the lower edge
    // at 0.
    layers_->setZ(data->config.height);
    // The layers call givenItem and getTexture during init, so data_ and param_ have to be set by
    // now.
    layers_->init(data->config.layers, *this);
    addChild(layers_);
    onFrame();
}

void LayerAni3D::dispose()
{
    if (!data_) return;
    const rt::Ref<LayerAni3D> alive(this); // its parent may be the last who holds it
    // The layers point into the configuration, so they go before data_ is let go.
    layers_->dispose();
    param_ = {};
    data_ = nullptr;
    // The reference is dropped before the data is given back. Emptying the key tells AniManager3D
    // to forget this animation; the 0 asks for no extra keeping time.
    LayerAni3DResource::returnAniData(std::exchange(aniKey_, {}), 0);
    Container::dispose();
}

// --- Time

void LayerAni3D::onFrame()
{
    if (isStopped_ || !data_) return;
    // Without isAutoDispose the layers go on being updated even when advance returns false.
    if (data_->config.advance(mFps_, rt::App::instance().frameRate()) || !isAutoDispose) return layers_->update(mFps_);
    dispatchEvent(COMPLETE);
    dispose();
}

void LayerAni3D::playFrom(double frame)
{
    start();
    // Poses at once, so stopAt shows its frame although no later step will.
    layers_->update(mFps_ = frame);
}

void LayerAni3D::stopAt(double frame)
{
    playFrom(frame);
    stop();
}

// --- Layers

void LayerAni3D::setDisplayObjectExt(const rt::Key& name, const AniLayerExt& ext) const
{
    if (const auto item = getDisplayObject(name)) item->setDisplayObjectExt(ext);
}

void LayerAni3D::resetTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material) const
{
    layers_->resetTexture(pic, material);
}

std::optional<rt::Point> LayerAni3D::getPicWH(const rt::Key& pic) const
{
    const auto* layer = data_ ? layerShowing(pic, data_->config.layers) : nullptr;
    if (!layer) return {};
    return rt::Point{layer->width, layer->height};
}

rt::Ref<AniTeam> LayerAni3D::givenItem(const rt::Key& layer) const
{
    return param_.image.contains(layer) ? param_.image.at(layer) : nullptr;
}

rt::Ref<rt::scene::Material> LayerAni3D::getTexture(const rt::Key& pic) const
{
    // A material given by the caller wins over the shared one.
    return param_.texture.contains(pic) ? param_.texture.at(pic) : data_->getTexture(pic);
}

} // namespace game
