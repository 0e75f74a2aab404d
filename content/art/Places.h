// What people built: towers, walls, banners. All stand on their foot, the middle of the base line.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

struct Roof
{
    Spot eave;          // the middle of the eave line
    double width = 200; // from tip to tip
    double height = 50;
    double ridge = 0.5; // its length against the width
    Color tiles = rgb(0x3F5A63);
    double haze = 0;
};
void roof(Canvas& canvas, const Roof& roof);

struct Tower
{
    Spot foot;
    double width = 260; // of the lowest storey
    int storeys = 2;
    double haze = 0;
    Color tiles = rgb(0x3F5A63);
};
double tower(Canvas& canvas, const Tower& tower); // gives its height

// A city wall with battlements; with a gate it has an arch in the middle.
struct Wall
{
    Box box;
    double haze = 0;
    double gate = 0; // the width of the arch
};
void wall(Canvas& canvas, const Wall& wall);

// A walled city from afar: its gate in the middle, roofs and trees behind the wall. The box ends at the wall's foot.
void city(Canvas& canvas, const Box& box, double haze = 0);

struct Banner
{
    Spot foot;
    double height = 150;
    double wind = 1; // to the right; below 0 to the left
    std::string sign = "";
    Color silk = palette::vermilion;
    double haze = 0;
};
void banner(Canvas& canvas, const Banner& banner);

} // namespace content::art
