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

std::vector<std::pair<std::string, Strokes>> variantsOf(std::span<const Strokes> effects)
{
    std::vector<std::pair<std::string, Strokes>> made;
    for (const Strokes& one : effects)
        for (int number = 0; const double pitch : {1.0, 0.92, 1.09}) {
            Strokes& copy = made.emplace_back(rt::textOf(one.name, number++), one).second;
            for (Stroke& stroke : copy.strokes)
                stroke.pitch *= pitch;
        }
    return made;
}

} // namespace content::sound
