#include "world/map/AreaData.h"

#include "world/object/DisplayObject.h"

namespace game::world {

namespace {
int areasMade = 0;
}

AreaData::AreaData(Type type, DisplayObject& owner, const rt::scene::Vec3& offset, double addHeight)
    : type(type),
      id(areasMade++),
      own(&owner),
      x(offset.x),
      y(offset.y),
      z(offset.z),
      addHeight(addHeight)
{}

bool AreaData::Test(const AreaData& other, const rt::scene::Vec3& place) const
{
    const auto mine = own.lock(), theirs = other.own.lock();
    if (!mine || !theirs) return false;
    const auto middle = place + rt::scene::Vec3(x, y, z) * mine->scaleX();
    const auto otherMiddle = theirs->position() + rt::scene::Vec3(other.x, other.y, other.z) * theirs->scaleX();
    return (middle - otherMiddle).length() < radius * mine->scaleX() + other.radius * theirs->scaleX();
}

void AreaData::setValid(const List& areas, const std::string& own, bool valid)
{
    for (const auto& [id, area] : areas) {
        const auto owner = area->own.lock();
        if (!owner || owner->id != own) continue;
        area->valid = valid;
        return;
    }
}

} // namespace game::world
