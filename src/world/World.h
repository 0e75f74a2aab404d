// The 3D view in which models, effects and cameras stand unless they are put elsewhere, and the size of the game's
// area.
#pragma once

#include "runtime/scene/View.h"
#include "world/constant/DefResObj.h"

namespace game::world {

struct World
{
    static inline rt::Ref<rt::scene::View> defaultView;
    static inline double gameWid = 0, gameHei = 0;

    static void init(const rt::Ref<rt::scene::View>& view, double height, double width) // the height comes first
    {
        defaultView = view;
        gameHei = height;
        gameWid = width;
        DefResObj::instance().Reset();
    }
};

} // namespace game::world
