// The stick on the screen. It follows one finger, or the mouse, anywhere on the stage; one serves all levels. Its
// angles are those of the screen: right is 0, down 90. It sends:
//
//     joystick          {isDown, power, angle} at each reading, once the finger has left the middle
//     joystickGetting   the same before that, while the hero rides
//     canattack         a second finger
//     rush              a flick, with its angle
//     moveTo            a tap: {x, y, vec, frame}, with the point on the ground
#pragma once

#include "runtime/app/Input.h"
#include "runtime/display/Image.h"
#include "runtime/display/Sprite.h"

namespace game::world {

class Joystick final : public rt::Sprite
{
public:
    static Joystick& instence() { return rt::singleton<Joystick>(); }
    static constexpr auto NAME = "Joystick";
    static constexpr auto MOVE = "joystick", GETTING = "joystickGetting", CAN_ATTACK = "canattack", RUSH = "rush",
                          MOVE_TO = "moveTo";

    enum Mode
    {
        MODE_FIX,
        MODE_FLOAT // it goes to each press
    };
    enum ControlType
    {
        CONTROL_NORMAL, // a power from 0.2 to 1
        CONTROL_TWO     // from 0.4, and once full it stays so until the release
    };

    // --- With each input that uses it
    void Reset(const rt::Rect& floatRect, Mode newMode = MODE_FIX, ControlType control = CONTROL_TWO);
    void Clear();
    const void* user = nullptr; // the last one that has reset it

    void Start();
    void Stop();
    void setEnable(bool enable);
    void Update(); // once in each step

    // --- Its size and place
    void setScale(double scale);
    void ChangeOrgRadius(int dexterity); // 0 to 2: ever shorter ways
    double minX() const;                 // the margin at which all of it is seen
    void setshow(bool shown);

    // --- Where a press is none of its own
    void addrect(const rt::Rect& rect);
    void removeRect(const rt::Rect& rect) { std::erase(rects_, rect); }
    bool isExcluded(double x, double y) const;

    // --- Its state
    bool isDown() const { return isDown_; }
    double power() const { return forceHighSpeed_ ? forcemaxpower : power_; }
    double angle = 270;
    double currentPower = 0; // as it is drawn
    bool isDownMove = false; // this press has moved the hero

    Mode mode = MODE_FIX;
    ControlType controlType = CONTROL_TWO;
    rt::Rect activeArea;
    double forcemaxpower = 1, maxdis = 1.2; // the second one: in radii, beyond which it is dragged along
    int autoUpdatePeriod = 0;               // 0: updates do not read the finger
    bool canMoveDown = true, isCanDisEvent = true;

private:
    friend Joystick& rt::singleton<Joystick>();
    Joystick();

    void listen(bool listens);
    void onPress(rt::Event& event);
    void onMove(rt::Event& event);
    void onRelease(rt::Event& event);
    void endTouch(const rt::PointerEvent* release);
    void tellGesture();
    void RollOutTimeUp();

    void UpdateByCoord();
    double DistanceToPower(double radii) const;
    double powerRadius() const { return orgRadius_ * scaleX(); }
    double fingerDistance() const { return std::hypot(finger_.x - x(), finger_.y - y()); }
    void drawKnob();

    const rt::Ref<rt::Sprite> base_, stalk_, knob_;
    std::vector<rt::Rect> rects_;
    double orgRadius_ = 0, power_ = 0;
    rt::Point finger_, pressed_;
    std::optional<int> touchID_;
    int pressFrame_ = 0, upMoveFrame_ = 0;
    bool enable_ = true, isDown_ = false, forceHighSpeed_ = false;
    bool must_ = false; // this press has begun to send
};

} // namespace game::world
