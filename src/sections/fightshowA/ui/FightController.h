// Keeps a fight going. Whenever the replay has caught up with the record it sees who is to move: it lets the player
// choose and sends his choice, or asks the server to move for the computer, or waits for the other player. The computer
// moves only when it is asked, so no turn is played before the screen stands.
#pragma once

#include "runtime/display/Sprite.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/role/FighterTeam.h"

namespace game {

class FightController final : public rt::Counted
{
public:
    static constexpr auto NAME = "FightController";
    static FightController& instance() { return rt::singleton<FightController>(); }

    // The data are a {status} of the controls, the command "input", or nothing.
    void reset(const rt::Value& data, const rt::Ref<rt::Sprite>& contain);
    void hideAllBottom();
    void dispose();

    bool isMovie() const;  // the scene of a skill covers the controls
    void showAutoAttack(); // back to choices that can be paid, since the other player will not wait
    void refreshDot(int team, int dots) const;
    void showSkill(const std::string& genName, int team, const rt::Key& skillId) const;

private:
    friend FightController& rt::singleton<FightController>();
    FightController() = default;

    static Fighters ownFighters();
    static void keepPayableChoices();
    void beginMove();
    void showWait();
    void askForAutoMove();
    void submit();
    void send(const rt::Value& fields, bool retries);
    void onFrame();
    void countDown();
    void watchForLostEnd();

    rt::Ref<rt::Sprite> contain_;
    Appointment ticking_{NAME}, autoMove_{NAME}, retry_{NAME}, wait_{NAME};
    bool steers_ = false; // as the controls show it
    int announcedRound_ = -1, secondsLeft_ = -1;
    std::optional<std::int64_t> overSince_;
};

} // namespace game
