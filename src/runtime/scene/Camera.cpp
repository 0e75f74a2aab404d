#include "runtime/scene/Camera.h"

namespace rt::scene {

const ClassInfo& Camera::classInfo()
{
    static const auto info =
        describe<Camera>("Camera", Node::classInfo()).property("lens", [](const Camera& camera) -> Value {
            return camera.lens();
        });
    return info;
}

void Camera::lookAt(const Vec3& point, const Vec3& up)
{
    Vec3 forward = point - Node::position();
    if (!forward.isFinite() || forward.length() == 0) return;
    forward.normalize();
    Vec3 right = up.cross(forward);
    if (right.length() < 1e-9 * up.length() || up.length() == 0)
        right = Vec3(0, 0, forward.y < 0 ? 1 : -1).cross(forward);
    if (right.length() == 0) right = {1, 0, 0};
    right.normalize();
    setOrientation({right.xyz(), forward.cross(right).xyz(), forward.xyz()});
}

Vec3 Camera::project(const Vec3& point) const
{
    const Vec3 seen = sceneTransform().inverse().transform(point);
    const double distance = std::abs(seen.z) < 1e-6 ? 1e-6 : seen.z;
    const double focalLength = lens_->focalLength();
    return {seen.x * focalLength / lens_->aspectRatio() / distance, -seen.y * focalLength / distance, distance,
            distance};
}

Vec3 Camera::unproject(double x, double y, double distance) const
{
    const double halfHeight = distance / lens_->focalLength();
    return sceneTransform().transform({x * halfHeight * lens_->aspectRatio(), -y * halfHeight, distance});
}

Matrix3D Camera::viewProjection() const { return Matrix3D(lens_->projection()) * sceneTransform().inverse(); }

Frustum frustumOf(const Matrix3D& viewProjection)
{
    const auto rows = glm::transpose(viewProjection.glm());
    Frustum planes;
    for (int i = 0; i < 6; ++i) {
        const auto plane = i % 2 ? rows[3] - rows[i / 2] : rows[3] + rows[i / 2];
        const double size = glm::length(glm::dvec3(plane));
        planes[std::size_t(i)] = {plane.x / size, plane.y / size, plane.z / size, -plane.w / size};
    }
    return planes;
}

bool meets(const Frustum& planes, const Bounds& box)
{
    return std::ranges::all_of(planes, [&](const Plane& plane) {
        const Vec3 innermost(plane.a > 0 ? box.max.x : box.min.x, plane.b > 0 ? box.max.y : box.min.y,
                             plane.c > 0 ? box.max.z : box.min.z);
        return plane.distance(innermost) >= 0;
    });
}

bool Camera::sees(const Bounds& worldBounds) const { return meets(frustumPlanes(), worldBounds); }

Ref<Node> Camera::clone() const
{
    const auto copy = make<Camera>();
    copyTo(*copy);
    copy->lens_->setFieldOfView(lens_->fieldOfView());
    copy->lens_->setNear(lens_->near());
    copy->lens_->setFar(lens_->far());
    copy->lens_->setAspectRatio(lens_->aspectRatio());
    return copy;
}

} // namespace rt::scene
