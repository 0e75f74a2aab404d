#include "localserver/Fights.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "basic/usrdtsystem/rules/fight/StoryFights.h"
#include "localserver/Feature.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Random.h"

#include <set>

namespace server {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

// In seconds
constexpr int timeToChoose = 30, timeToLoad = 10, computersPause = 2;
constexpr int keptAfterEnd = 120; // for those who still watch its last turn
constexpr int slowestFrameRate = 30;

constexpr double lightWounds = 0.5;               // of all
constexpr double troopsForGrade[] = {0.35, 0.65}; // the share that the winner must have left for grades 1 and 2

const Key fightDataAll{"fightDataAll"}, fights{"fights"}, deadline{"inputDeadline"}, watchUids{"watchUids"},
    seed{"seed"}, turns{"turns"}, seedOfAll{"fightSeed"}, begun{"fightsBegun"};

Value playerRecord(const Side& side, const Value& settings)
{
    for (const Value role : side.roleArr.items())
        role.set("masterId", side.uid);
    return rt::record({{"id", side.uid},
                       {"skillDot", settings["skillDot"]},
                       {"skillDotMax", settings["skillDotMax"]},
                       {"roleArr", side.roleArr},
                       {"scene", side.scene},
                       {"master", side.master}});
}

double sumOf(const Value& team, const Key& name)
{
    double sum = 0;
    for (const Value role : team["member"].items())
        sum += role[name].number();
    return sum;
}

// Of the next fight that he begins.
double drawSeed(Realm& realm, const std::string& attacker)
{
    const Value hidden = realm.hidden(), counts = hidden.ensure(begun);
    counts.set(attacker, counts[attacker].number() + 1);
    const auto digest =
        rt::digest::md5(rt::bytesOf(rt::textOf(hidden[seedOfAll], " ", attacker, " ", counts[attacker])));
    return double(std::stoull(digest.substr(0, 13), nullptr, 16));
}

std::uint64_t seedOfTurn(double seed, int turn) { return rt::nthNumber(std::uint64_t(seed), std::uint64_t(turn)); }

Value fightIn(Realm& realm, const std::string& area, const Value& id)
{
    const Value fight = realm.area(area)[fightDataAll][id];
    if (!fight.isRecord()) refuse(rt::textOf("no such fight: ", id));
    return fight;
}

// Half of those who are out of the fight come back at once, and the others by and by: see healWounds.
void wound(const Value& general, double before, double share, std::int64_t time)
{
    const double hp = std::max(std::round(before * std::lerp(share, 1, lightWounds)), 1.0);
    const double full = std::max(before, general["wound"]["full"].number());
    general.set("hp", hp);
    general.set("wound", rt::record({{"full", full}, {"lost", full - hp}, {"since", time}}));
}

// Gives each one's experience.
Value writeBack(const Value& generals, const rules::SideRecord& start, const rules::SideRecord& now, bool leavesWounds,
                std::int64_t time)
{
    const Value gains = rt::record();
    for (int i = 0; i < now.members().size(); ++i) {
        const rules::FighterRecord role = now.member(i);
        const rules::GeneralRecord general = generals[role.general()];
        if (!general.isRecord()) continue;
        const double share = role.troops() / role.mostTroops(), gain = role["expAdd"].number();
        if (leavesWounds && share < 1) wound(general, start.member(i).troops(), share, time);
        if (gain) general.setExperience(general.experience() + gain);
        gains.set(role.general(), gain);
    }
    return gains;
}

} // namespace

