// The houses of the levels and what stands between them, in the size of a man who is 200 high. Fronts look along -z.
#pragma once

#include "content/model/Buildings.h"

namespace content::model {

// The first four are houses.
inline constexpr std::string_view villageThings[] = {"cottage", "house", "inn",      "ruin",      "stores",
                                                     "stall",   "cart",  "haystack", "barricade", "gateway"};
Sculpture::Result villageThing(std::string_view name);

// Where something is built, with the stuff for it.
struct Site
{
    Site(const std::string& name, double density, double line);

    void block(const Point& foot, const Point& size, const Coat& coat, double taper = 1);
    void beam(const Point& from, const Point& to, double radius, const Coat& coat, double tip = 1);
    void wall(const Point& middle, double length, bool alongX);
    void fence(const Point& middle, double length, art::Dice& dice); // it hides nobody's feet

    Sculpture sculpture;
    const Coat mud, tiles, thatch, stone, paving, timber, charred, red;
};

} // namespace content::model
