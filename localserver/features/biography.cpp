// Battles on the small maps: how one is set up, moved on by one action at a time, and ended.
#include "localserver/features/biography.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Biographies.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/Opponent.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
using rules::Board;
using Move = Board::Move;

constexpr auto NAME = "biography";
constexpr int block = 7, running = 1, complete = 2, kingsBattle = 1, byTurnLimit = 2;

// The enemy's mean attribute, as that of the garrisons of the campaign at the same level.
constexpr double firstTraining = 40, trainingPerLevel = 16, chiefsTraining = 1.3, troopsPerTraining = 10;
constexpr double recommendedShare = 0.9; // of the enemy's power: he gathers his riders, and they come one by one
constexpr double leftAfterFlight = 0.67;

const Key cityId{"cityId"}, masterId{"masterId"}, hp{"hp"}, state{"state"}, stamp{"timeStamp"}, extPm{"extPm"};

// --- Who takes part

Value rowOf(const Realm& realm, const Key& batId) { return rules::biographyBattles(realm.content().tables())[batId]; }

Value enemyRecord(const rules::Tables& tables, const Value& id, int level, double training)
{
    constexpr const char* attributes[] = {"cmd", "frc", "iq", "agi"};
    const Value row = tables.general(rules::keyOf(id)), skills = row["skillLmtList"];
    const Value general = rt::record({{"id", id},
                                      {masterId, Board::enemy},
                                      {"exp", rules::atLevel(tables.settings("general")["genTotalExpArr"], level)},
                                      {"grade", level / rules::levelsPerGrade(tables)},
                                      {hp, int(troopsPerTraining * training)},
                                      {"skillList", rt::deepCopy(skills)}});
    double talents = 0;
    for (const Key attribute : attributes)
        talents += rules::bornLimit(row, attribute);
    for (const Key attribute : attributes)
        general.set(attribute, int(rules::bornLimit(row, attribute) * std::min(4 * training / talents, 1.0)));
    for (const Value skill : skills[0].items())
        if (general["skillDtList"].size() <= level / 5)
            general.ensure("skillDtList", rules::keyOf(skill)).set("lv", 1 + level / 4);
    return general;
}

Value enemiesOf(const Realm& realm, const Value& row)
{
    const auto& tables = realm.content().tables();
    const int level = rt::toInt(row["enemyLv"]);
    const Value all = rt::record();
    for (const Value id : row["enemies"].items()) {
        const int rank = all.size();
        const double training = (firstTraining + trainingPerLevel * level) * (rank ? 1 : chiefsTraining);
        const Value general = enemyRecord(tables, id, level, training);
        general.set("pow", rules::fightPower(tables, general, all, realm.clock().seconds()));
        if (rank < 2) general.set(rank ? "isGuard" : "isMain", 1);
        all.set(rt::textOf("e", rank), general);
    }
    return all;
}

Value generalsOf(const Player& player) // of both his areas
{
    const Value all = rt::record();
    for (const std::string& area : {player.pvpKey(), player.worldKey()})
        for (const auto& [key, general] : player.realm().area(area).generalsOf(player.uid()).entries())
            all.set(key, general);
    return all;
}

// --- One battle

class Battle : public Board
{
public:
    Battle(Player& player, const Key& batId)
        : Board(player.tables(), player.block(block)["battlesV1"][batId]),
          player_(player),
          id_(batId)
    {}

    bool isRunning() const { return battle[state] == running; }
    void drawUp(const Value& own, const Value& enemies);
    void play(const Key& from, const Key& to, int steps);
    void settleFight(const FightEnd& end);
    void giveUp();

private:
    void tell(const char* type, const std::vector<Key>& path = {});
    void arrive(const Key& from, const Key& to);
    void takeBonus(const Key& place);
    void raiseLimits();
    void openFightFor(const std::vector<Key>& path);
    Side sideAt(const Key& place) const;
    void teachThoseAbroad(const FightEnd& end) const;
    void passOn();
    void markOwners() const;
    void finish(Outcome outcome);
    void reward();

    Player& player_;
    const Key id_;
};

// Each side has its half of the places; those for whom there is none join the others.
void Battle::drawUp(const Value& own, const Value& enemies)
{
    const auto keys = placesOf("");
    for (const Value& side : {own, enemies}) {
        std::size_t rank = 0;
        for (const auto& [key, general] : side.entries()) {
            const std::size_t half = keys.size() / 2, index = rank < half ? rank : half - 1 - rank % half;
            general.set(cityId, keys[side == own ? index : keys.size() - 1 - index]);
            general.set("maxHp", general[hp]);
            battle.ensure("gens").set(key, general);
            ++rank;
        }
    }
    markOwners();
}

