// The sheets that models are built of: bodies lofted over rings, bodies turned on a lathe, boxes and cloth. A figure
// looks along +x with y up, so its right hand is at -z.
#pragma once

#include "runtime/prelude.h"

#include <glm/glm.hpp>

namespace content::model {

using Point = glm::dvec3;

// A net of quads. As seen from the visible side, points run row by row from the top, each row from left to right.
struct Sheet
{
    int columns = 0, rows = 0;
    std::vector<Point> points;
    bool isReversed = false; // its paint runs from right to left

    Sheet(int columns, int rows)
        : columns(columns),
          rows(rows),
          points(std::size_t(columns + 1) * std::size_t(rows + 1))
    {}
    Point& at(int column, int row) { return points[std::size_t(row * (columns + 1) + column)]; }
    const Point& at(int column, int row) const { return const_cast<Sheet&>(*this).at(column, row); }

    bool isClosed() const;              // whether its left edge is its right one
    std::vector<Point> normals() const; // of length 1, one for each point
};

// A sheet from a formula: u and v run from 0 to 1, to the right and down.
Sheet sheet(int columns, int rows, const std::function<Point(double u, double v)>& at);

// One cross-section of a lofted body.
struct Ring
{
    Point at;
    double deep = 10, across = 10; // half its size from front to back and from side to side
    double square = 2;             // 2 an ellipse, more: nearer to a rectangle
    double back = 0;               // half its size behind the middle, when that is another
};
struct Loft
{
    int sides = 10;
    Point front{1, 0, 0};         // where the middle of the paint lies; its edges meet behind
    double from = -180, to = 180; // degrees from the front, from left to right
    bool closedTop = false, closedBottom = false;
};
Sheet loft(const std::vector<Ring>& rings, const Loft& kind = {});

// Turned on a lathe around a line through the foot: pairs of height and radius from the top down.
Sheet turned(const Point& foot, const std::vector<std::pair<double, double>>& profile, const Loft& kind = {});

Sheet reversed(const Sheet& sheet); // seen from its other side
Sheet mirrored(const Sheet& sheet); // on the other side of the body, with the same paint
Sheet moved(Sheet sheet, const glm::dmat4& by);

// The sides of a box that are seen: -z, +x, +z, -x, top. Its upper side may be smaller.
std::vector<Sheet> box(const Point& foot, const Point& size, double taper = 1, int sides = 5);

} // namespace content::model
