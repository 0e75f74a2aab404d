// The screen under which a level runs. It shows nothing itself. Fight::startArpg opens it with {other, master,
// resouce}; see world/game/LevelStart.h.
#pragma once

#include "core/RunningWin.h"

namespace game {

// Hands the result of a level to the event that has asked for it: {win, killNum, maxCombo, time in seconds}.
struct ARPGNetAction
{
    static void doOverAction(const std::string& type);
};

class ARPGFight final : public RunningWin
{
public:
    static constexpr auto NAME = "ARPGFight", EVENT_BACK_KEY = "ARPGFight_backKey"; // which no box above it has taken
    static ARPGFight& instance() { return rt::singleton<ARPGFight>(); }

    void exitArpg();

    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    bool tryDoEscapeEvtFun() override;
    TopBarType::Word getTopBarValue() const override { return 0; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool screenMaskEnable() const override { return false; }

protected:
    void runCurModFun() override;

private:
    friend ARPGFight& rt::singleton<ARPGFight>();
    ARPGFight();

    void onState(const std::string& state);
    void onExited();
    void onExiting();
    void cutOff();

    bool isEntered_ = false;
    std::string excuse_; // why the level cannot be played
};

} // namespace game
