/*
 * Packs and unpacks bytes in the zlib format, with a limit on how large the unpacked data may
 * grow.
 */
#include "runtime/value/Bytes.h"

#include "runtime/value/Error.h"

#include <zlib.h>

namespace rt {

Bytes deflate(ByteView bytes)
{
    // The largest size the packed data can take; compress then sets length to the real one.
    uLongf length = compressBound(uLong(bytes.size()));
    Bytes packed(length);
    if (compress(packed.data(), &length, bytes.data(), uLong(bytes.size())) != Z_OK)
        throw Error("data could not be compressed");
    packed.resize(length);
    return packed;
}

Bytes inflate(ByteView bytes, std::size_t limit)
{
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw Error("zlib could not start");
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = uInt(bytes.size());

    // Starts at four times the input, at least 256, and doubles: 1,000 bytes get 4,000, then
    // 8,000, never more than limit.
    Bytes plain(std::min(limit, std::max<std::size_t>(bytes.size() * 4, 256)));
    while (true) {
        // Set anew in each round, since resizing may move the buffer.
        stream.next_out = plain.data() + stream.total_out;
        stream.avail_out = uInt(plain.size() - stream.total_out);
        const int result = ::inflate(&stream, Z_NO_FLUSH);
        if (result == Z_STREAM_END) break;
        if (result != Z_OK && result != Z_BUF_ERROR) throw Error("compressed data are damaged");
        // Room left over without the end reached means the input ran out.
        if (stream.avail_out) throw Error("compressed data are cut off");
        if (plain.size() >= limit) throw Error("compressed data are larger than allowed");
        plain.resize(std::min(limit, plain.size() * 2));
    }
    plain.resize(stream.total_out);
    return plain;
}

} // namespace rt
