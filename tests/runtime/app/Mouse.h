// The left button as the desktop tells of it, in the window's own units.
#pragma once

#include <SDL.h>

inline void pushButton(std::uint32_t type, int x, int y)
{
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    SDL_PushEvent(&event);
}
