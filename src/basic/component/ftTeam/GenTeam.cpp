/*
 * Pads a formation with empty teams to the number asked for and hands taps on to its own two
 * callbacks once FtTeams has drawn them.
 */
#include "basic/component/ftTeam/GenTeam.h"

namespace game {

void GenTeam::resetData(const std::string& title, double width, int teamNum, const StarClick& onStar,
                        const PositionClick& onPosition)
{
    title_ = title;
    teamNum_ = teamNum;
    onStar_ = onStar;
    onPosition_ = onPosition;
    showFormation({}, width);
}

void GenTeam::setReadyArr(const FtMembers& members) { showFormation(createMultiTeamsFromFtMembers(members), width()); }

void GenTeam::showFormation(MultiTeamsPm formation, double width)
{
    // Counted before the teams are moved away in the next line. A longer formation is never cut: 1
    // asked and 3 given makes 3.
    const int teams = std::max(teamNum_, int(formation.teams.size()));
    resetFtTeam(createEmptyMultiTeamsPm(teams, formation.starGen, std::move(formation.teams)), {}, {}, width);
    setTopTip(title_);
}

void GenTeam::setSltGen(const rt::Ref<General>& general)
{
    const TeamPst seat = getGenTeamPst(general);
    if (seat.isMember()) setTeamIndex(seat.tIndex);
    if (seat) setGenTip(general);
}

void GenTeam::clickOnSeat(const TeamPst& seat, int times)
{
    FtTeams::clickOnSeat(seat, times);
    // The callbacks are called as copies, so one that calls resetData does not destroy itself
    // while running.
    seat.isStar() ? StarClick{onStar_}(rt::Ref(starGen())) : PositionClick{onPosition_}(seat.mIndex);
}

} // namespace game
