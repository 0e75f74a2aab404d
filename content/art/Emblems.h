// Objects that stand for the parts of the game, each with an outline of its own. Like the things of a bag they are
// fitted into their picture, so their size does not matter.
#pragma once

#include "content/art/Ink.h"

namespace content::art::emblems {

// --- Of war
void target(Ink& ink);
void standard(Ink& ink, std::string_view word, const Color& silk);
void gateTower(Ink& ink);
void crossedSwords(Ink& ink);
void helmet(Ink& ink);
void warDrum(Ink& ink);
void monster(Ink& ink);
void anvil(Ink& ink);

// --- Of the study and the court
void goBoard(Ink& ink);
void abacus(Ink& ink);
void foldingFan(Ink& ink);
void silkFan(Ink& ink);
void featherFan(Ink& ink);
void mask(Ink& ink);
void edict(Ink& ink);
void jadeSeal(Ink& ink);
void bell(Ink& ink);

// --- Of the market and of feasts
void stall(Ink& ink);
void gift(Ink& ink, const Color& wrapping);
void pouch(Ink& ink);
void lantern(Ink& ink);
void key(Ink& ink);

// --- Of heaven and earth
void mountains(Ink& ink);
void star(Ink& ink);
void moon(Ink& ink);
void plumBranch(Ink& ink);
void spiritFire(Ink& ink, const Color& color, std::string_view word);

void backArrow(Ink& ink);

} // namespace content::art::emblems
