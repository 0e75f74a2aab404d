#include "utils/textures/BasicTexture.h"

#include "utils/ApplicationState.h"
#include "utils/textures/ColorTexture.h"
#include "utils/textures/TextureRestore.h"
#include "utils/view/View.h"

namespace game {

// --- Handles

rt::Ref<DynamicSubTexture> BasicTexture::getTexture(const rt::Key& requester, const rt::Key& key)
{
    if (!placeOf(key)) return {};
    initBasicTexture();
    const auto handle = rt::make<DynamicSubTexture>(rt::Ref(this), requester, key);
    const auto place = *placeOf(key);
    handle->setSize(place.frame.value_or(place.region));
    textures_.push_back(handle.get());
    show(*handle);
    return handle;
}

rt::Ref<DynamicSubTexture> BasicTexture::fromTexture(const rt::Ref<DynamicSubTexture>& source, const rt::Rect& region,
                                                     const std::optional<rt::Rect>& frame, bool rotated)
{
    if (!source) return {};
    const auto handle = rt::make<DynamicSubTexture>(rt::Ref(this), source->requester, source->key());
    handle->setSize(frame.value_or(region));
    handle->init(source, region, frame, rotated);
    textures_.push_back(handle.get());
    return handle;
}

void BasicTexture::dltTexture(const DynamicSubTexture& texture)
{
    std::erase(textures_, &texture);
    if (autoFree_) freeBasicTexture();
}

void BasicTexture::show(DynamicSubTexture& handle) const
{
    const auto place = texture_ ? placeOf(handle.key()) : std::nullopt;
    if (place)
        handle.init(texture_, place->region, place->frame, place->rotated);
    else
        handle.init(ColorTexture::defaultTexture(), ColorTexture::defaultRegion);
}

// --- The GPU texture

void BasicTexture::initBasicTexture(bool restore)
{
    if (texture_ || !canCreateTexture(restore)) return;
    texture_ = create();
    if (!texture_) return;
    texture_->owner = rt::Weak<rt::Counted>(this);
    for (auto* handle : textures_)
        if (!handle->isDerived()) show(*handle);
    onCreated();
}

bool BasicTexture::freeBasicTexture(bool force)
{
    if (!texture_ || (!force && !textures_.empty())) return false;
    const auto old = std::exchange(texture_, {});
    TextureRestore::dltTexture(old);
    old->dispose();
    for (auto* handle : textures_)
        if (!handle->isDerived()) show(*handle);
    return true;
}

bool BasicTexture::canCreateTexture(bool restore)
{
    if (restore && !isWanted()) return false;
    if (View::context3DReady() && ApplicationState::activate()) return true;
    View::addContext3DStateChangeHandler(rt::handler(this, &BasicTexture::onContext));
    ApplicationState::addHandler(rt::handler(this, &BasicTexture::onState));
    return false;
}

void BasicTexture::onContext(bool isReady)
{
    if (isReady) goOn();
}

void BasicTexture::onState(const rt::Key& state)
{
    if (state == ApplicationState::ACTIVATE) goOn();
}

void BasicTexture::goOn()
{
    View::dltContext3DStateChangeHandler(rt::handler(this, &BasicTexture::onContext));
    ApplicationState::dltHandler(rt::handler(this, &BasicTexture::onState));
    initBasicTexture(true);
}

} // namespace game
