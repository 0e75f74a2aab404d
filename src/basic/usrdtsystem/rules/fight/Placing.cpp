#include "basic/usrdtsystem/rules/fight/Placing.h"

#include <map>

namespace game::rules {

double exchange(const FightRules& fight, int team)
{
    double sum = 0;
    for (const int side : {0, 1}) {
        std::map<int, double> struck;
        for (const Place place : fight.standing(side)) {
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
            sum += (side == team ? 1 : -1) * std::min(damage, fight.role({otherTeam(side), pos})["hp"].number());
    }
    return sum;
}

// Every order of a line can be reached by trading each place with one of those after it.
void drawUp(FightRules& fight, int team)
{
    using Trades = std::array<std::size_t, openPositions.size()>;
    const auto trade = [&](std::size_t place, std::size_t other) {
        if (place != other) fight.swapPositions(team, openPositions[place], openPositions[other]);
    };
    std::pair<double, Trades> best{exchange(fight, team), {0, 1, 2, 3}};
    Trades trades{};
    const auto tryFrom = [&](const auto& self, std::size_t place) -> void {
        if (place == trades.size()) {
            if (const double worth = exchange(fight, team); worth > best.first) best = {worth, trades};
            return;
        }
        for (std::size_t other = place; other < trades.size(); ++other) {
            trades[place] = other;
            trade(place, other);
            self(self, place + 1);
            trade(place, other);
        }
    };
    tryFrom(tryFrom, 0);
    for (std::size_t place = 0; place < best.second.size(); ++place)
        trade(place, best.second[place]);
}

} // namespace game::rules
