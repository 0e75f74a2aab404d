#include "basic/usrdtsystem/rules/fight/Hits.h"

#include "basic/usrdtsystem/rules/Tables.h"
#include "runtime/value/Random.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

// clang-format off
const Key fight_attri[] = {
    "roleType", "frc", "iq", "agi", "hp", "maxHp", "str", "dfs", "ats", "adf", "dex", "agl", "moraleCoef",
    "bnsStr", "bnsDfs", "bnsAts", "bnsAdf", "bnsMaxHp", "bnsDex", "bnsAgl",
    "bnsFire", "bnsWater", "bnsLightning", "bnsEarth", "bnsHit", "bnsStrHit", "bnsAtsHit", "bnsArrowAgl", "bnsArrowHit",
    "antFire", "antWater", "antLightning", "antEarth", "antHit", "antStrHit", "antAtsHit", "antArrowHit",
    "stateAbsorbMateDmg", "stateImmuneVertigo", "stateImmuneWater", "stateImmuneFire", "stateImmuneEarth",
    "stateImmuneLightning", "bdChenzhou", "bdHit"};

const Element elements[] = {
    {1,    1,    {}, {}, {}},
    {1.2,  0.8,  "bnsFire",      "antFire",      "stateImmuneFire"},
    {0.8,  1.2,  "bnsWater",     "antWater",     "stateImmuneWater"},
    {1.05, 0.95, "bnsLightning", "antLightning", "stateImmuneLightning"},
    {0.95, 1.05, "bnsEarth",     "antEarth",     "stateImmuneEarth"},
};

// By force and by wit. Who attacks in his own way gains against the other kind, by how much more talent he has.
const struct Way
{
    Key attack, attackBonus, defence, defenceBonus, resistance, talent;
    int roleType;
} ways[] = {
    {"str", "bnsStr", "dfs", "bnsDfs", "antStrHit", "frc", 0},
    {"ats", "bnsAts", "adf", "bnsAdf", "antAtsHit", "iq",  1},
};
// clang-format on

constexpr double highestResistance = 0.99;
constexpr double g_hit_hp_range[] = {-0.02, 0.02};

void setnewobj(const Value& copy, const Value& role)
{
    for (const Key& name : fight_attri)
        copy.set(name, role[name].number());
    for (const Way& way : ways) {
        for (const auto& [name, bonus] : {std::tie(way.attack, way.attackBonus), {way.defence, way.defenceBonus}}) {
            const double scale = 1 + copy[bonus].number();
            copy.set(name, scale == 0 ? 0 : copy[name].number() / scale);
        }
    }
}

double withMorale(const Value& role, const Key& name)
{
    return role[name].number() * (role["moraleCoef"].number() * 0.8 + 0.2);
}

double classBonus(const Way& way, const Value& a, const Value& d)
{
    const double own = a[way.talent].number(), other = d[way.talent].number();
    if (!(a["roleType"] == way.roleType) || !(d["roleType"] == 1 - way.roleType) || own <= other) return 1;
    return 1 + (own / std::max(other, 1.0) - 1) * 0.5;
}

// The range's lower end counts as men, not as a share: so it is up to 4 % more, or a few men either way.
double variation(double damage)
{
    if (damage < 10) return 0;
    const int share = rt::toInt(damage * rt::random() * (g_hit_hp_range[1] - g_hit_hp_range[0]) + g_hit_hp_range[0]);
    return share ? share : rt::toInt(rt::random() * 10 - 5);
}

double varied(double value, const Value& action, const Complain& complain)
{
    const double low = action["rangeLow"].number(), high = action["rangeHigh"].number();
    const Value op = action["rangeOp"];
    if (!low || !high || !op.truthy()) return value;
    if (op == "+" || op == "*") return applied(op, value, rt::random() * (high - low) + low);
    if (complain) complain(rt::textOf("rangeOp非法", op));
    return value;
}

} // namespace

int costOf(const Value& skill, const Value& role)
{
    const int dot = rt::toInt(skill["dot"]);
    return dot > 0 ? std::max(dot - rt::toInt(role["bnsSkillDot"]), 0) : 0;
}

// --- Attributes

