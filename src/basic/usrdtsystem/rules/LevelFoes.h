// How the enemies of an action level grow with the general who enters it. A level is made for one general. Against a
// stronger one they have more life and strike harder, but by less than he has grown: he fells them sooner and bears
// more, and yet nobody walks through them. Who is weaker meets them as they are.
#pragma once

#include <algorithm>
#include <cmath>

namespace game::rules {

struct LevelHero
{
    double attack = 0, defence = 0, life = 0;
};

struct FoeGrowth // factors
{
    double toughness = 1; // of their life and of their defence
    double attack = 1;
};

inline FoeGrowth foeGrowth(const LevelHero& hero, const LevelHero& measure)
{
    constexpr double share = 0.8; // of what he has grown, as a power
    const auto grown = [](double now, double then) {
        return then > 0 ? std::pow(std::max(now / then, 1.0), share) : 1;
    };
    // A blow takes what the square of the attack is to the defence.
    return {grown(hero.attack, measure.attack),
            std::sqrt(grown(hero.defence * hero.life, measure.defence * measure.life))};
}

} // namespace game::rules
