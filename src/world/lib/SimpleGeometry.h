// Points, triangles and lines in a plane. Edges count as inside.
#pragma once

#include "runtime/app/Stage.h"

namespace game::world {

class SimpleGeometry
{
public:
    static bool CasePointInRect(double x, double y, double left, double top, double width, double height)
    {
        return rt::Rect{left, top, width, height}.contains(x, y);
    }

    // The corners may run either way round. A triangle without an area holds the points of its line only.
    static bool CasePointInTriangle(const rt::Point& point, const rt::Point& a, const rt::Point& b, const rt::Point& c)
    {
        const auto [minX, maxX] = std::minmax({a.x, b.x, c.x});
        const auto [minY, maxY] = std::minmax({a.y, b.y, c.y});
        return isPtInTriangle(point, a, b, c, {minX, minY}, {maxX, maxY});
    }

    // The same for callers that keep the box around the triangle, by which distant points are refused at once.
    static bool isPtInTriangle(const rt::Point& point, const rt::Point& a, const rt::Point& b, const rt::Point& c,
                               const rt::Point& min, const rt::Point& max)
    {
        if (!(point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y)) return false;
        const auto [least, most] = std::minmax({cross(a, b, a, point), cross(b, c, b, point), cross(c, a, c, point)});
        return least >= 0 || most <= 0;
    }

    // Where the endless line through a and b meets that through c and d; parallel ones never do.
    static std::optional<rt::Point> GetLineInterSection(const rt::Point& a, const rt::Point& b, const rt::Point& c,
                                                        const rt::Point& d)
    {
        const double slant = cross(a, b, c, d);
        if (slant == 0) return {};
        const double share = cross(a, c, c, d) / slant;
        return rt::Point{a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share};
    }

    // Of the way from a to b with that from c to d.
    static double cross(const rt::Point& a, const rt::Point& b, const rt::Point& c, const rt::Point& d)
    {
        return (b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x);
    }
};

} // namespace game::world
