// How loud a recording is to the ear, and its levelling. The weighting is that of broadcasting (ITU-R BS.1770).
#pragma once

#include "content/sound/Tape.h"

namespace content::sound {

using Sides = std::array<Wave, 2>;

// All in dB below full scale.
double loudnessOver(const Sides& sides, double seconds); // of the loudest stretch of that length
double meanLoudness(const Sides& sides);
double peakOf(const Sides& sides);

// What a sound is for. It alone decides how loud the sound is.
enum class Kind
{
    music,     // goes on for ever, under all else
    faint,     // what repeats, runs along, or sounds together with others: notches, hooves, a blade in the air
    interface, // the answer to a tap
    blow,      // of a fight
    ceremony   // gongs and fanfares
};
constexpr double levelOf(Kind kind) { return std::array{-23.0, -25.0, -20.0, -17.0, -15.0}[std::size_t(kind)]; }
constexpr double highestPeak = -3; // leaves room for the encoder, and for a second sound

double loudnessAs(Kind kind, const Sides& sides); // of music its mean, of an effect its loudest fifth of a second

// Takes out the offset, brings it to the level of its kind, and gives an effect clean ends.
void master(Sides& sides, Kind kind);

} // namespace content::sound
