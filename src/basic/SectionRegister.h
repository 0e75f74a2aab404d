// The list of all screens that are built.
#pragma once

namespace game {

struct SectionRegister
{
    static void init(); // at the start, once the layers have their containers
};

} // namespace game
