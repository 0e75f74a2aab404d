/*
 * Reads width and height out of the first 24 bytes of a PNG, as big-endian 32-bit numbers; fewer
 * bytes give no result.
 */
#include "utils/math/MathUtils.h"

namespace game {

std::optional<rt::Point> MathUtils::getPngSize(rt::ByteView bytes)
{
    constexpr std::size_t widthAt = 16, heightAt = 20, end = 24;
    if (bytes.size() < end) return {};
    const auto numberAt = [&](std::size_t at) {
        return double(std::uint32_t(bytes[at]) << 24 | std::uint32_t(bytes[at + 1]) << 16 |
                      std::uint32_t(bytes[at + 2]) << 8 | bytes[at + 3]);
    };
    return rt::Point{numberAt(widthAt), numberAt(heightAt)};
}

} // namespace game
