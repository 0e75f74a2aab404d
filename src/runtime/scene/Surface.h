// All that the GPU is given of one item but its place: where this is the same, the item looks the same. Light is left
// out, and what depends on it.
#pragma once

#include "runtime/scene/DrawList.h"

namespace rt::scene {

struct Surface
{
    explicit Surface(const DrawList::Item& item);
    bool operator==(const Surface&) const = default;

    std::uint64_t shape;
    Geometry::Range range;
    Rect uvRect;
    std::uint32_t picture, color;
    Blend blend;
    std::array<double, 5> settings;
    std::vector<std::byte> methods; // what they write for the GPU
};

} // namespace rt::scene
