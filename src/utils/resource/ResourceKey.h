// Under which keys a resource may be listed. Everything that the game loads is asked for by a path; its key is the
// checksum of a lookup directory and that path.
#pragma once

#include "runtime/prelude.h"

namespace game {

// Lower-case hexadecimal without leading zeros, so one to eight digits.
std::string resourceKey(std::string_view directory, std::string_view path);

// Where a build looks, the most particular place first. Platforms: "ios", "android", "mac", "windows".
inline constexpr std::string_view publicDirectory = "res/public/";
std::vector<std::string> lookupDirectories(std::string_view gameType, std::string_view platform,
                                           std::string_view language);

int clientNumber(std::string_view version); // "1.3.4" is 134

} // namespace game
