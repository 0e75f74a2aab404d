// Texts: always valid UTF-8. Whatever comes from outside is made so at one of three doors: toUtf8() here, the character
// sets, and the escapes of JSON.
#pragma once

#include "runtime/prelude.h"

namespace rt {

// Malformed bytes and lone surrogates become U+FFFD; two halves of a surrogate pair are joined.
std::string toUtf8(std::string_view bytes);
std::string toUtf8(std::span<const std::uint8_t> bytes);
bool isUtf8(std::string_view bytes);

// Positions and lengths of "characters" in ids, masks, names and scripts count UTF-16 units.
std::u16string toUnits(std::string_view text);
std::string fromUnits(std::u16string_view units);
int unitCount(std::string_view text);
std::string cutToUnits(std::string_view text, int units); // the longest start of whole characters that fits

std::u32string toCodePoints(std::string_view text);
std::string fromCodePoints(std::u32string_view points);
void appendCodePoint(std::string& text, char32_t point);

// Plain text in every argument: no patterns, no special signs. What was inserted is not searched again.
std::string replaceFirst(std::string_view text, std::string_view search, std::string_view replacement);
std::string replaceAll(std::string_view text, std::string_view search, std::string_view replacement);

std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string_view trim(std::string_view text); // Unicode white space at both ends
std::string lowerCase(std::string_view text);
int compareText(std::string_view a, std::string_view b); // by UTF-16 units: below, equal to or above 0

int plainIndex(std::string_view text); // "12" is 12; "012", "-1", "1e2" and what is no array position are -1

} // namespace rt
