// The land: who holds its cities, and what a player should bring to take them.
#include "localserver/features/cities.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/CityCommands.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "localserver/Arena.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/features/government.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using game::rules::CityRecord;
using game::rules::GeneralRecord;
using rt::Key;
using rt::Value;

const Key cityWinners{"cityWinners"};
constexpr int recommendation = game::DoCityAction::CITY_POW_RECOMMEND;

// His strongest, as the picker's button seats them: the first who has a star only leads, if two others are left.
Value fightersOf(const Player& player)
{
    constexpr int most = rules::seatsInTeam * rules::teamsInAttack;
    const Value army = armyOf(player), all = bestTeam(player, {}, army.size())["roleArr"], keys = rt::array();
    Value leader;
    for (const Value key : all.items())
        if (all.size() > 2 && !leader.truthy() && rules::configOf(player.tables(), army[key])["kingSign"].truthy())
            leader = key;
        else if (keys.size() < most)
            keys.push(key);
    return sideOfTeam(player, rt::record({{"roleArr", keys}, {"masterId", leader}})).roleArr;
}

// The fight power of each of their waves.
std::vector<double> wavesOf(const Value& fighters)
{
    std::vector<double> waves(rules::teamsInAttack);
    std::size_t seat = 0;
    for (const Value role : fighters.items())
        waves[seat++ / rules::seatsInTeam] += role["zhanli"].number();
    return waves;
}

// The troops that one of them has when he is unwounded.
double troopsOf(const Player& player, const Value& fighters)
{
    double all = 0;
    for (const Value role : fighters.items())
        all += player.generals()[role["gid"]]["wound"]["full"].orElse(role["hp"]).number();
    return std::max(all / std::max(fighters.size(), 1), double(rules::healthCap(player.tables(), 0)));
}

// By city that he may have to attack: the fight power with which his teams are a match for those who defend it,
// garrison or raiders; the troops that four unwounded generals have; and how many players have taken it.
Value defences(const Player& player)
{
    constexpr double unwounded = 0.9;
    Realm& realm = player.realm();
    const Value all = rt::record(), rows = realm.content().table("cityCon"), fighters = fightersOf(player);
    const auto waves = wavesOf(fighters);
    const double own = troopsOf(player, fighters);
    for (const auto& [key, city] : player.cities().entries()) {
        if (CityRecord(city).isOf(player.uid()) || rows[CityRecord(city).id()]["type"] == int(game::rules::CITY_ARENA))
            continue;
        const int ofOneTeam = rules::powerToMatch(defendersOf(realm, player.worldKey(), key).roleArr, own);
        all.set(key, rt::record({{"pow", rules::powerInWaves(ofOneTeam, waves)},
                                 {"hp", std::round(rules::seatsInTeam * unwounded * own)},
                                 {"winners", realm.hidden()[cityWinners][key].number()}}));
    }
    return all;
}

void recommend(Player& player)
{
    player.menAtAdvice = player.generals().size();
    player.signal(NetCCmdType::DO_CITY_ACTION,
                  rt::record({{"type", recommendation}, {"allCityPows", defences(player)}}));
}

// As many of his as may go to war. The second team meets a garrison that has suffered, but counts for little.
double strengthOf(const Player& player)
{
    constexpr double worthOfSecond = 1 / 6.0;
    double strength = 0;
    int seat = 0;
    for (const Value role : fightersOf(player).items())
        strength += role["zhanli"].number() * (seat++ < rules::seatsInTeam ? 1 : worthOfSecond);
    return strength;
}

