// Animations as files.
#pragma once

#include "content/make/Feature.h"

namespace content {

// A pose every few frames along a curve; the last one equals the first, so that a loop has no seam.
std::vector<Pose> along(int frames, int step, const std::function<Pose(double share)>& at);

Files clipFiles(const Feature& feature); // throws for a clip that names a picture which the feature does not have

// Six moments of a clip from left to right, for the contact sheet.
Picture filmStrip(const Clip& clip, const std::vector<Picture>& pictures);

} // namespace content
