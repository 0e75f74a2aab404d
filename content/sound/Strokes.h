// A short sound as a row: a few notes, each at its time.
#pragma once

#include "content/sound/Instruments.h"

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
    double peak, volume; // of the file, and of the table
};

Tape play(const Strokes& effect);

} // namespace content::sound
