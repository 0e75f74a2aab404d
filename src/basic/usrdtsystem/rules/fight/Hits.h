// The arithmetic of a fight: whether a blow lands, what it takes, and how an action changes an attribute.
//
// A skill is a row of "fightSkill". Its "repeat" is a list of {mode, action}: when, and what it does to each target.
// An action names its type, and has a "value" and perhaps a chance ("rand") for each level of the skill.
#pragma once

#include "runtime/value/Convert.h"

namespace game::rules {

enum TargetKind
{
    TARGET_SELF = 0,
    TARGET_SELF_ALL = 1,
    TARGET_SELF_NEIGHOUR = 2,
    TARGET_ENEMY = 10, // the one opposite, or the nearest
    TARGET_ENEMY_ALL = 11,
    TARGET_ENEMY_NEIGHOUR = 12 // one beside the one opposite
};
enum FightElement
{
    ELEMENT_NONE,
    ELEMENT_FIRE,
    ELEMENT_WATER,
    ELEMENT_LIGHTNING,
    ELEMENT_EARTH
};
enum BufferMode
{
    BUFFER_MODE_STATUS, // holds while it lies on him
    BUFFER_MODE_ATTRI   // acts each time that his turn comes
};
enum ActionMode
{
    ACTION_MODE_ATTACK,
    ACTION_MODE_CREATE, // once, as the fight begins
    ACTION_MODE_PRE,    // before he is attacked
    ACTION_MODE_AFTER,  // after he was
    ACTION_MODE_TURN,   // when his turn comes
    ACTION_MODE_COMBO   // after his own attack
};

// The types of actions, as the table spells them.
struct ActionType
{
    static constexpr std::string_view hit = "fight", change = "attri", changeForThisTarget = "tmpAttri",
                                      buffer = "buffer", points = "术士", balance = "均衡", chaos = "混沌",
                                      dispel = "驱散", mirror = "镜像", shift = "移形";
};
inline constexpr int followsTheHit = -1; // as an action's chance
inline constexpr int inHisOwnWay = -1;   // as the "attackType" of a hit: a scholar's is by wit

inline int targetKindOf(const rt::Value& skill) { return rt::toInt(skill["target"]); }
inline bool is_target_self(const rt::Value& skill) { return targetKindOf(skill) < TARGET_ENEMY; }
inline bool is_single_attack(const rt::Value& skill)
{
    return targetKindOf(skill) == TARGET_ENEMY || targetKindOf(skill) == TARGET_ENEMY_NEIGHOUR;
}
inline bool isBowSkill(const rt::Value& skill) { return skill["weaponType"] == 1; }
int costOf(const rt::Value& skill, const rt::Value& role); // in points, for him

// What the tables' faults are told to: the player, in the client.
using Complain = std::function<void(const std::string& text)>;

// --- Attributes

// What an action gives its attribute, before its own operator; nothing when it cannot be worked out.
std::optional<double> amountOf(const rt::Value& action, int level, const rt::Value& actor, const rt::Value& target,
                               const Complain& complain = {});
double applied(const rt::Value& op, double before, double amount); // "+", "-", "*", "="; all else leaves it
void update_attri(const rt::Value& action, int level, const rt::Value& actor, const rt::Value& target,
                  const Complain& complain = {});

// --- Hits

// Copies of both, without their bonuses worked in. They last for one target, so a skill may change them for its blow.
struct AttackInfo
{
    rt::Value attacker = rt::record(), defencer = rt::record();
    void take(const rt::Value& actor, const rt::Value& target);
};

double get_base_dex(double agi, double otherAgi);
double hitChance(const rt::Value& skill, const AttackInfo& info);

inline constexpr double paidSkillScale = 1.3, allEnemiesScale = 0.5;
struct Element
{
    double singleScale, allScale;
    rt::Key bonus, resistance, immunity;
};
const Element& elementOf(const rt::Value& action);

double meanDamage(const rt::Value& skill, const rt::Value& action, const AttackInfo& info); // 0: he is immune
int action_fight(const rt::Value& skill, const rt::Value& action, const AttackInfo& info);  // the same, as it falls

} // namespace game::rules
