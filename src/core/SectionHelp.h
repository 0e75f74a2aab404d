// What the screen framework needs of the window that downloads, which stands above it.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Key.h"

namespace game {

struct SectionHelp
{
    // Whether files of that module must be downloaded first. If so, the service blocks the player's input until it
    // calls back, with 0 when all of them are there.
    using Downloaded = rt::Handler<void(int failure)>;
    static inline rt::Handler<bool(const rt::Key& module, const Downloaded& done)> checkModuleResource;
};

} // namespace game