void healWounds(Realm& realm, const std::string& area, const std::string& uid)
{
    const auto now = realm.clock().seconds();
    const Value generals = realm.peek(area).generalsOf(uid);
    for (const rules::GeneralRecord general : generals.items()) {
        const Value wound = general["wound"];
        const std::int64_t minutes = (now - rt::toInt64(wound["since"])) / 60;
        if (!wound.isRecord() || minutes <= 0) continue;
        realm.area(area); // it changes
        const Key city = general.city(), medic = rules::keyOf(realm.peek(area).city(city)["medicGen"]);
        const double healingMinutes = rules::GeneralRecord(generals[medic]).isIn(city.text()) ? 30 : 60;
        const double hp = general["hp"].number(), full = wound["full"].number(),
                     healed = std::ceil(wound["lost"].number() * double(minutes) / healingMinutes); // also a scratch
        general.set("hp", std::max(hp, std::min(hp + healed, full)));
        wound.set("since", rt::toInt64(wound["since"]) + 60 * minutes);
        if (general["hp"].number() >= full) general.erase("wound");
    }
}

// --- Opening

void seedFights(Realm& realm, double seed) { realm.hidden().set(seedOfAll, seed); }

Value openFight(Realm& realm, const Opening& opening, const Side& attacker, const Side& defender)
{
    if (!attacker.roleArr.size() || !defender.roleArr.size() || attacker.uid == defender.uid)
        refuse("a fight takes two sides");
    if (fightOfAttacker(realm, attacker.uid).isRecord()) refuse("he is in a fight already", "refusal_inFight");
    if (realm.has(attacker.uid)) {
        Player player = realm.player(attacker.uid);
        leaveFights(player);
    }
    const Value settings = realm.content().tables().settings("fight"), hidden = realm.hidden();
    const auto now = realm.clock().seconds();
    hidden.set("fight_id_help", hidden["fight_id_help"].number() + 1);
    const std::string id = rt::textOf(now, "_", hidden["fight_id_help"]);
    const bool isContested = realm.has(defender.uid) && realm.player(defender.uid).sees(opening.area);

    const double ownSeed = drawSeed(realm, attacker.uid);
    const Value fight = [&] {
        const rt::OwnChance chance(seedOfTurn(ownSeed, 0));
        return rules::FightRules::create_fight(realm.content().tables(), playerRecord(attacker, settings),
                                               playerRecord(defender, settings), id, now, isContested ? "pvp" : "");
    }();
    fight.set("fightType", opening.fightType);
    fight.set("cityId", opening.city);
    fight.set("maxTurn", opening.maxTurn > 0 ? Value(opening.maxTurn) : settings["maxTurn"]);
    fight.set("maxTurnType", 0);
    fight.set("attackFightTotoalPower", sumOf(fight["startTeam"][0], "zhanli"));
    fight.set("attackFightTotoalHp", sumOf(fight["startTeam"][0], "hp"));
    fight.set(watchUids, rt::array());
    if (!opening.scene.empty()) fight.set("fightCfgScene", opening.scene);
    if (opening.area.starts_with("pvp") && opening.fightType != "Story") // while it lasts, others have to wait
        fight.set(deadline, now + timeToLoad + timeToChoose);
    for (const auto& [name, value] : opening.fields.entries())
        fight.set(name, rt::deepCopy(value));
    for (const Value team : fight["nowTeam"].items()) { // a defender is absent until he says otherwise
        team.set("inputControl", team["id"] == attacker.uid && realm.has(attacker.uid) ? attacker.uid : "");
        team.set("roleMove", 0);
    }

    const auto area = realm.area(opening.area);
    const auto city = area.city(opening.city);
    area.ensure(fightDataAll).set(id, fight);
    if (city.isRecord()) city.ensure("addObj", "fightIds").set(id, rt::record({{"status", "start"}}));
    hidden.ensure(fights).set(id, rt::record({{"area", opening.area},
                                              {"attacker", attacker.uid},
                                              {seed, ownSeed}, // or a client could foretell each blow
                                              {"feature", opening.feature},
                                              {"notes", rt::deepCopy(opening.notes).orElse(rt::record())},
                                              {"leavesWounds", opening.leavesWounds},
                                              {"homes", rt::array({attacker.generalsArea, defender.generalsArea})}}));
    return fight;
}

