// The name by which the servers know this device. A phone has one; for a desktop it is made up once and kept with the
// settings, and tells nothing about the device or its owner.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct IDFAManager
{
    static constexpr std::string_view DEV_IOS = "ios", DEV_ANDROID = "android", DEV_PC = "pc";
    static std::string_view devType();
    static std::string getIDFA(); // may be empty
};

} // namespace game
