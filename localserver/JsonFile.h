// The server's own files.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/Value.h"

namespace server {

rt::Value readJson(const rt::File& file); // undefined when there is none; a damaged one throws
bool writeJson(const rt::File& file, const rt::Value& value, rt::File::Safety safety = rt::File::Safety::ordinary);

} // namespace server
