// The situation of the running fight on a grid, with how it began and who stands on each cell.
#pragma once

#include "slg/sit/SitClass.h"

namespace game {

class QmSLGSitClass final : public rt::Counted, public SitClass
{
public:
    static constexpr auto NAME = "QmSLGFinSitClass";
    static QmSLGSitClass& instance() { return rt::singleton<QmSLGSitClass>(); }

    void resetSitClass(const rt::Value& fightObj) override;
    void dispose() override;

    struct Cell
    {
        int state = 0;      // 0: it is left over from a larger map
        int t = -1, m = -1; // the team, and its member
    };
    void refreshMemberCells(); // over the present map. Of two on one cell the later counts
    Cell getCGenINFO(int cell) const { return std::size_t(cell) < cellMembers_.size() ? cellMembers_[cell] : Cell(); }

    rt::Key ftStageId;
    rt::Value teamOrders, startTeams; // those of the fight's record
    int startTeamNum = 0;

private:
    friend QmSLGSitClass& rt::singleton<QmSLGSitClass>();
    QmSLGSitClass() = default;

    std::vector<Cell> cellMembers_;
};

} // namespace game
