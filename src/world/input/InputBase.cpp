/*
 * Counts the steps of a fighter and lets him play an idle action once a countdown has run out.
 * Start listens for the fighter's action changes, which restart the countdown; Stop and a change
 * of target end that listening. setTarget does not hook up the new fighter, so Start has to come
 * after it. Conditions are read through GetValueByName, which derived inputs can override, and the
 * on-screen buttons are timed through DelayExec.
 */
#include "world/input/InputBase.h"

#include "runtime/value/Random.h"
#include "world/core/Condition.h"
#include "world/lib/DelayExec.h"
#include "world/object/SceneObject.h"

namespace game::world {

// Members are initialised in the order of their declaration, so READYPLAYACTIONTIME must stay
// declared above readyActionTime_, which copies it.
InputBase::InputBase() : READYPLAYACTIONTIME(200 + rt::randomIndex(50)), readyActionTime_(READYPLAYACTIONTIME) {}

InputBase::~InputBase() = default;

void InputBase::Release()
{
    // Stop finds the fighter through target(), so it has to run before the target is taken away.
    Stop();
    setTarget(nullptr);
}

void InputBase::setTarget(const rt::Ref<SceneObject>& fighter)
{
    if (const auto last = std::exchange(target_, fighter).lock(); last && last != fighter)
        last->removeEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &InputBase::onActionChange));
}

void InputBase::swap(SceneObject& one, SceneObject& other)
{
    // Both inputs are fetched before either is set, because the first setInput changes what
    // one.input() would give.
    const std::array inputs{one.input(), other.input()};
    const auto setKeep = [&](bool keep) {
        for (const auto& input : inputs)
            if (input) input->keep = keep;
    };
    setKeep(true);
    one.setInput(inputs[1]);
    other.setInput(inputs[0]);
    setKeep(false);
}

// --- From step to step

void InputBase::Start()
{
    isActive_ = true;
    if (const auto fighter = target())
        fighter->addEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &InputBase::onActionChange));
}

void InputBase::Stop()
{
    isActive_ = false;
    if (const auto fighter = target())
        fighter->removeEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &InputBase::onActionChange));
}

void InputBase::setEnabled(bool enabled)
{
    isEnabled_ = enabled;
    if (enabled && visible())
        Start();
    else
        Stop();
}

void InputBase::setVisible(bool visible)
{
    // isEnabled_ outlives hiding: an input that was disabled stays stopped when it is shown again.
    if (std::exchange(visible_, visible) != visible) setEnabled(isEnabled_);
}

void InputBase::Update()
{
    if (!isActive_) return;
    ++frameCount;
    // With a wait of 200, steps 1 to 200 leave 199 down to 0 and return; step 201 reaches -1 and
    // fidgets. The wait then starts anew even if fidget found nothing to play.
    if (--readyActionTime_ >= 0) return;
    fidget();
    ResetReadyActionTime();
}

void InputBase::fidget() const
{
    constexpr auto inVillage = "K_show_village0_ready1";
    const auto fighter = target();
    if (!fighter || !fighter->isStanding() || !fighter->HasAction(READYPLAYACTIONNAME)) return;
    fighter->PlayAction(fighter->interest && fighter->HasAction(inVillage) ? inVillage : READYPLAYACTIONNAME);
}

void InputBase::onActionChange(const rt::Event& event)
{
    const auto action = event.data["newAction"];
    if (action != Actions::ACTION_READY && !(action == "K_show_village0_readySide" && target()->interest))
        ResetReadyActionTime();
}

// --- Conditions

bool InputBase::Check(const rt::Value& condition)
{
    // The records are joined by "and": the first that fails ends the check, and a condition
    // without records holds.
    for (const auto& record : condition.items())
        if (!Condition::compare(GetValueByName(record), record["op"].text(), record["value"])) return false;
    return true;
}

void InputBase::ClearCheck(const rt::Value& condition)
{
    for (const auto& record : condition.items())
        ClearValueByName(record);
}

rt::Value InputBase::GetValueByName(const rt::Value& condition) { return Condition::read(target().get(), condition); }

bool InputBase::ProcessHitAction(bool isHit, const rt::Value& attackFrame)
{
    const auto jump = attackFrame[isHit ? "hit_goto" : "miss_goto"];
    return jump.truthy() && target() && target()->FrameJump(jump);
}

// --- Buttons

void InputBase::EnableButton(const std::string& id, double time, bool)
{
    if (std::isnan(time)) return;
    // For a new id the map gives 0, which DeleteDelayAction takes as nothing to do. For a known
    // one the old timer goes first, or it would disable the button too early.
    DelayExec::DeleteDelayAction(hideButtonDelayID_[id]);
    hideButtonDelayID_[id] = DelayExec::DelayCall(time, rt::handler(this, [this, id] { DisableButton(id); }));
}

void InputBase::DisableButton(const std::string& id, bool) { hideButtonDelayID_.erase(id); }

} // namespace game::world
