// The name by which the servers know this device. It is made up once and kept with the settings: it tells nothing about
// the device or its owner.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct IDFAManager
{
    static std::string getIDFA();
};

} // namespace game
