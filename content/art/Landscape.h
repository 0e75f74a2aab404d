// Ink landscapes in three planes of fading wash: peaks in mineral blue and green, mist between them, trees and water.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

struct Light
{
    Color mist = rgb(0xF0E3C8);   // what everything fades into
    Color high = rgb(0x2F6688);   // the wash of the summits
    Color middle = rgb(0x4C7F68); // of the slopes
    Color low = rgb(0xB89A62);    // and of the feet
    double ink = 1;
};

// One rock with its own foot. Mist lies over everything below, from clear at its first height to full at the second.
struct Rock
{
    Spot foot; // the middle of its base
    double width = 200, height = 300;
    double haze = 0; // 0 near, 1 lost in the mist
    double steep = 0.6;
    double mistFrom = 1e9, mistTo = 2e9;
};
void rock(Canvas& canvas, const Rock& rock, const Light& light = {});

// Rocks piled up: the highest behind, lower ones before it.
struct Mountain
{
    Spot foot;
    double width = 400, height = 400;
    double haze = 0, steep = 0.75;
    double mist = 0.5; // how much of its height is lost in mist
};
void mountain(Canvas& canvas, const Mountain& mountain, const Light& light = {});

// Mountains from left to right, highest where crest (0 to 1 over the width) is highest.
struct Range
{
    Box room; // feet at its bottom, the highest summit near its top
    int mountains = 7;
    double haze = 0.5, steep = 0.75, width = 1.6; // each one's width against an even share
    double mist = 0.5;
    std::function<double(double)> crest = [](double) { return 1.0; };
};
void range(Canvas& canvas, const Range& range, const Light& light = {});

void mist(Canvas& canvas, const Box& box, double strength, const Color& color = Light().mist);

// A bank of cloud as woodcutters draw it: round heads on a flat tail.
void cloudBank(Canvas& canvas, Spot middle, double width, double alpha = 1);

void pine(Canvas& canvas, Spot foot, double height, double lean = 0, double haze = 0);
void grove(Canvas& canvas, const Box& box, int trees, double haze = 0); // small far trees, as dots and strokes
void birds(Canvas& canvas, Spot first, int count, double size, double spread);
void ripples(Canvas& canvas, const Box& box, int count, double alpha = 0.3);
void boat(Canvas& canvas, Spot middle, double size);

} // namespace content::art
