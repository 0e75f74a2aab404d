/*
 * Converts between bytes and text by way of 6-bit digits, with the alphabet's 65th sign as
 * filling. Both directions throw if the alphabet has another length.
 */
#include "utils/data/Base64.h"

#include "runtime/value/Error.h"
#include "runtime/value/Text.h"

namespace game {

namespace {
void check(std::string_view alphabet)
{
    if (alphabet.size() != Base64::BASE64_CHARS.size()) throw rt::Error("a Base64 alphabet has 65 signs");
}
} // namespace

std::string Base64::encodeByteArray(rt::ByteView data, std::string_view chars)
{
    check(chars);
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < data.size(); i += 3) {
        const auto group = data.subspan(i, std::min<std::size_t>(3, data.size() - i));
        std::uint32_t bits = 0;
        for (std::size_t k = 0; k < 3; ++k)
            bits = bits << 8 | (k < group.size() ? group[k] : 0u);
        // A group of n bytes gives n + 1 digits and is filled up to four signs: the single byte 77
        // gives the digits 19 and 16, so "TQ==".
        for (std::size_t k = 0; k < 4; ++k)
            text += chars[k <= group.size() ? bits >> (18 - 6 * k) & 63 : 64];
    }
    return text;
}

rt::Bytes Base64::decodeToByteArray(std::string_view data, std::string_view chars)
{
    check(chars);
    std::array<std::int8_t, 256> values;
    values.fill(-1);
    for (std::size_t i = 0; i < chars.size(); ++i)
        values[std::uint8_t(chars[i])] = std::int8_t(i);

    rt::Bytes bytes;
    bytes.reserve(data.size() / 4 * 3);
    std::uint32_t bits = 0;
    int place = 0;
    for (const char sign : data) {
        const int value = values[std::uint8_t(sign)];
        if (value < 0) continue;
        // A filling sign in the first or second place does not end the text; it counts as the
        // digit 0.
        if (value == 64 && place > 1) break;
        bits = bits << 6 | std::uint32_t(value & 63);
        // The first sign of a group completes no byte. The second makes 12 bits, of which the
        // lowest 4 are held back for the next byte. Older bits above are cut off by the cast.
        if (place) bytes.push_back(std::uint8_t(bits >> (6 - 2 * place)));
        place = (place + 1) % 4;
    }
    return bytes;
}

std::string Base64::decodeString(std::string_view data, std::string_view chars)
{
    return rt::toUtf8(decodeToByteArray(data, chars));
}

} // namespace game
