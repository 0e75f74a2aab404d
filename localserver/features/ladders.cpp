// The ladders of the arena: their places, the fights for them, the scores and the daily prize.
//
// Each ladder that exists is a list of places {uid, team, power, constJF, fightJF} that no client sees.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "localserver/Arena.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
using rules::Ladder;

const std::string keeper = "Arena"; // of its hidden data
constexpr int weeksInSeason = 2, topShown = 5;
constexpr int scoreForWin = 3, scoreForLoss = 1;
constexpr int secondsBetweenBouts = 6 * 3600, mostBoutsAtOnce = 4;

const rules::Tables& tablesOf(const Realm& realm) { return realm.content().tables(); }
int weeksOld(const Realm& realm) { return Clock::calendar.weeksBetween(realm.clock().seconds(), realm.begun()); }
void tell(Player& player, std::string_view type, const Value& value)
{
    player.signal(NetCCmdType::YAN_WU_TAI_ADD, value, type);
}

// --- Places

Value newPlace(const Player& holder, const Value& team, int constJF = rules::scoreForEntering)
{
    return rt::record({{"uid", holder.uid()},
                       {"team", team},
                       {"power", powerOfTeam(holder, team)},
                       {"constJF", constJF},
                       {"fightJF", 0}});
}

int placeOf(const Value& places, const Value& uid) // -1: none
{
    for (int i = 0; i < places.size(); ++i)
        if (places[i]["uid"] == uid) return i;
    return -1;
}

std::vector<Key> idsIn(const Player& owner, const Value& team)
{
    std::vector<Key> ids;
    for (const Value key : team["roleArr"].items())
        ids.push_back(rules::keyOf(armyOf(owner)[key]["id"]));
    return ids;
}

// All of those whom nobody plays who have generals for it, the strongest first.
Value residentsFor(Realm& realm, const Ladder& ladder)
{
    std::vector<Value> places;
    for (const Player& resident : realm.players()) {
        if (!Realm::isResident(resident.uid())) continue;
        const Value team = bestTeam(resident, ladder.generals(tablesOf(realm)), ladder.teams());
        if (team["roleArr"].size() && ladder.admits(tablesOf(realm), idsIn(resident, team)))
            places.push_back(newPlace(resident, team));
    }
    std::ranges::stable_sort(places, std::greater(), [](const Value& place) { return place["power"].number(); });
    if (ladder.isSingle() && !places.empty()) places.front().set("constJF", rules::scoreForFounding);
    return rt::array(std::move(places));
}

// By key. A new season begins with the first look at it.
Value laddersOf(Realm& realm)
{
    const Value arena = realm.hidden(keeper);
    const int season = weeksOld(realm) / weeksInSeason;
    if (arena["season"] == season) return arena["ladders"];

    const Value all = rt::record();
    for (const Ladder& ladder : rules::allLadders(tablesOf(realm))) {
        if (ladder.isSingle() && !ladder.row(tablesOf(realm))["isFounded"].truthy()) continue;
        if (const Value places = residentsFor(realm, ladder); places.size() || !ladder.isSingle())
            all.set(ladder.key(), places);
    }
    arena.set("season", season);
    arena.set("ladders", all);
    arena.set("nextBouts", realm.clock().seconds() + secondsBetweenBouts);
    return all;
}

Value placesOf(const Player& player, const Ladder& ladder)
{
    const Value places = laddersOf(player.realm())[ladder.key()];
    if (!places.isArray()) refuse("no such ladder: " + ladder.key());
    return places;
}

// The generals with whom he last fought there, or else his best for it.
Value defenceOf(const Player& holder, const Ladder& ladder, const Value& place)
{
    const Value team = livingTeam(holder, place["team"]);
    return team["roleArr"].size() ? team : bestTeam(holder, ladder.generals(tablesOf(holder.realm())), ladder.teams());
}

