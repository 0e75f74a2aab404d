// Flat pictures that lie on the ground under models. All marks of one picture share its texture and their plane.
#pragma once

#include "runtime/scene/Mesh.h"

namespace game::world {

rt::Ref<rt::GpuTexture> readSceneTexture(const std::string& path); // none when it is missing; it outlives a lost GPU

class GroundMarks
{
public:
    // 256 wide and deep, with a material of its own. That has no texture when the picture is missing.
    static rt::Ref<rt::scene::Mesh> make(const std::string& path);
    static void forget(const std::string& path); // its texture goes with the last mark
};

} // namespace game::world
