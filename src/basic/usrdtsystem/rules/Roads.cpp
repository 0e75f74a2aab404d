/*
 * Draws the curved roads of the map and finds ways through its net of cities. Both journey and
 * reachable rest on explore, which spreads from a city road by road; journey then follows the
 * visits back from the goal.
 */
#include "basic/usrdtsystem/rules/Roads.h"

#include <numbers>

namespace game::rules {

using rt::Key;

namespace {

constexpr int steps = 24;
constexpr double bow = 0.1, winding = 0.055; // shares of the road's length

struct Visit
{
    Key city;
    std::size_t before; // the place of the visit that led here
};

// The list of visits is also the queue, and it grows while it is walked through, hence the index.
// Nearer cities come first, so the first way to the goal has the fewest roads.
std::vector<Visit> explore(const RoadNet& net, const Key& from, const Key& goal)
{
    std::vector<Visit> visits{{from, 0}};
    for (std::size_t i = 0; i < visits.size(); ++i)
        for (const Key& next : net.neighbours(visits[i].city)) {
            // A closed city may be the goal, but no way leads through it.
            if (std::ranges::count(visits, next, &Visit::city) || (next != goal && !net.isOpen(next))) continue;
            visits.push_back({next, i});
            if (next == goal) return visits;
        }
    return visits;
}

} // namespace

std::vector<MapPoint> wayPoints(const MapPoint& from, const MapPoint& to)
{
    // The curve depends on which end comes first, so it is always reckoned from the same one. Thus
    // the road is the same both ways.
    if (std::pair(to.east, to.north) < std::pair(from.east, from.north)) {
        auto points = wayPoints(to, from);
        std::ranges::reverse(points);
        return points;
    }

    const double east = to.east - from.east, north = to.north - from.north;
    // Taken from the coordinates alone, so that a road keeps its shape at every call.
    const double whim = from.east * 0.013 + from.north * 0.029 + to.east * 0.017 + to.north * 0.007;
    std::vector<MapPoint> points;
    for (int i = 0; i <= steps; ++i) {
        const double share = double(i) / steps, turn = share * std::numbers::pi;
        // Both waves vanish at the ends, so the road meets its cities. Halfway only the bow is
        // left, at most 20 aside on a road of 200.
        const double aside = bow * std::sin(whim) * std::sin(turn) +
                             winding * std::copysign(1.0, std::cos(whim * 3)) * std::sin(2 * turn);
        points.push_back({from.east + east * share - north * aside, from.north + north * share + east * aside});
    }
    return points;
}

std::vector<Key> RoadNet::journey(const Key& from, const Key& to) const
{
    if (from == to) return {from};
    const auto visits = explore(*this, from, to);
    // The search stops as soon as it adds the goal, so the goal is either the last visit or was
    // not found.
    if (visits.back().city != to) return {};

    std::vector<Key> cities;
    for (std::size_t i = visits.size() - 1; i; i = visits[i].before)
        cities.push_back(visits[i].city);
    cities.push_back(from);
    std::ranges::reverse(cities);
    return cities;
}

std::vector<Key> RoadNet::reachable(const Key& from) const
{
    // The city itself comes first, even if it is closed.
    std::vector<Key> cities;
    for (const Visit& visit : explore(*this, from, {}))
        cities.push_back(visit.city);
    return cities;
}

} // namespace game::rules
