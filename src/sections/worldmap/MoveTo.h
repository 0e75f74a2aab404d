// Moves generals: from city to city within an area, and between the player's own world and the shared one. Each check
// that fails tells him why.
#pragma once

#include "sections/worldmap/MapWar.h"
#include "sections/worldmap/upper/ChoseCity.h"
#include "utils/DelayCall.h"

namespace game {

class MoveTo final : public rt::Counted
{
public:
    using Generals = mapWar::Generals;
    static constexpr auto NAME = "MoveTo";
    static MoveTo& instance() { return rt::singleton<MoveTo>(); }

    // --- Within their area. Both moves go on when the map shows it.
    bool cheak(const Generals& generals) const; // there is a city that they could go to
    void move(const Generals& generals);        // he chooses it on the map
    bool checkMove(const Generals& generals, const rt::Key& cityKey) const;
    void moveGenArrToCity(const Generals& generals, const rt::Key& cityKey);
    void disList();

    // --- Into the shared world and out of it, as he chooses
    void changeArea();

private:
    friend MoveTo& rt::singleton<MoveTo>();
    MoveTo() = default;

    void onTheMap(const rt::Key& area, std::function<void()> work);
    void choose(const Generals& generals);
    rules::Why whyNot(const rt::Key& cityKey) const;
    void onChoosing(ChoseCity::State state, const rt::Key& cityKey, bool showsMessage);
    void showRoadsTo(const rt::Key& cityKey);
    void onChosen(bool isAccepted, const rt::Key& cityKey);
    void pick(const rt::Key& from);
    void onPicked();

    Generals generals_; // for whom a city is being chosen
    std::vector<rt::Key> candidates_;
    std::vector<std::string> lines_;
    DelayCall::Key waiting_ = 0;
};

} // namespace game
