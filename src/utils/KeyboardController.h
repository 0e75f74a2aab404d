// Calls a handler when all keys of its combination are down. On desktops only.
#pragma once

#include "runtime/value/Handler.h"

namespace game {

class KeyboardController
{
public:
    static bool supported();

    // False when it is refused: on a phone, without a handler, or without proper key codes. The same handler again
    // takes the new keys.
    static bool addHandler(const rt::Handler<void()>& handler, std::vector<int> keyCodes);
    static void dltHandler(const rt::Handler<void()>& handler);
};

} // namespace game
