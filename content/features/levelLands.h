// The two maps on which levels are played. Each runs along x and is seen from smaller z.
#pragma once

#include "runtime/common.h"

namespace content::levelLands {

inline constexpr auto village = "village", road = "road";

// The village: a street with two alleys, the gateway, a market below a terrace, a lane, and the square before the gate.
inline constexpr int streetEnd = 2650, marketEnd = 5850, laneEnd = 8050;
inline constexpr int firstAlley = 1050, secondAlley = 2150, thirdAlley = 6850, alleyDepth = 800;
inline constexpr int terraceMiddle = 4400, terraceDepth = 760, terraceHeight = 110;

inline constexpr int roadStretch = 6000, roadLength = 120000; // its scenery repeats after the first

rt::Value flames(); // what is laid over the village's data when it burns

} // namespace content::levelLands
