// Pictures of things that move in the same way again and again, as a flag waves. While neither the camera nor the
// backdrop changes, a software GPU copies each pose that it has drawn before, smoothed edges and all. What is
// see-through and stands before a thing is drawn onto the copy. Only where others come near, the thing is drawn as
// ever.
#pragma once

#include "runtime/scene/Surface.h"

namespace rt::scene {

class KeptPoses
{
public:
    // Before the view's things are drawn. Finds their pictures, and writes which part of each thing is left to draw.
    void find(DrawList& list);
    // After all that is solid: copies what was found, and keeps what was not.
    void copy();
    void lose();

private:
    struct Pose
    {
        std::vector<glm::vec4> joints;
        Rect where, busy; // on the stage; in the second the picture shows others too
        std::uint32_t texture = 0;
    };
    struct Thing
    {
        Weak<Mesh> mesh;
        Matrix3D toPicture;
        std::vector<Surface> surfaces;
        std::vector<Pose> poses;
    };
    struct Copy
    {
        std::uint32_t texture;
        Rect where, part;
    };

    Thing& thingOf(const DrawList::Place& place, Mesh& mesh, std::vector<Surface> surfaces);
    void drop(Thing& thing);

    std::vector<Thing> things_;
    std::size_t pixels_ = 0; // of all pictures
    std::vector<Copy> found_, missing_;
    std::uint32_t framebuffer_ = 0;
};

} // namespace rt::scene
