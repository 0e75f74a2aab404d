// The colours of the game. Each material has one meaning: lacquer is the ground of windows, paper is what one reads or
// chooses, gold says worth, vermilion calls for action, ink draws.
#pragma once

#include "content/art/Canvas.h"

namespace content::art::palette {

constexpr Color lacquer = rgb(0x3B2A22), deepLacquer = rgb(0x2A1D18);
constexpr Color paper = rgb(0xF3E7CF), agedPaper = rgb(0xE2CFA8);
constexpr Color gold = rgb(0xC9A24B), lightGold = rgb(0xF0D896), darkGold = rgb(0x7A5A24);
constexpr Color vermilion = rgb(0xB5302A), darkVermilion = rgb(0x7E1D1B);
constexpr Color ink = rgb(0x1F1A17);
constexpr Color cream = rgb(0xFFD29A);

// Qualities from low to high: the ground behind a figure, never its outline.
constexpr Color pine = rgb(0x3E7B4F), azurite = rgb(0x2E6A9E), plum = rgb(0x7B4A9A), amber = rgb(0xC8952E),
                cinnabar = rgb(0xC2452D);

} // namespace content::art::palette
