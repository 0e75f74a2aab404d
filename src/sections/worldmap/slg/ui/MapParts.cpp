#include "sections/worldmap/slg/ui/MapParts.h"

#include "runtime/scene/DrawList.h"
#include "utils/FrameRate.h"

namespace game {

// --- Models

void MapModel::show(const std::string& id, const std::string& url, const rt::Ref<rt::scene::Container>& parent)
{
    if (!model_) {
        model_ = rt::make<world::DisplayObject>();
        model_->id = id;
        model_->SetParentContain(parent);
        model_->setUseShadow(world::DisplayObject::SHADOW_NONE);
    }
    if (model_->url() != url) model_->SetURL(url);
}

void MapModel::release()
{
    if (model_) std::exchange(model_, nullptr)->Release(keepSeconds_);
}

void MapModel::drawAsTown() const
{
    constexpr double townLayer = 15000;
    model_->SetMaterialAttri("alphaThreshold", 0);
    model_->SetMaterialAttri("alphaBlending", true);
    model_->setZOffset(townLayer);
    for (const auto& mesh : model_->bodyList())
        mesh->renderLayer = rt::scene::DrawList::backdropLayer;
}

void MapModel::advance(double ms) const
{
    if (!model_) return;
    model_->setFrameRate(ms * FrameRate::DEFAULT_FRAME_RATE / 1000);
    model_->isUpdate = false;
    model_->Update();
}

// --- Markers

rt::Ref<world::BaseParticle> MapMarker::play(const Look& look, const rt::Ref<rt::scene::Container>& on)
{
    const auto particle = world::BaseParticle::createParticle(rt::record({{"name", look.name},
                                                                          {"scale", look.scale},
                                                                          {"offsetX", look.offsetX},
                                                                          {"offsetY", look.offsetY},
                                                                          {"offsetZ", look.offsetZ}}),
                                                              on);
    const auto lift = [self = particle.get(), zOffset = look.zOffset] { self->setZOffset(zOffset); };
    lift();
    particle->addEventListener("complete", rt::handler(particle.get(), lift)); // again, for one that had to be loaded
    return particle;
}

void MapMarker::show(bool isDue, const Look& look, const MapModel& on)
{
    on ? show(isDue, look, on->pointer()) : remove();
}

void MapMarker::show(bool isDue, const Look& look, const rt::Ref<rt::scene::Container>& on)
{
    if (!isDue) return remove();
    if (!particle_) particle_ = play(look, on);
}

void MapMarker::remove()
{
    if (particle_) std::exchange(particle_, nullptr)->dispose();
}

void MapMarker::setVisible(bool isVisible) const
{
    if (particle_) particle_->setVisible(isVisible);
}

} // namespace game
