// How long each stage of the start takes, from the start of the process on. For --timings.
#pragma once

#include "runtime/prelude.h"

namespace game {

class Timings
{
public:
    static inline bool isOn = false;

    // A stage is over. Where it only waited by rule, that is told apart.
    static void end(std::string_view stage, bool isWait = false);
    static void print(); // on standard output
};

} // namespace game
