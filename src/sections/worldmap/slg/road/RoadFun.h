// The questions about roads, by area. They are answered from the tables and the cities as they stand, so there is
// nothing to prepare and nothing to go stale.
#pragma once

#include "basic/usrdtsystem/rules/Roads.h"
#include "runtime/scene/Vec3.h"
#include "runtime/value/Value.h"

namespace game {

// All answer no for an area that is neither the player's own world nor his shared one.
struct RoadFun
{
    static bool cityIsCanMove(const rt::Key& cityKey, const rt::Key& area, const std::string& uid); // to a city of his
    static bool isNear(const rt::Key& area, const rt::Key& one, const rt::Key& other);

    // {path: city keys from one to the other} through his cities; null when there is none. Both ends have to be his
    // too, unless that is ignored.
    static rt::Value cityIsConnected(const rt::Key& area, const std::string& uid, const rt::Key& one,
                                     const rt::Key& other, bool ignoreSelf = false);

    static rules::RoadNet netOf(const rt::Key& area, const std::string& uid); // without a uid all cities are open

    // On the ground from city to city: through the player's own where that is possible.
    static std::vector<rt::scene::Vec3> pointsBetween(const rt::Key& area, const rt::Key& from, const rt::Key& to);
};

} // namespace game
