/*
 * Gives one buff its times, its triggers and its end. The constructor turns the template's times
 * into steps, fits the trigger formulas to them and starts the clock with wind(). SetExtDel lets
 * an event of the holder end it early, by way of onExtDel and the holder's own buffs. Release lets
 * go of effects and fighters, while the const config and id remain.
 */
#include "world/core/Buffer.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/effect/SuperParticle.h"
#include "world/lib/Arithmetic.h"
#include "world/lib/Collision.h"
#include "world/lib/DelayExec.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

double stepsOf(const rt::Value& time)
{
    return rt::toNumber(time.orElse(notGiven)) * DefResObj::instance().frameRateScale;
}

// Works on a deep copy, since config keeps its formulas for Encode. With a time of 60 steps, a
// duration of "time/2" becomes 30; one that is a number already stays as it is.
rt::Value timedCopy(const rt::Value& triggers, double time)
{
    const auto names = [time](std::string_view word) { return word == "time" ? rt::toInt(time) : notGiven; };
    const auto copy = rt::deepCopy(triggers);
    for (const auto& entry : copy.items())
        for (const auto* key : {"duration", "delay"})
            if (entry[key].isText()) entry.set(key, rt::toInt(Arithmetic::getStrResult(entry[key].text(), names)));
    return copy;
}

} // namespace

// The triggers read leftTimeOrg, so it must stay declared before them in the class: members are
// set in that order, not in the one written here.
Buffer::Buffer(const rt::Value& config, const rt::Value& actions)
    : config(config),
      id(config["id"].text()),
      mode(rt::toInt(config["mode"])),
      element(rt::toInt(config["element"])),
      extEffect(rt::toInt(config["extEffect"])),
      isDebuff(config["target"] != "attack"),
      leftTimeOrg(stepsOf(config["time"])),
      maxLeftTimeOrg(stepsOf(config["maxTime"].orElse(0))),
      leftNum(rt::toInt(config["num"])),
      times(rt::toInt(config["times"])),
      cover(config["cover"]),
      action(actions.orElse(rt::array())),
      effect(config["effect"]),
      trigger(timedCopy(config["trigger"], leftTimeOrg)),
      deleteTrigger(timedCopy(config["deleteTrigger"], leftTimeOrg))
{
    wind();
}

Buffer::~Buffer() = default;

void Buffer::wind()
{
    // Both ends can be drawn: with 30 and 60, a number below 31 is cut to a whole 0 to 30 and
    // added to 30.
    leftTime = leftTimeOrg + (maxLeftTimeOrg == 0 ? 0 : rt::toInt(rt::random() * (maxLeftTimeOrg - leftTimeOrg + 1)));
}

// The buff listens for the event that ends it from the next step on. So the blow that has just made it does not end it.
void Buffer::SetExtDel(const rt::Ref<SceneObject>& own, const rt::Value& extDel)
{
    if (extDel["type"] != "event") return;
    DelayExec::DelayCall(1, rt::handler(this, [this, sender = rt::Weak(own), type = extDel["event"].text()] {
                             if (const auto holder = sender.lock())
                                 holder->addEventListener(type, rt::handler(this, &Buffer::onExtDel));
                         }));
}

void Buffer::onExtDel()
{
    // The removal waits a step, so the holder's buffs do not change while he is still sending the
    // event.
    DelayExec::DelayCall(1, rt::handler(this, [this] {
                             if (const auto holder = target.lock()) holder->buffs.DelThisBuffer(rt::Ref(this), true);
                         }));
}

rt::Value Buffer::Encode(const rt::Value& into) const
{
    const auto record = into.orElse(rt::record());
    record.set("tmpBuff", config);
    record.set("killScore", killScore);
    record.set("id", id);
    record.set("attacker", attacker ? attacker->id : rt::Value());
    record.set("action", action.size() > 0 ? action : rt::Value());
    record.set("fightPos", fightPos ? Collision::recordOf(*fightPos) : rt::Value());
    return record;
}

void Buffer::Release()
{
    if (isOwnerExist) return;
    endLife(); // of its listener and of what it has delayed
    // target is emptied before the call, and the list of instances below likewise, so a call that
    // comes back here finds nothing to release twice.
    if (const auto holder = std::exchange(target, {}).lock()) holder->carried.DelParticle(effectPointer);
    if (lieEffect) triggerInstances.push_back(std::exchange(lieEffect, nullptr));
    for (const auto& instance : std::exchange(triggerInstances, {}))
        instance->Release();
    effectPointer = nullptr;
    attacker = nullptr;
    fightPos.reset();
    cover = action = effect = trigger = deleteTrigger = {};
}

} // namespace game::world
