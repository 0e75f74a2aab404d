// The whole client on a window of 1280 x 720, with a player at the end of the campaign.
#pragma once

#include "bench/Measure.h"
#include "tests/play/LiveGame.h"

struct LateGame : LiveGame
{
    static constexpr int generals = 100, items = 500, mails = 200;

    // Before the game is opened: in a process of its own, which leaves nothing but the realm and the player's folder.
    void inAnEarlierRun(const std::function<void()>& playing);

    void open(); // as far as the login screen

    // For him who is in the game. All leave him on the map.
    void fillMailbox();
    void fillHoldings(); // with generals and items
    void endCampaign();  // every city is his and the story is told

    void drawFrame(); // and waits for the GPU

    // From now on each frame is drawn, and comes as it does for a player: not before its time on the real clock.
    void keepPace();
    double atWork = 0, longestFrame = 0; // ms, of the real clock, without the waits; they may be set back
    double sinceDrawn() const { return real_->ms() - drawnAt_; } // ms, of the real clock

private:
    void drawInTime();

    std::optional<Stopwatch> real_;
    std::int64_t begun_ = 0;
    double drawnAt_ = 0, lastFrame_ = 0;
};
