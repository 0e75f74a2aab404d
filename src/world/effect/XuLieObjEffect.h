// Shows some of a model's own textures on it in turn, until the model is released: running water, blinking lamps.
//
//     {textures: their keys, frames: how long each is shown, mesh: on which one, else on all}
#pragma once

#include "world/effect/IEffect.h"
#include "world/lib/FightShowFrame.h"
#include "world/object/DisplayObject.h"

namespace game::world {

class XuLieObjEffect final : public RunningEffect<XuLieObjEffect>
{
public:
    XuLieObjEffect(const rt::Ref<DisplayObject>& model, const rt::Value& sequence) : model_(model), sequence_(sequence)
    {
        if (sequence["textures"].size() == 0) return;
        begin();
        FightShowFrame::instance().addSceneFun(rt::handler(this, &XuLieObjEffect::tick));
        model->addEventListener(WorldEvent::RELEASE, rt::handler(this, &XuLieObjEffect::Release));
        tick();
    }

    void Release() override
    {
        if (const auto self = end()) endLife();
    }

private:
    void tick()
    {
        const auto model = model_.lock();
        if (!model) return Release();
        const auto keys = sequence_["textures"];
        const auto key = keys[ticks_++ / std::max(rt::toInt(sequence_["frames"]), 1) % keys.size()];
        model->skin.SetOneTextureByName(rt::toText(key), sequence_["mesh"].text(), -1);
    }

    rt::Weak<DisplayObject> model_;
    rt::Value sequence_;
    std::int64_t ticks_ = 0;
};

} // namespace game::world
