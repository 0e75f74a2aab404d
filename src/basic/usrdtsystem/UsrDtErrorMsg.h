// Where the stores and views report data that cannot be right.
#pragma once

#include "utils/Log.h"

namespace game {

struct UsrDtErrorMsg
{
    static void reportError(std::string_view /*module*/, std::string_view message) { Log::pushLogToNet(message); }
};

} // namespace game
