/*
 * Works out the focal length, the corners of the viewed space and the projection afresh from the
 * stored numbers at each call, so nothing has to be kept in step with the setters.
 */
#include "runtime/scene/Lens.h"

#include <glm/gtc/matrix_transform.hpp>

namespace rt::scene {

const ClassInfo& Lens::classInfo()
{
    static const auto info = describe<Lens>("Lens")
                                 .property("fieldOfView", &Lens::fieldOfView, &Lens::setFieldOfView)
                                 .property("near", &Lens::near, &Lens::setNear)
                                 .property("far", &Lens::far, &Lens::setFar)
                                 .property("focalLength", &Lens::focalLength);
    return info;
}

double Lens::focalLength() const { return 1 / std::tan(glm::radians(fieldOfView_) / 2); }

std::array<double, 24> Lens::frustumCorners() const
{
    constexpr std::array<std::pair<int, int>, 4> corners{{{-1, 1}, {1, 1}, {1, -1}, {-1, -1}}};
    std::array<double, 24> result;
    std::size_t i = 0;
    for (const double distance : {near_, far_}) {
        // At 45 degrees the focal length is about 2.414, so the near plane at 20 reaches about
        // 8.28 up and as far down.
        const double halfHeight = distance / focalLength();
        for (const auto& [x, y] : corners) {
            result[i++] = x * halfHeight * aspectRatio_;
            result[i++] = y * halfHeight;
            result[i++] = distance;
        }
    }
    return result;
}

glm::dmat4 Lens::projection() const
{
    // The setters check each distance by itself, so far may lie at or before near; the floor keeps
    // the depth range, by which the projection divides, above zero.
    return glm::perspectiveLH_NO(glm::radians(fieldOfView_), aspectRatio_, near_, std::max(far_, near_ * 1.000001));
}

} // namespace rt::scene
