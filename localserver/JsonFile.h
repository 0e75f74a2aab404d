// The server's own files. One that cannot be read or written is an error that names it: beginning anew, or going on
// without it, would lose players.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/Value.h"

namespace server {

rt::Value readJson(const rt::File& file);                     // undefined when there is none
void writeJson(const rt::File& file, const rt::Value& value); // waits for the disk, and shuts out other users
void writeText(const rt::File& file, std::string_view text);

std::optional<rt::Bytes> readIfThere(const rt::File& file);
rt::Value parseFrom(const rt::File& file, std::string_view json);
[[noreturn]] void damaged(const rt::File& file, std::string_view how);

} // namespace server
