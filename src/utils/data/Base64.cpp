#include "utils/data/Base64.h"

#include "runtime/value/Error.h"

namespace game::base64 {

namespace {
void check(std::string_view alphabet)
{
    if (alphabet.size() != standard.size()) throw rt::Error("a Base64 alphabet has 65 signs");
}
} // namespace

std::string encode(rt::ByteView bytes, std::string_view alphabet)
{
    check(alphabet);
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const auto group = bytes.subspan(i, std::min<std::size_t>(3, bytes.size() - i));
        std::uint32_t bits = 0;
        for (std::size_t k = 0; k < 3; ++k)
            bits = bits << 8 | (k < group.size() ? group[k] : 0u);
        for (std::size_t k = 0; k < 4; ++k)
            text += alphabet[k <= group.size() ? bits >> (18 - 6 * k) & 63 : 64];
    }
    return text;
}

rt::Bytes decode(std::string_view text, std::string_view alphabet)
{
    check(alphabet);
    std::array<std::int8_t, 256> values;
    values.fill(-1);
    for (std::size_t i = 0; i < alphabet.size(); ++i)
        values[std::uint8_t(alphabet[i])] = std::int8_t(i);

    rt::Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t bits = 0;
    int place = 0;
    for (const char sign : text) {
        const int value = values[std::uint8_t(sign)];
        if (value < 0) continue;
        if (value == 64 && place > 1) break;
        bits = bits << 6 | std::uint32_t(value & 63);
        if (place) bytes.push_back(std::uint8_t(bits >> (6 - 2 * place)));
        place = (place + 1) % 4;
    }
    return bytes;
}

} // namespace game::base64
