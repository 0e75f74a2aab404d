// The texts of a feature: lines "key = text" in words/FEATURE.txt. "\n" is a line break; lines that begin with "#" are
// notes.
#pragma once

#include "runtime/value/Value.h"

namespace content {

rt::Value readWords(const std::string& folder, std::string_view feature); // empty when the feature has no texts

} // namespace content
