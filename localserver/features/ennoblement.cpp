// The ennoblement war: signing up, a run of rounds in which wounds stay, and a prize by rank.
//
// A player's run stands in "fenghouDt" of his main block; his team, slogan and revivals among his hidden data. Those
// whom nobody plays have no record: how they fare follows from their strength and from the time.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "localserver/Arena.h"
#include "localserver/Feature.h"
#include "localserver/Names.h"
#include "localserver/features/chat.h"
#include "localserver/features/training.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
using rules::WarPeriod;

constexpr int waves = 2;
constexpr int oneIsAbsentIn = 7; // of those whom nobody plays, in each season

// clang-format off
constexpr const char* slogans[]{
    "封侯非我意 但愿海波平", "九级台阶 一步不让", "来者皆是客 下台不送", "此番不取侯印不还",
    "十年磨一剑", "承让承让", "我先上 你们随意", "输了就回去种豆", "今夜星光正好", "马已喂饱 刀已磨快",
    "台上见", "谁挡路 谁让路", "只求不是第一轮", "侯府的匾都写好了", "打不过就跑", "老夫尚能一战",
    "听说参加就有赏"};
// clang-format on

WarPeriod periodOf(const Player& player) { return WarPeriod::at(player.tables(), Clock::calendar, player.now()); }
Value seenRun(const Player& player) { return player.seenMain()["fenghouDt"]; }
Value runOf(const Player& player) { return player.main()["fenghouDt"]; }
Value notesOf(const Player& player) { return player.hidden().ensure("fenghou"); }
void tell(Player& player, std::string_view key, const Value& value)
{
    player.signal(NetCCmdType::FENG_HOU_ACTION, value, key);
}

// --- Entrants

struct Entrant
{
    Player player;
    Value team;
    int power = 0;
    std::string slogan = {};
    int rounds = 0, revivals = 0;

    Value record() const
    {
        return rt::record({{"uid", player.uid()}, {"nickName", player.name()}, {"totalPower", power}, {"tip", slogan}});
    }
};
using Entrants = std::vector<Entrant>;

// The strongest wins all rounds or all but one by the end of the battle days, the weakest one or two.
void letResidentsFight(Entrants& residents, const WarPeriod& period)
{
    if (period.state == WarPeriod::SIGN_UP) return;
    for (Entrant& one : residents) {
        const auto now = one.player.now();
        const double passed =
            period.state == WarPeriod::REWARD ? 1 : double(now - period.start) / double(period.end - period.start);
        const auto weaker =
            std::ranges::count_if(residents, [&](const Entrant& other) { return other.power < one.power; });
        const int luck = Realm::residentIndex(one.player.uid()) * 5 + period.version,
                  all = rules::warRounds(one.player.tables());
        const double reach = 1 + luck % 2 + (all - 1.5) * double(weaker) / double(residents.size());
        one.rounds = std::min(int(reach * std::sqrt(passed)), all);
        one.revivals = std::min(luck % 3, one.rounds / 3);
    }
}

// Those whom nobody plays first.
Entrants entrantsFor(const Player& asker)
{
    const WarPeriod period = periodOf(asker);
    Entrants residents, players;
    for (const Player& player : asker.realm().players()) {
        if (const int index = Realm::residentIndex(player.uid()); index >= 0) {
            const Value team = bestTeam(player, {}, waves);
            const auto turn = std::size_t(index + period.version);
            if (turn % oneIsAbsentIn && team["roleArr"].size())
                residents.push_back({player, team, powerOfTeam(player, team), slogans[turn % std::size(slogans)]});
        } else if (rules::hasSignedUp(seenRun(player), period.version)) {
            const Value notes = notesOf(player), team = livingTeam(player, notes["team"]);
            players.push_back({player, team, team["roleArr"].size() ? powerOfTeam(player, team) : 0,
                               rules::textOrEmpty(notes["slogan"]), rt::toInt(seenRun(player)["rounds"]),
                               rt::toInt(notes["revivals"])});
        }
    }
    letResidentsFight(residents, period);
    residents.insert(residents.end(), players.begin(), players.end());
    return residents;
}

int indexIn(const Entrants& entrants, const std::string& uid) // -1: he is not there
{
    const auto found = std::ranges::find_if(entrants, [&](const Entrant& one) { return one.player.uid() == uid; });
    return found == entrants.end() ? -1 : int(found - entrants.begin());
}

