// War in the shared world: generals come and go, wars are declared, cities change hands, and those whom nobody plays
// fight too.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/CityCommands.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "localserver/Arena.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/features/government.h"
#include "localserver/features/warNews.h"

#include <set>

namespace server {

namespace {

namespace rules = game::rules;
using game::DoPvpAction;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
using rules::GeneralRecord;
using rules::PvpStanding;
using rules::War;

constexpr int secondsBetweenWars = 20 * 60, againstPlayers = 3; // each third of them
constexpr double noMatch = 2;                                   // so much stronger is the other side
constexpr int daysToSettle = 2;                                 // in which those whom nobody plays let a player be

enum News // of push 110
{
    LEFT = 0,
    ENTERED = 1,
    CITY_CHANGED = 5,
    LOG = 102
};

const Key mainCity{"mainCity"}, fightMZTs{"fightMZTs"};

War sharedWar(const Player& player) { return warOf(player, player.pvpKey()); }
Value kingdomOf(const War& war) { return war.area.ensureKingdomOf(war.uid); }
void tell(Player& player, const Value& news) { player.signal(NetCCmdType::DO_PVP_ACTION, news); }
std::string nameOf(const War& war, const Key& city)
{
    return rt::toText(war.city(city)["name"].orFalsy(war.row(city)["name"]));
}

// --- Holding cities

// What follows from his cities and generals there.
void takeStock(const War& war)
{
    const auto cities = war.ownCities();
    const Value kingdom = kingdomOf(war);
    if (!cities.empty() && !war.standing.isAtWar()) war.standing.setAtWarSince(war.now);
    war.standing.setForces(int(cities.size()), war.generals().size());

    dealFlags(war.area);
    if (cities.empty()) return void(kingdom.erase(mainCity));
    if (!war.isOwn(rules::keyOf(kingdom[mainCity]))) kingdom.set(mainCity, cities.front());
    if (const Value spies = kingdom["spyCitys"]; spies.isRecord())
        for (const Key& city : cities) // there they have done their work
            spies.erase(city);
}

void changeHands(const rules::CityRecord& city, const std::string& uid)
{
    city.setOwner(uid);
    for (const char* field : {"medicGen", "starGen", "adviserGen", "sceneObj", "plunderId"})
        city.erase(field);
}

void setTruce(const Player& player, const War& war, std::int64_t begun)
{
    kingdomOf(war).set(fightMZTs, begun);
    player.block(11).ensure("pvpData").set(fightMZTs, begun);
}

// To where there is most room.
void withdraw(const War& loser, const Key& lost)
{
    const auto cities = loser.ownCities();
    for (const auto& [key, general] : loser.generals().entries())
        if (const GeneralRecord one = general; one.isIn(lost.text()) && !one.isAssistant())
            moveGeneral(loser, key, loser,
                        *std::ranges::max_element(cities, {}, [&](const Key& city) { return loser.roomIn(city); }));
    takeStock(loser);
}

Outcome defeat(Player& attacker, const War& war, const Key& cityKey, const rules::GenKeys& team)
{
    Realm& realm = attacker.realm();
    const std::string holder = war.ownerOf(cityKey);
    const auto loser = realm.has(holder) ? std::optional(realm.player(holder)) : std::nullopt;
    if (loser && war.isLastOfOwner(cityKey)) {
        war.city(cityKey).set("plunderId", attacker.uid());
        setTruce(*loser, sharedWar(*loser), war.now);
        return TRIBUTE;
    }

    const War origin = war.isNewcomer() ? warOf(attacker, attacker.worldKey()) : war;
    changeHands(war.city(cityKey), attacker.uid());
    attacker.count("pvpGetCity");
    if (loser) withdraw(sharedWar(*loser), cityKey);
    occupy(origin, team, war, cityKey);
    takeStock(war);
    attacker.signal(NetCCmdType::DISPATCH_CITY_GET, rt::record({{"cityId", cityKey}, {"area", attacker.pvpKey()}}));
    return TAKEN;
}

// --- Requests

void requirePeace(const Player& player, const War& war)
{
    if (fightOfAttacker(player.realm(), player.uid()).isRecord()) refuse("he is in a fight already", "refusal_inFight");
    for (const Key& key : war.ownCities())
        if (war.isFoughtFor(key)) refuseAloud("map_fight_running");
}

void sendIn(Player& player, const War& war, const Value& ask)
{
    const War home = warOf(player, player.worldKey());
    const auto genKeys = genKeysOf(ask["gids"]);
    const Key to = rules::keyOf(ask["cityKey"]);
    requirePeace(player, war);
    require(home.whyNotLeave(genKeys));
    require(war.whyNotSendIn(int(genKeys.size()), to));

    const bool settles = war.isNewcomer();
    if (settles) {
        changeHands(war.city(to), player.uid());
        war.city(to).set("taxLastTime", war.now); // or he would go from one free city to the next for their taxes
    }
    for (const Key& key : genKeys)
        moveGeneral(home, key, war, to);
    takeStock(war);
    tell(player, rt::record({{"type", int(ENTERED)}, {"gidArr", ask["gids"]}}));
    if (!settles) return;
    tell(player, rt::record({{"type", int(CITY_CHANGED)}, {"cityId", to}}));
    tellOfMove(player, SETTLED, to, nameOf(war, to));
}

// With the last of them he gives up his cities.
void bringHome(Player& player, const War& war, const Value& ask)
{
    const War home = warOf(player, player.worldKey());
    const auto genKeys = genKeysOf(ask["gids"]);
    requirePeace(player, war);
    require(war.whyNotLeave(genKeys));

    if (war.isLastToLeave(genKeys))
        for (const Key& key : war.ownCities()) {
            changeHands(war.city(key), "");
            tellOfMove(player, GIVEN_UP, key, nameOf(war, key));
        }
    for (const Key& key : genKeys)
        moveGeneral(war, key, home, home.kingdom(home.uid).mainCity());
    takeStock(war);
    tell(player, rt::record({{"type", int(LEFT)}, {"gidArr", ask["gids"]}}));
}

// Until the day ends.
void declareWar(const War& war, const Key& cityKey)
{
    require(war.whyNotDeclare(cityKey));
    kingdomOf(war).ensure("xzUsers").set(war.ownerOf(cityKey), war.calendar.startOfDay(war.now) + rules::Calendar::day);
}

void showLog(Player& player, const War& war)
{
    if (war.standing.hasUnreadLog()) war.standing.setUnreadLog(false);
    tell(player, rt::record({{"type", int(LOG)}, {"msgArr", warLogOf(player)}}));
}

// {type, cityKey, genKey, gids}
void pvpAction(Player& player, const Value& ask)
{
    if (player.pvpKey().empty()) refuse("he has no shared world");
    const War war = sharedWar(player);
    switch (wholeNumber(ask["type"])) {
    case DoPvpAction::WAR_LOG: return showLog(player, war);
    case DoPvpAction::END_TRUCE:
        if (!war.isUnderTruce(war.uid)) refuse("he has no truce");
        return setTruce(player, war, 0);
    case DoPvpAction::SET_MEDIC:
    case DoPvpAction::SET_STAR:
    case DoPvpAction::SET_ADVISER: return appointInSharedWorld(player, ask);
    case DoPvpAction::SEND_IN: return sendIn(player, war, ask);
    case DoPvpAction::BRING_HOME: return bringHome(player, war, ask);
    case DoPvpAction::DECLARE_WAR: return declareWar(war, rules::keyOf(ask["cityKey"]));
    default: refuse(rt::textOf("no such request about the shared world: ", ask["type"]));
    }
}

// --- Those whom nobody plays

PvpStanding seenStanding(const Player& player) { return player.realm().peek(player.personalKey())["4"]; }

bool isSettling(Realm& realm, const std::string& uid)
{
    if (!realm.has(uid) || Realm::isResident(uid)) return false;
    return realm.clock().seconds() < seenStanding(realm.player(uid)).atWarSince() + daysToSettle * rules::Calendar::day;
}

bool isBesidePlayer(const Realm& realm, const War& seen, const Key& cityKey)
{
    return std::ranges::any_of(rules::roadsFrom(seen.row(cityKey)), [&](const Key& near) {
        const std::string owner = seen.ownerOf(near);
        return realm.has(owner) && !Realm::isResident(owner);
    });
}

// One of them a day, whichever it is: who comes back in the morning has lost one city at most.
bool hasBeenVisited(const Player& player, const War& seen)
{
    const std::string uid = player.uid();
    for (const auto& [key, city] : seen.area.cities().entries())
        if (seen.ownerOf(key) == uid && seen.isFoughtFor(key)) return true;
    for (const Value entry : warLogOf(player).items())
        if (entry["defender"] == uid && Realm::isResident(rules::textOrEmpty(entry["attacker"])) &&
            seen.now < rt::toInt64(entry["ts"]) + rules::Calendar::day)
            return true;
    return false;
}

bool isForNewcomers(const War& seen, const Key& cityKey) // no lord has his seat there
{
    for (const Value cities : seen.tables.settings("pvp")["seats"].items())
        if (cities.indexOf(cityKey) >= 0) return false;
    return true;
}

std::string areaOf(Realm& realm, const War& seen) { return realm.player(seen.uid).pvpKey(); }

struct Sortie
{
    Key target;
    std::string lord;
    Side side;
};

// With the garrison of a neighbour whom nobody plays and whom it suits, if there is one.
using Suits = std::function<bool(const std::string& lord, const Side& side)>;
std::optional<Sortie> sortieTo(Realm& realm, const War& seen, const Key& target, const Suits& suits = {})
{
    const std::string holder = seen.ownerOf(target);
    if (holder.empty() || seen.isUnderTruce(holder) || seen.isFoughtFor(target)) return {};
    for (const Key& source : rules::roadsFrom(seen.row(target))) {
        const std::string lord = seen.ownerOf(source);
        if (lord == holder || !realm.has(lord) || !realm.isResident(lord) || seen.isUnderTruce(lord)) continue;
        if (seen.isFoughtFor(source)) continue; // they defend it
        const Side side = sideOfCity(realm, areaOf(realm, seen), source);
        if (!side.roleArr.size() || fightOfAttacker(realm, lord).isRecord()) continue;
        if (!suits || suits(lord, side)) return Sortie{target, lord, side};
    }
    return {};
}

void attack(Realm& realm, const War& seen, const Sortie& sortie)
{
    const Value team = rt::array();
    for (const Value role : sortie.side.roleArr.items())
        team.push(role["gid"]);
    const std::string holder = seen.ownerOf(sortie.target), area = areaOf(realm, seen);
    const Value fight = openFight(realm,
                                  {.area = area,
                                   .city = sortie.target,
                                   .fightType = "PVP",
                                   .feature = "conquest",
                                   .notes = rt::record({{"team", team}}),
                                   .fields = rt::record({{"inputDeadline", seen.now + 10}}),
                                   .leavesWounds = false},
                                  sortie.side, defendersOf(realm, area, sortie.target));
    Fight(realm, area, fight["id"]).setController(0, "");
    seen.city(sortie.target).set("inFightType", 1);
    tellOfAttack(realm.player(sortie.lord), holder, nameOf(seen, sortie.target));
}

// The first that somebody goes to, beginning elsewhere each time.
std::optional<Sortie> firstOf(std::vector<Key> targets, int number,
                              const std::function<std::optional<Sortie>(const Key& target)>& plan)
{
    if (!targets.empty()) std::ranges::rotate(targets, targets.begin() + number * 7 % std::ssize(targets));
    for (const Key& target : targets)
        if (const auto sortie = plan(target)) return sortie;
    return {};
}

// A player is visited once a day at most, and who has just come not at all. They look for a fair fight: not with
// somebody whose generals there are no match for theirs, wherever they stand, nor for a city that they cannot take or
// that pays them tribute. They take none in which newcomers settle, or those would soon find no place; if it is his
// last, it only pays.
std::optional<Sortie> planVisit(Realm& realm, const War& seen, const Player& host, int number)
{
    if (isSettling(realm, host.uid()) || hasBeenVisited(host, seen)) return {};
    const Value army = seen.area.generalsOf(host.uid());
    double his = 0;
    for (const GeneralRecord general : army.items())
        if (!general.isAssistant()) his += rules::fightPower(seen.tables, general, army, seen.now);

    std::vector<Key> targets;
    for (const auto& [key, city] : seen.area.cities().entries())
        if (seen.ownerOf(key) == host.uid() && (!isForNewcomers(seen, key) || seenStanding(host).cities() <= 1))
            targets.push_back(key);
    return firstOf(std::move(targets), number, [&](const Key& target) {
        return sortieTo(realm, seen, target, [&](const std::string& lord, const Side& side) {
            const double own = powerOf(side.roleArr),
                         garrison = powerOf(defendersOf(realm, host.pvpKey(), target).roleArr);
            return seen.city(target).tributeTaker() != lord && own <= noMatch * his && garrison <= noMatch * own;
        });
    });
}

// Among themselves they only fight for tribute, and never beside a player: the cities that a newcomer can win wait for
// him, and no truce keeps him from his neighbours.
std::optional<Sortie> planWarAmongThem(Realm& realm, const War& seen, int number)
{
    std::vector<Key> targets;
    for (const auto& [key, city] : seen.area.cities().entries())
        if (const std::string holder = seen.ownerOf(key); !realm.has(holder) || Realm::isResident(holder))
            targets.push_back(key);
    return firstOf(std::move(targets), number, [&](const Key& target) -> std::optional<Sortie> {
        const std::string holder = seen.ownerOf(target);
        if (holder.empty() || seenStanding(realm.player(holder)).cities() != 1 || isBesidePlayer(realm, seen, target))
            return {};
        return sortieTo(realm, seen, target);
    });
}

// Only while somebody is there to see it. Each third time they go to a player, by turns.
void second(Player& player)
{
    Realm& realm = player.realm();
    const auto now = realm.clock().seconds();
    const auto standing = seenStanding(player);
    if (!standing.isAtWar() || now < standing.atWarSince() + secondsBetweenWars) return;

    const Value wars = realm.hidden().ensure("residentWars");
    if (now < wars["next"].number()) return;
    const int number = rt::toInt(wars["count"]) + 1;
    wars.set("count", number);
    wars.set("next", now + secondsBetweenWars);

    const War war = sharedWar(player);
    if (!war.season().canFight()) return;
    std::vector<Player> hosts = realm.players();
    std::erase_if(hosts, [](const Player& one) { return Realm::isResident(one.uid()) || !seenStanding(one).cities(); });
    const bool isVisit = number % againstPlayers == 0 && !hosts.empty();
    const auto sortie = isVisit
                            ? planVisit(realm, war, hosts[std::size_t(number / againstPlayers) % hosts.size()], number)
                            : planWarAmongThem(realm, war, number);
    if (sortie) attack(realm, war, *sortie);
}

// {uid, cityKey}: a neighbour attacks that city of the player's shared world now.
void besiegeVerb(Realm& realm, const Value& ask)
{
    const Player player = realm.player(rt::toText(ask["uid"]));
    const War war = sharedWar(player);
    const auto sortie = sortieTo(realm, war, rules::keyOf(ask["cityKey"]));
    if (!sortie) refuse("nobody can attack it");
    attack(realm, war, *sortie);
}

} // namespace

// The one who has flown it longest keeps it. There are as many as cities that somebody can hold.
void dealFlags(const rules::AreaTree& area)
{
    std::set<std::string, std::less<>> holders;
    for (const rules::CityRecord city : area.cities().items())
        holders.insert(city.owner());
    std::set<int> flown;
    std::vector<Value> without;
    for (const auto& [key, kingdom] : area["users"].entries()) {
        const int flag = rt::toInt(kingdom["flag"]);
        if (holders.contains(key.text().substr(2)) && (!flag || !flown.insert(flag).second)) without.push_back(kingdom);
    }
    for (int flag = 1; const Value& kingdom : without) {
        while (!flown.insert(flag).second)
            ++flag;
        kingdom.set("flag", flag);
    }
}

void beginSharedAttack(Player& player, const Key& cityKey)
{
    const War war = sharedWar(player);
    war.city(cityKey).set("inFightType", 1);
    if (rules::yieldsDropOuts(war.typeOf(cityKey))) return;
    tellOfAttack(player, war.ownerOf(cityKey), nameOf(war, cityKey));

    if (war.isNewcomer()) {
        war.standing.setLastAttackFromOutside(war.now);
    } else if (war.ownerOf(cityKey).empty()) {
        war.standing.setAttacksOnEmpty({war.emptyCitiesToday() + 1, war.now});
    } else {
        war.standing.setAttacks({war.fightsToday() + 1, war.now});
    }
}

void endSharedAttack(Player& attacker, const Key& cityKey, const rules::GenKeys& team, bool isWon, const Value& fight)
{
    const War war = sharedWar(attacker);
    const std::string holder = war.ownerOf(cityKey);
    war.city(cityKey).set("inFightType", 0);
    war.city(cityKey).set("fightEndTime", war.now);
    if (isWon) war.city(cityKey).set("fightEndWinTime", war.now);

    const Outcome outcome = isWon ? defeat(attacker, war, cityKey, team) : REPELLED;
    if (!rules::yieldsDropOuts(war.typeOf(cityKey)))
        tellOfFight({attacker, holder, cityKey, nameOf(war, cityKey), outcome, fight, tributeOf(war, cityKey)});
}

int tributeOf(const War& war, const Key& cityKey)
{
    return rules::soulTaxOf(war.tables.settings("pvp"), war.city(cityKey).level()) / 2;
}

extern const Feature pvpWar;
const Feature pvpWar{.name = "pvpWar",
                     .second = &second,
                     .commands = {{NetCCmdType::DO_PVP_ACTION, &pvpAction}},
                     .verbs = {{"besiege", &besiegeVerb}}};

} // namespace server
