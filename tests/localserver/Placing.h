// Who should face whom, as the story teaches it for its hard fights: each where he strikes hardest and suffers least.
#pragma once

#include "basic/usrdtsystem/rules/fight/FightRules.h"

#include <map>

namespace test {

// What one swing of each would do to whomever he faces, less what his own side would suffer.
inline double exchange(const game::rules::FightRules& fight)
{
    using namespace game::rules;
    double sum = 0;
    for (const int team : {0, 1}) {
        std::map<int, double> struck;
        for (const Place place : fight.standing(team)) {
            const auto swing = fight.skillAt(place, fight.plainSkillPos(place));
            for (const Place target : fight.get_attack_target(place, swing.id())) {
                AttackInfo info;
                info.take(fight.role(place), fight.role(target));
                for (const rt::Value action : swing.cfg["repeat"][0]["action"].items())
                    if (action["type"] == ActionType::hit)
                        struck[target.pos] += hitChance(swing.cfg, info) * meanDamage(swing.cfg, action, info);
                    else
                        update_attri(action, swing.level, info.attacker, info.defencer);
            }
        }
        for (const auto& [pos, damage] : struck)
            sum += (team ? -1 : 1) * std::min(damage, fight.role({1 - team, pos})["hp"].number());
    }
    return sum;
}

// The place of "openPositions" whose general had best change with the next one; -1: all stand well.
inline int bestChange(game::rules::FightRules& fight)
{
    using game::rules::openPositions;
    std::pair best{exchange(fight), -1};
    for (int place = 0; place + 1 < std::ssize(openPositions); ++place) {
        const int pos = openPositions[std::size_t(place)], next = openPositions[std::size_t(place) + 1];
        if (!fight.holds({0, pos}) && !fight.holds({0, next})) continue;
        fight.swapPositions(0, pos, next);
        best = std::max(best, {exchange(fight), place});
        fight.swapPositions(0, pos, next);
    }
    return best.second;
}

} // namespace test
