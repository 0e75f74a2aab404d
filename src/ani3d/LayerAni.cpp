/*
 * Builds a tree of flat layers from the configuration and poses it for a given frame. LayerAni
 * holds a row of layers, and MoveAni is one layer that is itself such a row for the layers inside
 * it. Each update runs from the outside in: a layer works out its pose and opacity, then passes
 * the opacity on to its children. Searches and texture changes walk the same tree.
 */
#include "ani3d/LayerAni.h"

#include "ani3d/LayerAni3D.h"
#include "runtime/scene/Shapes.h"

namespace game {

namespace {
constexpr double layerDistance = 2;
}

// --- LayerAni

// Inner layers share the room between their own layer and the next one.
void LayerAni::init(const std::vector<AniLayerConfig>& layers, const LayerAni3D& ani)
{
    // Only a layer made by the loop below has extY above 0; the outermost row keeps 0 and stacks
    // its layers at heights 0, 2, 4. Three layers inside one of these get 2 / (3 + 1) = 0.5 each
    // and stand at 0.5, 1 and 1.5, so they stay below the next outer layer at 2.
    const bool isInner = extY > 0;
    const double distance = isInner ? extY / double(layers.size() + 1) : layerDistance;
    for (const auto& config : layers) {
        const auto layer = rt::make<MoveAni>();
        // Set before init, which reads it to space the layers inside this one.
        layer->extY = distance;
        layer->setY(distance * double(layers_.size() + isInner));
        layer->init(config, ani);
        layers_.push_back(layer);
        addChild(layer);
    }
}

void LayerAni::update(double frame)
{
    for (const auto& layer : layers_) {
        layer->alpha = shownAlpha_;
        layer->update(frame);
    }
}

rt::Ref<AniTeam> LayerAni::getDisplayObject(const rt::Key& name)
{
    for (const auto& layer : layers_)
        if (const auto found = layer->getDisplayObject(name)) return found;
    return {};
}

void LayerAni::resetTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material)
{
    for (const auto& layer : layers_)
        layer->resetTexture(pic, material);
}

void LayerAni::dispose()
{
    // The list is emptied first, so an update or a second dispose finds no layers.
    for (const auto& layer : std::exchange(layers_, {}))
        layer->dispose();
    AniTeam::dispose();
}

// --- MoveAni

void MoveAni::init(const AniLayerConfig& config, const LayerAni3D& ani)
{
    // Points into the shared data, which therefore has to outlive this layer's last update.
    config_ = &config;
    if (const auto item = ani.givenItem(config.name)) { // it keeps its own place within the box that it fills
        const auto box = rt::make<Container>();
        // Moves the item's origin from the middle of the layer to its corner: a layer 100 by 60
        // puts the box at x -50 and z -30.
        box->setPosition({-config.width / 2, 0, -config.height / 2});
        box->addChild(item);
        setShowObj(box);
    } else if (config.pic) {
        material_ = ani.getTexture(config.pic);
        picture_ =
            rt::make<rt::scene::Mesh>(rt::make<rt::scene::PlaneGeometry>(config.width, config.height), material_);
        picture_->setScaleZ(-1); // undoes the mirror of the whole layout
        picture_->uvRect = ani.getTextureUvRect(config.pic);
        setShowObj(picture_);
    }
    LayerAni::init(config.layers, ani);
}

void MoveAni::update(double frame)
{
    const AniPose pose = config_->at(frame);
    // The height y stays as the parent set it; the layout's y goes to z.
    setPosition({pose.x, y(), pose.y + extObj.y});
    setScale(pose.scaleX * extObj.scaleX, 1, pose.scaleY * extObj.scaleY);
    setRotationY(-glm::degrees(pose.rotation));
    // Opacities multiply down the tree: a layer at 0.5 inside one at 0.5 shows at 0.25.
    shownAlpha_ = alpha * pose.alpha;
    setVisible(shownAlpha_ > 0);
    showMaterial();
    LayerAni::update(frame);
}

void MoveAni::showMaterial()
{
    if (!picture_) return;
    const auto shared = rt::refCast<rt::scene::TextureMaterial>(material_);
    // Opaque layers use the shared material itself. So do those whose material is no
    // TextureMaterial, and they do not fade.
    if (shownAlpha_ >= 1 || !shared) return picture_->setMaterial(material_);
    if (!fading_) fading_ = rt::make<rt::scene::TextureMaterial>();
    // Copied anew each time, because resetTexture may have exchanged the shared material since.
    fading_->texture = shared->texture;
    fading_->alphaThreshold = shared->alphaThreshold;
    fading_->alphaBlending = true;
    fading_->alpha = shownAlpha_;
    picture_->setMaterial(fading_);
}

rt::Ref<AniTeam> MoveAni::getDisplayObject(const rt::Key& name)
{
    // An empty name finds nothing here, so layers without a name are not taken for a match. The
    // layer itself comes before those inside it.
    return name && name == config_->name ? rt::Ref<AniTeam>(this) : LayerAni::getDisplayObject(name);
}

void MoveAni::resetTexture(const rt::Key& pic, const rt::Ref<rt::scene::Material>& material)
{
    if (picture_ && pic == config_->pic) {
        material_ = material;
        showMaterial();
    }
    LayerAni::resetTexture(pic, material);
}

} // namespace game
