// What the features have in common whose rewards are claimed in a window of their own.
#pragma once

#include "content/make/Loops.h"

namespace content {

inline rt::Value sealed(const rt::Value& missionRows) // their rewards are shown with a seal and a bell
{
    for (const rt::Value row : missionRows.items())
        row.set("sealed", 1);
    return missionRows;
}

// A painting with a light that breathes at one spot.
inline Clip lit(const std::string& name, const std::string& painting, int width, int height, const std::string& light,
                art::Spot spot)
{
    constexpr int breath = 120;
    return {
        .name = name,
        .width = width,
        .height = height,
        .loop = breath,
        .layers = {still(painting, width / 2.0, height / 2.0), breathing(light, {.x = spot.x, .y = spot.y}, breath)},
        .cut = true};
}

} // namespace content
