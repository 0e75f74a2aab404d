// The ground of a level, as far as models need it. It has no terrain: it is flat at height 0, and lit only once
// somebody has put lights here.
#pragma once

#include "runtime/scene/Material.h"
#include "world/map/AreaData.h"

namespace game::world {

class Map
{
public:
    static Map& instance() { return rt::singleton<Map>(); }

    double GetHeight(double /*x*/, double /*y*/, double /*z*/, const std::string& /*id*/) const { return 0; }

    // --- Light
    rt::Ref<rt::scene::LightPicker> lightPicker;
    rt::Ref<rt::scene::NearShadowMethod> shadowMethod; // of the first light that casts shadows
    void AddMaterialLightPicker(rt::scene::Material& material) const { material.lightPicker = lightPicker; }
    void RemObjectLightPicker(rt::scene::Material& material) const { material.lightPicker = nullptr; }
    void AddShadows(rt::scene::Material& material) const { material.shadowMethod = shadowMethod; }
    void RemShadows(rt::scene::Material& material) const { material.shadowMethod = nullptr; }

    // --- The areas of the models that are shown
    void AddHeightArea(const rt::Ref<AreaData>& area) { heightAreas_[area->id] = area; }
    void DelHeightArea(int id) { heightAreas_.erase(id); }
    const std::map<int, rt::Ref<AreaData>>& heightAreas() const { return heightAreas_; }

private:
    friend Map& rt::singleton<Map>();
    Map() = default;

    std::map<int, rt::Ref<AreaData>> heightAreas_;
};

} // namespace game::world
