// The MD5 of a text as client and servers agree on it: of each character only the low 8 bits count.
#pragma once

#include "runtime/prelude.h"

namespace game {

class MD5
{
public:
    static std::string hash(std::string_view text); // 32 lower-case hexadecimal digits
};

} // namespace game
