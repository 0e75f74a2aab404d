// An effect that ends with its holder, if it has not ended by itself before.
#pragma once

#include "world/effect/BaseParticle.h"

namespace game {

// Holds one effect as its only owner: it can be moved but not copied, and its destructor disposes
// of the effect. It is empty by default, after being moved from, or if none was created; then the
// queries answer false and setVisible does nothing.
class OwnParticle
{
public:
    static constexpr int forEver = 10000000; // as its "time"

    OwnParticle() = default;
    OwnParticle(const rt::Value& param, const rt::Ref<rt::scene::Container>& container,
                const rt::Weak<world::DisplayObject>& role = {})
        : particle_(world::BaseParticle::createParticle(param, container, role))
    {}
    OwnParticle(OwnParticle&& other) noexcept : particle_(std::exchange(other.particle_, nullptr)) {}
    // The swap leaves the former effect in the parameter, whose destructor disposes of it.
    OwnParticle& operator=(OwnParticle other) noexcept
    {
        std::swap(particle_, other.particle_);
        return *this;
    }
    ~OwnParticle()
    {
        if (particle_) particle_->dispose();
    }

    explicit operator bool() const { return bool(particle_); }
    bool isRunning() const { return particle_ && particle_->isRunning(); }
    void setVisible(bool visible) const
    {
        if (particle_) particle_->setVisible(visible);
    }

private:
    rt::Ref<world::BaseParticle> particle_;
};

} // namespace game
