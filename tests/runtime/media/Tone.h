// A plain tone of a given length, as a WAV file.
#pragma once

#include "runtime/value/ByteBuffer.h"

#include <numbers>

inline rt::Bytes tone(int ms)
{
    constexpr std::uint32_t rate = 8000;
    const auto frames = std::uint32_t(ms) * rate / 1000;
    rt::ByteBuffer wav;
    wav.littleEndian = true;
    const auto text = [&](std::string_view mark, std::uint32_t number) {
        wav.writeText(mark);
        wav.writeU32(number);
    };
    text("RIFF", 36 + frames * 2);
    wav.writeText("WAVE");
    text("fmt ", 16);
    wav.writeU16(1); // plain numbers
    wav.writeU16(1); // one channel
    wav.writeU32(rate);
    wav.writeU32(rate * 2);
    wav.writeU16(2);
    wav.writeU16(16);
    text("data", frames * 2);
    for (std::uint32_t i = 0; i < frames; ++i)
        wav.writeU16(std::uint32_t(std::lround(9000 * std::sin(i * 440 * 2 * std::numbers::pi / rate))));
    return wav.takeBytes();
}
