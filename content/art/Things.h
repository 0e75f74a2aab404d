// Things that lie in a bag, each one object with one accent colour. Their size does not matter, for they are fitted
// into their picture. A higher grade is a richer make of the same thing.
#pragma once

#include "content/art/Ink.h"

namespace content::art::things {

using Thing = void (*)(Ink& ink, int grade);
Color accentOf(int grade); // that of the quality, and a sixth beyond the best

// --- To drink and to swallow
void wineJar(Ink& ink, int grade);
void fireWine(Ink& ink, int grade);
void pill(Ink& ink, int grade);
void greatPill(Ink& ink, int grade);
void powder(Ink& ink, int grade);
void twoFishPill(Ink& ink, int grade);

// --- Papers and tokens, each with a word on it
void tally(Ink& ink, int grade, std::string_view word);
void charm(Ink& ink, int grade, std::string_view word);
void card(Ink& ink, int grade, std::string_view word);
void letter(Ink& ink, int grade, std::string_view word);
void medal(Ink& ink, int grade, std::string_view word);
void book(Ink& ink, int grade, std::string_view word);
void hangingScroll(Ink& ink, int grade, std::string_view word);
void blueprint(Ink& ink, int grade); // the empty sheet, 200 wide around the origin

// --- Of games and of the spirits
void soul(Ink& ink, int grade); // from grade 1 on in a lamp
void lots(Ink& ink, int grade);
void counters(Ink& ink, int grade);
void dice(Ink& ink, int grade);

// --- Wares and materials
void sack(Ink& ink, int grade); // of salt, or from grade 1 on of grain
void teaBasket(Ink& ink, int grade);
void herbs(Ink& ink, int grade);
void vase(Ink& ink, int grade);
void paperReam(Ink& ink, int grade);
void lacquerBox(Ink& ink, int grade);
void furCoat(Ink& ink, int grade);
void pearl(Ink& ink, int grade);
void incense(Ink& ink, int grade);
void cauldron(Ink& ink, int grade);
void ironBars(Ink& ink, int grade);
void logs(Ink& ink, int grade);
void bolt(Ink& ink, int grade); // of cloth

// --- Wealth
void cash(Ink& ink, int grade);
void ingots(Ink& ink, int grade); // more of them by grade
void chest(Ink& ink, int grade);  // of coins, or from grade 3 on of gold

// --- Equipment that is no weapon for one hand
void crossbow(Ink& ink, int grade);
void armour(Ink& ink, int grade);
void robe(Ink& ink, int grade);
void horse(Ink& ink, int grade);
void pendant(Ink& ink, int grade);
void artOfWar(Ink& ink, int grade);
void dressSword(Ink& ink, int grade); // in its sheath

} // namespace content::art::things