// Generals change after they have taken the place. Those whom nobody plays are many and change slowly, so once an hour
// does for them.
int powerOf(Realm& realm, const Ladder& ladder, const Value& place)
{
    const Player holder = realm.player(rt::toText(place["uid"]));
    const bool isResident = Realm::isResident(holder.uid());
    if (isResident && holder.now() < rt::toInt64(place["powerUntil"])) return rt::toInt(place["power"]);
    const Value team = defenceOf(holder, ladder, place);
    const int power = team["roleArr"].size() ? powerOfTeam(holder, team) : 0;
    if (isResident) {
        place.set("power", power);
        place.set("powerUntil", holder.now() + rules::Calendar::hour);
    }
    return power;
}

// --- Scores

int scoreForPlace(const Ladder& ladder, int place)
{
    const int first = ladder.isGroup() ? 120 : ladder.isSingle() ? 30 : 60;
    return std::max(first * 5 / (5 + place), 1);
}

// Rows {index, name, jf, ranksObj}, the highest first.
Value scoresOf(Realm& realm)
{
    const Value byUid = rt::record();
    for (const auto& [key, places] : laddersOf(realm).entries())
        for (int i = 0; i < places.size(); ++i) {
            const Value place = places[i], row = byUid.ensure(rules::keyOf(place["uid"]));
            const int forPlace = scoreForPlace(*Ladder::ofKey(key.text()), i);
            row.set("name", place["uid"]);
            row.set("jf", rt::toInt(row["jf"]) + forPlace + rt::toInt(place["constJF"]) + rt::toInt(place["fightJF"]));
            row.ensure("ranksObj")
                .set(key, rt::record({{"rankIndex", i},
                                      {"rankPMJF", forPlace},
                                      {"rankConstJF", place["constJF"]},
                                      {"rankFightJF", place["fightJF"]}}));
        }
    std::vector<Value> rows;
    for (const Value row : byUid.items())
        rows.push_back(row);
    std::ranges::stable_sort(rows, std::greater(), [](const Value& row) { return row["jf"].number(); });
    for (int index = 0; const Value& row : rows)
        row.set("index", index++);
    return rt::array(std::move(rows));
}

// --- What he is told

void sendOverview(Player& player, const Value& = {})
{
    Realm& realm = player.realm();
    const Value all = rt::record();
    bool hasScore = false;
    for (const auto& [key, places] : laddersOf(realm).entries()) {
        const Value uids = rt::array(), powers = rt::array();
        for (const Value place : places.items())
            uids.push(place["uid"]), powers.push(powerOf(realm, *Ladder::ofKey(key.text()), place));
        hasScore = hasScore || uids.indexOf(player.uid()) >= 0;
        all.set(key, rt::record({{"uids", uids}, {"topFiveInUids", uids.slice(0, topShown)}, {"fightPowers", powers}}));
    }
    tell(player, "rankAllList", rt::record({{"state", hasScore ? 2 : 1}, {"allList", all}}));
}

void sendRows(Player& player, const Ladder& ladder)
{
    Realm& realm = player.realm();
    const Value rows = rt::array();
    for (const Value place : laddersOf(realm)[ladder.key()].items())
        rows.push(
            rt::record({{"name", place["uid"]}, {"index", rows.size()}, {"power", powerOf(realm, ladder, place)}}));
    tell(player, "rankList", rt::record({{"ladder", ladder.key()}, {"list", rows}}));
}

// Screens do not ask again.
void tellChange(Player player, const Ladder& ladder)
{
    if (Realm::isResident(player.uid())) return;
    sendOverview(player);
    sendRows(player, ladder);
}

void sendSeason(Player& player, const Value&)
{
    const int week = weeksOld(player.realm()) % weeksInSeason, day = Clock::calendar.weekDayIndex(player.now());
    tell(player, "rankShiQi",
         rt::record({{"weekIndex", week + 1},
                     {"weekDayIndex", day + 1},
                     {"clearDayIndex", 7 * (weeksInSeason - week) - day - 1}}));
}

