#include "runtime/app/SdlEvents.h"

#include "runtime/app/Input.h"

#include <SDL.h>

namespace rt {

namespace {

constexpr std::array<std::pair<SDL_Keycode, int>, 22> keys{{
    {SDLK_TAB, tabKey},
    {SDLK_RETURN, enterKey},
    {SDLK_KP_ENTER, keypadEnterKey},
    {SDLK_LSHIFT, shiftKey},
    {SDLK_RSHIFT, shiftKey},
    {SDLK_LCTRL, controlKey},
    {SDLK_RCTRL, controlKey},
    {SDLK_LALT, altKey},
    {SDLK_RALT, altKey},
    {SDLK_ESCAPE, escapeKey},
    {SDLK_SPACE, blankKey},
    {SDLK_LEFT, leftKey},
    {SDLK_UP, upKey},
    {SDLK_RIGHT, rightKey},
    {SDLK_DOWN, downKey},
    {SDLK_AC_BACK, backKey},
    {SDLK_BACKSPACE, backspaceKey},
    {SDLK_DELETE, deleteKey},
    {SDLK_HOME, homeKey},
    {SDLK_END, endKey},
    {SDLK_PAGEUP, pageUpKey},
    {SDLK_PAGEDOWN, pageDownKey},
}};

constexpr std::array onlyForFields{backspaceKey, deleteKey, homeKey, endKey, pageUpKey, pageDownKey};

std::vector<SDL_Event>& pushedEvents()
{
    static auto& events = *new std::vector<SDL_Event>;
    return events;
}

} // namespace

std::vector<SDL_Event> takeEvents(std::uint32_t first, std::uint32_t last)
{
    SDL_PumpEvents();
    std::vector<SDL_Event> events;
    std::array<SDL_Event, 64> some;
    while (const int count = std::max(0, SDL_PeepEvents(some.data(), int(some.size()), SDL_GETEVENT, first, last)))
        events.insert(events.end(), some.begin(), some.begin() + count);
    for (const SDL_Event& event : std::exchange(pushedEvents(), {}))
        (event.type >= first && event.type <= last ? events : pushedEvents()).push_back(event);
    return events;
}

void pushEvent(const SDL_Event& event) { pushedEvents().push_back(event); }

int codeOfKey(std::int32_t sdlKey)
{
    if (sdlKey >= SDLK_a && sdlKey <= SDLK_z) return sdlKey - SDLK_a + 'A';
    if (sdlKey >= SDLK_0 && sdlKey <= SDLK_9) return sdlKey;
    if (sdlKey >= SDLK_F1 && sdlKey <= SDLK_F12) return sdlKey - SDLK_F1 + f1Key;
    const auto row = std::ranges::find(keys, sdlKey, &std::pair<SDL_Keycode, int>::first);
    return row == keys.end() ? 0 : row->second;
}

std::int32_t sdlKeyOf(int code)
{
    if (code >= 'A' && code <= 'Z') return code - 'A' + SDLK_a;
    if (code >= '0' && code <= '9') return code;
    if (code >= f1Key && code < f1Key + 12) return code - f1Key + SDLK_F1;
    const auto row = std::ranges::find(keys, code, &std::pair<SDL_Keycode, int>::second);
    return row == keys.end() ? SDLK_UNKNOWN : row->first;
}

bool isOnlyForFields(int code) { return std::ranges::count(onlyForFields, code); }

void pushSignal(Signal signal)
{
    SDL_Event event{};
    event.type = SDL_USEREVENT;
    event.user.code = int(signal);
    SDL_PushEvent(&event);
}

} // namespace rt
