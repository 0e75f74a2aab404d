// The input of one who fights as the hero does, with the keys "attack" (or "a"), "rush", "K0", "K_special", "jump" and
// "help". The two skills need their gauges full.
#pragma once

#include "world/input/ArcadeInput.h"

namespace game::world {

class GameUserAiInput : public CountingInput
{
public:
    GameUserAiInput();
    void setTarget(const rt::Ref<SceneObject>& target) override;
    void Update() override;

    // Each empties its gauge and waits for the skill's end.
    void ClickSceSkil0();
    void ClickSceSkil1();

    int attackTimeFrame = 0; // since a dodging step: a second one may follow soon, and then none for a while

protected:
    void onKey(std::string_view key) override;

private:
    void attack();
    bool findsStep() const;
    void jump();
    bool play(std::string action);
    void setPropsShown(bool shown) const;
    std::string bufferOfSkill(const std::string& skillId) const;
    void endSkills();

    rt::Value other_;
    bool isInSkill0_ = false, isInSkill1_ = false, hasHiddenProps_ = false;
};

} // namespace game::world
