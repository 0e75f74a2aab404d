// Small things that stand for a value, each in three-quarter view with one accent colour. All fill a square box.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

void coins(Canvas& canvas, const Box& box);    // game money
void ingot(Canvas& canvas, const Box& box);    // gold
void soulLamp(Canvas& canvas, const Box& box); // the spirits of fallen soldiers
void jade(Canvas& canvas, const Box& box);
void token(Canvas& canvas, const Box& box);        // a commander's tally
void commandArrow(Canvas& canvas, const Box& box); // for a move in the board game
void writingBrush(Canvas& canvas, const Box& box); // change what is written here
void nextArrow(Canvas& canvas, const Box& box);
void flag(Canvas& canvas, const Box& box);    // readiness to act
void swords(Canvas& canvas, const Box& box);  // fighting power
void heart(Canvas& canvas, const Box& box);   // health
void ticket(Canvas& canvas, const Box& box);  // for one draw at the gaming table
void die(Canvas& canvas, const Box& box);     // the points won there
void blossom(Canvas& canvas, const Box& box); // what being active earns

struct Outlined
{
    double size = 44;
    Color top, bottom, outline;
    double border = 4;
};
void outlined(Canvas& canvas, std::string_view text, Spot middle, const Outlined& look);

} // namespace content::art
