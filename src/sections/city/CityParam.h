// The city that a window is opened for.
#pragma once

#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/city/City.h"
#include "utils/user/UserData.h"

namespace game {

// Code hands over its view in that field. Data name it as {area, cityKey}; without an area it is one of the player's
// own world. None when there is no such city.
inline rt::Ref<City> cityOfParam(const rt::Value& actPar, const rt::Key& field = "city")
{
    if (const auto city = actPar[field].as<City>()) return city;
    const rt::Key area = actPar["area"].truthy() ? rules::keyOf(actPar["area"]) : UserData::pveKey();
    return UCityList::instance().getCity(area, rules::keyOf(actPar["cityKey"]));
}

} // namespace game
