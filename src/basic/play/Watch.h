// Looks at every frame between a deed and the rest that follows it, for what no player should see: a flash of black or
// of anything else, a button or text that is gone or there for a moment only, and one that leaves its place once more.
#pragma once

#include "runtime/app/Driver.h"

#include <filesystem>

namespace game::play {

// Tells of each fault in a line, and keeps the frames around it in the folder, if one is named.
std::vector<std::string> watch(rt::Driver& driver, const std::function<void()>& deed,
                               const std::filesystem::path& folder = {});

} // namespace game::play