// By rounds won, then by fewer revivals, then by power.
Entrants ranked(Entrants entrants)
{
    std::ranges::stable_sort(entrants, std::greater(),
                             [](const Entrant& one) { return std::tuple(one.rounds, -one.revivals, one.power); });
    return entrants;
}

// Those nearest to him in power, the weakest first.
Entrants opponentsOf(const Player& player, Entrants entrants)
{
    const int own = rt::toInt(notesOf(player)["power"]);
    std::erase_if(entrants,
                  [&](const Entrant& one) { return one.player.uid() == player.uid() || !one.team["roleArr"].size(); });
    std::ranges::stable_sort(entrants, {}, [&](const Entrant& one) { return std::abs(one.power - own); });
    while (std::ssize(entrants) > rules::warOpponents(player.tables()))
        entrants.pop_back();
    std::ranges::stable_sort(entrants, {}, &Entrant::power);
    return entrants;
}

Value listOf(const Entrants& entrants)
{
    const Value list = rt::array();
    for (const Entrant& entrant : entrants)
        list.push(entrant.record());
    return list;
}

// --- What he is told

void sendSeason(Player& player, const Value& = {})
{
    const WarPeriod period = periodOf(player);
    const Entrants entrants = entrantsFor(player);
    tell(player, "fenghoushiqi",
         rt::record({{"nowTS", player.now()},
                     {"version", period.version},
                     {"state", period.state},
                     {"maxListNum", entrants.size()},
                     {"rankIndex", indexIn(ranked(entrants), player.uid())},
                     {"curIndex", indexIn(entrants, player.uid())}}));
}

void sendEntrants(Player& player, const Value& = {})
{
    tell(player, "allEnterUids", rt::record({{"list", listOf(entrantsFor(player))}}));
}

// {uid}
void sendTeam(Player& player, const Value& ask)
{
    const Entrants entrants = entrantsFor(player);
    const int index = indexIn(entrants, rules::textOrEmpty(ask["uid"]));
    if (index < 0) refuse("he has not signed up");
    const Entrant& entrant = entrants[std::size_t(index)];
    tell(player, "fenghouUserInfo", rt::record({{"fenghouObj", lineUpOf(entrant.player, entrant.team)}}));
}

void sendStandings(Player& player, const Value&)
{
    const Value rows = rt::array();
    for (const Entrant& entrant : ranked(entrantsFor(player))) {
        const Value row = entrant.record();
        row.set("index", rows.size());
        row.set("rounds", entrant.rounds);
        row.set("revivals", entrant.revivals);
        rows.push(row);
    }
    tell(player, "fenghouJFList", rt::record({{"list", rows}}));
}

// --- His run

void require(const Player& player, WarPeriod::State state)
{
    const WarPeriod period = periodOf(player);
    if (period.state != state) refuseAloud("fenghou_no_period");
    if (!rules::hasSignedUp(seenRun(player), period.version)) refuseAloud("fenghou_c_noBMNoIn");
    if (state != WarPeriod::SIGN_UP && std::ssize(entrantsFor(player)) < rules::leastEntrants(player.tables()))
        refuse("too few have signed up", "refusal_tooFewEntrants");
}

// Those of his team who are in the shared world. They fight again when they have come home.
std::vector<Key> awayFrom(const Player& player)
{
    const Value there = player.realm().peek(player.pvpKey()).generalsOf(player.uid());
    std::vector<Key> keys;
    for (const Value key : notesOf(player)["team"]["roleArr"].items())
        if (there.has(rules::keyOf(key))) keys.push_back(rules::keyOf(key));
    return keys;
}

void tellWhoIsAway(const Player& player)
{
    const int away = int(awayFrom(player).size());
    if (rt::toInt(notesOf(player)["toldAway"]) == away) return;
    notesOf(player).set("toldAway", away);
    if (away) notify(player, "fenghou_away", rt::record({{"num", away}}));
}

// Each comes to his next fight with all the troops that he has by then, also who is wounded or away now. Empty seats
// count as fallen, or a small team would never be beaten.
void heal(const Player& player)
{
    const Value blood = rt::record(), team = notesOf(player)["team"];
    const auto away = awayFrom(player).size();
    if (!livingTeam(player, team)["roleArr"].size())
        refuseAloud(away ? "fenghou_away" : "map_fight_noGen", rt::record({{"num", away}}));
    for (const Value key : team["roleArr"].items())
        blood.set(rules::keyOf(key), std::numeric_limits<int>::max());
    while (blood.size() < rules::warSeats)
        blood.set(rt::textOf("seat", blood.size()), 0);
    runOf(player).set("bloodListObj", blood);
}

