// A shared, growable run of bytes with a position, for building and reading binary data.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Charset.h"
#include "runtime/value/Counted.h"
#include "runtime/value/Value.h"

namespace rt {

class ByteBuffer final : public Counted
{
public:
    ByteBuffer() = default;
    explicit ByteBuffer(Bytes bytes) : bytes_(std::move(bytes)) {}

    bool littleEndian = false;

    std::size_t position() const { return position_; }
    void setPosition(std::size_t position) { position_ = position; }
    std::size_t length() const { return bytes_.size(); }
    void setLength(std::size_t length); // cuts, or extends with zeros; the position stays inside
    std::size_t available() const { return position_ < bytes_.size() ? bytes_.size() - position_ : 0; }
    void clear(); // frees the memory

    // Reading past the end throws and leaves the position.
    std::uint8_t readU8() { return *take(1); }
    std::int8_t readI8() { return std::int8_t(readU8()); }
    std::uint16_t readU16() { return readWhole<std::uint16_t>(); }
    std::uint32_t readU32() { return readWhole<std::uint32_t>(); }
    std::int32_t readI32() { return readWhole<std::int32_t>(); }
    double readFloat() { return std::bit_cast<float>(readU32()); }
    bool readBool() { return readU8() != 0; }
    std::string readText(std::size_t length, Charset set = Charset::utf8);
    std::string readShortText(Charset set = Charset::utf8); // behind a 16-bit byte length
    Bytes readBytes(std::size_t length);
    Value readValue(); // one AMF3 value

    // Writing past the end extends with zeros. Of numbers that are too large the low bits are kept.
    void writeU8(std::uint32_t number) { *room(1) = std::uint8_t(number); }
    void writeU16(std::uint32_t number) { writeWhole(std::uint16_t(number)); }
    void writeU32(std::uint32_t number) { writeWhole(number); }
    void writeFloat(double number) { writeWhole(std::bit_cast<std::uint32_t>(float(number))); }
    void writeBool(bool flag) { writeU8(flag); }
    void writeText(std::string_view text, Charset set = Charset::utf8);      // without a length
    void writeShortText(std::string_view text, Charset set = Charset::utf8); // longer than 65,535 bytes throws
    void writeBytes(ByteView bytes);
    void writeValue(const Value& value);

    std::uint8_t at(std::size_t index) const; // throws outside
    std::uint8_t* data() { return bytes_.data(); }
    ByteView view() const { return bytes_; }
    ByteView rest() const { return view().subspan(std::min(position_, bytes_.size())); }
    Bytes takeBytes(); // gives its bytes away without a copy and is empty then

    // In place, with the position at 0 afterwards; on failure they throw and change nothing.
    void deflate();
    void inflate(std::size_t limit = inflateLimit);

private:
    const std::uint8_t* take(std::size_t count);
    std::uint8_t* room(std::size_t count);
    template <std::integral T>
    T readWhole()
    {
        const auto* from = take(sizeof(T));
        std::make_unsigned_t<T> number = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            number |=
                std::make_unsigned_t<T>(std::make_unsigned_t<T>(from[i]) << 8 * (littleEndian ? i : sizeof(T) - 1 - i));
        return T(number);
    }
    template <std::unsigned_integral T>
    void writeWhole(T number)
    {
        auto* to = room(sizeof(T));
        for (std::size_t i = 0; i < sizeof(T); ++i)
            to[i] = std::uint8_t(number >> 8 * (littleEndian ? i : sizeof(T) - 1 - i));
    }

    Bytes bytes_;
    std::size_t position_ = 0;
};

} // namespace rt
