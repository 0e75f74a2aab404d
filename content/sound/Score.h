// Music as a table: one line of numbers a part, as the tunes of the country are written down.
//
//     1 2 3 5 6     the five notes, each one beat long; a comma lowers by an octave, an apostrophe raises
//     -             the note goes on for another beat;  0 is a rest
//     (35)          share one beat;  |  bar lines are for the reader, though each fourth beat begins one
//     3/  3~        the note is reached from the tone below;  it is plucked again and again
#pragma once

#include "content/sound/Instruments.h"

namespace content::sound {

struct Part
{
    Wave (*instrument)(Dice& dice, double pitch, double seconds);
    const char* notes;
    double volume = 1, side = 0;
    double ringing = 0; // seconds that a note goes on after its time
    int octave = 0;
    int times = 1; // that the notes are played, one after the other
    int from = 0;  // the beat on which they begin
};

struct Score
{
    std::string_view name;
    double tonic = 220; // the pitch of 1
    double beat = 1;    // seconds
    int beats = 64;     // then it begins again
    std::span<const Part> parts;
    double room = 0.5;
};

Tape play(const Score& score);

} // namespace content::sound
