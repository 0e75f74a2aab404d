// Houses, towers, roofs with upturned eaves and walls with battlements, in the colours of the painted city.
#pragma once

#include "content/art/Palette.h"
#include "content/model/Sculpture.h"

namespace content::model {

using Bodies = std::vector<Body>;

// Fronts look along -z, toward the player. Feet are the middle of the ground area.
class Builder
{
public:
    explicit Builder(const art::Color& tiles = art::rgb(0x3F6470)) : tiles_(tiles) {}

    struct Roof
    {
        double wide = 100, deep = 70, high = 26; // from eave to eave
        double ridge = 0.5;                      // its length against the width
        double lift = 5;                         // of the corners
    };
    Body roof(const Point& eave, const Roof& kind) const;

    // Storeys of lit lattice between red columns, each with a roof of its own.
    Bodies tower(const Point& foot, double wide, double deep, int storeys) const;
    Bodies house(const Point& foot, double wide, double deep, bool isRich = false) const;

    struct Wall
    {
        double wide = 200, deep = 14, high = 34; // deep along z
        double merlon = 14;                      // 0 for none
        double gate = 0;                         // the width of an arch in the middle
    };
    Bodies wall(const Point& foot, const Wall& kind) const;

    Bodies pine(const Point& foot, double high) const;

    // Trodden earth that fades into the map, with the shadows of what stands on it: feet and sizes.
    Body ground(double wide, double deep, std::vector<std::pair<Point, Point>> standing) const;

private:
    Coat tiled(bool isSmall) const;
    art::Color tiles_;
};

} // namespace content::model
