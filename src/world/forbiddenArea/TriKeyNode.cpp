/*
 * Turns the named triangles of a stop map into an indexed list and finds the one that holds a
 * point. The constructor resolves neighbour names to indices and then lays a grid over the whole
 * range. find maps a point to one square of that grid and tests only the triangles listed there.
 * Nothing changes after construction, so an index stays valid as long as its group.
 */
#include "world/forbiddenArea/TriKeyNode.h"

#include "runtime/value/Convert.h"

namespace game::world {

namespace {

constexpr int mostTriangles = 65536, mostSquares = 48;
constexpr double farthestCorner = 1e9;

TriKeyNode nodeOf(const rt::Value& triangle)
{
    TriKeyNode node;
    for (std::size_t i = 0; i < node.corners.size(); ++i) {
        const auto corner = triangle[rt::textOf("vertex", i)];
        node.corners[i] = {rt::toNumber(corner["x"]), rt::toNumber(corner["y"])};
        // Written as a negated comparison so that a NaN coordinate fails too.
        if (!(std::hypot(node.corners[i].x, node.corners[i].y) < farthestCorner))
            throw rt::Error("the terrain is damaged: a triangle lacks a corner");
    }
    const auto& [a, b, c] = node.corners;
    node.min = {std::min({a.x, b.x, c.x}), std::min({a.y, b.y, c.y})};
    node.max = {std::max({a.x, b.x, c.x}), std::max({a.y, b.y, c.y})};
    return node;
}

} // namespace

TriangleGroup::TriangleGroup(const rt::Value& triangles)
{
    if (triangles.size() > mostTriangles) throw rt::Error("the terrain is damaged: too many triangles");
    std::unordered_map<rt::Key, int> places;
    // The names need a pass of their own, because a triangle may name neighbours that come after
    // it.
    for (const auto& [name, triangle] : triangles.entries()) {
        places[name] = int(nodes_.size());
        nodes_.push_back(nodeOf(triangle));
    }
    for (auto node = nodes_.begin(); const auto& triangle : triangles.items()) {
        for (const auto& name : triangle["nextTo"].items())
            if (const auto place = places.find(rt::toText(name)); place != places.end())
                node->nextTo.push_back(place->second);
        ++node;
    }
    if (!nodes_.empty()) fillSquares();
}

void TriangleGroup::fillSquares()
{
    auto min = nodes_[0].min, max = nodes_[0].max;
    for (const auto& node : nodes_) {
        min = {std::min(min.x, node.min.x), std::min(min.y, node.min.y)};
        max = {std::max(max.x, node.max.x), std::max(max.y, node.max.y)};
    }
    // The added 1 keeps the range from being empty, since squareOf divides by its width and
    // height.
    range_ = {min.x, min.y, max.x - min.x + 1, max.y - min.y + 1};
    // About one square per triangle: 100 triangles give 10 by 10, and from 2304 on it stays at 48
    // by 48.
    side_ = std::min(int(std::sqrt(nodes_.size())), mostSquares);
    squares_.resize(std::size_t(side_ * side_));
    for (int index = 0; const auto& node : nodes_) {
        const auto [left, top] = squareOf(node.min);
        const auto [right, bottom] = squareOf(node.max);
        // A triangle is entered in each square its bounding box touches, even where the triangle
        // itself does not reach.
        for (int column = left; column <= right; ++column)
            for (int row = top; row <= bottom; ++row)
                squares_[std::size_t(column * side_ + row)].push_back(index);
        ++index;
    }
}

std::pair<int, int> TriangleGroup::squareOf(const rt::Point& point) const
{
    // Points must lie within range_, as only the upper end is clamped; find tests that first.
    return {std::min(int((point.x - range_.x) / range_.width * side_), side_ - 1),
            std::min(int((point.y - range_.y) / range_.height * side_), side_ - 1)};
}

int TriangleGroup::find(const rt::Point& point) const
{
    if (nodes_.empty() || !range_.contains(point.x, point.y)) return -1;
    const auto [column, row] = squareOf(point);
    // Indices were entered in rising order, so where triangles overlap the lowest one wins.
    for (const int index : squares_[std::size_t(column * side_ + row)])
        if ((*this)[index].contains(point)) return index;
    return -1;
}

} // namespace game::world
