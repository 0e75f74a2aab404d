// A general's cells in a row: what he wears, and a red point where the bag holds something better.
#pragma once

#include "sections/message/Sheet.h"

namespace game {

class GenEquipListView final : public Sheet
{
public:
    static constexpr auto NAME = "GenEquipListView";
    GenEquipListView(const rt::Ref<General>& general, double iconSize, double gap);
};

} // namespace game
