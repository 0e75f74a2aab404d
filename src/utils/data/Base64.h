// Base64 with an alphabet of one's own: 64 digits and the sign that fills up the last group.
#pragma once

#include "runtime/value/Bytes.h"

namespace game {

class Base64
{
public:
    static constexpr std::string_view BASE64_CHARS =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/="; // the standard one

    static std::string encodeByteArray(rt::ByteView data, std::string_view chars = BASE64_CHARS);
    static std::string encodeString(std::string_view data, std::string_view chars = BASE64_CHARS)
    {
        return encodeByteArray(rt::bytesOf(data), chars);
    }

    // Signs outside the alphabet are skipped. The end of the text or a filling sign in the third or fourth place ends
    // it.
    static rt::Bytes decodeToByteArray(std::string_view data, std::string_view chars = BASE64_CHARS);
    static std::string decodeString(std::string_view data, std::string_view chars = BASE64_CHARS);
};

} // namespace game
