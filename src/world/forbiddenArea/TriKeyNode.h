// The triangles of a stop map. The y of their corners is the world's z.
#pragma once

#include "runtime/value/Value.h"
#include "world/lib/SimpleGeometry.h"

namespace game::world {

struct TriKeyNode
{
    bool contains(const rt::Point& point) const
    {
        return SimpleGeometry::isPtInTriangle(point, corners[0], corners[1], corners[2], min, max);
    }
    rt::Point middle() const
    {
        const auto& [a, b, c] = corners;
        return {(a.x + b.x + c.x) / 3, (a.y + b.y + c.y) / 3};
    }

    std::array<rt::Point, 3> corners;
    rt::Point min, max;
    std::vector<int> nextTo; // in the same group
};

class TriangleGroup
{
public:
    TriangleGroup() = default;
    explicit TriangleGroup(const rt::Value& triangles); // by name: {vertex0, vertex1, vertex2, nextTo}

    const std::vector<TriKeyNode>& nodes() const { return nodes_; }
    const TriKeyNode& operator[](int index) const { return nodes_[std::size_t(index)]; }
    int find(const rt::Point& point) const; // the first that holds it; -1 if none does

private:
    void fillSquares();
    std::pair<int, int> squareOf(const rt::Point& point) const;

    std::vector<TriKeyNode> nodes_;
    rt::Rect range_;
    int side_ = 0;                          // the range is cut into so many squares each way,
    std::vector<std::vector<int>> squares_; // and each knows the triangles that reach into it
};

} // namespace game::world
