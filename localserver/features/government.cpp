// Governing: the levels, officials, names and defences of cities, spies, and the coffer and the barn.
#include "localserver/features/government.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/Names.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using game::rules::CityRecord;
using game::rules::GeneralRecord;
using rt::Key;
using rt::Value;

constexpr int longestName = 4;
constexpr int cellsOfATeam = 8;

bool isAtHome(const Player& player) { return player.area == player.worldKey(); }
Key keyIn(const Value& ask) { return rt::toText(ask["cityKey"]); }

CityRecord cityIn(const Player& player, const Value& ask)
{
    const CityRecord city = player.realm().area(player.area).city(keyIn(ask));
    if (!city.isRecord() || city.isHidden()) refuse("no such city: " + keyIn(ask).text());
    return city;
}

CityRecord ownCity(const Player& player, const Value& ask, const std::string& area)
{
    const CityRecord city = cityIn(player, ask);
    if (player.area != area) refuse("that is not done in this area");
    if (!city.isOf(player.uid())) refuse("not his city", "refusal_cityLost");
    return city;
}

// One of his, who stands in that city and serves nobody.
GeneralRecord residentOf(const Player& player, const Value& ask, const Value& genKey)
{
    const auto general = player.realm().area(player.area).general(player.uid(), rt::toText(genKey));
    if (!general.isRecord() || general.city() != keyIn(ask) || general.isAssistant())
        refuse(rt::textOf(genKey, " does not stand in this city"), "refusal_otherCity");
    return general;
}

// --- Levels

// {cityKey}
void raiseCity(Player& player, const Value& ask)
{
    const auto& tables = player.tables();
    const CityRecord city = cityIn(player, ask);
    const Value settings = tables.settings("city");
    const int level = city.level();
    int top = settings["upLvCostArr"].size();
    std::optional<int> owned;
    if (isAtHome(player)) {
        owned = 0;
        for (const CityRecord other : player.cities().items())
            *owned += other.isOf(player.uid());
    } else if (const int own = rt::toInt(tables.table("pvpCityCon")[city.id()]["maxLv"])) {
        top = own;
    }
    if (const auto why = rules::canRise(settings, city, player.uid(), top, owned))
        refuse(rt::textOf("the city cannot rise: ", int(why)));

    if (!owned || !rules::isRiseFree(settings, level, *owned)) {
        const bool isHalf = player.main().runs(rules::halfPriceMission);
        player.pay(GRwdCost::getMultiParam(packageOf(player.tables(), rules::keyOf(settings["upLvCostArr"][level])),
                                           isHalf ? 0.5 : 1));
    }
    city.setLevel(level + 1);
}

// {type, curLv}: the level that he sees has to be the present one.
void raiseStorehouse(Player& player, const Value& ask)
{
    const bool isCoffer = ask["type"] == int(game::DoCofferBarnAction::COFFERLVUP);
    if (!isCoffer && ask["type"] != int(game::DoCofferBarnAction::BARNLVUP)) refuse("no such storehouse");
    const auto& house = isCoffer ? rules::coffer : rules::barn;
    const Value settings = player.tables().settings(house.settings);
    const int level = rt::toInt(player.main()[house.level]);
    if (ask["curLv"] != level) refuse("it has another level by now");
    if (level >= rt::toInt(settings["topLv"])) refuse("it has its top level", "refusal_topLevel");
    if (level + 1 >= rt::toInt(rules::vipValue(player.tables(), "warehouseMaxLvNum", player.vipLevel())))
        refuse("his VIP level allows no more", "refusal_vip");
    player.pay(packageOf(player.tables(), rules::keyOf(settings["upLvCostArr"][level])));
    player.main().set(house.level, level + 1);
}

// --- Spies

// {cityKey}: {cityKey, caught}. He is paid either way.
void spy(Player& player, const Value& ask)
{
    const auto& tables = player.tables();
    const CityRecord city = cityIn(player, ask);
    const auto kingdom = player.realm().area(player.area).ensureKingdomOf(player.uid());
    const std::int64_t now = player.now();
    const std::int64_t knownUntil =
        isAtHome(player)
            ? rt::toInt64(city["spyLastTime"]) + rules::spyHours(tables, player.vipLevel()) * rules::Calendar::hour
            : rt::toInt64(kingdom.spies()[keyIn(ask)]);
    if (city.isOf(player.uid())) refuse("it is his own city");
    if (knownUntil > now) refuse("his last spy is still there", "refusal_spyThere");

    const auto price = rules::spyPriceOf(tables.settings("city"), city.level());
    player.pay(GRwdCost::getMoneyFoodParam(price.gameMoney, price.userMoney, price.food));
    const bool isCaught = rt::random() >= rules::spySuccessRate(tables, player.vipLevel());
    player.signal(NetCCmdType::CITY_SPY, rt::record({{"cityKey", keyIn(ask)}, {"caught", isCaught}}));
    if (isCaught) return;
    if (isAtHome(player))
        city.set("spyLastTime", now);
    else
        kingdom.ensure("spyCitys").set(keyIn(ask), now + rt::toInt(tables.settings("pvp")["spyMaxTime"]));
}

// --- Posts

void requireFit(const Player& player, const Value& ask, rules::Post post)
{
    if (!rules::isFitFor(player.tables(), post, residentOf(player, ask, ask["genKey"])))
        refuse("he is not fit for the post");
}

