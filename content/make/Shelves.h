// Where pictures stand on a common sheet: in rows, the highest first.
#pragma once

#include "runtime/prelude.h"

namespace content {

struct Size
{
    int width = 0, height = 0;
};
struct Place
{
    int x = 0, y = 0;
};

constexpr int edge = 2; // free pixels around each picture

// In the order of the sizes; none for what no longer fits. A picture that is larger than a whole sheet gets one.
std::vector<std::optional<Place>> placeOnShelves(const std::vector<Size>& sizes, int width, int height);

} // namespace content
