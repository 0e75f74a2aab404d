// Which modules a tool for developers listens to: those in a list, or all others.
#pragma once

#include "runtime/prelude.h"

#include <set>

namespace game {

struct ModuleFilter
{
    enum Mode
    {
        BLACK_LIST,
        WHITE_LIST
    };
    Mode mode = BLACK_LIST;
    std::set<std::string, std::less<>> modules;

    bool allows(std::string_view module) const { return modules.contains(module) == (mode == WHITE_LIST); }
};

} // namespace game
