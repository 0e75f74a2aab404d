// For developers: the areas of a fighter's present frame as boxes of wire. Red strikes, green is struck, blue is
// neither.
#pragma once

#include "runtime/scene/Mesh.h"
#include "world/lib/Collision.h"

namespace game::world {

class DisplayObject;
class SceneObject;

class Area3D final : public rt::scene::Container
{
public:
    explicit Area3D(std::uint32_t color);
    void Init(const Collision::Box& box);
};

class AreaDebug final : public rt::Counted
{
public:
    void UpdateArea(const SceneObject& fighter);
    void ReleaseArea();
    std::array<std::vector<rt::Ref<Area3D>>, 3> boxes; // by kind; those that this frame does not need are hidden

    // A blue box around the body of any model.
    static void showboundbox(const DisplayObject& model);
    static void releasebox(const DisplayObject& model);
};

} // namespace game::world
