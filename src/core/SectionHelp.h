// What screens need of services that stand above the screen framework. Each service enters itself at the start; what
// nobody has entered is passed over.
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

    static inline rt::Handler<void()> backToGameMainWindow; // for a logged-in player

    static inline rt::Handler<rt::Key(const rt::Key& section)> getCustCityKey; // the city of a screen's missions
};

} // namespace game
