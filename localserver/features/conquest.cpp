// What a player does on either map: he collects taxes, moves generals, and attacks cities.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/features/chat.h"
#include "localserver/features/cities.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
using rules::War;

constexpr auto NAME = "conquest";
constexpr double sharePerRaid = 0.5; // of what a resource city of his own world holds when it is full

War warAsked(const Player& player)
{
    if (player.area != player.worldKey() && player.area != player.pvpKey()) refuse("no map: " + player.area);
    return warOf(player, player.area);
}

Value amountOf(int type, std::string_view id, int num)
{
    return rt::record({{"type", type}, {"id", id}, {"num", num}});
}

// --- Taxes

int taxOf(const War& war, const Key& key, rules::Tax tax)
{
    const auto city = war.city(key);
    const rules::GeneralRecord secretary = war.generals()[city[tax == rules::Tax::food ? "agricSec" : "bizSec"][0]];
    const auto level = secretary.city() == key ? std::optional(rules::levelOf(war.tables, secretary)) : std::nullopt;
    return rules::taxOf(war.tables.settings("city"), tax, city.level(), level);
}

// Half of it is the tribute of a city that has to pay one, which buys its truce and ends with that.
int collectSouls(Player& player, const War& war, const Key& key)
{
    const auto souls = [](int num) { return amountOf(GRwdCost::TYPE_PROP, "prop1000", num); };
    const std::string victor = war.isUnderTruce(player.uid()) ? war.city(key).tributeTaker() : "";
    const int all = rules::soulTaxOf(war.tables.settings("pvp"), war.city(key).level());
    const int tribute = player.realm().has(victor) ? tributeOf(war, key) : 0;
    if (tribute) {
        Player taker = player.realm().player(victor);
        taker.give(souls(tribute));
        notify(taker, "pvp_tribute", rt::record({{"name", player.name()}, {"num", tribute}}), true);
    }
    player.give(souls(all - tribute));
    return all - tribute;
}

// Players collect for themselves. Those whom nobody plays do it only where somebody waits for his half.
void collectTribute(Player& victor)
{
    Realm& realm = victor.realm();
    const auto area = realm.peek(victor.pvpKey());
    const Value ofWar = victor.tables().settings("pvp"), ofCities = victor.tables().settings("city");
    for (const auto& [key, seen] : area.cities().entries()) {
        const rules::CityRecord city = seen;
        if (city.tributeTaker() != victor.uid() || !Realm::isResident(city.owner())) continue;
        if (!rules::truceLeft(ofWar, area.kingdomOf(city.owner()), victor.now())) continue;
        if (rules::taxWait(ofCities, seen, victor.now()) > 0) continue;
        Player holder = realm.player(city.owner());
        const War war = warOf(holder, victor.pvpKey());
        collectSouls(holder, war, key);
        war.city(key).set("taxLastTime", war.now);
    }
}

// Copper and food as far as he has room for them; what is cut gets a mark. A city of which nothing fits keeps its tax.
Value collectWealth(Player& player, const War& war, const Key& key, const Value& isCut)
{
    const int money = taxOf(war, key, rules::Tax::gameMoney), food = taxOf(war, key, rules::Tax::food);
    const Value due = GRwdCost::getMoneyFoodParam(money, 0, food), income = rt::record();
    for (const Value part : giveWhatFits(player, due).items())
        income.set(rules::keyOf(part["id"]), part["num"]);
    for (const Value part : due.items())
        if (const Key what = rules::keyOf(part["id"]); income[what] != part["num"]) isCut.set(what, true);
    return income;
}

