// The fights that missions lead to: those of the story, and the trials of each day.
#include "localserver/features/missionFights.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/Gains.h"
#include "localserver/Missions.h"

#include <set>

namespace server {

namespace rules = game::rules;
using rt::Key;
using rt::Value;
using rules::keyOf;

namespace {

constexpr auto NAME = "missionFights";

Value configOf(const Player& player, const Value& missId)
{
    return player.realm().content().table("storyConfigMerge")[missId];
}
Value entryOf(const Player& player, const Value& fightId)
{
    return player.realm().content().table("activefight")[fightId];
}

// --- The team

// The request does not name it: it is where they all stand.
Key sourceOf(const rules::War& war, const rules::GenKeys& team)
{
    const auto cityOf = [&](const Key& key) { return rules::GeneralRecord(war.generals()[key]).city(); };
    const Key city = cityOf(team.front());
    for (const Key& key : team)
        if (cityOf(key) != city || !war.isOwn(city)) refuse("they do not stand in one city of his");
    return city;
}

bool maySetOutFrom(const rules::War& war, const Value& entry, const Key& from, const Key& source, const Key& target)
{
    const auto isBeside = [&](const Key& city) {
        return from == city || std::ranges::count(rules::roadsFrom(war.row(city)), from);
    };
    return from == source || (rules::stepOf(entry, "chooseCity").isRecord() && (isBeside(source) || isBeside(target)));
}

void requireFitGenerals(const rules::War& war, const Value& entry, const rules::GenKeys& team, bool hasLeader)
{
    const Value choice = rules::stepOf(entry, "chooseGen");
    rules::GenIds ids;
    for (const Key& key : team) {
        const rules::GeneralRecord general = war.generals()[key];
        ids.push_back(general.id().text());
        if (!rules::isOffered(entry, ids.back(), rules::configOf(war.tables, general)["kingSign"].truthy()))
            refuse(key.text() + " may not go");
    }
    if (choice["sltGidOnce"].truthy() && std::set(ids.begin(), ids.end()).size() < ids.size())
        refuse("two of one kind");
    if (hasLeader && choice["sltNoGenStar"].truthy()) refuseAloud("genSelect_noGenStar");
    if (hasLeader) ids.pop_back();
    if (const auto objection = rules::whyNotFighters(entry, ids)) refuse(objection->text);
}

// --- Beginning and end

// {missionId, fightId, roleArr, scene, masterId}
void start(Player& player, const Value& ask)
{
    const Value config = configOf(player, ask["missionId"]), entry = entryOf(player, ask["fightId"]);
    requireOpen(player, keyOf(ask["missionId"]));
    const bool isShared = rules::MissionChecks::areaTypeOf(config) == rules::MissionChecks::PVP;
    if (player.area != (isShared ? player.pvpKey() : player.worldKey())) refuse("the mission is not of this world");
    if (isBossMission(config)) return attackBoss(player, ask);

    const auto ids = rules::fightIdsOf(rt::toText(config["actionData"]));
    if (!game::ConMissionBase::isFight(rt::toInt(config["actionType"])) || !entry.isRecord() ||
        !std::ranges::count(ids, keyOf(ask["fightId"])))
        refuse("no fight of this mission");
    if (entry["times"].truthy() && player.today(ids.front()) >= rt::toInt(entry["times"]))
        refuseAloud("trainFight_detail_useover");
    player.countToday(ids.front());
    player.pay(rolledPackage(player.realm(), entry["cost"]));
    openStoryFight(player, keyOf(ask["fightId"]), ask,
                   {.area = player.area,
                    .city = marchOut(player, ask),
                    .feature = NAME,
                    .fields = rt::record({{"missionId", ask["missionId"]}}),
                    .leavesWounds = false});
}

// A fight without attempts for each day is the whole of its mission.
void fightEnded(Realm& realm, const FightEnd& end)
{
    Player player = realm.player(rt::toText(end.fight["startTeam"][0]["id"]));
    if (end.result["winner"] != 0) return player.count("fightLost");
    const Value entry = entryOf(player, end.fight["storyId"]), spoils = rolledPackage(realm, entry["rewardId"]);
    handOut(player, spoils);
    player.count("pveFightWin");
    if (entry["times"].truthy()) return player.count("trialWin");
    try {
        showGain(player, completeMission(player, keyOf(end.fight["missionId"])));
    } catch (const Refusal&) { // it has closed during the fight
    }
}

} // namespace

Key marchOut(Player& player, const Value& ask, bool isPricedBySource)
{
    const rules::War war = warOf(player, player.area);
    const Value entry = entryOf(player, ask["fightId"]);
    const Key missId = keyOf(ask["missionId"]);
    const bool isMoving = configOf(player, missId)["moveType"].truthy(), hasLeader = ask["masterId"].truthy();
    const Value records = war.isPvp ? war.area["missionsDtIndex"]["mission"] : player.main().missions();
    const Key target = keyOf(isMoving ? records[missId]["cityKey"] : entry["city"]);

    rules::GenKeys team = genKeysOf(ask["roleArr"]);
    if (team.empty()) refuse("nobody is to fight");
    if (hasLeader) team.push_back(keyOf(ask["masterId"]));
    const Key from = sourceOf(war, team);
    if (!maySetOutFrom(war, entry, from, isMoving ? target : keyOf(entry["sourceCity"]), target))
        refuse("nobody sets out from " + from.text());
    requireFitGenerals(war, entry, team, hasLeader);
    if (rules::stepOf(entry, "chooseGen")["autoChooseGen"].truthy()) return target; // no picker has shown him a price

    require(war.whyNotTeam(team, from, rules::attackPoints));
    player.pay(rules::attackCost(war.tables, int(team.size()),
                                 rules::CityRecord(war.city(isPricedBySource ? from : target)).level()));
    spendPoints(war, team, rules::attackPoints);
    return target;
}

extern const Feature missionFights;
const Feature missionFights{
    .name = NAME, .fightEnded = &fightEnded, .commands = {{game::NetCCmdType::START_MISSION_KEY, &start}}};

} // namespace server
