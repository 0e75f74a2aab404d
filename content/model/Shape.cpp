#include "content/model/Shape.h"

#include <glm/gtc/matrix_transform.hpp>

namespace content::model {

namespace {

Point unit(const Point& v)
{
    const double length = glm::length(v);
    return length > 1e-9 ? v / length : Point(0, 1, 0);
}

// A superellipse: its corners fill out as the power grows.
double rounded(double share, double square) { return std::copysign(std::pow(std::abs(share), 2 / square), share); }

} // namespace

bool Sheet::isClosed() const
{
    double apart = 0, wide = 0;
    for (int row = 0; row <= rows; ++row) {
        apart = std::max(apart, glm::distance(at(0, row), at(columns, row)));
        wide = std::max(wide, glm::distance(at(0, row), at(columns / 2, row)));
    }
    return apart < 1e-6 * std::max(wide, 1.0) && columns > 2;
}

std::vector<Point> Sheet::normals() const
{
    std::vector<Point> sums(points.size());
    const auto index = [&](int column, int row) { return std::size_t(row * (columns + 1) + column); };
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const std::array corners{index(column, row), index(column + 1, row), index(column + 1, row + 1),
                                     index(column, row + 1)};
            const Point normal =
                glm::cross(points[corners[2]] - points[corners[0]], points[corners[3]] - points[corners[1]]);
            for (const auto corner : corners)
                sums[corner] += normal;
        }
    }
    if (isClosed()) {
        for (int row = 0; row <= rows; ++row)
            sums[index(0, row)] = sums[index(columns, row)] = sums[index(0, row)] + sums[index(columns, row)];
    }
    for (const int row : {0, rows}) { // a row that is one point has one normal
        if (glm::distance(at(0, row), at(columns / 2, row)) > 1e-6) continue;
        Point all{};
        for (int column = 0; column <= columns; ++column)
            all += sums[index(column, row)];
        for (int column = 0; column <= columns; ++column)
            sums[index(column, row)] = all;
    }
    for (auto& normal : sums)
        normal = unit(normal);
    return sums;
}

Sheet sheet(int columns, int rows, const std::function<Point(double u, double v)>& at)
{
    Sheet made(columns, rows);
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column)
            made.at(column, row) = at(double(column) / columns, double(row) / rows);
    return made;
}

Sheet loft(const std::vector<Ring>& rings, const Loft& kind)
{
    auto all = rings;
    const auto tip = [](const Ring& ring) { return Ring{ring.at, 0, 0, ring.square, 0}; };
    if (kind.closedTop) all.insert(all.begin(), tip(all.front()));
    if (kind.closedBottom) all.push_back(tip(all.back()));

    Sheet made(kind.sides, int(all.size()) - 1);
    for (int row = 0; row <= made.rows; ++row) {
        const auto& ring = all[std::size_t(row)];
        // The way of the body at this ring; ends that are closed lie in the plane of their neighbours.
        std::size_t before = std::size_t(std::max(row - 1, 0)), after = std::size_t(std::min(row + 1, made.rows));
        while (glm::distance(all[before].at, all[after].at) < 1e-9 && (before > 0 || after + 1 < all.size())) {
            before -= before > 0;
            after += after + 1 < all.size();
        }
        const Point way = unit(all[after].at - all[before].at);
        const Point front = unit(kind.front - way * glm::dot(kind.front, way)), side = glm::cross(way, front);
        for (int column = 0; column <= made.columns; ++column) {
            const double angle = glm::radians(std::lerp(kind.from, kind.to, double(column) / made.columns));
            const double forward = rounded(std::cos(angle), ring.square), aside = rounded(std::sin(angle), ring.square);
            const double deep = forward < 0 && ring.back > 0 ? ring.back : ring.deep;
            made.at(column, row) = ring.at + front * (deep * forward) + side * (ring.across * aside);
        }
    }
    if (kind.to - kind.from > 359.9) // no rounding may part the two edges
        for (int row = 0; row <= made.rows; ++row)
            made.at(made.columns, row) = made.at(0, row);
    return made;
}

Sheet turned(const Point& foot, const std::vector<std::pair<double, double>>& profile, const Loft& kind)
{
    Sheet made(kind.sides, int(profile.size()) - 1);
    for (int row = 0; row <= made.rows; ++row) {
        const auto [height, radius] = profile[std::size_t(row)];
        for (int column = 0; column <= made.columns; ++column) {
            const double angle = glm::radians(std::lerp(kind.from, kind.to, double(column) / made.columns));
            const Point side = glm::cross(Point(0, -1, 0), kind.front);
            made.at(column, row) =
                foot + Point(0, height, 0) + (kind.front * std::cos(angle) + side * std::sin(angle)) * radius;
        }
        if (kind.to - kind.from > 359.9) made.at(made.columns, row) = made.at(0, row);
    }
    return made;
}

Sheet reversed(const Sheet& sheet)
{
    Sheet made = sheet;
    made.isReversed = !sheet.isReversed;
    for (int row = 0; row <= sheet.rows; ++row)
        for (int column = 0; column <= sheet.columns; ++column)
            made.at(column, row) = sheet.at(sheet.columns - column, row);
    return made;
}

Sheet mirrored(const Sheet& sheet)
{
    Sheet made = reversed(sheet);
    for (auto& point : made.points)
        point.z = -point.z;
    return made;
}

Sheet moved(Sheet sheet, const glm::dmat4& by)
{
    for (auto& point : sheet.points)
        point = Point(by * glm::dvec4(point, 1));
    return sheet;
}

std::vector<Sheet> box(const Point& foot, const Point& size, double taper, int sides)
{
    const double x = size.x / 2, z = size.z / 2;
    const std::array<Point, 4> corners{
        {{-x, 0, -z}, {x, 0, -z}, {x, 0, z}, {-x, 0, z}}}; // from above, clockwise: +z up
    const auto upper = [&](std::size_t i) { return foot + Point(corners[i].x * taper, size.y, corners[i].z * taper); };
    std::vector<Sheet> all;
    for (std::size_t i = 0; i < 4 && int(i) < sides; ++i) {
        const auto j = (i + 1) % 4;
        Sheet side(1, 1);
        side.points = {upper(i), upper(j), foot + corners[i], foot + corners[j]};
        all.push_back(std::move(side));
    }
    if (sides > 4) {
        Sheet top(1, 1);
        top.points = {upper(3), upper(2), upper(0), upper(1)};
        all.push_back(std::move(top));
    }
    return all;
}

} // namespace content::model