// {cityKey, type: 1 appoint or 0 dismiss, secType: 1 business or 0 agriculture, genKey}
void appointSecretary(Player& player, const Value& ask)
{
    const Value city = ownCity(player, ask, player.worldKey()), holders = rt::array();
    const auto post = choiceAmong(ask["secType"], 2) ? rules::POST_BUSINESS : rules::POST_AGRICULTURE;
    if (choiceAmong(ask["type"], 2)) {
        requireFit(player, ask, post);
        holders.push(rt::toText(ask["genKey"]));
    }
    city.set(rules::postDemands[post].field, holders);
}

// {uid, cityKey, with}: for tests, that city of the shared world is his as if he had just taken it, with doubles of all
// his generals in it and with those further fields.
void enfeoff(Realm& realm, const Value& ask)
{
    const Player player = realm.player(rt::toText(ask["uid"]));
    const auto area = realm.area(player.pvpKey());
    const auto city = area.city(keyIn(ask));
    const Value garrison = area.ensureGeneralsOf(player.uid()), kingdom = area.ensureKingdomOf(player.uid());
    for (const auto& [key, general] : player.generals().entries()) {
        garrison.set(key.text() + "p", rt::deepCopy(general));
        garrison[key.text() + "p"].set("cityId", keyIn(ask));
    }
    city.setOwner(player.uid());
    city.set("taxLastTime", realm.clock().seconds());
    kingdom.set("mainCity", keyIn(ask));
    dealFlags(area);
    for (const auto& [field, value] : ask["with"].entries())
        city.set(field, value);
    if (city.tributeTaker().empty()) return;
    for (const Value& record : {kingdom, player.block(11).ensure("pvpData")})
        record.set("fightMZTs", realm.clock().seconds());
}

} // namespace

void appointInSharedWorld(Player& player, const Value& ask)
{
    using Action = game::DoPvpAction;
    const CityRecord city = ownCity(player, ask, player.pvpKey());
    const int type = wholeNumber(ask["type"]);
    if (type < Action::SET_MEDIC || type > Action::SET_ADVISER) refuse(rt::textOf("no such post: ", type));
    const auto post = rules::Post(int(rules::POST_MEDIC) + type - Action::SET_MEDIC);
    if (ask["genKey"].truthy()) requireFit(player, ask, post);
    city.set(rules::postDemands[post].field, rt::toText(ask["genKey"].orFalsy("")));
}

void releaseTribute(Player& player, const Value& ask)
{
    const CityRecord city = ownCity(player, ask, player.pvpKey());
    const bool isDue = rules::truceLeft(player.tables().settings("pvp"),
                                        player.realm().area(player.pvpKey()).kingdomOf(player.uid()), player.now()) > 0;
    if (city.tributeTaker().empty() || !isDue) refuse("it pays no tribute", "refusal_noTribute");
    player.pay(packageOf(player.tables(), rules::keyOf(player.tables().settings("pvp")["jiechu"])));
    city.set("plunderId", "");
}

// A cell holds a place in the list of generals, or less than 0 for nobody.
void setBattleArray(Player& player, const Value& ask)
{
    const Value city = ownCity(player, ask, player.pvpKey()), roles = ask["rolesArr"], scene = ask["scene"];
    if (!roles.isArray() || !scene.isArray() || scene.size() > rules::defendingTeamLimit(city))
        refuse("no battle array, or one of too many teams");
    for (int i = 0; i < roles.size(); ++i) {
        residentOf(player, ask, roles[i]);
        if (!roles[i].isText() || roles.indexOf(roles[i]) != i) refuse("a general is named twice");
    }
    std::vector<bool> isPlaced(std::size_t(roles.size()));
    for (const Value team : scene.items()) {
        if (!team.isArray() || team.size() != cellsOfATeam) refuse("a team has eight cells");
        for (const Value cell : team.items()) {
            const int place = rt::toInt(cell);
            if (cell != place || place >= roles.size() || (place >= 0 && isPlaced[std::size_t(place)]))
                refuse(rt::textOf("nobody can stand in a cell as ", cell));
            if (place >= 0) isPlaced[std::size_t(place)] = true;
        }
    }
    if (roles.size()) seated(scene, roles.size()); // or no fight could open, and nobody could attack the city
    city.set("sceneObj", rt::record({{"rolesArr", rt::deepCopy(roles)}, {"scene", rt::deepCopy(scene)}}));
}

void renameCity(Player& player, const Value& ask)
{
    const Value city = ownCity(player, ask, player.pvpKey()), rows = player.tables().table("pvpCityCon");
    std::vector<std::string> taken;
    for (const Value other : player.realm().area(player.area).cities().items())
        taken.push_back(other["name"].orFalsy(rows[other["id"]]["name"]).text());
    const std::string name = freeName(player, rt::trim(ask["name"].text()), longestName, taken);
    player.pay(packageOf(player.tables(), "pvpcity_gaiming"));
    city.set("name", name);
}

extern const Feature government;
const Feature government{.name = "government",
                         .commands = {{NetCCmdType::CITY_APPOINT_DISMISS, &appointSecretary},
                                      {NetCCmdType::CITY_LV_UP, &raiseCity},
                                      {NetCCmdType::CITY_SPY, &spy},
                                      {NetCCmdType::DO_COFFER_BARN_ACTION, &raiseStorehouse}},
                         .verbs = {{"enfeoff", &enfeoff}}};

} // namespace server
