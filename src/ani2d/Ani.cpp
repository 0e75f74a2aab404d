#include "ani2d/Ani.h"

#include "runtime/app/App.h"

namespace game {

const rt::Key Ani::COMPLETE{"complete"};

Ani::Ani(const rt::Key& aniKey, const rt::Ref<AniData>& data, const AniParam& param, bool isAutoDispose)
    : isAutoDispose(isAutoDispose),
      aniKey_(aniKey),
      data_(data),
      param_(param)
{
    for (const auto& config : data->config.layers) {
        layers_.push_back(rt::make<AniLayer>(config, *this));
        root_->addChild(layers_.back());
    }
    root_->setClipRect(data->config.clip);
    addChild(root_);
    onFrame();
}

void Ani::dispose()
{
    if (!data_) return;
    const rt::Ref<Ani> alive(this); // its parent may be the last who holds it
    removeFromParent();
    showRedPoint({});
    root_->removeAll();
    layers_.clear();
    param_ = {};
    AniResource::returnAniData(std::exchange(aniKey_, {}), std::move(data_));
    endLife(); // and with it the steps
}

// --- Time

void Ani::onFrame()
{
    if (isStopped_ || !data_) return;
    if (data_->config.advance(mFps_, rt::App::instance().frameRate()) || !isAutoDispose) return update();
    dispatchEvent(COMPLETE);
    dispose();
}

void Ani::gotoAndPlay(double frame)
{
    isStopped_ = false;
    mFps_ = frame;
    update();
}

void Ani::gotoAndStop(double frame)
{
    gotoAndPlay(frame);
    isStopped_ = true;
}

void Ani::update() const
{
    for (const auto& layer : layers_)
        layer->update(mFps_);
}

// --- Layers

rt::Ref<rt::Node2D> Ani::givenObject(const rt::Key& layer) const
{
    const auto given = layer ? param_.image.find(layer) : param_.image.end();
    return given == param_.image.end() ? nullptr : given->second;
}

rt::Ref<rt::Texture> Ani::getTexture(const rt::Key& pic) const
{
    const auto given = param_.texture.find(pic);
    return given == param_.texture.end() ? data_->getTexture(pic) : given->second;
}

rt::Ref<AniLayer> Ani::find(const rt::Key& name) const
{
    for (const auto& layer : layers_)
        if (const auto found = name ? layer->find(name) : nullptr) return found;
    return {};
}

void Ani::setDisplayObjectExt(const rt::Key& name, const AniLayerExt& ext) const
{
    if (const auto layer = find(name)) layer->setExt(ext);
}

void Ani::resetTexture(const rt::Key& pic, const rt::Ref<rt::Texture>& texture) const
{
    for (const auto& layer : layers_)
        layer->resetTexture(pic, texture);
}

std::optional<rt::Point> Ani::getPicWH(const rt::Key& pic) const
{
    if (!data_ || !data_->config.pictureSizes.contains(pic)) return {};
    return data_->config.pictureSizes.at(pic);
}

void Ani::moveClipEdge(Axis axis, bool isFarEdge, bool isCut)
{
    if (!data_) return;
    constexpr double far = AniConfig::far;
    const AniConfig& config = data_->config;
    rt::Rect clip = root_->clipRect().value_or(rt::Rect{-far, -far, config.width + 2 * far, config.height + 2 * far});
    double &start = axis == Axis::x ? clip.x : clip.y, &length = axis == Axis::x ? clip.width : clip.height;
    const double beyond = isCut ? 0 : far, box = axis == Axis::x ? config.width : config.height;
    const double end = isFarEdge ? box + beyond : start + length;
    if (!isFarEdge) start = -beyond;
    length = end - start;
    root_->setClipRect(clip);
}

} // namespace game