void Battle::markOwners() const
{
    for (const auto& [key, place] : places.entries()) {
        const auto there = generalsAt(key);
        battle.ensure("citys", key).set(masterId, there.empty() ? Value("") : battle["gens"][there[0]][masterId]);
    }
}

// A client plays only the newest action, so each version of the record holds one.
void Battle::tell(const char* type, const std::vector<Key>& path)
{
    const Value act = rt::record({{"type", type}, {"path", rt::array({path.begin(), path.end()})}});
    battle.set("acts", rt::record({{"actNum", 1}, {"act0", act}}));
    battle.set("lastTimeStamp", battle[stamp]);
    battle.set(stamp, std::max<double>(double(player_.now()), battle[stamp].number() + 1));
}

void Battle::play(const Key& from, const Key& to, int steps)
{
    if (battle["curCtrlMaster"] != ownerOf(from) || hasActed(from)) refuse("out of turn: " + from.text());
    const Move chosen = move(from, to, steps);
    require(chosen.whyNot);
    battle.ensure("rndCitys").set(from, 1);
    if (chosen.kind == Move::ATTACK) {
        tell("attack", chosen.path);
        return openFightFor(chosen.path);
    }
    tell("go", chosen.path);
    if (chosen.kind != Move::STAY) arrive(from, to);
    passOn();
}

// Friends who are joined keep their own turn.
void Battle::arrive(const Key& from, const Key& to)
{
    if (generalsAt(to).empty()) battle["rndCitys"].set(to, 1);
    for (const Key& key : generalsAt(from))
        battle["gens"][key].set(cityId, to);
    markOwners();
    takeBonus(to);
}

void Battle::takeBonus(const Key& place)
{
    const Key attribute = bonusAt(place);
    const bool isOwn = ownerOf(place) == player_.uid();
    if (!attribute || !(isOwn || limit(tables, "enemyEatExtLmtPts"))) return;
    const Value all = battle.ensure("extStLmtPts");
    all.ensure("spent").set(place, 1);
    if (!isOwn) return;

    all.set("times", rt::toInt(all["times"]) + 1);
    battle["acts"]["act0"].set("bonus", attribute);
    for (const Key& key : generalsAt(place))
        addTo(all.ensure("ptsGet", key), attribute, limit(tables, "extLmtPts"));
}

// What those places have brought counts only with a victory.
void Battle::raiseLimits()
{
    const Value atHome = generalsOf(player_);
    for (const auto& [key, points] : battle["extStLmtPts"]["ptsGet"].entries())
        for (const auto& [attribute, more] : points.entries())
            if (atHome.has(key)) addTo(atHome[key], attribute.text() + "ExtLmt", more.number());
}

// --- Its fights

// One who has left the player's service meanwhile fights on with what the battle knows of him.
Side Battle::sideAt(const Key& place) const
{
    const bool isOwn = ownerOf(place) == player_.uid();
    const Value atHome = isOwn ? generalsOf(player_) : rt::record();
    Side side{.uid = ownerOf(place), .generalsArea = isOwn ? player_.worldKey() : ""};
    for (const Key& key : generalsAt(place)) {
        const Value role = rules::roleOfGeneral(tables, atHome.has(key) ? atHome : battle["gens"], key, player_.now());
        role.set(hp, battle["gens"][key][hp]);
        if (!isOwn) role.erase("expMax");
        side.roleArr.push(role);
    }
    side.scene = seatedInOrder(side.roleArr.size());
    return side;
}

// The player's side is always the first, so that nothing waits on a clock; who attacks has the first turn.
void Battle::openFightFor(const std::vector<Key>& path)
{
    const bool isOwn = ownerOf(path.front()) == player_.uid();
    const Value fight = openFight(
        player_.realm(),
        {.area = player_.worldKey(),
         .fightType = "Battle",
         .scene = rules::textOrEmpty(places[path.back()]["scene"]),
         .maxTurn = limit(tables, "ftRndNumLmt"),
         .feature = NAME,
         .notes = rt::record({{"batId", id_}, {"from", path.front()}, {"to", path.back()}}),
         .fields = rt::record(
             {{"fightTopTip", rt::textOf(rowOf(player_.realm(), id_)["name"], " · ", places[path.back()]["name"])}}),
         .leavesWounds = false},
        sideAt(isOwn ? path.front() : path.back()), sideAt(isOwn ? path.back() : path.front()));
    fight.set("turn", isOwn ? 0 : 1);
    battle.set("fight", rt::record({{"fightId", fight["id"]}, {state, running}}));
    battle.set("curCtrlMaster", "");
}

