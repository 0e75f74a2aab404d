// Texts in the character sets of older data.
#pragma once

#include "runtime/value/Bytes.h"

namespace rt {

// GBK also serves GB2312. Characters that it lacks take four bytes, in the manner of GB18030, so nothing is lost.
enum class Charset
{
    utf8,
    gbk,
    big5
};

Bytes encode(std::string_view text, Charset set);
std::string decode(std::span<const std::uint8_t> bytes, Charset set); // malformed bytes become U+FFFD

} // namespace rt
