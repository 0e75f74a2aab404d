/*
 * Replaces text in formulas, either in a string of the caller's or in one shared buffer that the
 * byte functions read and rewrite.
 */
#include "world/lib/StringFun.h"

#include "runtime/value/Text.h"

namespace game::world {

namespace {

void setResult(std::string_view text)
{
    auto& bytes = StringFun::resultByte();
    bytes.setLength(0);
    bytes.writeBytes(rt::bytesOf(text));
    bytes.setPosition(0);
}

} // namespace

std::string StringFun::ReplaceHandler(std::string source, std::string_view search, std::string_view replacement)
{
    if (search.empty()) return source;
    if (replacement.find(search) != replacement.npos) return rt::replaceAll(source, search, replacement);

    // Some pairs form new occurrences without end ("ab" by "bbaa"); formulas never come near this many rounds.
    for (std::size_t rounds = 16 * source.size(); rounds > 0; --rounds) {
        // Each round searches from the start again, which finds what the last one formed: "ab" by
        // "b" turns "aab" into "ab" and then into "b".
        const auto place = source.find(search);
        if (place == source.npos) break;
        source.replace(place, search.size(), replacement);
    }
    return source;
}

rt::ByteBuffer& StringFun::resultByte()
{
    static const auto bytes = rt::make<rt::ByteBuffer>();
    return *bytes;
}

void StringFun::ReplaceHandlerByte(std::string_view search, std::string_view replacement)
{
    // The new text is complete before setResult() empties the buffer from which it was made.
    if (!search.empty()) setResult(rt::replaceAll(rt::textIn(resultByte().view()), search, replacement));
}

std::string StringFun::ReplaceHandlerStr(std::string_view source, std::string_view search, std::string_view replacement)
{
    setResult(source);
    ReplaceHandlerByte(search, replacement);
    return std::string(rt::textIn(resultByte().view()));
}

bool StringFun::StringHasAlpha()
{
    // Setting bit 0x20 makes capitals small: 'A' (0x41) becomes 'a' (0x61). Bytes from 0x80 up
    // stay above 'z' and do not count.
    return std::ranges::any_of(resultByte().view(), [](int c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; });
}

} // namespace game::world
