// What data may name of a fighter's side. Buffs, conditions, formulas and level data read and write these fields by
// name as if they were the fighter's own. Each side lists them in its named(), and SceneObjectNames.cpp enters them
// all.
#pragma once

#include "runtime/value/Value.h"

#include <variant>

namespace game::world {

template <class Side>
struct NamedField
{
    const char* name;
    std::variant<double Side::*, int Side::*, bool Side::*, std::string Side::*, rt::Value Side::*> member;
};

template <class Side>
using NamedFields = std::span<const NamedField<Side>>;

} // namespace game::world
