// A model as a picture: smoothly edged, which a GPU without a card cannot afford for what is small and fine.
#pragma once

#include "content/model/Sculpture.h"

namespace content::model {

struct Angle
{
    double turned = 0, above = 35; // degrees: from its front toward +x, and over the horizon
    double density = 1;            // pixels for a unit

    art::Spot of(const Point& point) const; // where that is seen, in units from the origin; y runs upward
};

struct Still
{
    std::unique_ptr<art::Canvas> picture;
    art::Box box; // what it shows; its y is that of the lower edge
};
// What lies on the ground may be seen through. All that stands gets one bold line around it.
Still stillOf(const Sculpture::Result& model, const Angle& angle);

} // namespace content::model
