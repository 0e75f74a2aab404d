#include "localserver/Campaign.h"

#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "basic/usrdtsystem/rules/fight/Placing.h"

namespace server {

namespace rules = game::rules;
using rt::Key;
using rt::Value;
using rules::GeneralRecord;
using rules::War;

namespace {

// Who holds a place without a garrison, unless the story says otherwise: more of them, and of a higher rank, the
// greater it is.
Side militia(Realm& realm, int level, bool guardsResources)
{
    constexpr int kinds = 6, topRank = 4;
    const int count = std::min(guardsResources ? 3 : 1 + level, rules::seatsInTeam);
    const Value members = rt::array();
    for (int i = 0; i < count; ++i)
        members.push(rt::record({{"id", rt::textOf("kou", (i + level) % kinds, "_", std::min(level / 2, topRank))}}));
    return sideOfFighters(realm, rt::record({{"member", members}}));
}

// He may have been drawn up among the others before he was to lead them.
void leaveSeat(const Value& team, const Value& leader)
{
    const int left = team["roleArr"].indexOf(leader);
    if (left < 0) return;
    team["roleArr"].removeAt(left);
    for (const Value cells : team["scene"].items())
        for (int i = 0; i < cells.size(); ++i)
            if (const int place = rt::toInt(cells[i]); place >= left)
                cells.set(i, place == left ? rules::emptyPosition : place - 1);
}

Side whoStandsIn(Realm& realm, const std::string& area, const Key& cityKey)
{
    const auto city = realm.peek(area).city(cityKey);
    const Value saved = city.battleArray();
    const std::string holder = city.owner();
    const Value fellows = realm.peek(area).generalsOf(holder);
    const auto isThere = [&](const Key& key) {
        return GeneralRecord(fellows[key]).city() == cityKey && !isOnAttack(realm, holder, key);
    };

    if (saved["rolesArr"].size() && std::ranges::all_of(genKeysOf(saved["rolesArr"]), isThere)) {
        const Value star = isThere(city.starGeneral()) ? Value(city.starGeneral()) : Value();
        const Value team =
            rt::deepCopy(rt::record({{"roleArr", saved["rolesArr"]}, {"scene", saved["scene"]}, {"masterId", star}}));
        leaveSeat(team, star);
        if (team["roleArr"].size()) return sideOfGenerals(realm, area, holder, team);
    }
    Side garrison = sideOfCity(realm, area, cityKey);
    if (garrison.roleArr.size()) return garrison;

    const Value row =
        realm.content().table("cityCon")[city.id()].orElse(realm.content().table("pvpCityCon")[city.id()]);
    if (row["militia"].isRecord()) return sideOfFighters(realm, row["militia"]);
    return militia(realm, city.level(), rules::yieldsDropOuts(rt::toInt(row["type"])));
}

double charmBonus(Realm& realm, const std::string& uid)
{
    if (!realm.has(uid)) return 0;
    const rules::Standing holder = realm.player(uid).standing();
    return rules::Holdings(holder).items(rules::cityCharmId) ? holder.tables.settings("pvp")["charmPlus"].number() : 0;
}

Value sharedRows(const Realm& realm, const Value& area)
{
    return realm.content().table(area["basic"]["pvpPeriodObj"]["isNewPvp2"].truthy() ? "pvpCityCon_new" : "pvpCityCon");
}

// The walls of the shared world strengthen them. Those of the campaign are reckoned into its garrisons.
double wallsOf(Realm& realm, const std::string& area, const Key& cityKey)
{
    const auto tree = realm.peek(area);
    const auto city = tree.city(cityKey);
    const Value row = sharedRows(realm, tree)[city.id()];
    return rules::sharedDefenceBonus(realm.content().tables(), city.level(), row["extType"].truthy()) +
           charmBonus(realm, city.owner());
}

} // namespace

War warOf(const Player& player, const std::string& area)
{
    Realm& realm = player.realm();
    const auto tree = realm.area(area);
    const bool isPvp = area != player.worldKey();
    const Value rows = isPvp ? sharedRows(realm, tree) : realm.content().table("cityCon");
    return {realm.content().tables(),
            tree,
            [tree, rows](const Key& key) { return rows[tree.city(key).id()]; },
            isPvp,
            player.uid(),
            player.block(4),
            player.vipLevel(),
            realm.clock().seconds(),
            Clock::calendar,
            player.main().missions()};
}

void require(const rules::Why& why)
{
    if (why) refuseAloud(why.text);
}

rules::GenKeys genKeysOf(const Value& list)
{
    rules::GenKeys keys;
    for (const Value key : list.items())
        keys.push_back(rules::keyOf(key));
    return keys;
}

// The point that is on its way back stays on its way.
void spendPoints(const War& war, const rules::GenKeys& genKeys, int points)
{
    const int each = rules::StaminaRules(war.tables).secondsPerPoint;
    for (const Key& key : genKeys) {
        const Value general = war.generals()[key];
        const auto now =
            rules::staminaOf(war.tables, general, rules::configOf(war.tables, general), war.vipLevel, war.now);
        const auto begun = now.points < now.cap ? (war.now - rt::toInt64(general["tlLastTime"])) % each : 0;
        general.set("tl", now.points - points);
        general.set("tlLastTime", war.now - begun);
    }
}

void moveGeneral(const War& from, const Key& genKey, const War& to, const Key& cityKey)
{
    const Value here = from.generals(), there = rules::AreaTree(to.area).ensureGeneralsOf(to.uid);
    for (const auto& [key, general] : here.entries()) {
        if (key != genKey && GeneralRecord(general).chief() != genKey) continue;
        GeneralRecord(general).moveTo(cityKey);
        if (here == there) continue;
        there.set(key, general);
        here.erase(key);
    }
}

void occupy(const War& from, const rules::GenKeys& winners, const War& to, const Key& cityKey)
{
    for (const Key& key : winners) {
        const GeneralRecord general = from.generals()[key];
        if (!general.isRecord() || to.roomIn(cityKey) <= 0) continue;
        if (!to.isPvp && general.isA(rules::customKingId)) continue; // he rules from where he is
        const bool mayGo = from.isPvp == to.isPvp ? from.generalsIn(general.city()) > 1 : !from.whyNotLeave({key});
        if (mayGo) moveGeneral(from, key, to, cityKey);
    }
}

Value paceOf(Realm& realm, const std::string& area) { return realm.hidden().ensure("pace").ensure(area); }

Side defendersOf(Realm& realm, const std::string& area, const Key& cityKey)
{
    Side side = whoStandsIn(realm, area, cityKey);
    const double bonus =
        area.starts_with("pvp") ? wallsOf(realm, area, cityKey) : paceOf(realm, area)[cityKey]["bonus"].number();
    if (!bonus) return side;
    for (const Value role : side.roleArr.items())
        for (const Key name : {"str", "dfs", "ats", "adf", "zhanli"})
            role.set(name, rt::toInt(role[name].number() * (1 + bonus)));
    return side;
}

void meetAttack(Realm& realm, const std::string& area, const Key& cityKey, const Value& fight)
{
    const auto city = realm.peek(area).city(cityKey);
    if (area.starts_with("pvp") || !realm.content().table("cityCon")[city.id()]["expected"].truthy()) return;
    rules::FightRules moves(realm.content().tables(), fight, realm.clock().seconds());
    rules::drawUp(moves, 1);
    for (const Key turn : {"turn", "createTurn"})
        fight.set(turn, 0);
}

} // namespace server
