// Game pads: devices whose controls report a value each. The ids of the controls are the same on every pad:
//
//     AXIS_0, AXIS_1            the left stick, from -1 to 1; right and down are positive
//     BUTTON_4 to BUTTON_7      A, B, X and Y
//     BUTTON_8, BUTTON_9        the left and the right shoulder
//     BUTTON_13                 start
//     BUTTON_16 to BUTTON_19    the direction pad: up, down, left, right
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Event.h"

union SDL_Event;

namespace rt {

class GamePads final : public Counted, public EventDispatcher
{
public:
    static GamePads& instance() { return singleton<GamePads>(); }

    static const Key deviceAdded, deviceRemoved; // data {device}
    static const Key change;                     // data {device, id, value}

    // Looking for pads takes time, so it begins only here. Those that are plugged in already are told as added. False
    // where the system has no such service.
    bool start();

    void hear(const SDL_Event& event); // for Input, which reads the queue

private:
    friend GamePads& singleton<GamePads>();
    GamePads() = default;

    void tell(int device, const char* id, double value);

    bool isStarted_ = false;
};

} // namespace rt
