// Buttons, and the combinations that their presses make.
#include "world/input/HandleInputBase.h"

#include "world/core/Fight.h"
#include "world/game/GameBase.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

double statePauseTimeOfLevel()
{
    const auto& level = SceneManager::instance().currentGame;
    if (level && level->otherData()["gameType"] == 0) return 30;
    const auto ofLevel = level ? level->config["statePauseTime"] : rt::Value();
    return rt::toNumber(ofLevel.orElse(Fight::instance().fightConfig["statePauseTime"]).orElse(300));
}

} // namespace

HandleInputBase::HandleInputBase() : statePauseTime(statePauseTimeOfLevel()) {}

void HandleInputBase::Release()
{
    InputBase::Release();
    DelayExec::DeleteDelayAction(std::exchange(slideCallId_, 0));
    buttons_.clear();
    combineKeys_.clear();
}

void HandleInputBase::Start()
{
    InputBase::Start();
    ResetPauseTime();
}

void HandleInputBase::Update()
{
    if (!isActive()) return;
    runFrame = 0;
    holdButtons();
    updateStick();
    InputBase::Update();
}

rt::Value HandleInputBase::GetValueByName(const rt::Value& condition)
{
    const auto name = condition["attri"];
    if (name == "keepAttack") return 0;
    if (name == "direct") return direction();
    if (name == "direct2") return direction2();
    if (name == "enemyDistance") return enemyDistance();
    if (name == "enemyAngle") return enemyAngle();
    return InputBase::GetValueByName(condition);
}

// --- Buttons

void HandleInputBase::AddButton(const std::string& id, int repeat) { buttons_.try_emplace(id, HandleButton{repeat}); }

void HandleInputBase::AddKeyButtons(std::span<const std::string_view> ids)
{
    for (const auto id : ids) {
        AddButton(std::string(id));
        combineKeys_.push_back({std::string(id), {{std::string(id), BUTTON_STATUS_DOWN}}});
    }
}

void HandleInputBase::DelButton(const std::string& id)
{
    buttons_.erase(id);
    for (auto& combination : combineKeys_)
        if (combination.keys[combination.index].key == id) combination.index = 0;
}

void HandleInputBase::ChangeButtonPeriod(const std::string& id, int repeat)
{
    if (HasButton(id)) buttons_[id].period = repeat;
}

void HandleInputBase::EnableButton(const std::string& id, double time, bool keepsIt)
{
    if (!HasButton(id)) return;
    buttons_[id].enable = true;
    InputBase::EnableButton(id, time, keepsIt);
}

void HandleInputBase::DisableButton(const std::string& id, bool keepsIt)
{
    if (!HasButton(id)) return;
    buttons_[id].enable = false;
    InputBase::DisableButton(id, keepsIt);
}

void HandleInputBase::ClearButtonDown(bool isStop)
{
    for (auto& [id, button] : buttons_)
        button.down = false;
    moveObj_.clear();
    setIsDown(false);
    if (const auto fighter = target(); fighter && isStop) fighter->motion.Stop();
}

void HandleInputBase::UpdateButton(const std::string& id, Status status)
{
    const auto known = buttons_.find(id);
    if (known == buttons_.end() || !known->second.enable) return;
    auto& button = known->second;
    button.down = status == BUTTON_STATUS_DOWN;
    if (button.down) {
        button.time = SceneManager::instance().GetTimer();
        button.repeatFrame = 0;
    }
    match(std::string(id), status);
}

// Listeners may add and remove buttons, so each one is looked up anew.
void HandleInputBase::holdButtons()
{
    std::vector<std::string> held;
    for (const auto& [id, button] : buttons_)
        if (button.down && button.enable) held.push_back(id);
    for (const auto& id : held) {
        if (IsButtonDown(id)) match(id, BUTTON_STATUS_HOLD, SceneManager::instance().GetTimer() - buttons_[id].time);
        if (IsButtonDown(id) && buttons_[id].period > 0 && ++buttons_[id].repeatFrame % buttons_[id].period == 0)
            UpdateButton(id, BUTTON_STATUS_DOWN);
    }
}

// --- Combinations

void HandleInputBase::InitKeyTable(const rt::Value& entries)
{
    combineKeys_.clear();
    for (const auto& entry : entries.items())
        AddKeyTable(entry);
}

void HandleInputBase::AddKeyTable(const rt::Value& entry)
{
    if (entry["keys"].size() == 0) throw rt::Error("AddKeyTable() param error");
    std::vector<KeyEvent> steps;
    for (const auto& record : entry["keys"].items()) {
        const KeyEvent step{record["key"].text(), rt::toInt(record["event"]), record["time"].number()};
        const bool isPressed =
            !steps.empty() && steps.back().key == step.key && steps.back().event == BUTTON_STATUS_DOWN;
        if (step.event == BUTTON_STATUS_HOLD && !isPressed) steps.push_back({step.key, BUTTON_STATUS_DOWN});
        steps.push_back(step);
    }
    DelKeyTable(entry["id"].text());
    combineKeys_.push_back({entry["id"].text(), std::move(steps)});
}

void HandleInputBase::DelKeyTable(const std::string& id)
{
    std::erase_if(combineKeys_, [&](const CombineKey& combination) { return combination.id == id; });
}

void HandleInputBase::match(const std::string& key, Status event, double heldTime)
{
    ResetReadyActionTime();
    ResetPauseTime();
    for (auto& [id, keys, index] : combineKeys_) {
        if (index == 0 && event != BUTTON_STATUS_DOWN) continue;
        const auto& next = keys[index];
        const bool isHeld = event == BUTTON_STATUS_HOLD && next.key == key;
        if (isHeld && (next.event != event || heldTime < next.time)) continue;
        index = next.key == key && next.event == event ? index + 1 : 0;
        if (index < keys.size()) continue;

        const rt::Value completed = id;
        for (auto& combination : combineKeys_)
            combination.index = 0;
        const rt::Ref alive(this);
        return dispatchEvent(WorldEvent::COMBINE_KEY, completed);
    }
}

} // namespace game::world
