// The words with which the keys of areas begin: an area is one tree of the player's cached data.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct AreaType
{
    static constexpr std::string_view PERSONAL = "personal"; // and the uid: the player's own blocks of data
    static constexpr std::string_view PVE = "qmPve";         // and the uid: his own world
    static constexpr std::string_view PVP = "pvpAllUser";    // every name of a shared world begins so
    static constexpr std::string_view GVG = "gvg";
    static constexpr std::string_view SERVER = "server"; // and the server's id

    static bool isPveArea(const rt::Key& area) { return area.text().starts_with(PVE); }
    static bool isPvpArea(const rt::Key& area) { return area.text().starts_with(PVP); }
    static bool isGvgArea(const rt::Key& area) { return area.text().starts_with(GVG); }
};

} // namespace game
