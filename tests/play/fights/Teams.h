// Teams drawn by lot from the game's own generals and skills.
#pragma once

#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "runtime/value/Random.h"

namespace test {

inline rt::Key drawnFrom(const rt::Value& table)
{
    std::vector<rt::Key> keys;
    for (const auto& [key, row] : table.entries())
        if (row.isRecord()) keys.push_back(key);
    return keys[std::size_t(rt::randomIndex(int(keys.size())))];
}

// Generals at the beginning of their way, each with a bow: with his own skills, or else with any.
inline rt::Value drawnTeam(const game::rules::Tables& tables, int size, bool anySkills = false)
{
    const rt::Value roles = rt::array(), settings = tables.settings("fight");
    for (int i = 0; i < size; ++i) {
        const rt::Key id = drawnFrom(tables.table("genCon"));
        const rt::Value cfg = tables.general(id), skills = rt::deepCopy(cfg["skillLmtList"][0]);
        const rt::Value general = rt::record({{"id", id}, {"skillList", rt::array({skills})}, {"exp", 90}});
        double sum = 0;
        for (const rt::Key name : {"cmd", "frc", "iq", "agi"})
            sum += game::rules::bornLimit(cfg, name);
        for (const rt::Key name : {"cmd", "frc", "iq", "agi"})
            general.set(name, int(game::rules::bornLimit(cfg, name) * 400 / sum));
        for (int n = 0; anySkills && n < 4; ++n)
            skills.set(n, drawnFrom(tables.table("fightSkill")));
        for (const rt::Value skill : skills.items())
            general.ensure("skillDtList", skill.text()).set("lv", anySkills ? 1 + rt::randomIndex(12) : 1);
        roles.push(game::rules::roleOfGeneral(tables, rt::record({{"g", general}}), "g", 0));
        roles[i].set("arrow", 1);
    }
    return rt::record({{"id", "u"},
                       {"skillDot", settings["skillDot"]},
                       {"skillDotMax", settings["skillDotMax"]},
                       {"roleArr", roles}});
}

using Strategy = std::function<std::vector<game::rules::Input>(const game::rules::FightView&, int team)>;

// Gives the record at the end. Each list is shown to the onlooker, with the record before it.
inline rt::Value fightOut(const game::rules::Tables& tables, const rt::Value& one, const rt::Value& other,
                          const std::array<Strategy, 2>& strategies,
                          const std::function<void(const rt::Value&, const game::rules::FightRules&)>& onlooker = {})
{
    const rt::Value fight = game::rules::FightRules::create_fight(tables, one, other, "f", 0);
    fight.set("maxTurn", tables.settings("fight")["maxTurn"]);
    for (int turns = 0; turns < 200 && !(fight["status"] == "over"); ++turns) {
        const rt::Value before = onlooker ? rt::deepCopy(fight) : rt::Value();
        game::rules::FightRules rules(tables, fight, 0, [](const std::string& text) { throw rt::Error(text); });
        if (!rules.playTurn(strategies[std::size_t(rules.turn())](rules, rules.turn()))) throw rt::Error("refused");
        if (onlooker) onlooker(before, rules);
    }
    return fight;
}

} // namespace test
