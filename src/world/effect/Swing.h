// A number that goes to its goal in even steps, and from there to the other end and back.
#pragma once

#include "runtime/prelude.h"

namespace game::world {

struct Swing
{
    double value = 0;
    double goal = 0, otherEnd = 0; // a goal that is no number is never reached
    double step = 0;

    static double stepTowards(double goal, double from, double speed)
    {
        return goal > from ? std::abs(speed) : -std::abs(speed);
    }

    bool advance() // whether it has reached or passed the goal
    {
        const double before = std::exchange(value, value + step);
        return (value - goal) * (before - goal) <= 0;
    }

    void turnBack()
    {
        value = goal;
        std::swap(goal, otherEnd);
        step = -step;
    }
};

} // namespace game::world
