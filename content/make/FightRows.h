// Rows of "activefight" in few words. features/fights.cpp tells who the fighters are.
#pragma once

#include "basic/usrdtsystem/rules/War.h"

namespace content {

struct Foe
{
    Foe(const char* id) : id(id) {}
    Foe(std::string id, double troops = 1) : id(std::move(id)), troops(troops) {}
    std::string id;
    double troops = 1; // against those of his row
};
using Waves = std::vector<std::vector<Foe>>;

inline rt::Value enemyGroup(const Waves& waves)
{
    const rt::Value members = rt::array(), scene = rt::array();
    for (const auto& wave : waves) {
        const rt::Value cells = rt::array({-2, -1, -1, -2, -1, -2, -2, -1});
        for (std::size_t i = 0; i < wave.size(); ++i) {
            const rt::Value member = rt::record({{"id", wave[i].id}});
            if (wave[i].troops != 1) member.set("hpRatio", wave[i].troops);
            cells.set(game::rules::seatCells.at(i), members.size());
            members.push(member);
        }
        scene.push(cells);
    }
    return rt::record({{"member", members}, {"scene", scene}});
}

inline rt::Value step(const char* type, const rt::Value& param = rt::record())
{
    return rt::record({{"aType", type}, {"param", param}});
}

// Those who set out from one city, and fight for the same or another.
inline rt::Value fightRow(const char* intro, const char* city, const char* source, const char* scene, int generals,
                          const Waves& waves, std::vector<rt::Value> steps)
{
    return rt::record({{"intro", intro},
                       {"city", city},
                       {"sourceCity", source},
                       {"type", "Story"},
                       {"fightScene", scene},
                       {"fightGenMax", generals},
                       {"enemy0", enemyGroup(waves)},
                       {"action", rt::array(std::move(steps))}});
}

} // namespace content