// {uid} and a ladder
void sendTeam(Player& player, const Value& ask)
{
    const Ladder ladder = Ladder::of(ask);
    const Value places = placesOf(player, ladder), place = places[placeOf(places, ask["uid"])];
    if (!place.isRecord()) refuse("he has no place there");
    const Player holder = player.realm().player(rt::toText(place["uid"]));
    tell(player, "rankUseInfo", lineUpOf(holder, defenceOf(holder, ladder, place)));
}

// --- Fights

rules::ArenaRecord recordOf(const Player& player)
{
    return {tablesOf(player.realm()), player.main().ensure("ywtList"), Clock::calendar, player.now()};
}

void changePlaces(Realm& realm, const Ladder& ladder, const Value& places, int lower, int upper)
{
    const Value climber = places[lower], loser = places[upper], row = ladder.row(tablesOf(realm));
    places.set(upper, climber);
    places.set(lower, loser);
    const Value general = tablesOf(realm).general(ladder.singleGid);
    const std::string name = ladder.isSingle()
                                 ? rt::textOf(general["xing"], general["ming"],
                                              realm.content().table("language")["ywt_jfItem_rankBangTitle"])
                                 : rules::textOrEmpty(row["title"]);
    writeWarLog(realm.player(rt::toText(climber["uid"])), realm.player(rt::toText(loser["uid"])), PLACE_TAKEN,
                rt::record({{"cityName", name}, {"place", upper + 1}}));
    tellChange(realm.player(rt::toText(loser["uid"])), ladder);
}

// Places may have changed hands meanwhile, so both are looked up anew. A newcomer enters behind the one he has beaten.
void settle(Player player, const Ladder& ladder, const Value& team, const Value& targetUid, bool isWon)
{
    const Value all = laddersOf(player.realm()), places = all[ladder.key()], living = livingTeam(player, team);
    if (!places.isArray() || !living["roleArr"].size()) return;
    const int own = placeOf(places, player.uid()), target = placeOf(places, targetUid);
    if (own < 0 && !isWon) return;

    const Value place = own < 0 ? newPlace(player, living) : places[own];
    place.set("team", living);
    place.set("power", powerOfTeam(player, living));
    if (!ladder.isSingle() && targetUid.truthy())
        place.set("fightJF", rt::toInt(place["fightJF"]) + (isWon ? scoreForWin : scoreForLoss));
    const bool climbs = isWon && target >= 0 && target < own;
    if (climbs) changePlaces(player.realm(), ladder, places, own, target);
    if (own < 0) {
        places.push(place);
        for (int i = places.size() - 1; target >= 0 && i > target + 1; --i)
            places.set(i, places[i - 1]), places.set(i - 1, place);
    }
    if (climbs || own < 0) tell(player, "placeGained", rt::record());
    tellChange(player, ladder);
}

void useChallenge(Player& player)
{
    const rules::ArenaRecord counts = recordOf(player);
    if (counts.challengesUsed() >= counts.challengeLimit(player.vipLevel())) refuseAloud("ywt_no_challenges");
    counts.record.set("challengeTimes", counts.challengesUsed() + 1);
    counts.record.set("challengeTimesTs", counts.now);
}

void useMaxSkill(Player& player, const Side& side)
{
    const rules::ArenaRecord counts = recordOf(player);
    if (counts.maxSkillUses() >= counts.maxSkillLimit()) refuseAloud("ywt_no_maxSkill");
    counts.record.set("maxSkillTime", counts.maxSkillUses() + 1);
    counts.record.set("maxSkillLastTime", counts.now);
    for (const Value role : side.roleArr.items())
        for (const char* list : {"skillList", "skillListB"})
            for (const Value skill : role[list].items())
                skill.set("level", counts.tables.table("fightSkill")[skill["id"]]["topLvLmt"].orElse(skill["level"]));
}

