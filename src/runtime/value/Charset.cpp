#include "runtime/value/Charset.h"

#include "runtime/value/Error.h"
#include "runtime/value/Text.h"

#include <iconv.h>

namespace rt {

namespace {

// One open converter for each direction; each conversion starts it afresh.
struct Converter
{
    Converter(const char* to, const char* from) : handle(iconv_open(to, from))
    {
        if (handle == iconv_t(-1)) throw Error("this system lacks a character set of the game's data");
    }

    // What cannot be converted gives the substitute and is skipped one byte at a time.
    std::string convert(std::string_view from, std::string_view substitute)
    {
        iconv(handle, nullptr, nullptr, nullptr, nullptr);
        std::string to(from.size() * 4 + 8, '\0');
        char* source = const_cast<char*>(from.data());
        char* target = to.data();
        std::size_t left = from.size(), room = to.size();
        while (left && iconv(handle, &source, &left, &target, &room) == std::size_t(-1)) {
            std::ranges::copy(substitute, target);
            target += substitute.size();
            room -= substitute.size();
            ++source;
            --left;
        }
        to.resize(to.size() - room);
        return to;
    }

    iconv_t handle;
};

} // namespace

Bytes encode(std::string_view text, Charset set)
{
    static Converter toGbk("GB18030", "UTF-8");
    const auto converted = set == Charset::gbk ? toGbk.convert(text, "?") : std::string(text);
    return Bytes(converted.begin(), converted.end());
}

std::string decode(std::span<const std::uint8_t> bytes, Charset set)
{
    static Converter fromGbk("UTF-8", "GB18030");
    return set == Charset::gbk ? fromGbk.convert(textIn(bytes), "\uFFFD") : toUtf8(bytes);
}

} // namespace rt
