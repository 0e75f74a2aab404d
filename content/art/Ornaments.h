// What adorns armour, robes and things alike.
#pragma once

#include "content/art/Ink.h"

namespace content::art {

constexpr Color brass = rgb(0xE2B349), bronze = rgb(0xB5864A), iron = rgb(0x7C8590), steel = rgb(0xC9D4DC),
                wood = rgb(0x8B5E3C), hide = rgb(0x6B4530), ivory = rgb(0xF5EEDC), jadeGreen = rgb(0x5DB890),
                coral = rgb(0xD8412F);

constexpr Color fittingOf(int quality) { return quality >= 3 ? brass : quality == 2 ? bronze : rgb(0x9AA0A4); }

// Of armour: plain iron, then blackened, and for the famous lacquered in their own colour.
constexpr Color armourOf(int quality, const Color& cloth)
{
    return quality >= 3 ? mix(cloth, steel, 0.2) : darker(mix(iron, cloth, quality * 0.07), quality * 0.17);
}

// --- Patterns that fill a box, to be drawn on a shape
void scaleRows(Ink& ink, const Box& box, double size, const Color& color);
void plateRows(Ink& ink, const Box& box, double size, const Color& color, const Color& lace);
void brocade(Ink& ink, const Box& box, double size, const Color& thread);
void stripes(Ink& ink, const Box& box, double size); // of a tiger

// --- Each about 60 wide
void beastFace(Ink& ink, const Ink::Place& place, const Color& color);
void cloudCurl(Ink& ink, const Ink::Place& place, const Color& thread);
void blossom(Ink& ink, const Ink::Place& place, const Color& color);
void tassel(Ink& ink, const Ink::Place& place, const Color& color); // hangs from the place
void sparkle(Ink& ink, const Ink::Place& place);
void flame(Ink& ink, const Ink::Place& place, const Color& color); // stands on the place

} // namespace content::art
