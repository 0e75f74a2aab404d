// Who comes to a fight.
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "localserver/Fights.h"

#include <set>

namespace server {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

namespace {

constexpr auto& seats = rules::seatCells;

Value emptyWave()
{
    const Value cells = rt::array(std::vector<Value>(rules::positionCount, rules::closedPosition));
    for (const int pos : seats)
        cells.set(pos, rules::emptyPosition);
    return cells;
}

int seatOf(const Value& waves, int index) // in his team
{
    for (const Value cells : waves.items())
        for (int seat = 0; seat < std::ssize(seats); ++seat)
            if (cells[seats[seat]] == index) return seat;
    return 0;
}

} // namespace

Value seatedInOrder(int count)
{
    const Value waves = rt::array();
    for (int i = 0; i < count; ++i) {
        if (i % std::ssize(seats) == 0) waves.push(emptyWave());
        waves[waves.size() - 1].set(seats[i % std::ssize(seats)], i);
    }
    return waves;
}

Value seated(const Value& scene, int count)
{
    if (!scene.isArray() || !scene.size()) return seatedInOrder(count);
    const Value waves = rt::array();
    std::set<int> seen;
    for (const Value given : scene.items()) {
        const Value cells = emptyWave();
        const auto before = seen.size();
        for (const int pos : seats) {
            if (!given[pos].isInt() || given[pos].number() < 0) continue;
            const int index = rt::toInt(given[pos]);
            if (index >= count || !seen.insert(index).second) refuse(rt::textOf("nobody to stand at ", pos));
            cells.set(pos, index);
        }
        if (seen.size() > before) waves.push(cells);
    }
    if (std::ssize(seen) != count) refuse("somebody has no seat");
    return waves;
}

Side sideOfGenerals(Realm& realm, const std::string& area, const std::string& uid, const Value& team)
{
    const auto& tables = realm.content().tables();
    const auto now = realm.clock().seconds();
    const bool isPlayer = realm.has(uid);
    if (isPlayer) healWounds(realm, area, uid);
    const Value fellows = realm.peek(area).generalsOf(uid), keys = team["roleArr"];
    const auto own = [&](const Value& key) {
        if (!key.isText() || !rules::isGeneralLegal(tables, fellows[key], now))
            refuse(rt::textOf("not his general: ", key));
        return rules::keyOf(key);
    };
    const Key leader = team["masterId"].truthy() ? own(team["masterId"]) : Key();
    const auto roleOf = [&](const Key& key, int seat = 0) {
        const Value role = rules::roleOfGeneral(tables, fellows, key, now, leader, seat);
        if (!isPlayer) role.erase("expMax");
        return role;
    };

    if (!keys.isArray() || !keys.size()) refuse("nobody is to fight");
    Side side{.uid = uid, .scene = seated(team["scene"], keys.size()), .generalsArea = isPlayer ? area : ""};
    for (int i = 0; i < keys.size(); ++i) {
        if (keys.indexOf(keys[i]) != i) refuse(rt::textOf(keys[i], " is named twice"));
        side.roleArr.push(roleOf(own(keys[i]), seatOf(side.scene, i)));
    }
    if (leader) side.master = roleOf(leader);
    return side;
}

Side sideOfCity(Realm& realm, const std::string& area, const Key& cityKey)
{
    const auto city = realm.peek(area).city(cityKey);
    const std::string holder = city.owner();
    const Value keys = rt::array(), team = rt::record({{"roleArr", keys}});
    for (const auto& [key, general] : realm.peek(area).generalsOf(holder).entries())
        if (const rules::GeneralRecord he = general;
            he.isIn(cityKey.text()) && !he.isAssistant() && !isOnAttack(realm, holder, key))
            keys.push(key);
    if (const int star = keys.indexOf(city.starGeneral()); star >= 0 && keys.size() > 1)
        team.set("masterId", keys.removeAt(star));
    return keys.size() ? sideOfGenerals(realm, area, holder, team) : Side{.uid = holder};
}

Value fighterRow(const Realm& realm, const Value& id)
{
    for (const Value part : realm.content().table("mergeConfig")["roleAttribute"]["mergeList"].items())
        if (const Value row = realm.content().table(rules::keyOf(part))[id]; row.isRecord()) return row;
    refuse(rt::textOf("no such fighter: ", id));
}

Side sideOfFighters(Realm& realm, const Value& group, const Value& source)
{
    const auto roleOf = [&](const Value& member, int index) {
        const Value row = source[member["id"]].isRecord() ? source[member["id"]] : fighterRow(realm, member["id"]);
        const Value role =
            rules::roleOfFighter(row, member["basicRatio"].orElse(1).number(), member["hpRatio"].orElse(1).number());
        role.set("gid", rules::enemyKey(member, index));
        return role;
    };
    Side side{.uid = rules::SideRecord::nobody, .scene = seated(group["scene"], group["member"].size())};
    for (const Value member : group["member"].items())
        side.roleArr.push(roleOf(member, side.roleArr.size()));
    if (group["master"].isRecord()) side.master = roleOf(group["master"], side.roleArr.size());
    return side;
}

void addWall(Realm& realm, Side& side, const std::string& cityId, double strength)
{
    const Value wall = rules::roleOfFighter(realm.content().tables().settings("fight")["wall"], 1, strength);
    for (const Key name : {"str", "dfs", "ats", "adf", "zhanli"})
        wall.set(name, rt::toInt(wall[name].number() * strength));
    wall.set("id", cityId);
    wall.set("gid", cityId);
    const Value cells = emptyWave();
    cells.set(seats[0], side.roleArr.size());
    side.scene.push(cells);
    side.roleArr.push(wall);
}

} // namespace server
