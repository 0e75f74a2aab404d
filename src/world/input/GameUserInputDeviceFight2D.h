// A player's input with which each click on the stage attacks, and so does a second finger. It aims by itself; one who
// shoots goes through several attacks in turn. Conditions read "attack" as 1 while a click waits to be used.
#pragma once

#include "world/input/HandleInputTouch.h"

namespace game::world {

// A call that is made when the fighter's next action lets a skill break in, if that is soon enough.
class SkillDelayCheck final : public rt::Counted
{
public:
    void Reset(const rt::Handler<void()>& fun, int threshold, bool resetTime = true); // in steps
    void Clear() { endLife(); }

    rt::Weak<SceneObject> target;

private:
    void onActionChange(const rt::Event& event);

    rt::Handler<void()> fun_;
    int threshold_ = 0, frame_ = 0;
};

class GameUserInputDeviceFight2D : public GameUserInputDeviceUI
{
public:
    explicit GameUserInputDeviceFight2D(const rt::Ref<rt::Sprite>& layer, Joystick::Mode mode = Joystick::MODE_FLOAT);
    void Release() override;
    void setTarget(const rt::Ref<SceneObject>& target) override;
    void Start() override;
    void Stop() override;
    void Update() override;

    virtual bool ClickAttack(bool must = false); // whether one has begun; else the click may be kept for a combo
    std::string GetNowAttactAction() const override;
    void SetAttackEnable(bool enabled) { enabled ? EnableButton("attack") : DisableButton("attack"); }
    std::optional<rt::Rect> getButtonArea(const std::string& id = "attack") const;

    enum ClickStyle // which clicks count
    {
        ANY,
        AIMED,      // with an enemy within AutoAimDis,
        AIMED_FAR,  // or within AutoAim1Dis
        NO_DRAG,    // none while the stick moves him, nor the one that ends that
        NO_DRAG_END // the same, but second fingers and keys count
    };
    ClickStyle clickattackstyle = ANY;
    double AutoAimDis = 1000, AutoAim1Dis = 1000;
    int clickTimes = 0, newAttackIndex = 0;
    const rt::Ref<SkillDelayCheck> skillDelayCheck = rt::make<SkillDelayCheck>();

protected:
    virtual void onKey(const std::string& key); // a combination is complete
    bool acceptsInput() const;
    void forgetClicks();
    rt::Value GetValueByName(const rt::Value& condition) override;
    void ClearValueByName(const rt::Value& condition) override;

private:
    void onCombineKey(const rt::Event& event) { onKey(std::string(event.data.text())); }
    void onClick(rt::Event& event);
    void onSecondFinger() { ClickAttack(true); }
    bool isRefused(bool must) const;
    void chooseAttack(SceneObject& fighter);
    bool findsStep(SceneObject& fighter) const;
    bool Attack(bool force, const std::string& action, int frame = -2);

    int remote() const;
    int attackValidLen() const;
    void onActionChange(const rt::Event& event);
    void ReadyPlayNextAction();
    void resetCycle();
    void DoXuLiAttack();

    bool extClickTime_ = false; // he was clicked while he stood or ran
    int stepTimer_ = 0, resetId_ = 0, continueId_ = 0;
};

} // namespace game::world