Value openStoryFight(Player& player, const Key& fightId, const Value& team, Opening opening)
{
    Realm& realm = player.realm();
    const Value entry = realm.content().table("activefight")[fightId], wall = entry["enemy0"]["wall"];
    if (!entry.isRecord()) refuse("no such fight: " + fightId.text());
    const int most = rt::toInt(entry["fightGenMax"]);
    if (most > 0 && team["roleArr"].size() > most) refuse("too many generals");

    opening.fightType = "Story";
    if (!opening.city) opening.city = rules::keyOf(entry["city"]);
    Side enemy = sideOfFighters(realm, entry["enemy0"]);
    if (wall.isRecord())
        addWall(realm, enemy, rt::toText(realm.area(opening.area).city(opening.city).id()), wall["strength"].number());
    if (!opening.maxTurn) opening.maxTurn = rt::toInt(entry["maxTrun"]);
    opening.fields = rt::deepCopy(opening.fields).orElse(rt::record());
    opening.fields.set("storyId", fightId);
    opening.fields.set("maxTurnType", rt::toInt(entry["maxTrunType"]));
    return openFight(realm, opening, sideOfGenerals(realm, opening.area, player.uid(), team), enemy);
}

Value fightOfAttacker(Realm& realm, const std::string& uid)
{
    for (const auto& [id, kept] : realm.hidden()[fights].entries())
        if (kept["attacker"] == uid) return realm.peek(rt::toText(kept["area"]))[fightDataAll][id];
    return {};
}

bool isOnAttack(Realm& realm, const std::string& uid, const Key& genKey)
{
    const Value fight = fightOfAttacker(realm, uid);
    if (!fight.has(deadline)) return false; // it may never end
    const rules::SideRecord side = fight["startTeam"][0];
    for (const rules::FighterRecord one : side.members().items())
        if (one.general() == genKey) return true;
    return side["master"]["gid"] == genKey;
}

// --- One that is open

Fight::Fight(Realm& realm, std::string area, const Value& id)
    : FightRules(realm.content().tables(), fightIn(realm, area, id), realm.clock().seconds()),
      realm_(realm),
      area_(std::move(area))
{}

int Fight::teamOf(const std::string& uid) const
{
    for (const int team : {0, 1})
        if (nowTeam(team).uid() == uid) return team;
    return -1;
}

std::string Fight::controllerOf(int team) const { return nowTeam(team)["inputControl"].text(); }

// Nobody waits for one who has left. One who has come has his full time once the last list has been shown.
void Fight::setController(int team, const std::string& uid)
{
    if (controllerOf(team) == uid) return;
    nowTeam(team).set("inputControl", uid);
    if (!f_.has(deadline) || team != turn()) return;
    const auto now = realm_.clock().seconds(),
               shownUntil = rt::toInt64(f_["inputTime"]) + rt::toInt(f_["cmd_frame"]) / slowestFrameRate;
    f_.set(deadline, uid.empty() ? now : std::max(now, shownUntil) + timeToChoose);
}

bool Fight::allows(const Key& rule) const
{
    return rules::storyRule(realm_.content().table("activefight")[f_["storyId"]], rule).truthy();
}

void Fight::play(std::vector<rules::Input> inputs)
{
    playBy([&] { return std::move(inputs); });
}

void Fight::playAlone()
{
    playBy([this] { return rules::chooseInputs(*this, turn()); });
}

void Fight::playBy(const std::function<std::vector<rules::Input>()>& choose)
{
    const Value kept = realm_.hidden()[fights][f_["id"]];
    if (!kept.has(seed)) kept.set(seed, drawSeed(realm_, kept["attacker"].text())); // it began without one
    kept.set(turns, kept[turns].number() + 1);
    nowTeam(turn()).setChangedPlaces(false);
    {
        const rt::OwnChance chance(seedOfTurn(kept[seed].number(), rt::toInt(kept[turns])));
        if (!playTurn(choose())) refuse("these generals cannot do that");
    }
    announce();
}

