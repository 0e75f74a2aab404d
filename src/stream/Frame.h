// How messages travel on the game socket, both ways. A frame is the flag 7, the length of the whole frame (four bytes,
// the highest first) and one message block, packed by zlib. A block is a version, a zero, the message's id and type
// (two bytes each) and its body.
//
// Once the server has handed out its two keys, everything behind the flag is enciphered, every frame from the start of
// the key again.
#pragma once

#include "runtime/value/Bytes.h"

namespace game {

constexpr std::uint8_t PROTOCOL_FLAG = 7;
constexpr int TypeMax = 1700; // message types lie below

// Well above the largest push; whatever claims more is no frame.
constexpr std::size_t frameLimit = 16 << 20, blockLimit = 64 << 20;

struct Block
{
    std::uint8_t version = 0;
    std::uint16_t id = 0, type = 0;
    rt::Bytes body;
};

// Both ways: enciphering twice gives the bytes back. An empty key changes nothing.
void encipher(std::span<std::uint8_t> bytes, rt::ByteView key);

rt::Bytes writeFrame(const Block& block, rt::ByteView key = {});

struct ReadFrame
{
    std::ptrdiff_t length = 0;  // what the frame took; 0: its end has not arrived; -1: no frame begins here
    std::optional<Block> block; // none when the frame is whole but damaged: go on with the next one
};
// Deciphers a whole frame in place, and leaves an incomplete one as it is. A block above the limit counts as damaged,
// and what is too long for one below it as no frame.
ReadFrame readFrame(std::span<std::uint8_t> bytes, rt::ByteView key = {}, std::size_t limit = blockLimit);

} // namespace game
