// The long lens through which one general is seen from the front.
#pragma once

#include "runtime/scene/Camera.h"

namespace game {

inline rt::Ref<rt::scene::Camera> makeFigureCamera(const rt::scene::Vec3& position, const rt::scene::Vec3& target)
{
    const auto camera = rt::make<rt::scene::Camera>();
    camera->lens()->setFar(20000);
    camera->lens()->setFieldOfView(23);
    camera->setPosition(position);
    camera->lookAt(target);
    return camera;
}

} // namespace game
