// Finds the objects that the moves of cameras name.
#pragma once

#include "world/manager/SceneManager.h"
#include "world/object/DisplayObject.h"

namespace game::world {

struct TimeZhou
{
    static rt::Ref<DisplayObject> getobj(const std::string& id) { return SceneManager::instance().GetObject(id); }
};

} // namespace game::world
