// Works out the formulas of level data: numbers, signs, + - * / and brackets. Anything else gives 0 and a line in the
// log.
#pragma once

#include "runtime/prelude.h"

namespace game::world {

struct Arithmetic
{
    // Tells what a name such as "attack.crit" stands for; none for one that it does not know.
    using Names = std::function<std::optional<double>(std::string_view name)>;
    static double getStrResult(std::string_view formula, const Names& names = {});
};

} // namespace game::world
