// A rectangle of the stage through which a scene is seen.
#pragma once

#include "runtime/scene/Camera.h"
#include "runtime/scene/ColorTransform.h"
#include "runtime/scene/Scene.h"

namespace rt::scene {

class View final : public Object, public EventDispatcher
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    View();

    // --- Place, in stage pixels
    double x = 0, y = 0;
    double width() const { return width_; }
    void setWidth(double width);
    double height() const { return height_; }
    void setHeight(double height);

    const Ref<Scene>& scene() const { return scene_; }
    const Ref<Camera>& camera() const { return camera_; }
    void setCamera(const Ref<Camera>& camera); // the old one stays as it was

    // --- Look
    bool visible = true;
    bool layeredView = false; // draws over what is there and leaves the background colour out
    std::uint32_t backgroundColor = 0;
    double backgroundAlpha = 0;
    ColorTransform colorTransform;    // over everything in the view
    bool stopRTTBufferParram = false; // layer tables write it; there is no such buffer here
    bool mouseEnabled = true, mouseChildren = true;
    static bool skipDrawing; // no view draws, while animators go on

    // Draws what the scene holds at this moment, over the layers drawn before.
    void render();

    Vec3
    project(const Vec3& point) const; // pixels from the view's own corner, y down; z and w as the camera gives them
    Vec3 unproject(double x, double y, double distance) const; // the distance counts along the view axis

private:
    void writeAspectRatio();

    double width_ = 0, height_ = 0;
    Ref<Scene> scene_ = make<Scene>();
    Ref<Camera> camera_ = make<Camera>();
};

} // namespace rt::scene
