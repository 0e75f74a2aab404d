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

template <bool Encodes>
Converter& converter(Charset set)
{
    const auto open = [](const char* name) { return Encodes ? Converter(name, "UTF-8") : Converter("UTF-8", name); };
    if (set == Charset::big5) {
        static Converter big5 = open("BIG5");
        return big5;
    }
    static Converter gbk = open("GB18030");
    return gbk;
}

} // namespace

Bytes encode(std::string_view text, Charset set)
{
    const auto converted = set == Charset::utf8 ? std::string(text) : converter<true>(set).convert(text, "?");
    return Bytes(converted.begin(), converted.end());
}

std::string decode(std::span<const std::uint8_t> bytes, Charset set)
{
    return set == Charset::utf8 ? toUtf8(bytes) : converter<false>(set).convert(textIn(bytes), "\uFFFD");
}

} // namespace rt
