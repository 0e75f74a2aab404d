// What Input reads from SDL's queue, and the Driver writes into it.
#pragma once

#include "runtime/prelude.h"

namespace rt {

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
