// The argument of a web command on its way: 32 hexadecimal digits, and the JSON of the argument in a Base64 of its own
// alphabet. The digits are the MD5 of that text and a suffix that only client and endpoint know.
#pragma once

#include "utils/data/CompactJson.h"

namespace game {

struct Signing
{
    std::string alphabet; // 65 signs
    std::string suffix;   // 8 letters and digits, never sent
};

std::string writeSignedBody(const rt::Value& argument, const Signing& signing, JsonStyle style = JsonStyle::web);

// Undefined when the signature is wrong or what it covers is no JSON.
rt::Value readSignedBody(std::string_view body, const Signing& signing);

} // namespace game
