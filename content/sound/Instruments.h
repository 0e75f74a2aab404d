// The instruments: each is a function that gives one note. Pitches are in Hz.
#pragma once

#include "content/art/Canvas.h"
#include "content/sound/Tape.h"

namespace content::sound {

using art::Dice;

Wave zither(Dice& dice, double pitch, double seconds);  // a plucked silk string over a long board
Wave flute(Dice& dice, double pitch, double seconds);   // of bamboo, blown softly over its end
Wave fiddle(Dice& dice, double pitch, double seconds);  // of two strings, bowed
Wave bell(Dice& dice, double pitch, double seconds);    // of bronze, struck at its rim
Wave drum(Dice& dice, double pitch, double seconds);    // a large skin, struck with a padded stick
Wave warDrum(Dice& dice, double pitch, double seconds); // the same under a bare stick
Wave wood(Dice& dice, double pitch, double seconds);    // a hollow block
Wave gong(Dice& dice, double pitch, double seconds);    // of bronze, as wide as a man's arms; it falls as it rings

Wave slid(const Wave& wave, double from); // the same note, reached from a lower one: from is their ratio

// --- Things
Wave twang(Dice& dice, double pitch, double seconds);   // of a bowstring, which an arm holds at once
Wave coin(Dice& dice, double pitch, double seconds);    // on another one
Wave steel(Dice& dice, double pitch, double seconds);   // blade on blade
Wave swish(Dice& dice, double pitch, double seconds);   // a blade through the air; the pitch is where it is fastest
Wave flames(Dice& dice, double pitch, double seconds);  // that flicker and crackle; the pitch is where they dull
Wave bubble(Dice& dice, double pitch, double seconds);  // in wine, or in a throat: it rises as it fades
Wave trickle(Dice& dice, double pitch, double seconds); // bubbles in a cup, higher as it fills
Wave grains(Dice& dice, double pitch, double seconds);  // poured, or cloth that rustles; the pitch is where it dulls

} // namespace content::sound
