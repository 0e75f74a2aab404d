// How the fighters of an action level grow with the general who enters it. A level is made for one general. Against a
// stronger one its enemies have more life and strike harder, but by less than he has grown: he fells them sooner and
// bears more, and yet nobody walks through them. His horse and his friends grow as he has. Who is weaker meets
// everybody as they are.
#pragma once

#include <algorithm>
#include <cmath>

namespace game::rules {

struct LevelHero
{
    double attack = 0, defence = 0, life = 0;
};

struct LevelGrowth // factors
{
    double toughness = 1; // of their life and of their defence
    double attack = 1;
};

inline double levelGrowthOf(double now, double then) { return then > 0 ? std::max(now / then, 1.0) : 1; }

inline LevelGrowth friendGrowth(const LevelHero& hero, const LevelHero& measure)
{
    return {std::sqrt(levelGrowthOf(hero.defence * hero.life, measure.defence * measure.life)),
            levelGrowthOf(hero.attack, measure.attack)};
}

// A blow takes what the square of the attack is to the defence.
inline LevelGrowth foeGrowth(const LevelHero& hero, const LevelHero& measure)
{
    constexpr double share = 0.8; // of what he has grown, as a power
    const auto his = friendGrowth(hero, measure);
    return {std::pow(his.attack, share), std::pow(his.toughness, share)};
}

} // namespace game::rules