void Fight::giveUp(int team)
{
    retreat(team);
    announce();
}

void Fight::askForInput(const std::string& uid) const
{
    const Value head = rt::record({{"type", "fightId"}, {"id", f_["id"]}, {"frame", 0}});
    tell(NetCCmdType::FIGHT_COMMAND, rt::array({head, rt::record({{"type", "input"}, {"frame", 0}})}), uid);
}

// The next one's time begins when the list has been shown.
void Fight::announce()
{
    tellAll(NetCCmdType::FIGHT_COMMAND, commands());
    if (isOver()) return close();
    const bool isAttended = !controllerOf(0).empty() || !controllerOf(1).empty();
    if (f_.has(deadline))
        f_.set(deadline, realm_.clock().seconds() + cmd_frame() / slowestFrameRate +
                             (isAttended ? timeToChoose : computersPause));
}

void Fight::close()
{
    const Key id = rules::keyOf(f_["id"]);
    const Value kept = realm_.hidden()[fights][id], gains = rt::array();
    const Value open = realm_.area(area_).city(rules::keyOf(f_["cityId"]))["addObj"]["fightIds"];
    realm_.hidden()[fights].erase(id);
    if (open.isRecord()) open.erase(id);

    const int winner = rt::toInt(f_["winner"]);
    const double left = sumOf(nowTeam(winner), "hp") / sumOf(nowTeam(winner), "maxHp");
    f_.set("winType", std::ranges::count_if(troopsForGrade, [&](double share) { return left >= share; }));
    for (const int team : {0, 1}) {
        const std::string home = kept["homes"][team].text();
        const Value generals = home.empty() ? Value() : realm_.area(home).generalsOf(nowTeam(team).uid());
        gains.push(writeBack(generals, startTeam(team), nowTeam(team), kept["leavesWounds"].truthy(),
                             realm_.clock().seconds()));
    }

    const Value result = rt::record({{"id", id}, {"winner", winner}, {"winType", f_["winType"]}, {"exp", gains[0]}});
    for (const Feature* feature : allFeatures())
        if (kept["feature"] == feature->name && feature->fightEnded)
            feature->fightEnded(realm_, {area_, f_, kept["notes"], result});
    tellAll(NetCCmdType::DISPATCH_FIGHT_RESULT, result);
}

void Fight::tell(int number, const Value& value, const std::string& uid) const
{
    Push push{.number = number, .area = area_, .uid = uid};
    push.add(rt::toText(f_["id"]), value);
    realm_.add(std::move(push));
}

// Only those who have it before them: a client plays whatever list it gets.
void Fight::tellAll(int number, const Value& value) const
{
    std::set<std::string> present{nowTeam(0).uid()};
    for (const Value uid : f_[watchUids].items())
        present.insert(rt::toText(uid));
    for (const std::string& uid : present)
        tell(number, value, uid);
}

// --- All of an area

void leaveFights(Player& player)
{
    for (const std::string& area : {player.worldKey(), player.pvpKey()}) {
        for (const auto& [id, seen] : player.realm().peek(area)[fightDataAll].entries()) {
            Fight fight(player.realm(), area, id);
            const Value watchers = fight.record()[watchUids];
            if (const int index = watchers.indexOf(player.uid()); index >= 0) watchers.removeAt(index);
            if (fight.teamOf(player.uid()) == 1) fight.setController(1, "");
        }
    }
}

void watchClock(Realm& realm, const std::string& area)
{
    const auto now = double(realm.clock().seconds());
    for (const auto& [id, seen] : realm.peek(area)[fightDataAll].entries()) {
        if (rules::FightRecord(seen).isOver()) {
            if (now >= seen["endTime"].number() + keptAfterEnd) realm.area(area)[fightDataAll].erase(id);
        } else if (seen.has(deadline) && now >= seen[deadline].number()) {
            Fight fight(realm, area, id);
            fight.setController(fight.turn(), "");
            fight.playAlone();
        }
    }
}

} // namespace server
