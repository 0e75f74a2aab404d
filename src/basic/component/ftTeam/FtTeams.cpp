/*
 * Holds a formation, one star general and a list of teams, and keeps the display in step with it.
 * Seats are addressed by TeamPst or by a running place number, where 0 is the star and the members
 * follow team by team. Changes to one seat go through addGenToTeamPst, changes to the list of
 * teams through onTeamsChanged; both update the view and then announce the change. The rules on
 * who may sit where are asked before an exchange writes anything.
 */
#include "basic/component/ftTeam/FtTeams.h"

#include "basic/GameShell.h"
#include "basic/language/Say.h"

namespace game {

const rt::Key FtTeams::EVT_TOTAL_FT_POW_CHG{"EVT_TOTAL_FT_POW_CHG"};

// --- Formations

MultiTeamsPm FtTeams::createEmptyMultiTeamsPm(int teamNum, const rt::Ref<General>& starGen,
                                              std::vector<TeamPm> firstTeams)
{
    // Missing teams are added empty and surplus ones cut off; a negative number counts as none.
    firstTeams.resize(std::size_t(std::max(teamNum, 0)));
    return {starGen, std::move(firstTeams)};
}

MultiTeamsPm FtTeams::createMultiTeamsFromFtMembers(const FtMembers& members)
{
    if (members.empty()) return createSingleTeamPm();
    MultiTeamsPm formation{members[0], {}};
    for (std::size_t place = 1; place < members.size(); ++place) {
        const auto seat = TeamPst::atPlace(int(place));
        // A member index of 0 opens a new team, so place 1 has to be such a seat or back() would
        // have no team to return. Six entries give a star, a full first team and a second team
        // with one member.
        if (seat.mIndex == 0) formation.teams.emplace_back();
        formation.teams.back()[std::size_t(seat.mIndex)] = members[place];
    }
    return formation;
}

void FtTeams::resetFtTeam(MultiTeamsPm formation, const SeatClick& onMember, const SeatClick& onStar, double backWidth)
{
    // Naming the width already in use keeps the running display and replaces only its data and
    // handlers. Another width, or 0, clears it first.
    if (running() && (backWidth == 0 || backWidth != backWidth_)) clear();
    multiTeamPms_ = std::move(formation);
    backWidth_ = backWidth == 0 ? UiBaseConfig::bottomBarWid() : backWidth;
    clickFtMemberCallBack_ = onMember;
    clickStarCallBack_ = onStar;
    show();
    refreshUi();
}

// --- Who sits where

bool FtTeams::isSeat(const TeamPst& seat) const
{
    return seat.isStar() || (seat.isMember() && seat.tIndex >= 0 && seat.tIndex < teamNum() && seat.mIndex >= 0 &&
                             seat.mIndex < MEMBER_NUM_PER_TEAM);
}

rt::Ref<General> FtTeams::getGenFromTeamPst(const TeamPst& seat) const
{
    if (!isSeat(seat)) return nullptr;
    return seat.isStar() ? starGen() : multiTeamPms_.teams[std::size_t(seat.tIndex)][std::size_t(seat.mIndex)];
}

TeamPst FtTeams::getGenTeamPst(const rt::Ref<General>& general) const
{
    // Without a general the loop does not run; otherwise the first empty seat would match.
    for (int place = 0; general && place <= teamNum() * MEMBER_NUM_PER_TEAM; ++place)
        if (getGenFromTeamPst(TeamPst::atPlace(place)) == general) return TeamPst::atPlace(place);
    return {};
}

void FtTeams::addGenToTeamPst(const TeamPst& seat, const rt::Ref<General>& general)
{
    if (!isSeat(seat)) return;
    if (seat.isStar()) {
        multiTeamPms_.starGen = general;
        refreshStarSeat();
        refreshUpArea();
    } else {
        multiTeamPms_.teams[std::size_t(seat.tIndex)][std::size_t(seat.mIndex)] = general;
        // A team may have no strip at the moment; then only the formation changes.
        if (const auto strip = stripOf(seat.tIndex)) strip->resetIndexGen(seat.mIndex, general);
    }
    Notice::dispatchEvent(EVT_TOTAL_FT_POW_CHG);
}

void FtTeams::clearAllMembers()
{
    // The number of teams is kept, while the star and all members go.
    multiTeamPms_ = createEmptyMultiTeamsPm(teamNum());
    refreshStarSeat();
    onTeamsChanged();
}

void FtTeams::addFtTeamToList(const TeamPm& team)
{
    multiTeamPms_.teams.push_back(team);
    onTeamsChanged();
}

void FtTeams::removeFtTeamFromList(int tIndex)
{
    if (tIndex < 0 || tIndex >= teamNum()) return;
    multiTeamPms_.teams.erase(multiTeamPms_.teams.begin() + tIndex);
    onTeamsChanged();
}

void FtTeams::onTeamsChanged()
{
    refreshPaging();
    refreshStrips(true);
    Notice::dispatchEvent(EVT_TOTAL_FT_POW_CHG);
}

// --- Who may sit where

bool FtTeams::isGenMoveToPstLegal(const rt::Ref<General>& general, const TeamPst& seat, bool msgIfNot) const
{
    if (!seat) return false;
    // No general is legal on any seat, which lets a general change places with an empty one. The
    // star's seat takes only those with kingSign().
    if (!general || !seat.isStar() || general->kingSign()) return true;
    if (msgIfNot) GameShell::addFlyMsg(say("ftTeam_onlyKingSignGenToStarGen"), NAME);
    return false;
}

TeamPst FtTeams::getNextGenTeamPst(const General& general) const
{
    // Those with kingSign() are offered the star's seat first, others start at place 1. With two
    // teams the last place tried is 8. Locked seats are passed over without a message.
    for (int place = general.kingSign() ? 0 : 1; place <= teamNum() * MEMBER_NUM_PER_TEAM; ++place) {
        const auto seat = TeamPst::atPlace(place);
        if (!getGenFromTeamPst(seat) && isGenFtTeamPstChgEnable(seat)) return seat;
    }
    return {};
}

bool FtTeams::tryExchangeMember(const TeamPst& left, const TeamPst& right)
{
    if (!isSeat(left) || !isSeat(right) || left == right) return false;
    // Both generals are read before either seat is written, since the first write replaces the
    // left one. Both moves are checked before it too, so a refusal leaves the formation as it was.
    const auto leftGen = getGenFromTeamPst(left), rightGen = getGenFromTeamPst(right);
    if (!isGenMoveToPstLegal(rightGen, left, true) || !isGenMoveToPstLegal(leftGen, right, true)) return false;
    addGenToTeamPst(left, rightGen);
    addGenToTeamPst(right, leftGen);
    return true;
}

} // namespace game
