// A small tip while an account is being registered. This edition shows none, but asks at the same places.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct LoadingTip
{
    static void show(std::string_view /*module*/, std::string_view /*tip*/) {}
    static bool hide(std::string_view /*module*/) { return true; }
};

} // namespace game
