// Something on the ground that the player's fighter takes by touching it. It sends "catch" with him, and goes.
#pragma once

#include "world/core/Trigger.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

class PropObject final : public SceneObject
{
public:
    PropObject()
    {
        setBeAttacked(0);
        isAttack = aiValid = 0;
        beAimed = false;
    }

    bool canCatch = true;

    // Its role's "gives" {life, gauge} tells which share of these it fills.
    void Caught(SceneObject& taker)
    {
        const rt::Ref alive(this);
        const auto gives = totalData()["gives"];
        canCatch = false;
        taker.changeLife(gives["life"].number() * taker.maxLife());
        if (const double share = gives["gauge"].number(); share > 0) {
            taker.skills.AddWuShuangValue(share * taker.skills.wushuangMax(), true);
            const double most = taker.skills.skillBufferMax();
            taker.skills.setSkillBufferNow(std::min(taker.skills.skillBufferNow() + share * most, most));
        }
        Trigger::Play(gives["trigger"], taker, {.effectPos = position()});
        dispatchEvent(WorldEvent::CATCH, rt::Ref(&taker));
        SceneManager::instance().RemoveObject(std::string(id));
    }
};

} // namespace game::world
