#include "basic/usrdtsystem/rules/IngotDraw.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Training.h"

namespace game::rules {

rt::Value ingotPrice(const Tables& tables, IngotRequest request, int tickets, bool isCardHeld)
{
    if (isCardHeld)
        return GRwdCost::getMixedParam(ingotPrice(tables, request, tickets), ingotPrice(tables, INGOT_HOLD));
    if (request == INGOT_DRAW && tickets > 0) return GRwdCost::addPropToParam(ingotTicket, 1);
    return goldCost(rt::toInt(tables.table("ybcjCon")["gold"][int(request)]));
}

} // namespace game::rules
