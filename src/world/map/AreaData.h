// A box or a ball around a model that stands in the way of others, or raises the ground for them.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/Counted.h"

namespace game::world {

class DisplayObject;

class AreaData final : public rt::Counted
{
public:
    enum Type
    {
        TYPE_RECT,
        TYPE_CIRCLE
    };
    AreaData(Type type, DisplayObject& owner, const rt::scene::Vec3& offset, double addHeight);

    // Whether this ball, with its owner at the place, meets the other one where that one's owner is now.
    bool Test(const AreaData& other, const rt::scene::Vec3& place) const;
    void Release() { own = {}; }

    using List = std::map<int, rt::Ref<AreaData>>;                               // by id
    static void setValid(const List& areas, const std::string& own, bool valid); // the first one of that owner

    const Type type;
    const int id;
    rt::Weak<DisplayObject> own;
    bool valid = true;
    double x, y, z; // from the owner to the box's corner, or the ball's middle
    double width = 0, height = 0, depth = 0, radius = 0;
    double addHeight; // 0: it blocks
};

} // namespace game::world