// Those who hold the last city of a chapter are a match for whom the story expects there. Who comes with better men
// meets better ones, though not without end. Once he has attacked they do not train any more, and each attack costs
// them some of their strength. He learns it after a while: the defeat speaks of what was recommended for it.
void keepPace(Player& player)
{
    constexpr double share = 0.85, most = 0.5, step = 0.01; // of what he is ahead
    constexpr double lostPerAttack = 0.03, mostLost = 0.15;
    constexpr int untilCounted = 60; // seconds
    const Value rows = player.realm().content().table("cityCon"), all = paceOf(player.realm(), player.worldKey());
    double strength = 0;
    bool hasChanged = player.menAtAdvice != player.generals().size(); // with more of them he has more waves
    for (const auto& [key, city] : player.cities().entries()) {
        const double expected = rows[CityRecord(city).id()]["expected"].number();
        if (!expected || CityRecord(city).isOf(player.uid())) continue;
        const Value pace = all.ensure(key);
        const double attacks = pace["attacks"].number(), before = pace["bonus"].number();
        if (!attacks) {
            if (!strength) strength = strengthOf(player);
            const double ahead = std::clamp(share * (strength / expected - 1), 0.0, most);
            pace.set("trained", std::floor(ahead / step) * step);
        }
        if (attacks && player.now() < pace["lastAttack"].number() + untilCounted) continue;
        pace.set("bonus", pace["trained"].number() - std::min(lostPerAttack * attacks, mostLost));
        hasChanged |= !(pace["bonus"] == before);
    }
    if (hasChanged) recommend(player);
}

// {type 104}: what is recommended for each city. The other types are those of governing one.
void cityAction(Player& player, const Value& ask)
{
    if (ask["type"] == int(game::DoCityAction::REMOVE_CITY_PLUNDER)) return releaseTribute(player, ask);
    if (ask["type"] == int(game::DoCityAction::SET_CITY_FIGHT_SCENE)) return setBattleArray(player, ask);
    if (ask["type"] == int(game::DoCityAction::CITY_PVP_CHANGE_NAME)) return renameCity(player, ask);
    if (ask["type"] == int(game::DoCityAction::CITY_LV_CHECK)) return; // only this server writes levels: they are right
    if (!(ask["type"] == recommendation)) refuse(rt::textOf("no such request about a city: ", ask["type"]));
    recommend(player);
}

// A beaten garrison is gone, or each conquest would make the next one harder. Only the lord himself flees, to another
// of his cities.
void scatter(const Player& player, const std::string& loser, const Key& lost)
{
    Key refuge;
    for (const auto& [key, city] : player.cities().entries())
        if (CityRecord(city).isOf(loser)) refuge = key;

    const Value defenders = player.world().generalsOf(loser);
    for (const auto& [key, general] : defenders.entries()) {
        if (!GeneralRecord(general).isIn(lost.text())) continue;
        if (refuge && loser == key.text())
            GeneralRecord(general).moveTo(refuge);
        else
            defenders.erase(key);
    }
}

// {uid, num}: a test begins in the middle of a game.
void conquerVerb(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    conquer(player, rt::toInt(ask["num"]));
}

} // namespace

void takeCity(Player& player, const Key& cityKey)
{
    const CityRecord city = player.cities()[cityKey];
    if (!city.isRecord()) refuse("no such city: " + cityKey.text());
    if (city.isOf(player.uid())) return;
    const std::string loser = city.owner();
    const Value rows = player.realm().content().table("cityCon");
    city.setOwner(player.uid());
    city.erase("spyLastTime"); // his spy there has done his work
    scatter(player, loser, cityKey);
    paceOf(player.realm(), player.worldKey()).erase(cityKey);
    for (const Key& near : game::rules::roadsFrom(rows[city.id()]))
        if (player.cities()[near].isRecord()) player.cities()[near].erase("hide");

    const Value winners = player.realm().hidden().ensure(cityWinners);
    winners.set(cityKey, winners[cityKey].number() + 1);
}

void conquer(Player& player, int count)
{
    const Value campaign = player.realm().content().table("basicPub")["city"]["attackList"];
    for (int i = 0; i < std::min(count, campaign.size()); ++i)
        takeCity(player, campaign[i].text());
}

extern const Feature cities;
const Feature cities{.name = "cities",
                     .second = &keepPace,
                     .commands = {{NetCCmdType::DO_CITY_ACTION, &cityAction}},
                     .verbs = {{"conquer", &conquerVerb}}};

} // namespace server
