#include "basic/usrdtsystem/rules/fight/Fighters.h"

#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Stars.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr int passiveSkill = 2;

// Those of his chosen list that he has woken, and that of his transformation.
void addSkills(const Tables& tables, const GeneralRecord& general, const Value& role)
{
    const Value active = rt::array(), passive = rt::array();
    for (const Value id : general.skillLists()[general.chosenSkillList()].items()) {
        const Value row = tables.table("fightSkill")[id];
        const int level = general.skillLevel(keyOf(id));
        if (level > 0 && row.isRecord())
            (row["type"] == passiveSkill ? passive : active).push(rt::record({{"id", id}, {"level", level}}));
    }
    if (const Value changed = general.transformation(); tables.table("fightSkill")[changed["skillId"]].isRecord())
        passive.push(rt::record({{"id", changed["skillId"]}, {"level", rt::toInt(changed["skillLv"]) + 1}}));
    role.set("skillList", active);
    role.set("skillListB", passive);
}

void addEquipment(const Tables& tables, const Value& general, const Value& role, std::int64_t now)
{
    const auto wears = [&](const Key& cell) { return isItemLegal(tables, general[cell], now); };
    for (const std::string cell : {"mainWpn", "extWpn"}) {
        if (!wears(cell)) continue;
        role.set(cell + "PropId", general[cell]["id"]);
        const Value enchanted = general[cell]["data"]["fm"]["element"];
        role.set(cell + "PropElement", enchanted.orFalsy(tables.item(keyOf(general[cell]["id"]))["element"]));
    }
    role.set("arrow", int(wears("extWpn")));
    if (wears("horse")) role.set("fightingHorse", 1);
}

void addStarEffects(const Tables& tables, const GeneralRecord& leader, int seat, const Strength& own,
                    Attributes& changes)
{
    const Value star = leader.star();
    if (!star["lv"].truthy()) return;
    for (const auto& [key, percent] :
         starEffects(tables, leader.id(), seat, rt::toInt(star["lv"]), star["isClearSkill"] == 1))
        if (const auto attribute = attributeOf(key))
            changes[*attribute] += rt::toInt(own.value[*attribute] * percent / 100);
}

// A grade opens the next levels; the last of all opens none.
Value mostExperience(const Tables& tables, const GeneralRecord& general)
{
    const Value totals = tables.settings("general")["genTotalExpArr"];
    const int barred = levelForGrade(tables, general.grade() + 1) + 1;
    return barred < totals.size() ? Value(totals[barred].number() - 1) : atLevel(totals, barred);
}

} // namespace

Value roleOfGeneral(const Tables& tables, const Value& fellows, const Key& genKey, std::int64_t now,
                    const Key& leaderKey, int seat)
{
    const GeneralRecord general = fellows[genKey];
    const Value cfg = configOf(tables, general);
    Strength strength = strengthOf(tables, general, fellows, now);
    if (leaderKey && leaderKey != genKey) {
        const Strength leader = strengthOf(tables, fellows[leaderKey], fellows, now);
        Reckoning led;
        for (const auto& [name, change] : starBonus(tables, "jiangxingV1", strength, leader).entries())
            led.changes[attributeOf(name).value()] = change.number();
        addStarEffects(tables, fellows[leaderKey], seat, strength, led.changes);
        strength = strengthOf(tables, general, fellows, now, led);
    }
    const Value role = rt::record({{"id", general["id"]},
                                   {"gid", genKey},
                                   {"roleType", rt::toInt(cfg["roleType"])},
                                   {"exp", general.experience()},
                                   {"expMax", mostExperience(tables, general)},
                                   {"grade", general.grade()},
                                   {"mhTimes", rt::toInt(general.transformation()["times"])},
                                   {"periodIndex", periodOf(tables, general, cfg)},
                                   {"hp", std::max(trainedValue(tables, general, "hp"), 1)},
                                   {"moraleCoef", 1},
                                   {"zhanli", strength.power}});
    role.set("name", general["reName"].orFalsy({}));
    role.set("cfg", rt::deepCopy(general["cfg"])); // of one whom a player has made
    for (const Attribute attribute : allAttributes)
        role.set(attributeKey(attribute), strength.value[attribute]);
    addEquipment(tables, general, role, now);
    addSkills(tables, general, role);
    return role;
}

Value scaledFighter(const Value& fighter, double basicRatio, double hpRatio)
{
    static const std::array<Key, 7> basic{"adf", "agi", "ats", "cmd", "dfs", "frc", "iq"};
    static const std::array<Key, 2> troops{"hp", "maxHp"};
    const Value copy = rt::record();
    for (const auto& [field, value] : fighter.entries()) {
        const bool isBasic = std::ranges::count(basic, field), isTroops = std::ranges::count(troops, field);
        copy.set(field,
                 isBasic || isTroops ? rt::toInt(rt::toNumber(value) * (isBasic ? basicRatio : hpRatio)) : value);
    }
    return copy;
}

Value roleOfFighter(const Value& fighter, double basicRatio, double hpRatio)
{
    const Value role = scaledFighter(fighter, basicRatio, hpRatio);
    Attributes values{};
    for (const Attribute attribute : allAttributes)
        values[attribute] = role[attributeKey(attribute)].number();
    role.set("zhanli", powerOf(values, values[DEX] + values[AGL]));
    role.set("hp", std::max(role["hp"].number(), 1.0));
    role.set("moraleCoef", role["moraleCoef"].orElse(1));
    return role;
}

int powerToMatch(const Value& roleArr, double troops)
{
    const double count = std::max(roleArr.size(), 1);
    double power = 0, against = 0;
    for (const Value role : roleArr.items())
        power += role["zhanli"].number(), against += role["hp"].number() / count;
    return saturated(power * std::max(seatsInTeam / count, 1.0) * std::cbrt(std::max(against / troops, 1.0)));
}

int powerInWaves(double ofOne, std::span<const double> waves)
{
    double sum = 0, squares = 0;
    for (const double power : waves)
        sum += power, squares += power * power;
    return saturated(sum > 0 ? ofOne * sum / std::sqrt(squares) : ofOne);
}

} // namespace game::rules