// Without a named place: the last for a newcomer, else the next above, and for the first the second.
int targetOf(Player& player, const Value& places, const Value& named)
{
    const int own = placeOf(places, player.uid());
    if (named.isNothing()) {
        if (own == 0 && places.size() == 1) refuseAloud("ywt_no_rival");
        return own < 0 ? places.size() - 1 : own == 0 ? 1 : own - 1;
    }
    const int target = wholeNumber(named);
    if (target < 0 || target >= places.size() ||
        !rules::mayChallenge(tablesOf(player.realm()), own < 0 ? rules::noPlace : own, target))
        refuseAloud("yanwutai_chaochuminge_tiaozhan");
    player.pay(rolledPackage(player.realm(), "selectIndexRankCost"));
    return target;
}

// A ladder, a team, {cityId}, and from the box {fightSetIndex, maxSetSkill}
void fight(Player& player, const Value& ask)
{
    Realm& realm = player.realm();
    const Ladder ladder = Ladder::of(ask);
    const Value places = placesOf(player, ladder), team = teamIn(ask, ladder.teams());
    const Side challenger = sideOfTeam(player, team);
    if (!ladder.admits(tablesOf(realm), idsIn(player, team)) || (team["masterId"].truthy() && !ladder.isGroup()))
        refuse("these generals do not fit the ladder");
    const auto city = realm.peek(player.worldKey()).city(rules::keyOf(ask["cityId"]));
    if (realm.content().table("cityCon")[city.id()]["type"] != int(rules::CITY_ARENA)) refuse("that is no arena");
    if (fightOfAttacker(realm, player.uid()).isRecord()) refuseAloud("refusal_inFight");
    if (!places.size()) return settle(player, ladder, team, {}, true);

    const Value place = places[targetOf(player, places, ask["fightSetIndex"])];
    if (!ladder.isSingle()) useChallenge(player);
    if (ask["maxSetSkill"].truthy()) useMaxSkill(player, challenger);
    const Player holder = realm.player(rt::toText(place["uid"]));
    const Value defence = defenceOf(holder, ladder, place);
    if (!defence["roleArr"].size()) return settle(player, ladder, team, place["uid"], true);

    openFight(realm,
              {.area = player.worldKey(),
               .city = rules::keyOf(ask["cityId"]),
               .fightType = "YanWuTai",
               .feature = "ladders",
               .notes = ladder.into(rt::record({{"team", team}, {"season", realm.hidden(keeper)["season"]}})),
               .leavesWounds = false},
              challenger, sideOfTeam(holder, defence));
}

void fightEnded(Realm& realm, const FightEnd& end)
{
    if (end.notes["season"] != weeksOld(realm) / weeksInSeason) return;
    const Value teams = end.fight["nowTeam"];
    settle(realm.player(rt::toText(teams[0]["id"])), Ladder::of(end.notes), end.notes["team"], teams[1]["id"],
           end.result["winner"] == 0);
}

// --- Founding, leaving, and the prize

// {genKey, listType, smallType}
void found(Player& player, const Value& ask)
{
    const Ladder ladder{rules::textOrEmpty(ask["listType"]), rt::toInt(ask["smallType"]),
                        rules::textOrEmpty(armyOf(player)[ask["genKey"]]["id"])};
    const Value all = laddersOf(player.realm());
    if (!ladder.isSingle() || !ladder.row(tablesOf(player.realm())).isRecord()) refuse("he has no such ladder");
    if (all.has(ladder.key())) refuseAloud("ywt_no_founding");
    const Value team = teamIn(rt::record({{"roleArr", rt::array({ask["genKey"]})}}), 1);
    all.set(ladder.key(), rt::array({newPlace(player, team, rules::scoreForFounding)}));
    player.pay(rolledPackage(player.realm(), "createYWTRankListCost"));
    tell(player, "placeGained", rt::record());
    tellChange(player, ladder);
}

