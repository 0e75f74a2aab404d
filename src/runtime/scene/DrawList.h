// What one view shows in one frame, in the order in which it is drawn. Worked out without the GPU.
#pragma once

#include "runtime/scene/Mesh.h"

namespace rt::scene {

class View;

class DrawList
{
public:
    struct Item // one sub-mesh
    {
        Mesh* mesh;
        const Material* material;
        Geometry::Range range;
        std::uint32_t place; // of its mesh in "places"
        double distance;     // of the box's middle along the view axis
    };
    struct Place // of one mesh
    {
        Matrix3D toPicture;
        glm::dmat4 toWorld; // as seen from the eye, which keeps large scenes exact
        bool isMirrored = false;
        bool isThing = false; // neither particles nor land, which is level or all around the eye and painted
        std::uint32_t firstJointRow = none, firstParticlePoint = none, particlePoints = 0;
        Rect seen{};                 // on the stage; unknown for the backdrop
        double middle = 0;           // how far away that is,
        double farthest = 1e99;      // and its far end
        std::optional<Rect> drawn{}; // where a part of it is copied instead: KeptPoses.h
    };
    static constexpr std::uint32_t none = ~0u;

    void collect(View& view);
    // What throws a shadow, as the light sees it.
    void collectCasters(View& view, const Matrix3D& lightProjection);
    void add(Mesh& mesh); // called by the meshes

    // Meshes of this render layer lie behind all others, unless they are animated. They are unlit, and
    // together cover the view: KeptPicture.h.
    static constexpr auto backdropLayer = "backdrop_layer";

    std::vector<Item> backdrop;   // the solid ones, then the others as in seeThrough
    std::vector<Item> ground;     // solid, near to far: what calls up the silhouettes of figures behind it
    std::vector<Item> figures;    // the other solid ones, near to far
    std::vector<Item> seeThrough; // far to near, greater z offsets later
    std::vector<Item> onTop;      // the same, but nothing hides them
    std::vector<Place> places;
    std::vector<glm::vec4> jointRows; // of all figures
    std::vector<ParticlePoint> particlePoints;
    std::vector<Mesh*> boxed;        // whose bounds are shown
    std::size_t jointAlignment = 16; // in rows: where a figure's joints may begin

private:
    void collect(View& view, const Matrix3D& viewProjection);
    std::vector<Item>& listFor(const Mesh& mesh, const Material& material);
    Geometry::Range addParticles(Mesh& mesh);
    std::uint32_t addJoints(const SkeletonAnimator& animator);

    const Camera* camera_ = nullptr;
    bool areCasters_ = false;
    Matrix3D viewProjection_;
    Frustum frustum_;
    Vec3 eye_, axis_;
};

} // namespace rt::scene
