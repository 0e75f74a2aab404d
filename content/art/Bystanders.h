// Small whole figures that people a painting. Each stands or sits on the origin and looks to the right.
#pragma once

#include "content/art/Ink.h"

namespace content::art {

struct Attire
{
    Color robe, trim;
    Color hair = rgb(0x2B2530);
    bool hasBeard = false;
};

void seatedScholar(Ink& ink, const Attire& attire, bool isSpeaking); // about 170 high
void lady(Ink& ink, const Attire& attire, const Ink::Do& inHand);    // about 330 high; her hand is the origin of that
void merchant(Ink& ink, const Attire& attire);                       // on foot, about 290 high
void rider(Ink& ink, const Color& coat, const Color& cloak);         // at a gallop, about 560 long

void mirrored(Ink& ink, const Ink::Do& drawing); // so that he looks to the left

} // namespace content::art
