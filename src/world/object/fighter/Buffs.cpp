#include "world/object/fighter/Buffs.h"

#include "world/core/Buffer.h"
#include "world/core/Fight.h"
#include "world/core/Trigger.h"
#include "world/effect/LieObjEffect.h"
#include "world/effect/SuperParticle.h"
#include "world/lib/Arithmetic.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

Buffs::Buffs(SceneObject& fighter) : fighter_(fighter) {}

Buffs::~Buffs() = default;

bool Buffs::HasBuffer(std::string_view bufferId) const
{
    return std::ranges::any_of(buffers_, [&](const auto& buffer) { return buffer->id == bufferId; });
}

// --- They come

void Buffs::AddBuffer(const rt::Value& record) { AddBuffer(Fight::CreateOneBuff(record, nullptr, record["action"])); }

void Buffs::AddBuffer(const rt::Ref<Buffer>& buffer)
{
    if (fighter_.isReleased()) return;
    buffer->target = &fighter_;
    cover(*buffer);
    buffers_.push_back(buffer);
    if (buffer->effect.truthy()) show(*buffer);
    Trigger::Play(buffer->trigger, fighter_,
                  {.effectPos = fighter_.position(), .instances = &buffer->triggerInstances});
    fighter_.attributes.UpdateAttri();
}

void Buffs::cover(Buffer& buffer)
{
    for (const auto& held : std::vector(buffers_)) {
        if (!buffer.cover.isArray() || buffer.cover.indexOf(held->id) < 0) continue;
        if (buffer.times != 0 && held->id == buffer.id) buffer.times += held->times;
        DelThisBuffer(held, false);
    }
}

void Buffs::show(Buffer& buffer)
{
    const auto effect = buffer.effect;
    if (effect["id"] == "lieobj") {
        buffer.lieEffect = rt::make<LieObjEffect>(rt::Ref(&fighter_), rt::toInt(effect["time"]), nullptr,
                                                  rt::toInt(effect["oneTotleTime"].orElse(LieObjEffect::usualPeriod)),
                                                  rt::toInt(effect["hideTime"].orElse(LieObjEffect::usualHideTime)));
    } else if (effect["id"].orElse("particle") == "particle") {
        const bool replacesShadow = effect["hideShadow"].truthy();
        if (replacesShadow && fighter_.useShadow() == DisplayObject::SHADOW_PLANE) {
            fighter_.setUseShadow(DisplayObject::SHADOW_NONE);
            restoreShadow_ = true;
        }
        const auto contain = replacesShadow ? "shadow" : rt::toText(effect["skeleton"].orFalsy("pointer"));
        if (effect["className"].truthy())
            buffer.effectPointer = fighter_.carried.AddParticle(contain, effect, {}, rt::toInt(effect["angle"]));
    }
}

// --- They go

void Buffs::DelBuffer(const std::string& bufferId, bool notice)
{
    const auto held = std::ranges::find_if(buffers_, [&](const auto& buffer) { return buffer->id == bufferId; });
    if (held != buffers_.end()) return DelThisBuffer(*held, notice);
    if (notice && !fighter_.isReleased()) fighter_.dispatchEvent(WorldEvent::DELBUFFER, bufferId);
}

void Buffs::DelThisBuffer(rt::Ref<Buffer> buffer, bool notice)
{
    if (!std::erase(buffers_, buffer)) return;
    const rt::Ref<SceneObject> alive(&fighter_);
    if (const auto closing = buffer->effect["overAction"].text(); !closing.empty() && fighter_.isAlive()) {
        const auto other = buffer->effect["overAction1"].text();
        if (fighter_.HasAction(closing) || !other.empty())
            fighter_.PlayAction(fighter_.HasAction(closing) ? closing : other);
    }
    Trigger::Play(buffer->deleteTrigger, fighter_, {.effectPos = fighter_.position()});
    buffer->Release();
    fighter_.attributes.UpdateAttri();
    if (notice) fighter_.dispatchEvent(WorldEvent::DELBUFFER, buffer->id);
}

void Buffs::DelAllBuffer(bool notice)
{
    DelayExec::DeleteDelayAction(std::exchange(delayDeleteAllBuffer_, 0));
    for (const auto& buffer : std::vector(buffers_))
        DelThisBuffer(buffer, notice);
}

void Buffs::endSoon()
{
    delayDeleteAllBuffer_ = DelayExec::DelayCall(1, rt::handler(&fighter_, [this] { DelAllBuffer(); }));
}

void Buffs::endNowIfDue()
{
    if (delayDeleteAllBuffer_) DelAllBuffer();
}

void Buffs::DelAllDebuffer()
{
    for (const auto& buffer : std::vector(buffers_))
        if (buffer->isDebuff) DelThisBuffer(buffer, false);
}

void Buffs::DelBufferAttacker(const rt::Ref<SceneObject>& attacker)
{
    for (const auto& buffer : std::vector(buffers_))
        if (attacker && buffer->attacker == attacker) DelThisBuffer(buffer, true);
}

// --- They act

void Buffs::step()
{
    for (const auto& buffer : std::vector(buffers_)) {
        if (!std::ranges::count(buffers_, buffer) || !(--buffer->leftTime <= 0)) continue;
        if (buffer->mode == Buffer::MODE_PERIODIC) tick(buffer);
        if (buffer->mode != Buffer::MODE_PERIODIC || --buffer->leftNum <= 0) {
            DelThisBuffer(buffer, true);
            continue;
        }
        buffer->wind();
        for (const auto& entry : buffer->trigger.items())
            if (entry["triPlayTime"] == -1)
                Trigger::Play(rt::array({entry}), fighter_, {.effectPos = fighter_.position()});
    }
}

void Buffs::tick(const rt::Ref<Buffer>& buffer)
{
    for (const auto& change : buffer->action.items()) {
        const auto attribute = change["attri"].text();
        const double value = rt::toNumber(change["value"]);
        const auto names = [&](std::string_view word) -> std::optional<double> {
            return word == "value" ? value : word == "times" ? buffer->times : notGiven;
        };
        double amount = 0;
        if (change["op"] == "+")
            amount = change["valueStr"].truthy() ? Arithmetic::getStrResult(change["valueStr"].text(), names) : value;
        if (change["op"] == "*") amount = value * rt::toNumber(fighter_.get(attribute + "Org"));

        if (attribute == "life")
            changeLifeBy(*buffer, amount);
        else
            fighter_.set(attribute, rt::toNumber(fighter_.get(attribute)) + amount);
    }
}

void Buffs::changeLifeBy(const Buffer& buffer, double change)
{
    const int damage = !fighter_.isHit          ? 0
                       : rt::toInt(change) == 0 ? 1
                                                : -rt::toInt(change); // no tick is without effect
    const auto attacker = buffer.attacker;
    const bool counts = damage > 0 && fighter_.isAlive() && attacker && attacker->valid() && attacker->isAlive();
    fighter_.Hited(
        {attacker, damage, buffer.fightPos, buffer.killScore, true, false, rt::record({{"element", buffer.element}})});
    if (!counts) return;
    attacker->tally.noteBlow(SceneManager::instance().GetTimer());
    attacker->tally.setComboHit(attacker->tally.comboHit() + 1);
}

void Buffs::giveShadowBack()
{
    if (std::exchange(restoreShadow_, false)) fighter_.setUseShadow(DisplayObject::SHADOW_PLANE);
}

} // namespace game::world
