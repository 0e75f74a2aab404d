// What the windows of cities ask of the roster. It enters itself in its Seams.cpp; until then the tap does nothing.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct CityShell
{
    static inline rt::Handler<rt::Value(const rt::Key& area, const rt::Key& cityKey)> createCustAreaCityGens;
};

} // namespace game
