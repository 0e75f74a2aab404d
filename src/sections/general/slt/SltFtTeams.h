// The formation above the multi-picker's cards: whoever is ticked takes the next seat, whoever is unticked leaves it.
#pragma once

#include "basic/component/ftTeam/DragFtTeams.h"

namespace game {

class SltFtTeams final : public DragFtTeams
{
public:
    static constexpr auto NAME = "SltFtTeams";
    static SltFtTeams& instance() { return rt::singleton<SltFtTeams>(); }

    void resetSltFtTeams(int teamNum) { resetFtTeam(createEmptyMultiTeamsPm(teamNum)); }
    void resetSelectVec(const FtMembers& selection);
    void forceSetSelectedFtTeamMembers(const FtMembers& members); // on an empty panel; each is ticked first

    void showTeam(int tIndex);                                                // and its first member, if it has one
    bool isNextGenLegal(const General& general, bool msgIfNot = false) const; // there is a seat for him
    bool isSltFtTeamMembersLegal(bool msgIfNot = false) const;                // somebody would fight
    FtMembers getSltFtTeamMembers() const;                                    // without the teams that are empty

    // The leader is not among the fighters that the picker counts; on a team's seat he would be.
    bool isGenMoveToPstLegal(const rt::Ref<General>& general, const TeamPst& seat, bool msgIfNot) const override;

private:
    friend SltFtTeams& rt::singleton<SltFtTeams>();
    SltFtTeams() = default;
    using DragFtTeams::resetFtTeam;

    bool hasMembers(int tIndex) const;
    void showFilled(const TeamPst& seat);
    void showEmptied(const TeamPst& seat);
};

} // namespace game
