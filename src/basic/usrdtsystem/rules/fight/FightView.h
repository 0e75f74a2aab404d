// What can be told of a fight without changing it: whom a skill would strike, and how likely it is to land.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"
#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "basic/usrdtsystem/rules/fight/Hits.h"

namespace game::rules {

inline constexpr std::string_view guardBufferId = "sheshen"; // he takes the hits that are meant for his comrades
inline constexpr std::string_view tauntBufferId = "tiaoxin"; // he strikes at the one who laid it

class FightView : public FightRecord
{
public:
    FightView(const Tables& tables, rt::Value record, Complain complain = {});

    // A skill in somebody's hands.
    struct Skill
    {
        rt::Value entry, cfg; // of his list, and of the table
        int level = 0;        // from 0
        rt::Value id() const { return entry["id"]; }
    };
    rt::Value get_config(const rt::Value& skillId) const { return skills_[skillId].orFalsy(nullptr); }
    Skill skillAt(Place place, int skillPos) const;
    bool isUsable(Place place, int skillPos) const; // whatever it costs
    bool check_input(int team, std::span<const Input> inputs) const;

    Targets get_attack_target(Place actor, const rt::Value& skillId) const;

    // By the position of each target {team, rand}; null without one.
    rt::Value get_hit_rand(Place actor, int skillPos) const;
    // The command that turns him to his target, ready to strike; nothing when there is none.
    rt::Value turnCommand(Place actor, int skillPos) const;

    // A hit as he deals it: one with "weaponElement" (1 in his hand, 2 his bow) takes that weapon's, if it has one.
    rt::Value withHisWeapon(Place actor, const rt::Value& hit) const;

    // Whether the taunt and the mirror would be of any use.
    bool filterSk11063(Place actor) const;
    bool filterSk11058(Place actor) const;

protected:
    std::optional<Place> nearestComrade(Place actor) const;
    rt::Value turnCommand(Place actor, const rt::Value& cfg, const Targets& targets) const;
    void complain(const std::string& text) const;

    const Tables& tables_;
    Complain complain_;
    bool isTurnRunning_ = false; // then a buffer in its last turn still holds; before, it is about to go

private:
    std::optional<Place> opposite(Place actor) const;
    std::optional<Place> besideOpposite(Place actor) const;
    std::optional<Place> taunter(Place actor) const;
    double chanceAgainst(const Skill& skill, const AttackInfo& info) const;

    rt::Value skills_;
};

} // namespace game::rules
