// Breaking equipment up, and what goes into a drawing.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

// By the quality and kinds in an item's row: {cost, outPuts, lvScaleEx}, or null.
rt::Value decomposePlan(const Tables& tables, const rt::Value& row);
// The sets of so many pieces that give more together: [{equips, scaleEx}]. Null without their table.
rt::Value decomposeSets(const Tables& tables, int pieces);

struct Decomposition
{
    rt::Value costArr, materialsArr; // lists of GRwdCost
};
// Of one piece from each record, however many it holds.
std::optional<Decomposition> decompose(const Tables& tables, const std::vector<rt::Value>& items);

bool fitsSlot(const rt::Value& row, const rt::Value& slot, int quality); // of a drawing: {extType, equTypes}

} // namespace game::rules
