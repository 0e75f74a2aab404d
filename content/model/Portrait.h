// Still pictures of models: a general who stands in a window is the same one that fights in a scene. Their edges are
// rounded off, since they are seen from near.
#pragma once

#include "content/model/Rig.h"

namespace content::model {

// Something that a portrait shows. What has a rig stands as its joints do, given in the figure's space.
struct Sitter
{
    const Sculpture::Result* model;
    const Rig* rig = nullptr;
    std::vector<rt::scene::JointPose> joints = {};
    rt::scene::JointPose place = {}; // of the whole
};

struct Sight
{
    Point at{0, 150, 0};   // what the middle of the picture shows
    double height = 130;   // how much of the figure the picture is high
    double left = 20;      // degrees from which it is seen beside its front
    double above = 4;      // and over it
    double distance = 420; // nearer ones make near things larger
};
void portray(art::Canvas& canvas, const std::vector<Sitter>& sitters, const Sight& sight);

} // namespace content::model
