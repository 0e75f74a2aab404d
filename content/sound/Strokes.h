// A short sound as a row: a few notes, each at its time.
#pragma once

#include "content/sound/Instruments.h"
#include "content/sound/Loudness.h"

namespace content::sound {

struct Stroke
{
    Wave (*instrument)(Dice& dice, double pitch, double seconds);
    double pitch, seconds, at, volume;
};
struct Strokes
{
    const char* name;
    std::array<Stroke, 5> strokes;
    Kind kind = Kind::interface;
};

Tape play(const Strokes& effect);

// For what is heard again and again: three pitches of each, numbered from 0.
std::vector<std::pair<std::string, Strokes>> variantsOf(std::span<const Strokes> effects);

} // namespace content::sound