void Battle::settleFight(const FightEnd& end)
{
    const Key from = rules::keyOf(end.notes["from"]), to = rules::keyOf(end.notes["to"]);
    const bool isWon = end.result["winner"] == 0, hasFled = !isWon && end.fight["finishType"] != byTurnLimit;
    battle.set("curCtrlMaster", ownerOf(from));
    battle.erase("fight");
    for (const int team : {0, 1})
        for (const Value role : end.fight["nowTeam"][team]["member"].items()) {
            const Value general = battle["gens"][role["gid"]];
            const double share = role[hp].number() / role["maxHp"].number() * (hasFled && !team ? leftAfterFlight : 1);
            if (general.isRecord()) general.set(hp, std::ceil(general[hp].number() * std::clamp(share, 0.0, 1.0)));
        }
    teachThoseAbroad(end);

    const bool isTaken = generalsAt(to).empty() && !generalsAt(from).empty();
    tell("fought", isTaken ? std::vector{from, to} : std::vector{from});
    isTaken ? arrive(from, to) : markOwners();
    if (isWon) {
        const Value spoils = rolledPackage(player_.realm(), tables.settings("battle")["fightRwd"]);
        const Value all = battle.ensure("ftRwds");
        player_.give(spoils);
        end.result.set("rwdArr", spoils);
        all.set(rt::textOf("r", rt::toInt(all["rwdNum"])), rt::deepCopy(spoils));
        all.set("rwdNum", rt::toInt(all["rwdNum"]) + 1);
    }
    passOn();
}

// The fight itself hands experience only to the generals of his own world.
void Battle::teachThoseAbroad(const FightEnd& end) const
{
    for (const Value role : end.fight["nowTeam"][0]["member"].items()) {
        const auto general = player_.realm().area(player_.pvpKey()).general(player_.uid(), rules::keyOf(role["gid"]));
        if (!general.isRecord()) continue;
        general.setExperience(general.experience() + rt::toInt(role["expAdd"]));
        end.result["exp"].set(rules::keyOf(role["gid"]), rt::toInt(role["expAdd"]));
    }
}

// --- Turns, rounds and the end

void Battle::passOn()
{
    for (const Value general : battle["gens"].items())
        if (general["isMain"].truthy() && general[hp].number() <= 0)
            return finish(general[masterId] == enemy ? WON : MAIN_FELL);

    const std::string side = battle["curCtrlMaster"].text();
    if (!std::ranges::all_of(placesOf(side), [&](const Key& place) { return hasActed(place); })) return;
    const int round = rt::toInt(battle["rndIndex"]) + (side == enemy);
    if (round >= limit(tables, "batRndNumLmt")) return finish(OUT_OF_ROUNDS);
    battle.set("rndIndex", round);
    battle.set("curCtrlMaster", side == enemy ? player_.uid() : enemy);
    if (side == enemy) battle.set("rndCitys", rt::record());
}

void Battle::giveUp()
{
    tell("giveUp");
    finish(GAVE_UP);
}

void Battle::finish(Outcome outcome)
{
    battle.set(state, complete);
    battle.set("stateLastTime", player_.now());
    battle.set("curCtrlMaster", "");
    battle[extPm].set("outcome", int(outcome));
    if (outcome != WON) return battle.ensure("extStLmtPts").erase("ptsGet"); // his client lists it as gained
    raiseLimits();
    reward();
}

void Battle::reward()
{
    const Value progress = player_.block(block).ensure("biographyV1", "bioBatRd", id_);
    const Value rwdId =
        tables.settings("biography")["rwd"][progress["g"].truthy() ? "bioBatOtherRwd" : "bioBatFirstTimeCompRwd"];
    const Value paid = rolledPackage(player_.realm(), rwdId);
    player_.give(paid);
    battle[extPm].set("rwds", paid);

    if (battle[extPm]["type"] == kingsBattle)
        progress.set("kingFtComplete", 1);
    else
        player_.countToday(progress["f"].truthy() ? "bioBatRFTimes" : "bioBatComNum");
    for (const Key counter : {"f", "g"})
        progress.set(counter, rt::toInt(progress[counter]) + 1);
    progress.set("fLastTime", player_.now());
}

// --- Commands

// He has missed a version, and the next change would not fit what he holds: he gets the block whole.
[[noreturn]] void refuseAsBehind(Player& player)
{
    throw Refusal{"he has not seen the last action", [&player] {
                      Push whole{
                          .number = NetCCmdType::GET_USR_DATA, .area = player.personalKey(), .uid = player.uid()};
                      whole.add(rt::textOf(block), player.block(block));
                      player.realm().add(std::move(whole));
                  }};
}

