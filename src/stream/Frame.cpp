/*
 * Turns a block into a frame and back. writeFrame puts the block's head before its body, packs
 * both, adds the flag and length and enciphers from the length on. readFrame goes the other way,
 * but first decides from the flag and the length whether a whole frame is there.
 */
#include "stream/Frame.h"

#include "runtime/value/Error.h"

namespace game {

namespace {

constexpr std::size_t headLength = 5, blockHeadLength = 6, shortestFrame = 11;

// Packing adds next to nothing even to noise, so a longer frame need not be waited for.
constexpr std::size_t longestFrame(std::size_t limit) { return std::min(frameLimit, limit + limit / 1000 + 64); }

void put(rt::Bytes& bytes, std::size_t at, std::size_t width, std::uint32_t number)
{
    // The highest byte goes first: 258 in two bytes becomes 1, 2.
    for (std::size_t i = 0; i < width; ++i)
        bytes[at + i] = std::uint8_t(number >> 8 * (width - 1 - i));
}

std::uint32_t get(rt::ByteView bytes)
{
    std::uint32_t number = 0;
    for (const std::uint8_t byte : bytes)
        number = number << 8 | byte;
    return number;
}

std::optional<Block> unpack(rt::ByteView packed, std::size_t limit)
{
    // Data that cannot be inflated gives empty bytes here, which the length check below turns into
    // no block.
    const auto plain = rt::attempt([&] { return rt::inflate(packed, limit); }, {});
    if (plain.size() < blockHeadLength) return {};
    const rt::ByteView view = plain;
    return Block{.version = plain[0],
                 .id = std::uint16_t(get(view.subspan(2, 2))),
                 .type = std::uint16_t(get(view.subspan(4, 2))),
                 .body = {plain.begin() + blockHeadLength, plain.end()}};
}

} // namespace

void encipher(std::span<std::uint8_t> bytes, rt::ByteView key)
{
    if (key.empty()) return;
    std::size_t next = 0;
    for (std::uint8_t& byte : bytes) {
        byte ^= key[next];
        if (++next == key.size()) next = 0;
    }
}

rt::Bytes writeFrame(const Block& block, rt::ByteView key)
{
    rt::Bytes plain(blockHeadLength);
    plain[0] = block.version;
    put(plain, 2, 2, block.id);
    put(plain, 4, 2, block.type);
    plain.insert(plain.end(), block.body.begin(), block.body.end());

    const auto packed = rt::deflate(plain);
    rt::Bytes frame(headLength);
    frame[0] = PROTOCOL_FLAG;
    put(frame, 1, 4, std::uint32_t(headLength + packed.size()));
    frame.insert(frame.end(), packed.begin(), packed.end());
    encipher(std::span(frame).subspan(1), key);
    return frame;
}

ReadFrame readFrame(std::span<std::uint8_t> bytes, rt::ByteView key, std::size_t limit)
{
    if (!bytes.empty() && bytes[0] != PROTOCOL_FLAG) return {.length = -1, .block = {}};
    if (bytes.size() < shortestFrame) return {};

    // The length is deciphered in a copy, since an incomplete frame is read again later, and a
    // second pass over the same bytes would undo the first.
    std::array<std::uint8_t, 4> lengthField;
    std::ranges::copy(bytes.subspan(1, 4), lengthField.begin());
    encipher(lengthField, key);
    const std::size_t length = get(lengthField);
    if (length < shortestFrame || length > longestFrame(limit)) return {.length = -1, .block = {}};
    if (length > bytes.size()) return {};

    // One pass from the length on keeps the key in step with writeFrame: with a key of 16 bytes,
    // the packed block begins at the fifth of them.
    encipher(bytes.subspan(1, length - 1), key);
    return {.length = std::ptrdiff_t(length), .block = unpack(bytes.subspan(headLength, length - headLength), limit)};
}

} // namespace game
