// What Input hears: the queue of SDL, and behind it that of the Driver.
#pragma once

#include "runtime/prelude.h"

union SDL_Event;

namespace rt {

std::vector<SDL_Event> takeEvents(std::uint32_t first, std::uint32_t last); // what has arrived of these types, in order
void pushEvent(const SDL_Event& event); // SDL 3, where it stands in for SDL 2, would not give back each as it was

// Keys: SDL's numbers and ours. 0 for keys that are not reported.
int codeOfKey(std::int32_t sdlKey);
std::int32_t sdlKeyOf(int code);
bool isOnlyForFields(int code);

// Our own entries, pushed from any thread.
enum class Signal
{
    wake, // nothing but an end to the loop's sleep
    gpuLost
};
void pushSignal(Signal signal);

} // namespace rt
