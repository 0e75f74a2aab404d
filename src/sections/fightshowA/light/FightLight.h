// The light on the fighters: soft, as their colours are painted already, and from the side on which the camera sees the
// faces of both armies. A battlefield may colour it with "light": {color, ambient}.
#pragma once

#include "world/object/DisplayObject.h"

namespace game {

class FightLight
{
public:
    static FightLight& instance() { return rt::singleton<FightLight>(); }

    void follow(const rt::Value& light) const
    {
        sun_->color = sun_->ambientColor = rt::toUint(light["color"].orElse(0xFFFFFF));
        sun_->ambient = rt::finiteOr(light["ambient"], 0.92);
        sun_->diffuse = 0.22;
    }

    void setLight(world::DisplayObject& role) const
    {
        role.SetMaterialAttri("lightPicker", picker_);
        role.SetMaterialAttri("gloss", 0);
    }

private:
    friend FightLight& rt::singleton<FightLight>();
    FightLight() { follow({}); }

    const rt::Ref<rt::scene::DirectionalLight> sun_ =
        rt::make<rt::scene::DirectionalLight>(rt::scene::Vec3(-0.6, -0.5, 0.35));
    const rt::Ref<rt::scene::LightPicker> picker_ =
        rt::make<rt::scene::LightPicker>(std::vector<rt::Ref<rt::scene::Light>>{sun_});
};

} // namespace game
