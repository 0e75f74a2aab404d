// Poses of people, and the motions that lead from one to the next.
#pragma once

#include "content/model/Rig.h"

namespace content::model {

struct Foot
{
    Point by{};    // from its place in bind pose
    Angles turn{}; // forward: on its toes
};

// A pose as one thinks of it: where the feet stand, where the hips lean, where the hands are.
struct Stance
{
    Point hip{};
    Angles hips{}, chest{}, head{}; // each against the one below
    Foot right{}, left{};
    Point handR{}, handL{}; // from the chest's joint, in the chest's directions
    Angles weapon{};        // upright at 0; forward 90 points ahead
    double grip = 0;        // 1: the left hand holds the shaft, too
    double gripAt = 24;     // how far above the right one
    Angles bow{};           // of what the left hand holds
    double spin = 0;        // of all of him, to the left
};

struct Key
{
    double frame;
    Stance stance;
};
using Keys = std::vector<Key>;

Stance between(const Keys& keys, double frame); // smooth; what rests in two keys rests between them
void take(Posture& pose, const Stance& stance);
rt::scene::SkeletonClip::Data humanClip(const Motion& motion); // with his cape, plume and beard swinging

} // namespace content::model
