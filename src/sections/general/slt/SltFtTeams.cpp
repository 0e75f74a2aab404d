#include "sections/general/slt/SltFtTeams.h"

#include "basic/language/Say.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/message/FlyBox.h"

namespace game {

namespace {

bool orSay(bool isLegal, bool msgIfNot, const rt::Key& text)
{
    if (!isLegal && msgIfNot) FlyBox::addFlyMsg(say(text), SltFtTeams::NAME);
    return isLegal;
}

} // namespace

// --- Following the selection

void SltFtTeams::resetSelectVec(const FtMembers& selection)
{
    TeamPst filled, emptied;
    for (int place = 0; place <= teamNum() * MEMBER_NUM_PER_TEAM; ++place) {
        const auto general = getGenFromTeamPst(TeamPst::atPlace(place));
        if (general && !std::ranges::count(selection, general)) removeGenFromTeamPst(emptied = TeamPst::atPlace(place));
    }
    for (auto general = selection.rbegin(); general != selection.rend(); ++general) {
        const TeamPst seat = getGenTeamPst(*general) ? TeamPst() : getNextGenTeamPst(**general);
        if (seat) addGenToTeamPst(filled = seat, *general);
    }
    if (filled)
        showFilled(filled);
    else if (emptied)
        showEmptied(emptied);
}

void SltFtTeams::showFilled(const TeamPst& seat)
{
    if (seat.isMember()) setTeamIndex(seat.tIndex);
    clickOnSeat(seat, seat.isStar() ? 1 : -1);
}

void SltFtTeams::showEmptied(const TeamPst& seat)
{
    int shown = seat.isMember() && hasMembers(seat.tIndex) ? seat.tIndex : curTeamIndex();
    while (shown > 0 && !hasMembers(shown))
        --shown;
    setTeamIndex(shown);
    setTopTip(say("GenTeam_choseNoGen"));
}

void SltFtTeams::showTeam(int tIndex)
{
    for (int mIndex = 0; mIndex < MEMBER_NUM_PER_TEAM; ++mIndex) {
        const auto seat = TeamPst::member(tIndex, mIndex);
        if (!getGenFromTeamPst(seat)) continue;
        setTeamIndex(tIndex);
        return clickOnSeat(seat, 2); // every other click shows him, and not what his seat is for
    }
}

void SltFtTeams::forceSetSelectedFtTeamMembers(const FtMembers& members)
{
    for (int place = 0; place < std::ssize(members) && place <= teamNum() * MEMBER_NUM_PER_TEAM; ++place) {
        const auto& general = members[std::size_t(place)];
        if (!general || getGenTeamPst(general)) continue;
        GeneralSltWindow::instance().setGenSelected(general);
        addGenToTeamPst(TeamPst::atPlace(place), general);
    }
}

// --- Questions

bool SltFtTeams::hasMembers(int tIndex) const
{
    return tIndex >= 0 && tIndex < teamNum() && multiTeamPms().teams[std::size_t(tIndex)] != TeamPm();
}

bool SltFtTeams::isNextGenLegal(const General& general, bool msgIfNot) const
{
    return orSay(bool(getNextGenTeamPst(general)), msgIfNot, "sltFtTeam_hasNoPst");
}

bool SltFtTeams::isSltFtTeamMembersLegal(bool msgIfNot) const
{
    return orSay(getSltFtTeamMembers().size() > 1, msgIfNot, "sltGen_toFight_teamMember_null");
}

FtMembers SltFtTeams::getSltFtTeamMembers() const
{
    FtMembers members{starGen()};
    for (const TeamPm& team : multiTeamPms().teams)
        if (team != TeamPm()) members.insert(members.end(), team.begin(), team.end());
    return members;
}

bool SltFtTeams::isGenMoveToPstLegal(const rt::Ref<General>& general, const TeamPst& seat, bool msgIfNot) const
{
    if (!DragFtTeams::isGenMoveToPstLegal(general, seat, msgIfNot)) return false;
    return !general || general != starGen() || GeneralSltWindow::instance().isSltGenNumLmtLegal(general, msgIfNot);
}

} // namespace game
