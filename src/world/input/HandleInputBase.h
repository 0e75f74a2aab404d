// An input with buttons and a stick. It sends "combineKey" with the id of each combination of keys that is completed.
// The stick's angles are those of the ground: right is 0, down 90, left 180, up 270.
//
// Conditions may read "direct" (the stick: 0 free, 1 up, 2 down, 3 left, 4 right), "direct2" (1 ahead, 2 back),
// "enemyDistance" and "enemyAngle".
#pragma once

#include "world/input/InputBase.h"

namespace game::world {

class HandleInputBase : public InputBase
{
public:
    static constexpr auto BUTTON_KEY_A = "a", BUTTON_KEY_B = "b", BUTTON_KEY_X = "x", BUTTON_KEY_Y = "y",
                          BUTTON_KEY_L = "l", BBUTTON_KEY_R = "r", BUTTON_KEY_T = "t", BUTTON_KEY_D = "d";
    enum Status
    {
        BUTTON_STATUS_DOWN,
        BUTTON_STATUS_UP,
        BUTTON_STATUS_HOLD
    };
    static constexpr int GESTURE_ID_BASE = 100, GESTURE_BOTTOM_LEFT_TOP = 100, GESTURE_BOTTOM_RIGHT_TOP = 101;

    // === Buttons (HandleInputBase.cpp)

    HandleInputBase();
    void Release() override;
    void Start() override;
    void Update() override;

    void ChangeButtonPeriod(const std::string& id, int repeat = 0); // held, it is pressed anew after so many steps
    void EnableButton(const std::string& id, double time = notGiven, bool keep = false) override;
    void DisableButton(const std::string& id, bool keep = false) override;
    void ClearButtonDown(bool isStop = true); // and the stick, without any event

    // An entry is {id, keys}; a step {key, event, time}, the last one in milliseconds and for holds only.
    void InitKeyTable(const rt::Value& entries);
    void AddKeyTable(const rt::Value& entry);
    void DelKeyTable(const std::string& id);

    void ResetPauseTime() { statePauseTimeFrame = rt::toInt(15 * statePauseTime); }
    double statePauseTime;
    int statePauseTimeFrame = 10000000;

    // === The stick (HandleInputStick.cpp)

    static inline int hengBanAngle = -1; // in a level that is seen from the side: its axis
    bool isDown() const { return isDown_; }
    virtual void setIsDown(bool isDown) { isDown_ = isDown; }
    double angle() const { return angle_; }
    virtual void setAngle(double angle) { angle_ = angle; }
    double power() const { return power_; }
    virtual void setPower(double power) { power_ = power; }
    bool slide() const { return slide_; } // a run that is let go of ends in "skating"
    virtual void setSlide(bool slides) { slide_ = slides; }
    virtual void setJoystickEnabled(bool /*enabled*/) {} // of one on the screen, which rests in auto fight
    double walkdang = 0.6, maxpower = 2;                 // up to the first a horse walks; beyond the second it is 1

    // What a mind wants, by the names of buttons, of actions and of "up", "down", "left", "right": {isPressed, value}.
    virtual void ActiveOneAiCtrl(const rt::Value& ctrl);

    // --- Enemies
    rt::Ref<SceneObject> targetEnemy() const { return targetEnemy_.lock(); } // whom it is locked on to, for a while
    void setTargetEnemy(const rt::Ref<SceneObject>& enemy);
    rt::Weak<SceneObject> targetReadyEnemy; // whom the fighter faces while he stands
    rt::Ref<SceneObject> enemy();           // the nearest one
    double enemyDistance();                 // no number without one
    double enemyAngle();                    // from the fighter's facing

protected:
    rt::Value GetValueByName(const rt::Value& condition) override;

    void AddButton(const std::string& id, int repeat = 0);
    void AddKeyButtons(std::span<const std::string_view> ids); // each with a combination of its one press
    void DelButton(const std::string& id);
    bool HasButton(const std::string& id) const { return buttons_.contains(id); }
    bool IsButtonDown(const std::string& id) const { return HasButton(id) && buttons_.at(id).down; }
    void UpdateButton(const std::string& id, Status status);

    void UpdateJoystick(double newAngle, double newPower, double orgAngle = notGiven);
    void UpdateTarget(double angle, double power, int step = 3);
    static double getRotation(double x, double y);
    double CheckAngle(double angle) const;
    int direction() const;
    int direction2() const;
    rt::Ref<SceneObject> GetNearestEnemy() const;
    void playOnce(const std::string& action, bool force = false) const; // and stops him unless that lets him be steered

private:
    // --- Buttons
    struct HandleButton
    {
        int period = 0, repeatFrame = 0;
        double time = 0;
        bool down = false, enable = true;
    };
    struct KeyEvent
    {
        std::string key;
        int event;
        double time = 0;
    };
    struct CombineKey
    {
        std::string id;
        std::vector<KeyEvent> keys;
        std::size_t index = 0; // of the next step; above 0 it is under way
    };
    void match(const std::string& key, Status event, double heldTime = 0);
    void holdButtons();

    std::map<std::string, HandleButton> buttons_;
    std::vector<CombineKey> combineKeys_;

    // --- The stick
    void updateStick();
    std::string moveActionFor(double power) const;
    void renewLock(double angle);
    void startSlide();
    void endSlide();

    std::map<std::string, bool> moveObj_; // the directions of a mind
    bool isDown_ = false, slide_ = false;
    double angle_ = 0, orgAngle_ = 0, power_ = 0;
    int slideCallId_ = 0, enemyFrame_ = 0, nearestEnemyTimeStamp_ = 0;
    rt::Weak<SceneObject> targetEnemy_, nearestEnemy_;
};

} // namespace game::world