// Whoever has left him since has fallen.
Value survivorsOf(const Player& player)
{
    const Value blood = runOf(player)["bloodListObj"], living = livingTeam(player, notesOf(player)["team"]);
    const auto away = awayFrom(player);
    for (const auto& [key, health] : blood.entries())
        if (living["roleArr"].indexOf(key) < 0 && !std::ranges::count(away, key)) blood.set(key, 0);
    return teamWithout(living, [&](const Value& key) { return blood[key] == 0; });
}

void sendOpponents(Player& player, const Value& = {})
{
    const Entrants entrants = entrantsFor(player);
    const int own = indexIn(entrants, player.uid());
    if (own < 0) refuse("he has not signed up");
    survivorsOf(player);
    tellWhoIsAway(player);
    tell(player, "selectToAttackList",
         rt::record(
             {{"list", listOf(opponentsOf(player, entrants))}, {"selfObj", entrants[std::size_t(own)].record()}}));
}

// A team. Its power is reckoned here.
void signUp(Player& player, const Value& ask)
{
    const WarPeriod period = periodOf(player);
    if (period.state != WarPeriod::SIGN_UP) refuseAloud("fenghou_no_period");
    const Value team = teamIn(ask, waves), notes = notesOf(player);
    notes.set("power", powerOfTeam(player, team));
    notes.set("team", team);
    notes.set("revivals", 0);
    player.main().set("fenghouDt", rt::record({{"version", period.version},
                                               {"inList", 1},
                                               {"fightId", ""},
                                               {"rounds", 0},
                                               {"roundIndex", 0},
                                               {"reward", 0}}));
    heal(player);
    sendEntrants(player);
    sendSeason(player);
}

// {str}
void setSlogan(Player& player, const Value& ask)
{
    require(player, WarPeriod::SIGN_UP);
    const std::string slogan = freeName(player, rt::trim(ask["str"].text()), rules::longestSlogan(player.tables()));
    player.pay(rules::goldCost(rt::toInt(player.tables().settings("fenghou")["modifyKouHaoCost"])));
    notesOf(player).set("slogan", slogan);
    sendEntrants(player);
    sendSeason(player);
}

// With that share of his power and troops, as the player was told. Agility multiplies the power, and so it stays.
Value scaledRival(const Value& role, double share)
{
    const Value copy = rules::scaledFighter(role, share, share);
    copy.set("agi", role["agi"]);
    for (const Key field : {"str", "zhanli"})
        copy.set(field, rt::toInt(role[field].number() * share));
    copy.set("hp", std::max(copy["hp"].number(), 1.0));
    return copy;
}

// No city names this fight: his screen starts it. The opponent is the one that his record points at.
void fight(Player& player, const Value&)
{
    require(player, WarPeriod::BATTLE);
    const Value run = runOf(player), team = survivorsOf(player);
    const int rounds = rt::toInt(run["rounds"]);
    if (rounds >= rules::warRounds(player.tables())) refuseAloud("fenghou_no_round");
    if (const auto away = awayFrom(player); !team["roleArr"].size() && !away.empty())
        refuseAloud("fenghou_away", rt::record({{"num", away.size()}}));
    if (fightOfAttacker(player.realm(), player.uid()).isRecord()) refuseAloud("ywt_no_secondFight");

    const Side own = sideOfTeam(player, team);
    std::vector<double> shares; // of his troops that each has left
    for (const Value role : own.roleArr.items()) {
        const double health = std::min(run["bloodListObj"][role["gid"]].number(), role["hp"].number());
        shares.push_back(health / role["hp"].number());
        role.set("hp", health);
    }
    const Entrants opponents = opponentsOf(player, entrantsFor(player));
    if (opponents.empty()) refuse("he has no opponent");
    const Entrant& opponent = opponents[std::min(std::size_t(rt::toInt(run["roundIndex"])), opponents.size() - 1)];
    const Side other = sideOfTeam(opponent.player, opponent.team);
    const double scale = rules::warPowerScale(player.tables(), rounds);
    for (int i = 0; i < other.roleArr.size(); ++i)
        other.roleArr.set(i, scaledRival(other.roleArr[i], scale));

    const std::string city = game::ConMissionBase::atvDefCityKey(player.tables().settings("mission"));
    const Value opened = openFight(player.realm(),
                                   {.area = player.worldKey(),
                                    .fightType = "FengHou",
                                    .feature = "ennoblement",
                                    .fields = rt::record({{"cityId", city}}),
                                    .leavesWounds = false},
                                   own, other);
    for (const char* state : {"startTeam", "nowTeam"}) // so that their bars show the wounds
        for (std::size_t i = 0; const Value role : opened[state][0]["member"].items())
            role.set("maxHp", std::round(role["maxHp"].number() / shares.at(i++)));
    run.set("fightId", opened["id"]);
    tell(player, "startFHToFight", rt::record());
}

