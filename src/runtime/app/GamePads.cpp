#include "runtime/app/GamePads.h"

#include "runtime/common.h"

#include <SDL.h>

namespace rt {

const Key GamePads::deviceAdded{"deviceAdded"};
const Key GamePads::deviceRemoved{"deviceRemoved"};
const Key GamePads::change{"change"};

namespace {

constexpr std::pair<int, const char*> buttons[] = {{SDL_CONTROLLER_BUTTON_A, "BUTTON_4"},
                                                   {SDL_CONTROLLER_BUTTON_B, "BUTTON_5"},
                                                   {SDL_CONTROLLER_BUTTON_X, "BUTTON_6"},
                                                   {SDL_CONTROLLER_BUTTON_Y, "BUTTON_7"},
                                                   {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, "BUTTON_8"},
                                                   {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, "BUTTON_9"},
                                                   {SDL_CONTROLLER_BUTTON_START, "BUTTON_13"},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_UP, "BUTTON_16"},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_DOWN, "BUTTON_17"},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_LEFT, "BUTTON_18"},
                                                   {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, "BUTTON_19"}};

constexpr std::pair<int, const char*> axes[] = {{SDL_CONTROLLER_AXIS_LEFTX, "AXIS_0"},
                                                {SDL_CONTROLLER_AXIS_LEFTY, "AXIS_1"}};

} // namespace

bool GamePads::start()
{
    if (!isStarted_) isStarted_ = SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0;
    return isStarted_;
}

void GamePads::hear(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
        if (SDL_GameControllerOpen(event.cdevice.which))
            dispatchEvent(deviceAdded, record({{"device", SDL_JoystickGetDeviceInstanceID(event.cdevice.which)}}));
        break;
    case SDL_CONTROLLERDEVICEREMOVED:
        SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
        dispatchEvent(deviceRemoved, record({{"device", event.cdevice.which}}));
        break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        for (const auto& [button, id] : buttons)
            if (button == event.cbutton.button) tell(event.cbutton.which, id, event.cbutton.state == SDL_PRESSED);
        break;
    case SDL_CONTROLLERAXISMOTION:
        for (const auto& [axis, id] : axes)
            if (axis == event.caxis.axis)
                tell(event.caxis.which, id, std::max(-1.0, double(event.caxis.value) / SDL_JOYSTICK_AXIS_MAX));
        break;
    }
}

void GamePads::tell(int device, const char* id, double value)
{
    dispatchEvent(change, record({{"device", device}, {"id", id}, {"value", value}}));
}

} // namespace rt
