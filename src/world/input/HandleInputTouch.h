// The inputs by which a player steers: the stick and buttons on the screen, and with them keys and game pads.
#pragma once

#include "world/controls/Button.h"
#include "world/controls/Joystick.h"
#include "world/input/HandleInputBase.h"

namespace game::world {

class ControlDevice;

class HandleInputTouch : public HandleInputBase
{
public:
    HandleInputTouch(const rt::Ref<rt::Sprite>& layer, const rt::Rect& floatRect,
                     Joystick::Mode mode = Joystick::MODE_FLOAT, double scale = 1);
    void Release() override;
    void Start() override;
    void Stop() override;
    void Update() override;
    void setVisible(bool visible) override;
    void setAlpha(double alpha) const;

    // --- The stick
    Joystick& joystick = Joystick::instence();
    void setIsDown(bool isDown) override;
    void setJoystickEnabled(bool enabled) override { joystick.setEnable(enabled); }
    void setJoystickControlType(Joystick::ControlType type) const;
    bool canJoystickmoveTo = true;

    // --- Buttons. For an id that has none on the screen nothing happens.
    rt::Ref<Button> GetButtonByName(const std::string& id) const;
    void EnableButton(const std::string& id, double time = notGiven, bool keep = false) override;
    void DisableButton(const std::string& id, bool keep = false) override;
    void ChangeButtonXY(const rt::Value& action); // buttonID; x and y, each {type, param}

    // --- Tips. Whoever draws them asks here.
    void ShowJoystickTip(double angle, bool autoRemove = true)
    {
        joystickTip_ = angle, removesJoystickTip_ = autoRemove;
    }
    void HideJoystickTip() { joystickTip_.reset(); }
    const std::optional<double>& joystickTip() const { return joystickTip_; }

    struct ButtonTip
    {
        std::string id{};
        bool autoRemove = true; // at its press, unless its type is above 2
        int type = 0;
    };
    void ShowButtonTip(const ButtonTip& tip, bool buttonOkShow = false); // with that it waits for the button's charge
    void HideButtonTip() { buttonTip_ = {}; }
    const std::string& buttonTipID() const { return buttonTip_.id; }

protected:
    struct ButtonRow
    {
        std::string id;
        Button::Look look;
        std::string hardWareID{}; // the control of a device that presses it too
        int repeat = 0;
        bool visible = true;
    };
    void InitButton(const std::vector<ButtonRow>& rows);
    void placeButton(Button& button, double x, double y, double scale) const; // where the stick takes no presses

    void steer(double screenAngle, double power); // as the camera sees it
    double worldAngle(double screenAngle) const;
    bool standone() const { return joystick.autoUpdatePeriod != 0; } // no key or pad steers him
    void setStandone(bool standone) const { joystick.autoUpdatePeriod = standone ? 5 : 0; }
    bool isAutoFight() const;
    virtual void StartMoveLoad(const rt::scene::Vec3& /*tapped*/, int /*frame*/) {}

    const double scale_;

private:
    bool hasJoystick() const { return joystick.user == this; } // else a newer input has taken it
    void onJoystick(const rt::Event& event);
    void onMoveTo(const rt::Event& event);
    void onButton(const rt::Event& event);

    const rt::Ref<rt::Sprite> buttonContain_ = rt::make<rt::Sprite>();
    std::vector<rt::Ref<Button>> buttons_;
    std::optional<double> joystickTip_;
    bool removesJoystickTip_ = false;
    ButtonTip buttonTip_, showTipObj_;
};

// The directions of a device steer him as the stick does, and its buttons press those that name them.
class GameUserInputDevice : public HandleInputTouch
{
public:
    GameUserInputDevice(const rt::Ref<rt::Sprite>& layer, const rt::Rect& floatRect, Joystick::Mode mode, double scale);
    void Release() override;
    void Start() override;
    void Stop() override;
    void Update() override;

protected:
    void SetButtonMap(const std::vector<ButtonRow>& rows);
    virtual void onControl(const std::string& control, bool isPressed);

private:
    void onStatus(const rt::Event& event);
    void steerByDevice();

    ControlDevice* device_;
    std::map<std::string, std::string> buttonMap_;
};

// In the size that suits the screen.
class GameUserInputDeviceUI : public GameUserInputDevice
{
public:
    explicit GameUserInputDeviceUI(const rt::Ref<rt::Sprite>& layer, Joystick::Mode mode = Joystick::MODE_FLOAT);
};

} // namespace game::world
