// The files that tell where one may walk in a level, made from functions over the ground. world/map/Map.h reads them.
//
//     const Ground yard{.range = {-1000, -500, 2000, 1000}, .floors = {{.isWalkable = &isOutsideWalls}}};
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Bytes.h"
#include "runtime/value/Value.h"

namespace content {

struct Ground
{
    // Where an upper floor is not walkable it lies on the first one.
    struct Floor
    {
        std::function<bool(double x, double z)> isWalkable = {}; // asked in the middle of each square; else all of it
        std::function<double(double x, double z)> height = {};   // whole units, within 1000 below 0; else flat
        std::vector<rt::Rect> fans = {};                         // where nobody may stand, nor slide along
    };
    rt::Rect range; // its y is the world's z
    std::vector<Floor> floors = {{}};
    int square = 100, pixel = 10; // walls follow the first, heights the second
};

std::map<std::string, rt::Bytes> terrainFiles(const Ground& ground); // by their names in the map's folder
rt::Value terrianRecord(const Ground& ground);                       // which names them

} // namespace content
