// The states of the battle's window: the map, and a fight on it. The extra state says what may happen at present.
#pragma once

#include "basic/usrdtsystem/rules/Board.h"

namespace game {

class SLGState : public rt::Counted
{
public:
    static constexpr std::string_view NONE = "state_null", MAIN_MAP = "state_mainMap", FIGHTING = "state_fighting";
    static constexpr std::string_view EXT_NONE = "ext_null", EXT_IDLE = "ext_mainMap_null",
                                      EXT_TEAM_CTRL = "ext_mainMap_teamCtrl", EXT_WAITING = "ext_mainMap_waitSrvCmd",
                                      EXT_PLAYING = "ext_mainMap_anyPlaying", EXT_OVER = "ext_mainMap_isOverWinOrFail",
                                      EXT_FIGHT_SHOWN = "ext_fighting_shown";

    static bool isTouchEnable();
    static bool isRfBatObjEnable();
    static bool isTeamCtrlEnable();

    static SLGState& getSLGState(std::string_view name); // of the last two
    static void update();                                // the present one, while the window is the current screen
    static void disposeStates();
    static rules::Board board(); // as the record has it now

    virtual void resetSLGState() = 0; // from the record as it stands
    virtual void dispose() { running_ = false; }
    bool running() const { return running_; }

protected:
    virtual void onFrame() = 0;

    bool running_ = false;
};

// Shows the battle's fight, and afterwards waits for the version of the record that tells what has come of it.
class SLGFighting final : public SLGState
{
public:
    static SLGFighting& instance() { return rt::singleton<SLGFighting>(); }
    void resetSLGState() override;
    void showFight();

private:
    void onFrame() override;
};

} // namespace game
