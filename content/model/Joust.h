// The joust behind the arena's entry: where two horses go, and what their riders do. It is laid out for the stage's
// camera: they clash at frames 41 and 127, the second lands from a leap at 82, and the first strikes him at 187.
#pragma once

#include "content/model/Motions.h"
#include "content/model/Rig.h"

namespace content::model {

inline constexpr int joustFrames = 197;
inline constexpr std::array joustClips{"ywt1", "ywt2"};

// A horse at one moment, from the place at which the stage puts its models.
struct Ride
{
    Point at;
    Turn turn;
    double phase, effort; // of its gallop; the second is 0 while it stands
    double rearing;       // 0 to 1
};
Ride rideAt(std::size_t rider, double frame);

// Moves the figure into the saddle of that horse.
using Seating = std::function<void(Posture& pose, const Ride& ride)>;
Clips joustingRiders(const Seating& seat);

} // namespace content::model
