// The looks of a ProcessBar, by name.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct ProcessBarStyle
{
    static constexpr auto Pay = "Pay", Blood = "Blood", Blood_1 = "Blood_1", GangExp = "GangExp", wjcz = "wjcz",
                          winedurg = "winedurg", Exp = "Exp", Haogan = "Haogan";
    static const ProcessBarStyle& styleObj(std::string_view name); // throws when there is none

    std::string_view name;
    const char *BackID, *BarID;
    double bkW, bkH, barH;                         // in pixels of the design; 0: the picture's own
    const char *curTF = nullptr, *maxTF = nullptr; // the numbers show only with both
};

} // namespace game
