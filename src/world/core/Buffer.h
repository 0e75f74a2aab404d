// A state that a fighter is in for a time. Its template says:
//
//     id, cover, times          it takes the place of the buffs named in the list; "times" of its own kind add up
//     mode                      1: its actions hold while it lasts. 2: they act each time its time is over, "num" times
//     time, maxTime             in steps; with both, chance picks between them; without, it lasts
//     action                    records {attri, op, value, valueStr}: "+" adds, "*" adds a share of the base, "=" sets
//     target                    "attack": for the one who strikes. Else it is a debuff, for the one who is struck
//     group, groupNum           "self": for so many of that one's side instead, the weakest first
//     element, extEffect        some are immune to an element
//     effect                    a particle entry or {id: "lieobj"}, with overAction for its end
//     trigger, deleteTrigger    at its start and at its end; their "duration" and "delay" may be formulas in "time"
//     extDel                    {type: "event", event}: it also ends when its holder sends that
#pragma once

#include "runtime/scene/Vec3.h"
#include "world/effect/IEffect.h"

namespace game::world {

class SceneObject;
class SuperParticle;

class Buffer final : public rt::Counted
{
public:
    enum Mode
    {
        MODE_CONTINUOUS = 1,
        MODE_PERIODIC
    };
    Buffer(const rt::Value& config, const rt::Value& actions);
    ~Buffer() override;
    void wind(); // its time begins anew
    void SetExtDel(const rt::Ref<SceneObject>& own, const rt::Value& extDel);
    rt::Value Encode(const rt::Value& into = {}) const;
    void Release();

    const rt::Value config;
    const std::string id;
    const int mode, element, extEffect;
    const bool isDebuff;
    const double leftTimeOrg, maxLeftTimeOrg;
    double leftTime = 0;
    int leftNum, times, killScore = 0;
    rt::Value cover, action, effect, trigger, deleteTrigger;

    rt::Weak<SceneObject> target;
    rt::Ref<SceneObject> attacker; // the other one of the blow that made it
    std::optional<rt::scene::Vec3> fightPos;
    rt::Ref<SuperParticle> effectPointer;
    rt::Ref<IEffect> lieEffect;
    std::vector<rt::Ref<IEffect>> triggerInstances;
    bool isOwnerExist = false, justShowEffect = false; // with the first one, Release leaves it as it is

private:
    void onExtDel();
};

// What a fighter has learnt, and gives up at his release.
class BaseSkill : public rt::Counted
{
public:
    virtual void Release() {}
};

} // namespace game::world
