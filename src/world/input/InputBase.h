// What steers a fighter. This one only has him fidget when he has stood for long, and answers the conditions of his
// frames from his own properties.
#pragma once

#include "world/object/SceneObject.h"

namespace game::world {

class InputBase : public rt::Counted, public rt::EventDispatcher
{
public:
    static constexpr auto READYPLAYACTIONNAME = "ready1";

    InputBase();
    virtual void Release();
    rt::Ref<SceneObject> target() const { return target_.lock(); }
    virtual void setTarget(const rt::Ref<SceneObject>& target);
    bool keep = false; // a fighter who gets another one does not release it
    static void swap(SceneObject& one, SceneObject& other);

    // --- Stopped, it has no updates; presses and orders still reach the fighter.
    virtual void Start();
    virtual void Stop();
    bool isActive() const { return isActive_; }
    void setEnabled(bool enabled); // starts it, or has it start when it is shown again
    bool isEnabled() const { return isEnabled_; }
    virtual void Update();
    virtual void Clear() {} // the fighter has stopped
    int frameCount = 0;
    int runFrame = 0; // from which a run goes on that was let go of a moment ago

    // --- Conditions, as in core/Condition.h. What a jump has used is cleared.
    bool Check(const rt::Value& condition);
    void ClearCheck(const rt::Value& condition);
    virtual bool ProcessHitAction(bool isHit, const rt::Value& attackFrame); // whether it has jumped
    double clickAngle = notGiven;                                            // of the stick at the last attack
    bool issetclickAngle = true;

    // --- For inputs with controls on the screen
    virtual void EnableButton(const std::string& id, double time = notGiven, bool keep = false); // for so many steps
    virtual void DisableButton(const std::string& id, bool keep = false);
    virtual bool visible() const { return visible_; }
    virtual void setVisible(bool visible); // hidden, it stands still
    virtual void RefreshButtonBuff() {}
    virtual std::string GetNowAttactAction() const { return {}; } // with one, the fighter has a stance for it

protected:
    ~InputBase() override;
    virtual rt::Value GetValueByName(const rt::Value& condition);
    virtual void ClearValueByName(const rt::Value& /*condition*/) {}
    void ResetReadyActionTime() { readyActionTime_ = READYPLAYACTIONTIME; }

private:
    void onActionChange(const rt::Event& event);
    void fidget() const;

    const int READYPLAYACTIONTIME;
    int readyActionTime_;
    rt::Weak<SceneObject> target_;
    bool isActive_ = true, isEnabled_ = true, visible_ = true;
    std::map<std::string, int> hideButtonDelayID_;
};

} // namespace game::world
