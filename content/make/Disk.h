// Whole files, read and written at once.
#pragma once

#include "runtime/value/Bytes.h"

#include <filesystem>

namespace content {

inline constexpr const char* typeface = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf";

std::optional<std::string> readFile(const std::filesystem::path& path);
void writeFile(const std::filesystem::path& path, rt::ByteView bytes); // makes its folder; throws when it fails

} // namespace content
