// Plain bytes, as files, network, pictures, sound and archives pass them; and zlib.
#pragma once

#include "runtime/prelude.h"

namespace rt {

using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;

inline ByteView bytesOf(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view textIn(ByteView bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

// The zlib format (RFC 1950). Damaged or truncated data and more output than the limit throw; bytes that follow the end
// of the stream are ignored.
constexpr std::size_t inflateLimit = 64 << 20;
Bytes deflate(ByteView bytes);
Bytes inflate(ByteView bytes, std::size_t limit = inflateLimit);

} // namespace rt
