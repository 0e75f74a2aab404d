// The four seats of one team, as they will stand in the fight: two in front, and one behind on either wing. FtTeams
// shows one of these at a time. Scripts find a seat as "FtTeams::seat0_2": team 0, member 2.
#pragma once

#include "basic/component/ftTeam/GenReadyFightIcon.h"
#include "basic/component/ftTeam/TeamPst.h"

namespace game {

class FtTeamMems final : public PooledDisplay<FtTeamMems>
{
public:
    static constexpr auto NAME = "FtTeamMems";
    using SeatTouch = rt::Handler<void(const TeamPst& seat, const rt::Key& phase, int x, int y, int touchId)>;

    // Once. Every phase of a touch on a seat is told, be it filled or empty.
    void setSeats(int teamIndex, double width, double height, const SeatTouch& touch);
    void resetMembers(const TeamPm& team);
    void resetIndexGen(int memberIndex, const rt::Ref<General>& general);

    rt::Ref<GenReadyFightIcon> getIndexGenIcon(int memberIndex) const; // none for a seat that there is not
    int getMemIndexFromGlobalXY(double globalx, double globaly) const; // -1 beside the seats

protected:
    void disposeUiFun() override { icons_.clear(); }

private:
    std::vector<rt::Borrowed<GenReadyFightIcon>> icons_;
};

} // namespace game
