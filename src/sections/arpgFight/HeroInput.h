// All the controls that a player has of his hero. Beyond the attack they are those of a mind, so auto fight steers him
// through this input too. He mounts a free horse that he comes near, and gets off by a jump. It sends "pause", and
// "guidePlaySkillOver" when he has played the skill that a tip had him try.
#pragma once

#include "world/input/GameUserAiInput.h"
#include "world/input/GameUserInputDeviceFight2D.h"

namespace game {

class HeroInput final : public world::GameUserInputDeviceFight2D
{
public:
    static constexpr auto AUTO = "auto", PAUSE = "pause";

    explicit HeroInput(const rt::Ref<rt::Sprite>& layer);
    void Release() override;
    void setTarget(const rt::Ref<world::SceneObject>& target) override;
    void Update() override;
    bool ClickAttack(bool must = false) override;

private:
    void ClearValueByName(const rt::Value& condition) override;
    void onKey(const std::string& key) override;
    void onFlick(const rt::Event& event);
    void dash(double towards);
    void showGauge(const char* id, double now, double most) const;
    void mountNearHorse(world::SceneObject& hero);
    void watchGuidedSkill(const world::SceneObject& hero);

    const rt::Ref<world::GameUserAiInput> moves_ = rt::make<world::GameUserAiInput>(); // never started: it only acts
    rt::Weak<world::SceneObject> leftHorse_; // until he has stepped away from it
    std::string keptKey_;                    // pressed a moment too early
    int keptSteps_ = 0;
    std::string guidedSkill_; // whose button had the tip when it was pressed
    bool isInGuidedSkill_ = false;
};

} // namespace game
