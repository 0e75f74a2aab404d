// Puts numbers into the texts of formulas before they are worked out.
#pragma once

#include "runtime/value/ByteBuffer.h"

namespace game::world {

// An empty search text changes nothing.
struct StringFun
{
    // Also replaces what a replacement forms together with its neighbours, unless that could go on for ever.
    static std::string ReplaceHandler(std::string source, std::string_view search, std::string_view replacement);

    // --- On one shared buffer, which serves one caller at a time. What was put in is not searched again.
    static rt::ByteBuffer& resultByte();
    static void ReplaceHandlerByte(std::string_view search, std::string_view replacement);
    static std::string ReplaceHandlerStr(std::string_view source, std::string_view search,
                                         std::string_view replacement);
    static bool StringHasAlpha();
};

} // namespace game::world