void giveUp(Player& player, const Value& ask)
{
    const Ladder ladder = Ladder::of(ask);
    const Value places = placesOf(player, ladder);
    const int own = placeOf(places, player.uid());
    if (ladder.isGroup() || own < 0) refuse("he has no place to give up");
    places.removeAt(own);
    tellChange(player, ladder);
}

void claim(Player& player, const Value&)
{
    const rules::ArenaRecord counts = recordOf(player);
    if (counts.isRewardTaken()) refuseAloud("ywt_no_secondPrize");
    for (const Value row : scoresOf(player.realm()).items()) {
        if (row["name"] != player.uid()) continue;
        counts.record.set("rewardMark", 1);
        counts.record.set("rewardTs", counts.now);
        givePrize(player, "New_YwtRankRwd", rules::rewardTierOf(rt::toInt(row["index"])));
        return sendOverview(player);
    }
    refuseAloud("ywt_no_score");
}

constexpr std::pair<std::string_view, Feature::Command> requests[]{
    {"rankAllList", &sendOverview},
    {"rankShiQi", &sendSeason},
    {"rankList", [](Player& player, const Value& ask) { sendRows(player, Ladder::of(ask)); }},
    {"rankJFList", [](Player& player,
                      const Value&) { tell(player, "rankJFList", rt::record({{"list", scoresOf(player.realm())}})); }},
    {"rankUseInfo", &sendTeam},
    {"fight", &fight},
    {"createRankList", &found},
    {"giveUpList", &giveUp},
    {"rankReward", &claim},
};

// {type, ...}: the answer has that type as its key.
void act(Player& player, const Value& ask)
{
    for (const auto& [type, request] : requests)
        if (ask["type"] == type) return request(player, ask);
    refuse(rt::textOf("no such request about the arena: ", ask["type"]));
}

// --- Those whom nobody plays challenge the place above theirs. Nobody watches, so power and luck decide.

void bout(Realm& realm, const Ladder& ladder, const Value& places, int lower, double luck)
{
    if (lower < 1 || !Realm::isResident(places[lower]["uid"].text())) return;
    if (places[lower]["power"].number() * luck > places[lower - 1]["power"].number())
        changePlaces(realm, ladder, places, lower, lower - 1);
}

void second(Player& player)
{
    Realm& realm = player.realm();
    const auto now = realm.clock().seconds(), due = rt::toInt64(realm.peek("hidden" + keeper)["nextBouts"]);
    if (!due || now < due) return;
    const Value all = laddersOf(realm);
    realm.hidden(keeper).set("nextBouts", now + secondsBetweenBouts);
    for (auto round = std::min<std::int64_t>(1 + (now - due) / secondsBetweenBouts, mostBoutsAtOnce); round > 0;
         --round)
        for (const auto& [key, places] : all.entries()) {
            if (places.size() < 2) continue;
            const int own = placeOf(places, player.uid());
            const int lower = own >= 0 && rt::random() < 0.5 ? own + 1 : rt::randomIndex(places.size());
            bout(realm, *Ladder::ofKey(key.text()), places, lower, 0.85 + 0.4 * rt::random());
        }
}

// {uid, listType, smallType, singleGid}: the one below him takes his place.
void oustVerb(Realm& realm, const Value& ask)
{
    const Ladder ladder = Ladder::of(ask);
    const Value places = laddersOf(realm)[ladder.key()];
    const int own = placeOf(places, ask["uid"]);
    if (own < 0 || own + 1 == places.size()) refuse("nobody stands below him");
    changePlaces(realm, ladder, places, own + 1, own);
}

} // namespace

extern const Feature ladders;
const Feature ladders{.name = "ladders",
                      .second = &second,
                      .fightEnded = &fightEnded,
                      .commands = {{NetCCmdType::YAN_WU_TAI_ADD, &act}},
                      .verbs = {{"oust", &oustVerb}}};

} // namespace server
