// Generals in numbers: dismissing them, and sending home those who stand in somebody else's city.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Dismissal.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Terms.h"
#include "localserver/Feature.h"
#include "localserver/Fights.h"
#include "localserver/features/cities.h"
#include "localserver/features/generals.h"

namespace server {

namespace {

namespace rules = game::rules;
using rt::Key;
using rt::Value;
using rules::GeneralRecord;

constexpr int runningBattle = 1; // its "state"

// --- Dismissing

bool isInBattle(const Player& player, const Key& genKey)
{
    for (const Value battle : player.block(7)["battlesV1"].items())
        if (battle["state"] == runningBattle && battle["gens"][genKey].truthy()) return true;
    for (const Value role : fightOfAttacker(player.realm(), player.uid())["startTeam"][0]["member"].items())
        if (role["gid"] == genKey.text()) return true;
    return false;
}

// Why he has to stay, or none.
const char* obstacleTo(const Player& player, const Key& genKey)
{
    const auto& tables = player.tables();
    const rules::GeneralRecord general = player.generals()[genKey];
    if (general.isRecord() && !general.isA(rules::customKingId) &&
        !rules::isDismissableQuality(tables, rt::toInt(rules::configOf(tables, general)["quality"])))
        return "is too good";
    return obstacleToLeaving(player, genKey);
}

// {area, gids}: all of them leave, and their souls stay.
void dismiss(Player& player, const Value& ask)
{
    if (ask["area"] != player.worldKey()) refuse("generals are dismissed in his own world only");
    if (!ask["gids"].isArray() || ask["gids"].size() == 0) refuse("nobody to dismiss");
    int souls = 0;
    for (const Value gid : ask["gids"].items()) {
        const Key genKey = rt::toText(gid);
        if (const char* why = obstacleTo(player, genKey)) refuse(rt::textOf(genKey, " ", why), "refusal_hasToStay");
        souls += rules::soulsOfDismissal(player.tables(), player.generals()[genKey]);
        noteInRoster(player, rules::Roster::DISMISSED, player.generals()[genKey]["id"]);
        removeGeneral(player, player.generals(), genKey);
        if (const Value king = player.main()["masterGen"]; king["genKey"] == genKey.text()) {
            king.set("genKey", "");
            king.set("destoryTime", player.now());
        }
    }
    if (souls > 0) player.give(rt::record({{"type", game::GRwdCost::TYPE_PROP}, {"id", "prop1000"}, {"num", souls}}));
    player.count("generalDestoryTotalNum", ask["gids"].size());
}

// --- Strays

// Those of one owner in that city, if it is not his, go to his seat or else to any city that he has.
void sendHome(const rules::AreaTree& area, const std::string& owner, const Key& cityKey)
{
    if (!area.city(cityKey).isRecord() || area.city(cityKey).isOf(owner)) return;
    Key home = area.kingdomOf(owner).mainCity();
    for (const auto& [key, city] : area.cities().entries())
        if (!area.city(home).isOf(owner)) home = key;
    if (!area.city(home).isOf(owner)) return;
    for (const rules::GeneralRecord general : area.generalsOf(owner).items())
        if (general.isIn(cityKey.text())) general.moveTo(home);
}

// {cityId, masterId}
void checkCity(Player& player, const Value& ask)
{
    const auto area = player.realm().area(player.area);
    const Key city = rt::toText(ask["cityId"]);
    if (!area.city(city).isOf(player.uid())) refuse("not his city", "refusal_cityLost");
    sendHome(area, rt::toText(ask["masterId"]), city);
}

// --- For tests

void marry(Player& player, const Key& husband, const Key& wifeId)
{
    const rules::GeneralRecord general = player.generals()[husband], wife = player.generals()[recruit(player, wifeId)];
    wife.set("chiefKey", husband);
    wife.moveTo(general.city());
    general.set(rules::assistantListKey(10), rt::array({rt::textOf("r", player.hidden()["recruited"])}));
}

// {uid, num, city}: so many more generals of all kinds and states, in four cities or in the one that is named.
void muster(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    const auto& tables = realm.content().tables();
    const auto now = realm.clock().seconds();
    conquer(player, 3);
    std::vector<Key> cities, ids, women;
    for (const auto& [key, city] : player.cities().entries())
        if (rules::CityRecord(city).isOf(player.uid())) cities.push_back(key);
    for (const auto& [id, row] : realm.content().table("genCon").entries())
        if (row.isRecord()) (row["sex"] == 1 ? women : ids).push_back(id);

    for (std::size_t i = 0; std::cmp_less(i, rt::toInt(ask["num"])); ++i) {
        const Key key = recruit(player, i % 10 == 9 ? women.at(i / 10 % women.size()) : ids.at(i * 11 % ids.size()));
        const rules::GeneralRecord general = player.generals()[key];
        general.set("cityId", ask["city"].orElse(cities[i % cities.size()]));
        general.set("exp", tables.settings("general")["genTotalExpArr"][int(i * 3 % 9)]);
        if (i % 20 == 2) marry(player, key, women.at(0));
        if (i % 11 == 5) general.set("tl", 0);
        if (i % 13 == 3) player.cities()[general.city()].set("agricSec", rt::array({key}));
        if (i % 13 == 6 || i % 13 == 8) { // a task that is done, and one that is not
            general.set("status", 10);
            general.set("taskStartTime", now - 3600);
            general.set("taskEndTime", i % 13 == 6 ? now - 1 : now + 3600);
        }
    }
}

} // namespace

const char* whyHeIsNeeded(const Player& player, const Key& genKey)
{
    const rules::GeneralRecord general = player.generals()[genKey];
    if (general.isAssistant()) return "is an assistant";
    if (rules::holdsPost(player.cities()[general.city()], genKey)) return "holds a post";
    if (general.isOnTask()) return "is on a task";
    if (isInBattle(player, genKey)) return "is in a battle";
    for (const auto& [key, other] : player.generals().entries())
        if (key != genKey && GeneralRecord(other).city() == general.city() && !GeneralRecord(other).isAssistant())
            return nullptr;
    return "is the last of his city";
}

const char* obstacleToLeaving(const Player& player, const Key& genKey)
{
    const rules::GeneralRecord general = player.generals()[genKey];
    const auto wears = [&](const Key& cell) { return cell.text() != "sword" && general[cell].isRecord(); };
    const auto isServed = [&](int type) { return player.generals()[rules::assistantKeyOf(general, type)].isRecord(); };
    if (!general.isRecord()) return "is not his";
    if (std::ranges::any_of(rules::equipmentCells, wears)) return "wears equipment";
    if (general.isAssistant() || std::ranges::any_of(rules::assistantTypes, isServed))
        return "is an assistant, or has one";
    return whyHeIsNeeded(player, genKey);
}

void checkOwnerOfCity(Player& player, const Value& ask)
{
    const std::string areaKey = rt::toText(ask["genArea"]), owner = rt::toText(ask["masterId"]);
    if (!player.sees(areaKey)) refuse("not his area: " + areaKey);
    const auto area = player.realm().area(areaKey);
    sendHome(area, owner, area.general(owner, rt::toText(ask["genKey"])).city());
}

extern const Feature roster;
const Feature roster{
    .name = "roster",
    .commands = {{game::NetCCmdType::GEN_DESTORY, &dismiss}, {game::NetCCmdType::CITY_GEN_CHECK, &checkCity}},
    .verbs = {{"muster", &muster}}};

} // namespace server
