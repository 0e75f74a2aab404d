// Tells the player that what he sees no longer fits the server's fight, and leaves it.
#pragma once

namespace game {

class FightErrorDo
{
public:
    static constexpr auto NAME = "FightErrorDo";

    static void overFightError(); // if it is over, and neither its last turn nor its end is being shown
    static void fightDataError();

    static inline bool isTelling = false; // the fight's screen lets the box open, whatever it is doing
};

} // namespace game
