// A formation that is only looked at: the enemy of a fight, or what a leader's star does to each seat.
//
//     team_ = keep(GenTeam::borrow());
//     team_->resetData(title, width);
//     team_->setReadyArr(enemies);                     marks, health and the selection after each of these
//     team_->setSltGen(enemies[1]);
#pragma once

#include "basic/component/ftTeam/FtTeams.h"

namespace game {

class GenTeam final : public PooledDisplay<GenTeam, FtTeams>
{
public:
    static constexpr auto NAME = "GenTeam";
    using StarClick = rt::Handler<void(const rt::Ref<General>& leader)>; // also of the empty seat
    using PositionClick = rt::Handler<void(int position)>;               // 0 to 3

    void resetData(const std::string& title, double width, int teamNum = 1, const StarClick& onStar = {},
                   const PositionClick& onPosition = {});
    void setReadyArr(const FtMembers& members); // teams that it does not fill stand empty

    void showBloodMax(bool isReal) { showRealMaxHp(isReal); }
    void setSltGen(const rt::Ref<General>& general); // turns to his team, and shows his details
    void changeToTarTeam(int tIndex) { setTeamIndex(tIndex); }
    void resetDownText(const std::string& text) { setDownText(text); }

    // --- By the position in the team that is shown
    void setIconArrow(int position, bool raise, bool lower) { FtTeams::setIconArrow(placeOf(position), raise, lower); }
    void setIconExtText(int position, const std::string& text, bool isShown = true)
    {
        FtTeams::setIconExtText(placeOf(position), text, isShown);
    }

protected:
    void clickOnSeat(const TeamPst& seat, int times) override;
    bool isStarSeatTouchable() const override { return onStar_ || starGen(); }

private:
    int placeOf(int position) const { return TeamPst::member(curTeamIndex(), position).pstValKey(); }
    void showFormation(MultiTeamsPm formation, double width);

    std::string title_;
    int teamNum_ = 1;
    StarClick onStar_;
    PositionClick onPosition_;
};

} // namespace game
