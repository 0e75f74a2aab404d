#include "utils/data/MD5.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Text.h"

namespace game {

std::string MD5::hash(std::string_view text)
{
    rt::Bytes bytes;
    for (const char16_t unit : rt::toUnits(text))
        bytes.push_back(std::uint8_t(unit));
    return rt::digest::md5(bytes);
}

} // namespace game
