// Base64 with an alphabet of one's own: 64 digits and the sign that fills up the last group.
#pragma once

#include "runtime/value/Bytes.h"

namespace game::base64 {

constexpr std::string_view standard = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/=";

std::string encode(rt::ByteView bytes, std::string_view alphabet = standard);

// Signs outside the alphabet are skipped. The end of the text or a filling sign in the third or fourth place ends it.
rt::Bytes decode(std::string_view text, std::string_view alphabet = standard);

} // namespace game::base64
