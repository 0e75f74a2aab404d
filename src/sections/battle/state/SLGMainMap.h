// The battle on its map: it plays the actions that the server tells, announces rounds and the end, and turns the
// player's taps into orders.
#pragma once

#include "basic/component/RndAniMovie.h"
#include "sections/battle/state/SLGState.h"
#include "utils/Patience.h"

#include <deque>

namespace game {

class SLGMainMap final : public SLGState
{
public:
    static constexpr auto NAME = "SLGMainMap";
    static SLGMainMap& instance() { return rt::singleton<SLGMainMap>(); }

    void resetSLGState() override;
    void dispose() override;
    void playAct(const rt::Value& act); // {type: "go", "attack", "fought" or "giveUp", path, bonus}

    // --- The player
    void tryAutoSltTeamCtrlCity();
    const rt::Key& sltCity() const { return sltCity_; } // of the rider who waits for his order; or none
    void touchCity(const rt::Key& cityKey);
    void stay() { touchCity(sltCity_); }
    void confirmWithDrawFromBattle();

private:
    friend SLGMainMap& rt::singleton<SLGMainMap>();
    SLGMainMap() = default;

    using Step = std::function<bool()>; // called each frame until it says that it is done
    void then(std::function<void()> work);
    void pause(int ms);
    void onFrame() override;
    void askAgain();

    void settle();
    void showStanding();
    void showResult() const;
    void select(const rt::Key& cityKey);
    void showTeam(const rt::Key& cityKey) const;
    void awaitAnswer();

    std::deque<Step> steps_;
    rt::Key sltCity_;
    int shownRound_ = -1;
    rt::Borrowed<RndAniMovie> roundMovie_;
    Patience patience_;
};

// The enemy's moves are the server's. This asks for the next one.
class SLGAiCtrl final : public rt::Counted
{
public:
    static SLGAiCtrl& instance() { return rt::singleton<SLGAiCtrl>(); }
    void ai();

private:
    rt::Value askedAt_; // the record's stamp
    Patience patience_;
};

} // namespace game
