// A general's four deputies, his wife and his concubine in a row.
#pragma once

#include "sections/message/Sheet.h"

namespace game {

class GenViceListView final : public Sheet
{
public:
    static constexpr auto NAME = "GenViceListView";
    GenViceListView(const rt::Ref<General>& chief, double iconSize, double gap);
};

} // namespace game
