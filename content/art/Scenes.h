// The large paintings.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

void splash(Canvas& canvas);      // a phone shows only its middle third
void loginGround(Canvas& canvas); // for any shape; quiet below the middle, where the buttons stand
void realmGround(Canvas& canvas); // before the gate of the player's city
void accountCard(Canvas& canvas); // the client writes white lines from (290, 1065) on

// The seal of the game, everywhere the same print. Splash and login screen have it in one place, in shares of their
// height, so that one passes into the other.
void emblem(Canvas& canvas, Spot middle, double size);
constexpr double emblemY = 0.21, emblemSize = 0.304;

void smallScene(Canvas& canvas, const Box& box); // a landscape of a few strokes, as on a fan

} // namespace content::art
