#include "sections/message/DelayedTexts.h"

namespace game {

void DelayedTexts::add(const std::string& text, int ticks)
{
    waiting_.push_back({text, ticks});
    pause();
    clock_ = DelayCall::addTimeEvtFun(module_, rt::handler(life_.get(), [this] { tick(); }));
    if (!std::exchange(isListening_, true))
        UserData::addStateChangeHandler(rt::handler(life_.get(), [this](UserDataState state) { onState(state); }));
}

void DelayedTexts::tick()
{
    for (auto& each : waiting_)
        --each.ticks;
    const auto due =
        std::stable_partition(waiting_.begin(), waiting_.end(), [](const Delayed& each) { return each.ticks > 0; });
    const std::vector<Delayed> now(due, waiting_.end());
    waiting_.erase(due, waiting_.end());
    for (const auto& each : now)
        show_(each.text);
}

void DelayedTexts::onState(UserDataState state)
{
    if (state != UserDataState::LOGOUT) return;
    waiting_.clear();
    pause();
}

} // namespace game
