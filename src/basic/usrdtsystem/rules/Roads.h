// The roads of a map: how one runs over the land, and which of them lead from one city to another. The painted road,
// the line of a march and the rider all follow the same way points.
#pragma once

#include "runtime/value/Key.h"

namespace game::rules {

struct MapPoint
{
    double east = 0, north = 0;
};

// From one end to the other. It bends by where its ends lie, and is the same road in both directions.
std::vector<MapPoint> wayPoints(const MapPoint& from, const MapPoint& to);

// --- Journeys over several roads

struct RoadNet
{
    std::function<std::vector<rt::Key>(const rt::Key& city)> neighbours;
    std::function<bool(const rt::Key& city)> isOpen; // one may ride through it

    // The cities of a shortest journey, both ends included; none when there is none. The ends need not be open.
    std::vector<rt::Key> journey(const rt::Key& from, const rt::Key& to) const;
    std::vector<rt::Key> reachable(const rt::Key& from) const; // the open cities, the nearest first, after it itself
};

} // namespace game::rules