std::optional<double> amountOf(const Value& action, int level, const Value& actor, const Value& target,
                               const Complain& complain)
{
    const Value source = action["source"], sourceName = action["sourceName"];
    const Value op = action["sourceOp"].orElse(source.isNothing() && sourceName.isNothing() ? "=" : "*");
    const double value = varied(atLevel(action["value"], level).number(), action, complain);
    if (!(op == "=" || op == "*" || op == "+" || op == "-")) {
        if (complain) complain(rt::textOf("未知的操作符号", op));
        return {};
    }
    const Value& from = source.orElse(action["target"]) == 0 ? actor : target;
    const double amount = applied(op, from[sourceName.orElse(action["name"])].number(), value);
    return action["valueMax"].isNumber() ? std::min(amount, action["valueMax"].number()) : amount;
}

double applied(const Value& op, double before, double amount)
{
    if (op == "+") return before + amount;
    if (op == "-") return before - amount;
    if (op == "*") return before * amount;
    return op == "=" ? amount : before;
}

void update_attri(const Value& action, int level, const Value& actor, const Value& target, const Complain& complain)
{
    const auto amount = amountOf(action, level, actor, target, complain);
    if (!amount) return;
    const Value& changed = action["target"] == 0 ? actor : target;
    const Key name = keyOf(action["name"]);
    const double after = applied(action["op"], changed[name].number(), *amount);
    changed.set(name, name.text().starts_with("ant") ? std::min(after, highestResistance) : after);
}

// --- Hits

void AttackInfo::take(const Value& actor, const Value& target)
{
    setnewobj(attacker, actor);
    setnewobj(defencer, target);
}

double get_base_dex(double agi, double otherAgi)
{
    const double ratio = agi == otherAgi ? 1 : agi / otherAgi;
    if (ratio >= 1) return std::min(0.1 * ratio + 0.8, 1.0);
    const double lowest = (60 - std::min(60, 15 * rt::toInt(otherAgi / 100)) + 36) * 0.01;
    return (1.8 - 2 * lowest) * std::max(ratio, 0.5) + (2 * lowest - 0.9);
}

double hitChance(const Value& skill, const AttackInfo& info)
{
    const auto& [a, d] = info;
    const double evasion = d["agl"].number() + (isBowSkill(skill) ? d["bnsArrowAgl"].number() : 0);
    const double chance = get_base_dex(a["agi"].number(), d["agi"].number()) + a["dex"].number() - evasion;
    return std::clamp(chance * (1 + a["bnsDex"].number()) * (1 - d["bnsAgl"].number()), 0.01, 1.0);
}

const Element& elementOf(const Value& action)
{
    const int element = rt::toInt(action["element"]);
    return elements[element >= 0 && element < std::ssize(elements) ? element : 0];
}

double meanDamage(const Value& skill, const Value& action, const AttackInfo& info)
{
    const auto& [a, d] = info;
    const Value kind = action["attackType"];
    const Way& way = ways[(kind == inHisOwnWay ? a["roleType"] : kind).truthy()];
    const bool strikesAll = targetKindOf(skill) == TARGET_ENEMY_ALL;

    const double attack = withMorale(a, way.attack);
    const double defence = std::max(withMorale(d, way.defence) * std::max(0.1, 1 + d[way.defenceBonus].number()), 1.0);
    double damage = attack * 0.2 * (attack * (1 + a[way.attackBonus].number()) / defence) * classBonus(way, a, d);
    if (skill["dot"].truthy()) damage *= paidSkillScale;
    if (strikesAll) damage *= allEnemiesScale;
    damage *= 1 + a["bnsHit"].number();
    damage *= (1 - d[way.resistance].number()) * (1 - d["antHit"].number());
    if (isBowSkill(skill)) damage *= 1 - d["antArrowHit"].number();

    if (const Element& element = elementOf(action); element.bonus) {
        if (d[element.immunity].truthy()) return 0;
        damage *= (strikesAll ? element.allScale : element.singleScale) * (1 + a[element.bonus].number());
        damage *= 1 - d[element.resistance].number();
    }
    return std::max(damage, 1.0);
}

int action_fight(const Value& skill, const Value& action, const AttackInfo& info)
{
    const double damage = meanDamage(skill, action, info);
    return saturated(damage + variation(damage));
}

} // namespace game::rules
