// Whole files, read and written at once.
#pragma once

#include "runtime/value/Bytes.h"

#include <filesystem>

namespace content {

std::optional<std::string> readFile(const std::filesystem::path& path);
void writeFile(const std::filesystem::path& path, rt::ByteView bytes); // makes its folder; throws when it fails

} // namespace content
