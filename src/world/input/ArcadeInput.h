// The input of a monster: the keys "a" to "g" play "attack0" and "K0" to "K5".
#pragma once

#include "world/input/HandleInputBase.h"

namespace game::world {

// What the inputs for fighting share: presses count until an action or a jump has used them up, and conditions read
// "attack" as 1 while there are any. Frames with "no_input" take none.
class CountingInput : public HandleInputBase
{
public:
    int clickTimes = 0;

protected:
    explicit CountingInput(std::span<const std::string_view> keys);
    virtual void onKey(std::string_view key) = 0; // one of those
    rt::Value GetValueByName(const rt::Value& condition) override;
    void ClearValueByName(const rt::Value& condition) override;

private:
    void onCombineKey(const rt::Event& event);

    std::span<const std::string_view> keys_;
};

class ArcadeInput final : public CountingInput
{
public:
    ArcadeInput();
    void ActiveOneAiCtrl(const rt::Value& ctrl) override;

private:
    void onKey(std::string_view key) override;
};

} // namespace game::world
