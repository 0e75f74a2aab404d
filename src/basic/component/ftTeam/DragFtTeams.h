// A formation that the player rearranges: he holds a general for a moment, drags him to another seat, over an arrow to
// another team, and lets go. The two seats change their generals.
#pragma once

#include "basic/component/ftTeam/FtTeams.h"
#include "utils/events/TouchPoints.h"

namespace game {

class DragFtTeams : public PooledDisplay<DragFtTeams, FtTeams>
{
public:
    static constexpr auto NAME = "DragFtTeams";

    void resetFtTeam(MultiTeamsPm formation = createSingleTeamPm(), const SeatClick& onMember = {},
                     const SeatClick& onStar = {}, double backWidth = 0) override;

    // Until the next reset nobody leaves that seat or takes it. The prompt tells him who tries why.
    void lockFtTeamPst(const TeamPst& seat, const std::string& promptMsg = "") { locks_[seat.pstValKey()] = promptMsg; }
    bool isGenFtTeamPstChgEnable(const TeamPst& seat, bool msgIfNot = false) const override;

    static inline rt::Handler<rt::Ref<rt::Sprite>()> topContainer; // above all windows, for the dragged icon

protected:
    void touchSeat(const TeamPst& seat, const rt::Key& phase, int x, int y, int touchId) override;
    void ftTeamsFrameEvt() override;
    void initEvtFun() override;

private:
    void onPointer(const Touch& touch);
    void lift();
    void pageUnderPointer();
    void drop(const rt::Point& at);
    void endDrag();

    struct Drag
    {
        rt::Ref<General> general;
        TeamPst startPst;
        int touchId;
        rt::Point pointer;
        int readyTime = 0, autoMoveType = 0, autoMoveTime = 0;
        rt::Ref<rt::Sprite> lifted = {}; // none until he was held long enough
    };
    std::optional<Drag> drag_;
    std::map<int, std::string> locks_; // prompts, by seat
};

} // namespace game