// {}: of all his cities in the area that are due.
void collectTaxes(Player& player, const Value&)
{
    const War war = warAsked(player);
    const Value paid = rt::array(), isCut = rt::record();
    bool isAnyDue = false;
    for (const Key& key : war.ownCities()) {
        if (rules::taxWait(war.tables.settings("city"), war.city(key), war.now) > 0) continue;
        isAnyDue = true;
        const Value income = war.isPvp ? rt::record({{"wuhun", collectSouls(player, war, key)}})
                                       : collectWealth(player, war, key, isCut);
        if (!income.size()) continue;
        war.city(key).set("taxLastTime", war.now);
        income.set("cityId", key);
        paid.push(income);
    }
    if (!isAnyDue) refuse("no tax is due", "refusal_notYet");
    if (!paid.size()) refuse("he has no room for it", "refusal_noRoom");
    player.signal(NetCCmdType::DISPATCH_TAX, rt::record({{"citys", paid}}));
    if (war.isPvp) return;
    for (const auto& [field, why] : {std::pair<Key, Key>("gameMoney", "tax_cofferFull"), {"food", "tax_barnFull"}})
        if (isCut.has(field)) notify(player, why);
}

// --- Marches and attacks

void march(Player& player, const War& war, const Key& to, const rules::GenKeys& genKeys)
{
    require(war.whyNotMarch(genKeys, to));
    const Value told = rt::array();
    for (const Key& key : genKeys) {
        const rules::GeneralRecord general = war.general(key);
        const Key from = general.city();
        if (from == to) continue;
        const bool hasPass = war.isPvp && general["isPvpTongXing"] == 1;
        if (!hasPass) spendPoints(war, {key}, rules::marchPoints(war.tables));
        moveGeneral(war, key, war, to);
        told.push(rt::record({{"gid", key},
                              {"id", general.id()},
                              {"area", player.area},
                              {"beginCity", from},
                              {"endCity", to},
                              {"ok", 1}}));
    }
    player.signal(NetCCmdType::DISPATCH_GEN_MOVE, rt::record({{"msgArr", told}}));
}

void requireOpenGate(const Player& player, const War& war, const Key& target)
{
    if (war.isPvp) return;
    const std::string lord = war.ownerOf(target);
    const rules::Standing standing = player.standing();
    const Value entry =
        rules::Missions(standing).closedGate(target, rules::keyOf(war.area.generalsOf(lord)[lord]["id"]));
    if (entry.isRecord()) refuse(rt::textOf("the gate is closed until ", entry["miss"]));
}

// They all come through one of its neighbours. A newcomer's come from his own world.
void requireWay(const War& theirs, const War& war, const rules::GenKeys& team, const Key& target)
{
    if (war.isNewcomer()) {
        require(theirs.whyNotLeave(team));
        return require(theirs.whyNotTeam(team, {}, rules::attackPoints));
    }
    rules::Why why;
    for (const Key& source : war.sourcesFor(target))
        if (!(why = war.whyNotTeam(team, source, rules::attackPoints))) return;
    require(why);
}

void attack(Player& player, const War& war, const Key& target, const Value& ask)
{
    Realm& realm = player.realm();
    require(war.whyNotTarget(target));
    requireOpenGate(player, war, target);

    const std::string home = war.isNewcomer() ? player.worldKey() : player.area;
    const War theirs = warOf(player, home);
    auto team = genKeysOf(ask["roleArr"]);
    if (team.size() > rules::seatsInTeam * rules::teamsInAttack || ask["scene"].size() > rules::teamsInAttack)
        refuseAloud("map_fight_tooMany");
    if (ask["masterId"].truthy()) team.push_back(rules::keyOf(ask["masterId"]));
    requireWay(theirs, war, team, target);

    player.pay(rules::attackCost(war.tables, int(team.size()), war.city(target).level()));
    spendPoints(theirs, team, rules::attackPoints);
    if (war.isPvp) beginSharedAttack(player, target);
    const Value fight =
        openFight(realm,
                  {.area = player.area,
                   .city = target,
                   .fightType = war.isPvp && !war.ownerOf(target).empty() ? "PVP" : "PVE",
                   .feature = NAME,
                   .notes = rt::record({{"team", rt::array({team.begin(), team.end()})}})},
                  sideOfGenerals(realm, home, player.uid(), ask), defendersOf(realm, player.area, target));
    meetAttack(realm, player.area, target, fight);
}

