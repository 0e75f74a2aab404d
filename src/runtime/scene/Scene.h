// The top of what a view shows.
#pragma once

#include "runtime/scene/Container.h"

namespace rt::scene {

class Scene final : public Container
{};

} // namespace rt::scene
