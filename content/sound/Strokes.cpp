#include "content/sound/Strokes.h"

namespace content::sound {

Tape play(const Strokes& effect)
{
    double seconds = 0.1;
    for (const auto& stroke : effect.strokes)
        seconds = std::max(seconds, stroke.at + stroke.seconds + 0.1);
    Tape tape(seconds);
    Dice dice(effect.name);
    for (const auto& [instrument, pitch, seconds, at, volume] : effect.strokes)
        if (instrument) tape.add(instrument(dice, pitch, seconds), at, volume);
    return tape;
}

} // namespace content::sound
