// What the game asked for and did not get. It goes on without, so a player sees a red patch or a key at most; play
// scripts ask here, and fail.
#pragma once

#include "runtime/prelude.h"

namespace game {

class Missing
{
public:
    static void note(std::string_view kind, std::string_view name); // "picture", "icon_gou"
    static std::vector<std::string> take();                         // since the last time, each once
};

} // namespace game
