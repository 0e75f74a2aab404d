/*
 * Reads and writes binary data at a position that moves along. Reads go through take(), which
 * checks the bounds, and writes through room(), which grows the buffer; both move the position and
 * return a pointer to where it stood. That pointer holds only until the bytes are next resized.
 */
#include "runtime/value/ByteBuffer.h"

#include "runtime/value/Amf3.h"
#include "runtime/value/Text.h"

namespace rt {

const std::uint8_t* ByteBuffer::take(std::size_t count)
{
    if (count > available()) throw Error("the data end too early");
    return bytes_.data() + std::exchange(position_, position_ + count);
}

std::uint8_t* ByteBuffer::room(std::size_t count)
{
    if (position_ + count > bytes_.size()) bytes_.resize(position_ + count);
    return bytes_.data() + std::exchange(position_, position_ + count);
}

void ByteBuffer::setLength(std::size_t length)
{
    bytes_.resize(length);
    position_ = std::min(position_, length);
}

void ByteBuffer::clear()
{
    // Swapping with an empty vector gives the memory back, which clear() on the vector would not.
    Bytes().swap(bytes_);
    position_ = 0;
}

Bytes ByteBuffer::takeBytes()
{
    position_ = 0;
    return std::exchange(bytes_, {});
}

std::string ByteBuffer::readText(std::size_t length, Charset set) { return decode({take(length), length}, set); }

std::string ByteBuffer::readShortText(Charset set)
{
    // The length may be read before the text turns out to be cut off, so the position is put back
    // to before both.
    const auto before = position_;
    try {
        return readText(readU16(), set);
    } catch (...) {
        position_ = before;
        throw;
    }
}

Bytes ByteBuffer::readBytes(std::size_t length)
{
    const auto* from = take(length);
    return Bytes(from, from + length);
}

Value ByteBuffer::readValue() { return amf3::decode(*this); }

void ByteBuffer::writeText(std::string_view text, Charset set)
{
    if (set == Charset::utf8)
        writeBytes(bytesOf(text));
    else
        writeBytes(encode(text, set));
}

void ByteBuffer::writeShortText(std::string_view text, Charset set)
{
    // The limit counts encoded bytes, not characters, and is tested before anything is written.
    const auto bytes = encode(text, set);
    if (bytes.size() > 0xFFFF) throw Error("a text is too long for its length field");
    writeU16(std::uint32_t(bytes.size()));
    writeBytes(bytes);
}

void ByteBuffer::writeBytes(ByteView bytes)
{
    // Without this, room(0) would still extend a buffer whose position lies past the end.
    if (bytes.empty()) return;
    const bool isOwn = bytes.data() >= bytes_.data() && bytes.data() < bytes_.data() + bytes_.size();
    const Bytes copy = isOwn ? Bytes(bytes.begin(), bytes.end()) : Bytes(); // making room may move our own bytes
    std::ranges::copy(isOwn ? ByteView(copy) : bytes, room(bytes.size()));
}

void ByteBuffer::writeValue(const Value& value) { writeBytes(amf3::encode(value)); }

std::uint8_t ByteBuffer::at(std::size_t index) const
{
    if (index >= bytes_.size()) throw Error("there is no byte at this place");
    return bytes_[index];
}

void ByteBuffer::deflate()
{
    // Assigned only once the packing has succeeded, so an error leaves the old bytes.
    bytes_ = rt::deflate(bytes_);
    position_ = 0;
}

void ByteBuffer::inflate(std::size_t limit)
{
    bytes_ = rt::inflate(bytes_, limit);
    position_ = 0;
}

} // namespace rt
