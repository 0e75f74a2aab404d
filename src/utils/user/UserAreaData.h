// How records are keyed inside an area, and the requests for its cities and generals.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct UserAreaData
{
    static constexpr auto CITYPRE = "cC"; // and the place: "cC4_5"
    static constexpr auto ROLEPRE = "uR"; // and a uid: his generals
    static constexpr auto USERPRE = "uU"; // and a uid: his record
    static constexpr auto DEFAULTCITYKEY = "cC0_0";

    static void loginIn(); // after a login: the cities and own generals of the shared world in which the player is
    static void updateOneCity(const rt::Key& area, const rt::Key& cityKey);
    static void updateAreaGen(const rt::Key& area, const std::string& uid = {}); // his own unless somebody is named
};

} // namespace game
