// Bosses keep their wounds from one attacker to the next: those of the whole server, and those that guilds open. Each
// opening is a hunt of its own, kept in what no client sees:
//
//     {day, fightId, title, huntedSince, createTime, closeTime, roleCfg, life: by enemy key, damage: by uid, fighting:
//     since when, by uid, raids, isPaid}
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/guilds.h"
#include "localserver/features/mail.h"
#include "localserver/features/missionFights.h"

namespace server {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
using rules::Calendar;
using rules::keyOf;

namespace {

constexpr auto NAME = "bosses";
constexpr int placesListed = 20;
constexpr double growthPerWeek = 0.1, mostGrowth = 3; // of one in the shared world

// The people who live in the realm attack too: some at once, then one every so often, each weaker than the last.
constexpr int raidsAtOnce = 6, secondsPerRaid = 1200;
constexpr double firstRaid = 0.07, nextRaid = 0.86; // of all its troops; of the raid before
constexpr double leftToPlayers = 0.5;

constexpr int lastFight = 10 * Calendar::minute; // who has begun in time counts, too

const Key hunts{"hunts"}, life{"life"}, damage{"damage"}, fighting{"fighting"};

Value configOf(const Realm& realm, const Key& missId) { return realm.content().table("storyConfigMerge")[missId]; }
Value entryOf(const Realm& realm, const Value& fightId) { return realm.content().table("activefight")[fightId]; }
bool isOfGuild(const Value& config) { return config["actionData"] == "GangBoss"; }

double sumOf(const Value& numbers)
{
    double sum = 0;
    for (const Value number : numbers.items())
        sum += number.number();
    return sum;
}

rules::Missions missionsOf(const rules::Standing& standing, const Value& config)
{
    const bool isShared = rules::MissionChecks::areaTypeOf(config) == rules::MissionChecks::PVP;
    return {standing, isShared ? standing.pvp["missionsDtIndex"]["mission"] : standing.main()["mission"]};
}

// --- Wounds and places

// All that he has done counts, even where others who fight it at the same time have left less than that.
void wound(const Value& hunt, const std::string& uid, const Key& enemy, double amount)
{
    const double dealt = std::max(std::floor(amount), 0.0);
    if (!dealt) return;
    hunt[life].set(enemy, std::max(hunt[life][enemy].number() - dealt, 0.0));
    hunt[damage].set(uid, hunt[damage][uid].orElse(0).number() + dealt);
}

// Of two who have done the same, the earlier one is first.
std::vector<std::pair<Key, double>> rankingOf(const Value& hunt)
{
    std::vector<std::pair<Key, double>> ranking;
    for (const auto& [uid, dealt] : hunt[damage].entries())
        ranking.emplace_back(uid, dealt.number());
    std::ranges::stable_sort(ranking, std::greater(), &std::pair<Key, double>::second);
    return ranking;
}

void letResidentsRaid(Realm& realm, const Value& hunt, std::vector<Player> hunters)
{
    std::erase_if(hunters, [](const Player& one) { return !Realm::isResident(one.uid()); });
    const auto until = std::min(realm.clock().seconds(), rt::toInt64(hunt["closeTime"]));
    const auto begun = rt::toInt64(hunt["huntedSince"].orElse(hunt["createTime"]));
    const auto due = std::min<std::int64_t>(raidsAtOnce + (until - begun) / secondsPerRaid, std::ssize(hunters));
    const double whole = hunt["wholeLife"].number();
    for (int raid = rt::toInt(hunt["raids"]); raid < due && !hunt["isPaid"].truthy(); hunt.set("raids", ++raid)) {
        const auto who = std::size_t(raid + rt::toInt(hunt["day"]) % raidsAtOnce) % hunters.size();
        const double left = sumOf(hunt[life]);
        const double goal = std::max(left - whole * firstRaid * std::pow(nextRaid, raid), whole * leftToPlayers);
        for (const auto& [enemy, hp] : hunt[life].entries())
            wound(hunt, hunters[who].uid(), enemy, std::min(hp.number(), sumOf(hunt[life]) - goal));
    }
}

// By mail, once: when it is dead, or its time is over, and the last fight. "prizes" lists the last place of each rank
// with what it gets.
void payIfOver(Realm& realm, const Value& hunt)
{
    const bool isDead = sumOf(hunt[life]) <= 0;
    auto end = isDead ? 0 : rt::toInt64(hunt["closeTime"]) + lastFight;
    for (const Value since : hunt[fighting].items())
        end = std::max(end, rt::toInt64(since) + lastFight);
    if (hunt["isPaid"].truthy() || realm.clock().seconds() <= end) return;
    hunt.set("isPaid", 1);
    const Value prizes = entryOf(realm, hunt["fightId"])["worldBoss"]["prizes"];
    int place = 0, rank = 0;
    for (const auto& [uid, dealt] : rankingOf(hunt)) {
        rank += ++place > rt::toInt(prizes[rank][0]) && rank + 1 < prizes.size();
        if (Realm::isResident(uid.text())) continue;
        const Player hunter = realm.player(uid.text());
        const Value what = rt::record({{"name", hunt["title"]}, {"num", dealt}, {"place", place}});
        sendMail(realm, {.to = uid.text(),
                         .title = plainLine(hunter, "bossMail_title", what),
                         .text = plainLine(hunter, isDead ? "bossMail_dead" : "bossMail_fled", what),
                         .rewards = rolledPackage(realm, prizes[rank][1])});
    }
}

// --- A hunt

Value grownFighters(Realm& realm, const Value& group)
{
    const auto weeks = Clock::calendar.weeksBetween(realm.clock().seconds(), realm.begun());
    const double growth = std::min(1 + growthPerWeek * weeks, mostGrowth);
    const Value rows = rt::record();
    for (const Value member : group["member"].items()) {
        const Value row = rt::deepCopy(fighterRow(realm, member["id"]));
        for (const Key name : {"hp", "maxHp"})
            row.set(name, rt::toInt(row[name].number() * growth));
        rows.set(keyOf(member["id"]), row);
    }
    return rows;
}

Value newHunt(Player& player, const Key& missId, const Value& fightId)
{
    Realm& realm = player.realm();
    const auto standing = player.standing();
    const Value config = configOf(realm, missId), entry = entryOf(realm, fightId), troops = rt::record();
    const bool grows = entry["worldBoss"]["type"] == int(rules::PVPBOSSTYPE);
    const Value roleCfg = grows ? grownFighters(realm, entry["enemy0"]) : Value();
    for (const Value role : sideOfFighters(realm, entry["enemy0"], roleCfg).roleArr.items())
        troops.set(keyOf(role["gid"]), role["hp"]);
    const rules::Missions missions = missionsOf(standing, config);
    const auto closeTime = missions.searchTime(missId, {.isDaily = true});
    const auto openTime =
        isOfGuild(config)
            ? rt::toInt64(guildOf(player)["bossOpen"]["beginTime"])
            : missions.searchTime(missId, {.direction = rules::Missions::Search::BEGINNING, .isDaily = true});
    return rt::record({{"day", realm.clock().dayOf(standing.now)},
                       {"fightId", fightId},
                       {"title", config["name"]},
                       {"huntedSince", openTime ? openTime : standing.now}, // also before somebody looks at it
                       {"createTime", standing.now},
                       {"closeTime", closeTime ? closeTime : standing.now}, // only its ranking is left
                       {"roleCfg", roleCfg},
                       {"wholeLife", sumOf(troops)},
                       {life, troops},
                       {damage, rt::record()}});
}

// The terms of missions look for its wounds where clients keep them.
void showToTerms(Player& player, const Key& missId, const Value& hunt)
{
    if (!hunt["roleCfg"].isRecord()) return;
    const auto standing = player.standing();
    const auto start = missionsOf(standing, configOf(player.realm(), missId)).startTime(missId);
    hunt.set("createTime", std::max(rt::toInt64(hunt["createTime"]), start));
    player.realm()
        .area(player.serverKey())
        .ensure("cfg", "lifeObj")
        .set(keyOf(hunt["fightId"]),
             rt::record({{"lifeObj", rt::deepCopy(hunt[life])}, {"createTime", hunt["createTime"]}}));
}

Key huntKeyOf(const Player& player, const Value& config)
{
    return isOfGuild(config) ? guildIdOf(player) : keyOf(config["actionData"]);
}

// Today's, of a mission that is running or whose ranking is. Refuses when there is none.
Value huntOf(Player& player, const Value& ask)
{
    Realm& realm = player.realm();
    const Key missId = keyOf(ask["missionId"]), rankId = rt::textOf(missId.text(), rules::rankSuffix);
    const Value config = configOf(realm, missId), open = guildOf(player)["bossOpen"];
    if (!isBossMission(config) || rules::bossMissionOf(missId) != missId) refuse("no mission of a boss");
    const auto standing = player.standing();
    if (!missionsOf(standing, config).isStarted(rankId)) requireRunning(player, missId);
    if (isOfGuild(config) && standing.now >= rt::toInt64(open["endTime"]))
        refuse("his guild has no boss", "refusal_bossGone");
    if (ask["fightId"] != (isOfGuild(config) ? open["fightId"] : config["actionData"]))
        refuse("no fight of this mission");

    const Value all = realm.hidden().ensure(hunts);
    const Key key = huntKeyOf(player, config);
    if (all[key]["day"] != realm.clock().dayOf(standing.now)) {
        if (all.has(key)) payIfOver(realm, all[key]);
        all.set(key, newHunt(player, missId, ask["fightId"]));
    }
    letResidentsRaid(realm, all[key], isOfGuild(config) ? membersOf(realm, guildOf(player)) : realm.players());
    showToTerms(player, missId, all[key]);
    payIfOver(realm, all[key]);
    return all[key];
}

// --- What clients ask

Value stateOf(const Player& player, const Value& hunt)
{
    const auto ranking = rankingOf(hunt);
    const auto own = std::ranges::find(ranking, Key(player.uid()), &std::pair<Key, double>::first);
    return rt::record({{"lifeObj", rt::deepCopy(hunt[life])},
                       {"rankIndex", own == ranking.end() ? -1 : int(own - ranking.begin())},
                       {"createTime", hunt["createTime"]}});
}

Value placesOf(const Player& player, const Value& hunt)
{
    const Value reply = rt::record({{"rank", rt::array()}});
    for (int index = 0; const auto& [uid, dealt] : rankingOf(hunt)) {
        if (index < placesListed) reply["rank"].push(rt::record({{"name", uid}, {"life", dealt}}));
        if (uid.text() == player.uid())
            reply.set("self", rt::record({{"name", uid}, {"life", dealt}, {"index", index}}));
        ++index;
    }
    return reply;
}

// Of the two tables only what he does not hold.
Value fightersOf(const Realm& realm, const Value& hunt, const Value& ask)
{
    const Value reply = rt::record();
    if (!hunt["roleCfg"].isRecord()) return reply;
    const Value fightCfg = rt::record({{keyOf(hunt["fightId"]), entryOf(realm, hunt["fightId"])}});
    for (const auto& [name, table] : {std::pair{"roleCfg", hunt["roleCfg"]}, {"fightCfg", fightCfg}}) {
        if (ask[name]["timeStamp"] == hunt["createTime"]) continue;
        reply.set(name, rt::deepCopy(table));
        reply[name].set("timeStamp", hunt["createTime"]);
    }
    return reply;
}

// {type 0 its state, 1 the ranking, 2 its fighters; missionId, fightId}
template <int number>
void tell(Player& player, const Value& ask)
{
    const Value hunt = huntOf(player, ask);
    const Value reply = ask["type"] == 0   ? stateOf(player, hunt)
                        : ask["type"] == 1 ? placesOf(player, hunt)
                                           : fightersOf(player.realm(), hunt, ask);
    reply.set("missionId", ask["missionId"]);
    player.signal(number, reply);
}

// It stays until midnight, so that its ranking can be seen.
void letLoose(const Realm& realm, const Value& guild, int hardLevel)
{
    guild.set("bossOpen",
              rt::record({{"fightId", guildSettings(realm)["boss"]["fightId"][hardLevel]},
                          {"hardLevel", hardLevel},
                          {"beginTime", realm.clock().seconds()},
                          {"endTime", Clock::calendar.startOf(Calendar::DAY, realm.clock().seconds(), 1)}}));
}

// One a day.
void openGuildBoss(Player& player, const Value& hardLevel)
{
    Realm& realm = player.realm();
    const Value guild = guildOf(player), settings = guildSettings(realm)["boss"];
    const auto now = realm.clock().seconds();
    if (positionOf(player) != game::Gang::MASTER) refuse("only its master opens a guild's boss", "refusal_noRight");
    requireRunning(player, keyOf(settings["missId"]));
    if (!hardLevel.isInt() || !settings["lv"][hardLevel].isNumber()) refuse("no such difficulty");
    if (rt::toInt(guild["level"]) < rt::toInt(settings["lv"][hardLevel]))
        refuse("openGangBoss_lv_tip", "refusal_guildLevel");
    if (now < rt::toInt64(guild["bossOpen"]["endTime"])) refuse("a boss is open already", "refusal_bossOpen");
    player.pay(rolledPackage(realm, "openGangBoss"));
    letLoose(realm, guild, rt::toInt(hardLevel));
}

// The same, but {type 2, hardLevel} opens it.
void askOfGuild(Player& player, const Value& ask)
{
    ask["type"] == 2 ? openGuildBoss(player, ask["hardLevel"]) : tell<NetCCmdType::GANGBOSS_INFO>(player, ask);
}

// --- Fights

// The dead are left out, and the others come as they were left.
Side survivorsOf(Realm& realm, const Value& hunt)
{
    Side side = sideOfFighters(realm, entryOf(realm, hunt["fightId"])["enemy0"], hunt["roleCfg"]);
    const Value all = std::exchange(side.roleArr, rt::array());
    for (const Value wave : std::exchange(side.scene, rt::array()).items()) {
        const int before = side.roleArr.size();
        for (int cell = 0; cell < wave.size(); ++cell) {
            if (wave[cell].number() < 0) continue;
            const Value role = all[wave[cell]], hp = hunt[life][role["gid"]];
            role.set("hp", hp);
            wave.set(cell, hp.truthy() ? side.roleArr.size() : rules::emptyPosition);
            if (hp.truthy()) side.roleArr.push(role);
        }
        if (side.roleArr.size() > before) side.scene.push(wave);
    }
    return side;
}

// Others may have fought it meanwhile, so only what he has taken from it counts.
void fightEnded(Realm& realm, const FightEnd& end)
{
    Player player = realm.player(rt::toText(end.fight["startTeam"][0]["id"]));
    const Value spoils = rolledPackage(realm, entryOf(realm, end.fight["storyId"])["rewardId"]);
    handOut(player, spoils);

    const Value hunt = realm.hidden()[hunts][end.notes["hunt"]];
    if (hunt["day"] != end.notes["day"] || hunt["isPaid"].truthy()) return;
    hunt.ensure(fighting).erase(player.uid());
    for (const Value role : end.fight["nowTeam"][1]["member"].items())
        wound(hunt, player.uid(), keyOf(role["gid"]),
              end.notes[life][role["gid"]].orElse(0).number() - std::max(role["hp"].number(), 0.0));
    showToTerms(player, keyOf(end.fight["missionId"]), hunt);
    payIfOver(realm, hunt);
}

void second(Player& player)
{
    for (const Value hunt : player.realm().hidden()[hunts].items())
        payIfOver(player.realm(), hunt);
}

} // namespace

void openGuildBossFor(Realm& realm, const Key& guildId)
{
    const Value guild = guildsOf(realm)[guildId], levels = guildSettings(realm)["boss"]["lv"];
    int hardest = levels.size() - 1;
    while (hardest > 0 && rt::toInt(guild["level"]) < rt::toInt(levels[hardest]))
        --hardest;
    letLoose(realm, guild, hardest);
}

bool isBossMission(const Value& config)
{
    return config["actionType"] == int(game::ConMissionBase::ACTION_TYPE_WORLD_BOSS) || isOfGuild(config);
}

void attackBoss(Player& player, const Value& ask)
{
    Realm& realm = player.realm();
    const Value hunt = huntOf(player, ask), config = configOf(realm, keyOf(ask["missionId"]));
    const Value entry = entryOf(realm, ask["fightId"]),
                score = rules::GuildRecord(guildOf(player)).member(player.uid())["score"];
    if (hunt["isPaid"].truthy() || sumOf(hunt[life]) <= 0) refuse("the boss is dead or gone", "refusal_bossGone");
    if (isOfGuild(config) && rt::toInt(score) < rt::toInt(guildSettings(realm)["boss"]["score"]))
        refuseAloud("enterGangBoss_score", rt::record({{"score", guildSettings(realm)["boss"]["score"]}}));

    const Key fightId = keyOf(ask["fightId"]);
    const bool isCounted = isOfGuild(config) ? entry["times"].truthy() : entry.has("times");
    if (isCounted && player.today(fightId) >= rt::toInt(entry["times"]))
        player.pay(rolledPackage(realm, entry["worldBoss"]["cost"]));
    player.countToday(fightId);
    player.count("bossFight");
    openFight(realm,
              {.area = player.area,
               .city = marchOut(player, ask, isOfGuild(config)),
               .fightType = "Story",
               .maxTurn = rt::toInt(entry["maxTrun"]),
               .feature = NAME,
               .notes = rt::record({{"hunt", huntKeyOf(player, config)}, {"day", hunt["day"]}, {life, hunt[life]}}),
               .fields = rt::record(
                   {{"storyId", fightId}, {"missionId", ask["missionId"]}, {"isWorldBoss", 1}, {"rememHP", 1}}),
               .leavesWounds = false},
              sideOfGenerals(realm, player.area, player.uid(), ask), survivorsOf(realm, hunt));
    hunt.ensure(fighting).set(player.uid(), player.now());
}

extern const Feature bosses;
const Feature bosses{.name = NAME,
                     .second = &second,
                     .fightEnded = &fightEnded,
                     .commands = {{NetCCmdType::WORLDBOSS_INFO, &tell<NetCCmdType::WORLDBOSS_INFO>},
                                  {NetCCmdType::GANGBOSS_INFO, &askOfGuild}}};

} // namespace server
