// What the buttons of a level have in common: they are held or not, and may need a charge. One that has just become
// full pulses, in three bursts of three.
#pragma once

#include "runtime/display/Sprite.h"

namespace game::world {

struct ButtonEvent
{
    static constexpr auto MOUSE_DOWN = "mouseDown", MOUSE_UP = "mouseUp", SLIDE = "mouseslide",
                          MOUSE_DOWN_FULL_BUFFER = "mouseDownFullBuffer", // a press that counts
        NEED_BUFFER = "needBuffer", FULL_BUFFER = "fullBuffer";
};

class ButtonBase : public rt::Sprite
{
public:
    enum Status
    {
        STATUS_NONE,
        STATUS_DOWN,
        STATUS_UP,
        STATUS_BUFFER // it is charging
    };
    Status status() const { return status_; }

    explicit ButtonBase(int initBuffer = 0, int maxBuffer = 0) : bufferNow_(initBuffer), bufferMax_(maxBuffer) {}
    virtual void Release();

    void Down();
    void Up();
    void Move() { dispatchEvent(ButtonEvent::SLIDE); }
    bool mouseDown() const { return mouseDown_; }
    void Update(); // once in each step

    void Start() { setStatus(STATUS_NONE); }
    void Stop();
    void setVisible(bool visible) override;
    bool enable() const { return enable_; }
    void setEnable(bool enable);

    // --- Its charge. It pulses only if the last rise was by 1.
    int bufferNow() const { return bufferNow_; }
    void setBufferNow(int amount);
    int bufferMax() const { return bufferMax_; } // 0: it needs none
    void setBufferMax(int amount);
    bool IsReady() const { return bufferMax_ == 0 || bufferNow_ >= bufferMax_; }

    bool isBig = false; // it may pulse
    void StartBigEffect();
    void StopBigEffect();

protected:
    virtual void redraw() {}
    virtual void drawSwollen(double /*factor*/) {}

private:
    void refreshStatus();
    void setStatus(Status status);
    void pulse();

    Status status_ = STATUS_NONE;
    int bufferNow_, bufferMax_, pulseStep_ = 0;
    bool mouseDown_ = false, enable_ = true, isFull_ = false, isArmed_ = false;
};

} // namespace game::world