// {cityKey, gids} is a march, {cityKey, roleArr, scene, masterId} an attack.
void marchOrAttack(Player& player, const Value& ask)
{
    const War war = warAsked(player);
    const Key cityKey = rules::keyOf(ask["cityKey"]);
    if (fightOfAttacker(player.realm(), player.uid()).isRecord()) refuse("he is in a fight already", "refusal_inFight");
    ask.has("gids") ? march(player, war, cityKey, genKeysOf(ask["gids"])) : attack(player, war, cityKey, ask);
}

// --- What a fight brings

void raid(Player& player, const War& war, const Key& key)
{
    const Value city = war.city(key), prizes = war.row(key)["prizes"];
    const double share = war.shareLeft(key);
    const Value prize = war.isPvp ? prizes[std::min(war.calendar.weekDayIndex(war.now) / 2, prizes.size() - 1)]
                                  : Value(rt::textOf("shanshen", city["id"]));

    const Value spoils = game::rollPackage(war.tables.table("consumeCon")[prize]["package"]);
    for (const Value part : spoils.items())
        part.set("num", std::ceil(part["num"].number() * share));
    handOut(player, spoils);

    const Value left = war.isPvp
                           ? rt::record({{"remainTime", war.now}, {"remainScale", 0}, {"remainId", prize}})
                           : rt::record({{"timeStamp", war.now}, {"remainScale", std::max(share - sharePerRaid, 0.0)}});
    city.ensure("addObj").set("lianjiObj", left);
    if (war.isPvp) city.set("lianjiAttckTs", war.now);
}

void conquerCity(Player& player, const War& war, const Key& key, const rules::GenKeys& winners)
{
    takeCity(player, key);
    occupy(war, winners, war, key);
    const Value names = rt::record(
        {{"name", player.name()}, {"city", war.tables.table("cityCon")[player.cities()[key]["id"]]["name"]}});
    announce(player.realm(), systemLine(player.realm(), "chat_conquest", names));
    const bool isUnited = std::ssize(war.ownCities()) >= rt::toInt(war.tables.settings("city")["maxPveCity"]);
    player.signal(NetCCmdType::DISPATCH_CITY_GET,
                  rt::record({{"cityId", key}, {"area", player.worldKey()}, {"tongyitianxia", int(isUnited)}}));
}

void fightEnded(Realm& realm, const FightEnd& end)
{
    Player player = realm.player(rt::toText(end.fight["startTeam"][0]["id"]));
    const War war = warOf(player, end.area);
    const Key key = rules::keyOf(end.fight["cityId"]);
    const auto team = genKeysOf(end.notes["team"]);
    const bool isWon = end.result["winner"] == 0, isRaid = rules::yieldsDropOuts(war.typeOf(key));

    if (isWon) player.count("pveFightWin");
    if (isWon && isRaid) raid(player, war, key);
    if (war.isPvp) return endSharedAttack(player, key, team, isWon && !isRaid, end.fight);
    if (!isWon) {
        const Value pace = paceOf(realm, end.area).ensure(key);
        pace.set("attacks", pace["attacks"].number() + 1);
        pace.set("lastAttack", player.now());
        return player.count("fightLost");
    }
    if (!isRaid) conquerCity(player, war, key, team);
}

// {uid}: his generals become a match for anybody, so that a test wins its fights.
void drillVerb(Realm& realm, const Value& ask)
{
    for (const Value general : realm.player(rt::toText(ask["uid"])).generals().items())
        for (const char* attribute : {"cmd", "frc", "iq", "agi"})
            general.set(attribute, 90000);
}

} // namespace

extern const Feature conquest;
const Feature conquest{
    .name = NAME,
    .second = &collectTribute,
    .fightEnded = &fightEnded,
    .commands = {{NetCCmdType::MAP_FIGHT, &marchOrAttack}, {NetCCmdType::DISPATCH_TAX, &collectTaxes}},
    .verbs = {{"drill", &drillVerb}}};

} // namespace server