void go(const Player& player, Battle& battle, const Value& ask)
{
    const auto movers = genKeysOf(ask["gids"]);
    const Key from = movers.empty() ? Key() : rules::keyOf(battle.battle["gens"][movers[0]][cityId]);
    if (battle.ownerOf(from) != player.uid() || !std::ranges::is_permutation(movers, battle.generalsAt(from)))
        refuse("not the generals of one of his riders");
    const Value bonus = rules::atLevel(battle.tables.table("vipInfo")["bioExtStepNum"]["data"], player.vipLevel());
    battle.play(from, rules::keyOf(ask["cityKey"]), Board::limit(battle.tables, "moveStepLmt") + rt::toInt(bonus));
}

// {batId, act: "go" with cityKey and gids, "enemy" or "giveUp", timeStamp: of the version that he has seen}
void act(Player& player, const Value& ask)
{
    Battle battle(player, rules::keyOf(ask["batId"]));
    if (battle.battle.isRecord() && ask.has(stamp) && ask[stamp] != battle.battle[stamp]) refuseAsBehind(player);
    if (!battle.isRunning()) refuse("no such battle is running");
    if (battle.battle.has("fight")) refuse("its fight is not over");

    if (ask["act"] == "giveUp") return battle.giveUp();
    if (ask["act"] == "go") return go(player, battle, ask);
    if (ask["act"] != "enemy") refuse(rt::textOf("no such action: ", ask["act"]));
    const auto [from, to] = opponentsOrder(battle, player.uid());
    battle.play(from, to, 1);
}

void fightEnded(Realm& realm, const FightEnd& end)
{
    Player player = realm.player(rt::toText(end.fight["startTeam"][0]["id"]));
    if (Battle battle(player, rules::keyOf(end.notes["batId"])); battle.isRunning()) battle.settleFight(end);
}

// {uid, batId} with all his generals or with "gids", and without any cost; "round" says in which it begins.
void battleVerb(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    auto genKeys = genKeysOf(ask["gids"]);
    if (genKeys.empty())
        for (const auto& [key, general] : player.generals().entries())
            if (!general.has("cfg")) genKeys.push_back(key); // his king stays at home
    beginBattle(player, rules::keyOf(ask["batId"]), genKeys);
    player.block(block)["battlesV1"][ask["batId"]].set("rndIndex", rt::toInt(ask["round"]));
}

} // namespace

void beginBattle(Player& player, const Key& batId, const std::vector<Key>& genKeys, int type)
{
    Realm& realm = player.realm();
    const auto& tables = realm.content().tables();
    const auto now = realm.clock().seconds();
    const Value row = rowOf(realm, batId), battles = player.block(block).ensure("battlesV1");
    if (!row["enemies"].size() || !tables.table("smallMap")[row["map"]["id"]].isRecord())
        refuse("no such battle: " + batId.text());
    if (genKeys.empty()) refuse("nobody is to fight");

    const Value atHome = generalsOf(player), own = rt::record();
    for (const Key& key : genKeys) {
        if (!atHome.has(key) || own.has(key)) refuse("not his general, or named twice: " + key.text());
        own.set(key, rt::record({{"id", atHome[key]["id"]},
                                 {masterId, player.uid()},
                                 {hp, std::max(rules::trainedValue(tables, atHome[key], hp), 1)},
                                 {"pow", rules::fightPower(tables, atHome[key], atHome, now)}}));
    }
    own[genKeys.front()].set("isMain", 1);

    const double stampBefore = rt::finiteOr(battles[batId][stamp], 0);
    for (const auto& [id, other] : battles.entries()) {
        if (other[state] == running) refuse("he is in a battle already", "refusal_inFight");
        battles.erase(id);
    }
    battles.set(batId, rt::record({{"batType", 0},
                                   {state, running},
                                   {"stateLastTime", now},
                                   {stamp, std::max(double(now), stampBefore + 1)},
                                   {"mapId", row["map"]["id"]},
                                   {extPm, rt::record({{"type", type}})},
                                   {"curCtrlMaster", player.uid()},
                                   {"rndIndex", 0}}));
    Battle(player, batId).drawUp(own, enemiesOf(realm, row));
}

int recommendedPower(const Realm& realm, const Key& batId)
{
    double power = 0;
    for (const Value general : enemiesOf(realm, rowOf(realm, batId)).items())
        power += general["pow"].number();
    return int(power * recommendedShare);
}

extern const Feature biography;
const Feature biography{.name = NAME,
                        .fightEnded = &fightEnded,
                        .commands = {{NetCCmdType::DO_MINI_BATTLE_ACTION_V1, &act}},
                        .verbs = {{"battle", &battleVerb}}};

} // namespace server
