// The two kinds of things of which cities and riders are made. Each ends with its holder.
#pragma once

#include "world/effect/BaseParticle.h"
#include "world/object/DisplayObject.h"

namespace game {

class MapModel
{
public:
    explicit MapModel(double keepSeconds = 0) : keepSeconds_(keepSeconds) {}
    MapModel(const MapModel&) = delete;
    ~MapModel() { release(); }

    // Another url for one that stands takes the place of its body. No two models may have the same id.
    void show(const std::string& id, const std::string& url, const rt::Ref<rt::scene::Container>& parent);
    void release();
    void drawAsTown() const;       // in the order of its bodies, before the peaks and behind all that moves
    void advance(double ms) const; // its action, whatever the frame rate

    explicit operator bool() const { return bool(model_); }
    world::DisplayObject* operator->() const { return model_.get(); }
    const rt::Ref<world::DisplayObject>& ref() const { return model_; }

private:
    rt::Ref<world::DisplayObject> model_;
    double keepSeconds_;
};

// An effect that stays for as long as something holds true.
class MapMarker
{
public:
    struct Look
    {
        const char* name;
        double scale = 1, offsetY = 0, offsetX = 0, offsetZ = 0;
        double zOffset = 30000; // before the cities
    };
    static rt::Ref<world::BaseParticle> play(const Look& look, const rt::Ref<rt::scene::Container>& on); // once

    MapMarker() = default;
    MapMarker(const MapMarker&) = delete;
    ~MapMarker() { remove(); }

    void show(bool isDue, const Look& look, const MapModel& on); // one that shows already stays as it is
    void show(bool isDue, const Look& look, const rt::Ref<rt::scene::Container>& on);
    void remove();
    void setVisible(bool isVisible) const;

    explicit operator bool() const { return bool(particle_); }
    world::BaseParticle* operator->() const { return particle_.get(); }

private:
    rt::Ref<world::BaseParticle> particle_;
};

} // namespace game
