#include "localserver/Arena.h"

#include "basic/usrdtsystem/rules/EventRecord.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/War.h"
#include "localserver/Missions.h"

namespace server {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

namespace {

constexpr int longestLog = 100;
constexpr int keptAtHome = 4; // by those whom nobody plays, so that a new player can beat the least of them

bool isFit(const Player& owner, const Value& general)
{
    return rules::isGeneralLegal(owner.tables(), general, owner.now());
}

void addToWarLog(const Player& player, const Value& entry)
{
    const Value log = rt::array({rt::deepCopy(entry)});
    for (const Value older : warLogOf(player).slice(0, longestLog - 1).items())
        log.push(older);
    player.hidden().set("pvpLog", log);
}

} // namespace

// --- Teams

Value armyOf(const Player& owner) { return owner.realm().peek(owner.worldKey()).generalsOf(owner.uid()); }

Value teamIn(const Value& ask, int mostWaves)
{
    const Value keys = ask["roleArr"], scene = seated(ask["scene"], keys.size()); // other players' clients will show it
    if (keys.size() > mostWaves * rules::seatsInTeam || scene.size() > mostWaves) refuse("too many generals");
    return rt::deepCopy(rt::record({{"roleArr", keys}, {"scene", scene}, {"masterId", ask["masterId"].orElse("")}}));
}

Value teamWithout(const Value& team, const std::function<bool(const Value&)>& isOut)
{
    const Value keys = rt::array(), scene = rt::deepCopy(team["scene"]);
    for (const Value key : team["roleArr"].items())
        if (!isOut(key)) keys.push(key);
    for (const Value wave : scene.items())
        for (int cell = 0; cell < wave.size(); ++cell) {
            if (!wave[cell].isInt() || wave[cell].number() < 0) continue;
            const int index = keys.indexOf(team["roleArr"][rt::toInt(wave[cell])]);
            wave.set(cell, index < 0 ? rules::emptyPosition : index);
        }
    return rt::record(
        {{"roleArr", keys}, {"scene", scene}, {"masterId", isOut(team["masterId"]) ? "" : team["masterId"]}});
}

Value livingTeam(const Player& owner, const Value& team)
{
    const Value army = armyOf(owner);
    return teamWithout(team, [&](const Value& key) { return !army[key].isRecord() || !isFit(owner, army[key]); });
}

Value bestTeam(const Player& owner, const std::vector<Key>& genIds, int waves)
{
    const Value army = armyOf(owner), keys = rt::array();
    std::vector<std::pair<std::pair<bool, int>, Key>> found;
    for (const auto& [key, general] : army.entries()) {
        const Key id = rules::keyOf(general["id"]);
        if (rules::GeneralRecord(general).isAssistant() || !(genIds.empty() || std::ranges::count(genIds, id)))
            continue;
        if (!isFit(owner, general)) continue;
        const int power = rules::fightPower(owner.tables(), general, army, owner.now());
        found.push_back({{!genIds.empty() && id == genIds.front(), power}, key});
    }
    std::ranges::stable_sort(found, std::greater(), [](const auto& one) { return one.first; });
    const int willing = Realm::isResident(owner.uid()) ? std::max(army.size() - keptAtHome, 1) : army.size();
    for (const auto& [worth, key] : found)
        if (keys.size() < std::min(waves * rules::seatsInTeam, willing)) keys.push(key);
    return teamIn(rt::record({{"roleArr", keys}}), waves);
}

Side sideOfTeam(const Player& owner, const Value& team)
{
    Side side = sideOfGenerals(owner.realm(), owner.worldKey(), owner.uid(), team);
    side.generalsArea.clear();
    for (const Value role : side.roleArr.items())
        role.erase("expMax");
    return side;
}

double powerOf(const Value& roles)
{
    double power = 0;
    for (const Value role : roles.items())
        power += role["zhanli"].number();
    return power;
}

int powerOfTeam(const Player& owner, const Value& team)
{
    return rules::saturated(powerOf(sideOfTeam(owner, team).roleArr));
}

Value lineUpOf(const Player& owner, const Value& team)
{
    const Value army = armyOf(owner), members = rt::record(), assistants = rt::record();
    const auto recordOf = [&](const Value& key) {
        const Value general = rt::deepCopy(army[key]);
        general.set("gid", key);
        general.set("version", 1);
        for (const int type : rules::assistantTypes)
            if (const Key helper = rules::assistantKeyOf(general, type))
                assistants.set(helper, rt::deepCopy(army[helper]));
        return general;
    };
    for (const Value key : team["roleArr"].items())
        members.set(rules::keyOf(key), recordOf(key));
    return rt::record({{"name", owner.uid()},
                       {"master", team["masterId"].truthy() ? recordOf(team["masterId"]) : Value()},
                       {"gids", team["roleArr"]},
                       {"roleArr", members},
                       {"scene", team["scene"]},
                       {"asstObjs", assistants}});
}

// --- Prizes

void givePrize(Player& player, const Key& rwdKey, int position)
{
    const rules::Standing standing = player.standing();
    const int day = Clock::calendar.daysBetween(standing.now, standing.home.realCreateTime);
    const Value ids = rules::tierFor(player.tables().table("atvRwd")[rwdKey], day)["rwdId"];
    if (!ids.size()) refuse("there is no prize");
    handOut(player, rolledPackage(player.realm(), ids[position % ids.size()]));
}

// --- The war log

void writeWarLog(const Player& attacker, const std::optional<Player>& defender, Outcome outcome, const Value& entry)
{
    entry.set("ts", attacker.now());
    entry.set("outcome", int(outcome));
    entry.set("attacker", attacker.uid());
    entry.set("attackerName", attacker.name());
    if (defender) {
        entry.set("defender", defender->uid());
        entry.set("defenderName", defender->name());
        addToWarLog(*defender, entry);
        if (!Realm::isResident(defender->uid())) rules::PvpStanding(defender->block(4)).setUnreadLog(true);
    }
    addToWarLog(attacker, entry);
}

Value warLogOf(const Player& player) { return player.hidden()["pvpLog"].orElse(rt::array()); }

} // namespace server
