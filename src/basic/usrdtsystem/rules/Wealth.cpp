#include "basic/usrdtsystem/rules/Wealth.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key vipIntegral{"vipIntegral"};

Value byLevel(const Tables& tables, const Key& privilege) { return tables.table("vipInfo")[privilege]["data"]; }

} // namespace

int capacityAt(const Tables& tables, const Storehouse& house, int level)
{
    return rt::toInt(atLevel(tables.settings(house.settings)[house.capacities], level));
}

int capOf(const Tables& tables, const Storehouse& house, const Purse& main, int level)
{
    const double step = rt::toInt(tables.settings(house.settings)["tqExtLmt"]);
    const int capacity = capacityAt(tables, house, level == -1 ? rt::toInt(main[house.level]) : level);
    return saturated(capacity + step * rt::toInt(main["privilege"][house.privilege]));
}

int vipTopLevel(const Tables& tables)
{
    const Value server = tables.table("srvdiff");
    const int top = server.isRecord() ? rt::toInt(server["vipTopLv"].orElse(18)) : 19;
    return std::clamp(top, 0, std::max(byLevel(tables, vipIntegral).size() - 1, 0));
}

int vipLevelAt(const Tables& tables, int points)
{
    return std::min(reachedLevel(byLevel(tables, vipIntegral), points), vipTopLevel(tables));
}

int vipLevel(const Tables& tables, const Purse& main) { return vipLevelAt(tables, main.vipPoints()); }

Value vipValue(const Tables& tables, const Key& privilege, int level)
{
    return atLevel(byLevel(tables, privilege), level);
}

int freeSpeedUpsADay(const Tables& tables, int vipLevel) { return rt::toInt(vipValue(tables, "freeCdNum", vipLevel)); }

} // namespace game::rules