// The last round is fought against the last of the list.
void fightEnded(Realm& realm, const FightEnd& end)
{
    const Player player = realm.player(rt::toText(end.fight["nowTeam"][0]["id"]));
    const Value run = runOf(player);
    if (run["fightId"] != end.fight["id"]) return;
    run.set("fightId", "");
    for (const Value role : end.fight["nowTeam"][0]["member"].items())
        run["bloodListObj"].set(rules::keyOf(role["gid"]), role["hp"]);
    if (end.result["winner"] != 0) return;

    const int rounds = rt::toInt(run["rounds"]) + 1, last = std::max(rules::warRounds(player.tables()) - 1, 1);
    run.set("rounds", rounds);
    run.set("roundIndex", std::min(rounds, last) * (rules::warOpponents(player.tables()) - 1) / last);
}

void revive(Player& player, const Value&)
{
    require(player, WarPeriod::BATTLE);
    if (survivorsOf(player)["roleArr"].size()) refuse("his team is not beaten");
    heal(player); // first: who has nobody at home needs no gold
    const int forFree = rt::toInt(player.main().privilege("fhtFuHuoExtTimesLmt")); // in each war
    if (rt::toInt(notesOf(player)["revivals"]) >= forFree)
        player.pay(rules::goldCost(rt::toInt(player.tables().settings("fenghou")["aliveCost"])));
    notesOf(player).set("revivals", rt::toInt(notesOf(player)["revivals"]) + 1);
    sendOpponents(player);
}

void claim(Player& player, const Value&)
{
    require(player, WarPeriod::REWARD);
    const Value run = runOf(player);
    if (run["reward"].truthy()) refuseAloud("ywt_no_secondPrize");
    run.set("reward", 1);
    run.set("rewardTs", player.now());
    const auto [key, position] = rules::warPrizeOf(indexIn(ranked(entrantsFor(player)), player.uid()));
    givePrize(player, key, position);
    sendSeason(player);
}

// In the order of rules::WarRequest.
constexpr Feature::Command requests[]{&signUp,        &sendEntrants, &sendTeam,      &setSlogan, &sendSeason,
                                      &sendOpponents, &fight,        &sendStandings, &revive,    &claim};

// {type, ...}
void act(Player& player, const Value& ask) { requests[choiceAmong(ask["type"], std::size(requests))](player, ask); }

// Everybody hears once of each period.
void tellOfPeriod(Realm& realm, const WarPeriod& period)
{
    const std::string now = rt::textOf(period.version, " ", int(period.state));
    if (realm.peek("hiddenall")["fenghouTold"] == now) return;
    realm.hidden().set("fenghouTold", now);
    announce(realm, systemLine(realm, rt::textOf("fenghou_news", int(period.state))));
}

// A fight that outlasts the battle days is lost: nothing leads back into it, and it would bar all others.
void second(Player& player)
{
    const WarPeriod period = periodOf(player);
    tellOfPeriod(player.realm(), period);
    const Value run = seenRun(player);
    if (run["fightId"].truthy() && (period.state != WarPeriod::BATTLE || run["version"] != period.version))
        Fight(player.realm(), player.worldKey(), run["fightId"]).giveUp(0);
}

} // namespace

extern const Feature ennoblement;
const Feature ennoblement{.name = "ennoblement",
                          .second = &second,
                          .fightEnded = &fightEnded,
                          .commands = {{NetCCmdType::FENG_HOU_ACTION, &act}}};

} // namespace server
