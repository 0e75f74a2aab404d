// The rules of fights as the show asks them: what a choice would do, what state a role is in, what the computer would
// choose. Nothing here changes the record.
#pragma once

#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "runtime/value/Handler.h"

namespace game {

struct ServerFight
{
    static double hasState(const rt::Value& role, const rt::Key& state) { return rules::hasState(role, state); }
    static double isStateVertigo(const rt::Value& role) { return rules::isStateVertigo(role); }

    // Appends the "turnTo" of that choice and gives 0, or gives 2 when the skill has no target.
    static int add_turn_cmds(const rt::Value& cmds, const rt::Value& fight, int team, rules::Input input,
                             int frame = 0);
};

struct ServerSkill
{
    static constexpr auto NAME = "ServerSkill";

    // By the position of each target {team, rand}: the chance to hit him. Null when there is none.
    static rt::Value get_hit_rand(const rt::Value& fight, int team, int pos, int skillPos);
};

struct AI
{
    // For the side that is to move: a list of {wuPos, jiPos, skillObj: {id}} in the order of attack, or null.
    static void productAI(const rt::Value& fight, const rt::Handler<void(const rt::Value&)>& callback);
};

} // namespace game
