#include "qmSlg/QmSLGSitClass.h"

#include "slg/SLGFtMap.h"
#include "utils/Log.h"

namespace game {

void QmSLGSitClass::resetSitClass(const rt::Value& fightObj)
{
    if (fightObj.isNothing()) return;
    SitClass::resetSitClass(fightObj);
    teamOrders = fightObj["teamOrders"];
    startTeamNum = rt::toInt(fightObj["startTeamNum"]);
    startTeams = fightObj["startTeams"];
}

void QmSLGSitClass::dispose()
{
    SitClass::dispose();
    startTeams = {};
}

void QmSLGSitClass::refreshMemberCells()
{
    const int cellNum = int(SLGFtMap::ftMapCfg.cellVec.size());
    for (Cell& cell : cellMembers_)
        cell.state = 0;
    cellMembers_.resize(std::max(cellMembers_.size(), std::size_t(cellNum)));
    std::fill_n(cellMembers_.begin(), cellNum, Cell{.state = 1});

    for (int t = 0; t < int(nowTeams.size()); ++t)
        for (int m = 0; m < nowTeams[t].memNum(); ++m) {
            const int cell = nowTeams[t].members[m]->get(BINMember::cell);
            if (cell < cellNum)
                cellMembers_[cell] = {1, t, m};
            else
                Log::print(NAME, rt::textOf("member ", m, " of team ", t, " stands outside the map, on cell ", cell));
        }
}

} // namespace game
