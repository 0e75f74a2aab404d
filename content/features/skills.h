// The skills of generals, one row each. What a row does and what its description says are made from the same numbers.
#pragma once

#include "basic/usrdtsystem/rules/fight/Hits.h"

namespace content {

struct Skill
{
    // The motion that he makes. The first three are those of his weapon.
    enum Motion
    {
        strike,
        order,
        shot,
        leap,   // and comes down with all his weight
        whirl,  // once round
        lunge,  // long and low
        volley, // up into the sky
        summon, // both arms raised
        rally,  // the weapon held high
        brace,  // behind the weapon
        none
    };
    struct Deed
    {
        enum Kind
        {
            hit,    // percent of a plain attack
            drain,  // percent of the next hit, which heal him
            lucky,  // percent by which the next hit may be twice as hard
            heal,   // percent of all his troops
            lay,    // the buffer of that name, with that percentage, for so many turns
            layOwn, // on himself
            feat,   // the action of that type
            gift,   // percent of that attribute, from the beginning
            points
        } kind;
        double amount = 0;
        std::string_view name = {};
        int turns = 0;
    };
    enum Source
    {
        birth,
        academy,
        transformation
    };
    struct More
    {
        game::rules::FightElement element = game::rules::ELEMENT_NONE;
        int repeats = 1, uses = 0;
        bool scene = false, partner = false;
        game::rules::ActionMode when = game::rules::ACTION_MODE_ATTACK;
        bool onlyDefending = false;
        Source source = birth;
    };

    std::string_view id, name;
    int cost;
    game::rules::TargetKind reach;
    Motion motion;
    std::vector<Deed> deeds;
    More more;
    std::string_view flavour;

    bool isByWit() const { return motion == order || motion == summon; }
    bool isBow() const { return motion == shot || motion == volley; }
    bool isClose() const { return reach >= game::rules::TARGET_ENEMY && !isByWit() && !isBow(); }
    bool isPassive() const { return more.when != game::rules::ACTION_MODE_ATTACK; }
    int slot() const; // in a general's list: 0 to 2 active, 3 to 5 passive; -1 for what no general learns
    bool isNamed() const { return motion != none && (cost > 0 || isPassive()); } // as he uses it
};

const std::vector<Skill>& allSkills();
const Skill& skillNamed(std::string_view id); // throws when there is none
std::string_view clipOf(Skill::Motion motion);

} // namespace content
