/*
 * Keeps a view's size and camera in step and converts points between the camera's space and stage
 * pixels. Changing the width, height or camera passes the new aspect ratio to the lens at once,
 * while render() hands the whole view to the shared Renderer.
 */
#include "runtime/scene/View.h"

#include "runtime/display/GpuStage.h"
#include "runtime/scene/Renderer.h"

namespace rt::scene {

bool View::skipDrawing = false;

const ClassInfo& View::classInfo()
{
    static const auto info = describe<View>("View")
                                 .property("width", &View::width, &View::setWidth)
                                 .property("height", &View::height, &View::setHeight);
    return info;
}

View::View() = default;

void View::setWidth(double width)
{
    width_ = finiteOr(width, width_);
    writeAspectRatio();
}

void View::setHeight(double height)
{
    height_ = finiteOr(height, height_);
    writeAspectRatio();
}

void View::setCamera(const Ref<Camera>& camera)
{
    // The other methods use camera_ without a test, so it must never become null.
    if (!camera) return;
    camera_ = camera;
    writeAspectRatio();
}

// At once, not when drawing: labels are placed before the first picture.
void View::writeAspectRatio()
{
    if (width_ > 0 && height_ > 0) camera_->lens()->setAspectRatio(width_ / height_);
}

void View::render()
{
    if (!visible || skipDrawing || width_ <= 0 || height_ <= 0 || !GpuStage::isLive()) return;
    Renderer::instance().draw(*this);
}

Vec3 View::project(const Vec3& point) const
{
    // The camera's -1 to 1 spans the view: with a width of 800, an x of 0.5 gives 1.5 * 800 / 2 =
    // 600. unproject() reverses this.
    const Vec3 seen = camera_->project(point);
    return {(seen.x + 1) * width_ / 2, (seen.y + 1) * height_ / 2, seen.z, seen.w};
}

Vec3 View::unproject(double px, double py, double distance) const
{
    if (width_ <= 0 || height_ <= 0) return camera_->unproject(0, 0, distance);
    return camera_->unproject(px * 2 / width_ - 1, py * 2 / height_ - 1, distance);
}

} // namespace rt::scene
