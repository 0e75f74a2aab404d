#include "world/input/ArcadeInput.h"

#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr std::string_view arcadeKeys[] = {"a", "b", "c", "d", "e", "f", "g"};
constexpr const char* arcadeActions[] = {"attack0", "K0", "K1", "K2", "K3", "K4", "K5"};

} // namespace

// --- Counting presses

CountingInput::CountingInput(std::span<const std::string_view> keys) : keys_(keys)
{
    AddKeyButtons(keys);
    addEventListener(WorldEvent::COMBINE_KEY, rt::handler(this, &CountingInput::onCombineKey));
}

void CountingInput::onCombineKey(const rt::Event& event)
{
    const auto logic = target() ? target()->currentData() : rt::Value();
    if (!logic.truthy() || logic["no_input"].truthy() || !SceneObject::isIn(keys_, event.data.text())) return;
    ++clickTimes;
    onKey(event.data.text());
}

rt::Value CountingInput::GetValueByName(const rt::Value& condition)
{
    return condition["attri"] == "attack" ? rt::Value(int(clickTimes > 0)) : HandleInputBase::GetValueByName(condition);
}

void CountingInput::ClearValueByName(const rt::Value& condition)
{
    if (condition["attri"] == "attack") clickTimes = 0;
}

// --- A monster's keys

ArcadeInput::ArcadeInput() : CountingInput(arcadeKeys) {}

void ArcadeInput::onKey(std::string_view key)
{
    if (!target()->isOwnBreakOff()) return;
    clickTimes = 0;
    playOnce(arcadeActions[std::ranges::find(arcadeKeys, key) - arcadeKeys]);
}

void ArcadeInput::ActiveOneAiCtrl(const rt::Value& ctrl)
{
    if (!target() || !target()->fixedBody) return HandleInputBase::ActiveOneAiCtrl(ctrl);
    if (isDown()) ClearButtonDown(false);
}

} // namespace game::world
