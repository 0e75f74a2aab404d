// The instruments: each is a function that gives one note. Pitches are in Hz.
#pragma once

#include "content/art/Canvas.h"
#include "content/sound/Tape.h"

namespace content::sound {

using art::Dice;

Wave zither(Dice& dice, double pitch, double seconds); // a plucked silk string over a long board
Wave flute(Dice& dice, double pitch, double seconds);  // of bamboo, blown softly over its end
Wave bell(Dice& dice, double pitch, double seconds);   // of bronze, struck at its rim
Wave drum(Dice& dice, double pitch, double seconds);   // a large skin, struck with a padded stick
Wave wood(Dice& dice, double pitch, double seconds);   // a hollow block

} // namespace content::sound
