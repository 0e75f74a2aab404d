// What the light sees of the nearest part of a view: how far it reaches at each point.
#pragma once

#include "runtime/scene/NearShadowMethod.h"
#include "runtime/scene/View.h"

namespace rt::scene {

class ShadowMap
{
public:
    static constexpr int side = 1024;

    // Turns to the part of the view that the method covers; gives what leads from the world into the map.
    const Matrix3D& aim(const NearShadowMethod& method, const Camera& camera);
    glm::dmat4 fromEye(const Vec3& eye, double epsilon) const; // from the world as seen from the eye, into 0..1

    void open();  // what is drawn from now on goes into the map
    void close(); // and from now on where it went before
    void lose();
    std::uint32_t texture() const { return texture_; }

private:
    Matrix3D projection_;
    double depth_ = 1;
    std::uint32_t framebuffer_ = 0, texture_ = 0;
    int before_ = 0;
    std::array<int, 4> viewport_{};
};

} // namespace rt::scene
