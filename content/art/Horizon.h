// What closes a scene behind: a sky with cloud, and three planes of mountains whose feet are lost in mist.
#pragma once

#include "content/art/Landscape.h"

namespace content::art {

struct Horizon
{
    Light light;
    Color sky = rgb(0xBCD4D2);
    double sun = -1; // where it stands along the width, if at all
    bool isNight = false;
};
void horizon(Canvas& canvas, const Horizon& kind);

} // namespace content::art
