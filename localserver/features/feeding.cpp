// Wine raises a general's attributes and pills his health. Both take stamina, which time and a rest bring back.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Fights.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

constexpr int superShare = 3; // the strong kinds are worth so many of the others

struct Meal
{
    int command;
    const char *isFull, *isTired, *isLacking; // keys of the texts that refuse it
    std::span<const char* const> toasts;
    int points; // of one of the normal kind

    int (*levelOf)(const Trainee& he);
    const rules::Fare& (*fareOf)(int level);
    int (*staminaOf)(const Trainee& he, int level);
    std::vector<std::pair<Key, int>> (*roomOf)(const Trainee& he, int level); // what can still grow, and by how much
};

std::vector<std::pair<Key, int>> roomForWine(const Trainee& he, int period)
{
    std::vector<std::pair<Key, int>> all;
    for (const Key key : {"cmd", "frc", "iq", "agi"}) {
        const bool isLast = period + 1 >= he.tables.settings("general")["periodNameArr"].size();
        const int own = rules::realLimit(he.record, he.cfg, key);
        const int limit = isLast ? own : std::min(own, rules::periodLimit(he.tables, period));
        if (const int room = limit - rules::trainedValue(he.tables, he.record, key); room > 0)
            all.emplace_back(key, room);
    }
    return all;
}

int healthOf(const Trainee& he) { return rules::trainedValue(he.tables, he.record, "hp"); }

std::vector<std::pair<Key, int>> roomForPills(const Trainee& he, int)
{
    const int room = rules::healthCap(he.tables, rules::postLevelOf(he.record)) - healthOf(he);
    if (room <= 0) return {};
    return {{"hp", room}};
}

constexpr const char* wineToasts[] = {"eatWine_hejiuchenggong", "eatWine_hejiuchenggong1", "eatWine_hejiuchenggong2",
                                      "eatWine_hejiuchenggong3"};
constexpr const char* pillToasts[] = {"eatDrug_chidanchenggong"};
constexpr Meal wine{NetCCmdType::HAS_DRINK,
                    "eatWine_hejiuhebudong",
                    "eatWine_tilibuzu",
                    "eatWine_meiyoujiu",
                    wineToasts,
                    8,
                    [](const Trainee& he) { return rules::periodOf(he.tables, he.record, he.cfg); },
                    &rules::wineOf,
                    [](const Trainee& he, int period) {
                        return rules::wineStamina(period,
                                                  rules::vipValue(he.tables, "drinkDisLim", he.player.vipLevel()) == 1);
                    },
                    &roomForWine};
constexpr Meal pill{NetCCmdType::HAS_PILL,
                    "eatDrug_wujiangniuchibuliaodan",
                    "eatDrug_tilibuzu",
                    "eatDrug_meiyoudan",
                    pillToasts,
                    40,
                    [](const Trainee& he) { return rules::pillStageOf(he.tables, healthOf(he)); },
                    &rules::pillOf,
                    [](const Trainee&, int) { return 1; },
                    &roomForPills};

// The key of the text that says why he can take no more; none when he can.
const char* obstacleTo(const Meal& meal, const Trainee& he, int level, bool isSuper, int kept)
{
    if (meal.roomOf(he, level).empty()) return meal.isFull;
    if (he.player.bag().count(meal.fareOf(level).id(isSuper)) <= 0) return meal.isLacking;
    return he.stamina().points - kept < meal.staminaOf(he, level) ? meal.isTired : nullptr;
}

// Up to so many, and no further than his present level, and so much stamina is kept. Type -1: he took none.
Value feed(const Meal& meal, const Trainee& he, int wanted, bool isSuper, int kept = 0)
{
    const int level = meal.levelOf(he), stamina = meal.staminaOf(he, level);
    const std::string_view id = meal.fareOf(level).id(isSuper);
    const Value result = rt::record({{"gid", he.key}, {"propId", id}, {"needTl", stamina}}), added = rt::record();
    const char* obstacle = obstacleTo(meal, he, level, isSuper, kept);
    int taken = 0;
    for (; taken < wanted && meal.levelOf(he) == level && !obstacleTo(meal, he, level, isSuper, kept); ++taken) {
        const auto room = meal.roomOf(he, level);
        const auto& [key, most] = room[std::size_t(rt::randomIndex(int(room.size())))];
        const int gain = std::min(most, meal.points * (isSuper ? superShare : 1));
        he.player.pay(game::GRwdCost::addPropToParam(id, 1));
        he.spendStamina(stamina);
        he.record.set(key, rules::trainedValue(he.tables, he.record, key) + gain);
        // Growth outlasts his wounds. But a pill weaker than he takes with all his men only heals.
        if (const Value wound = he.record["wound"]; key == "hp" && wound.isRecord()) {
            const int full = rt::toInt(wound["full"]), cap = rules::healthCap(he.tables, rules::postLevelOf(he.record));
            if (rules::pillStageOf(he.tables, full) == level) wound.set("full", full + std::clamp(cap - full, 0, gain));
        }
        added.set(key, rt::toInt(added[key]) + gain);
    }
    result.set("type", obstacle ? -1 : 0);
    result.set("num", taken);
    result.set("msg", obstacle ? obstacle : meal.toasts[std::size_t(rt::randomIndex(int(meal.toasts.size())))]);
    if (obstacle) return result;
    result.set("rtnAddObj", added);
    if (&meal == &wine) he.player.count("drinkWine");
    result.set("isNoTiLi", int(he.stamina().points >= stamina)); // else he is told what his stamina went for
    if (&meal == &wine && meal.levelOf(he) > level) result.set("periodIndex", meal.levelOf(he));
    return result;
}

// {gids: [{gid, num, isSuper}]} -> {gids: [result]}. The level that the client names is only what it believes.
template <const Meal& meal>
void serve(Player& player, const Value& ask)
{
    const Value order = ask["gids"][0];
    const Value result =
        feed(meal, Trainee(player, order["gid"]), std::max(rt::toInt(order["num"]), 1), order["isSuper"] == 1);
    const auto answer = [&player, result] { player.signal(meal.command, rt::record({{"gids", rt::array({result})}})); };
    if (result["type"] == -1) throw Refusal{rt::toText(result["msg"]), answer};
    answer();
}

// Pills are for those who cannot wait.
void heal(Player& player)
{
    for (const std::string& area : {player.worldKey(), player.pvpKey()})
        healWounds(player.realm(), area, player.uid());
}

// --- The banquet

// As much as he can take and still go into a fight, the strong kind first; and one line about it.
Value entertain(const Trainee& he, std::span<const Meal* const> meals)
{
    const Value added = rt::record();
    Value obstacle;
    std::string missing; // of the grade that he has come to
    for (const Meal* meal : meals) {
        for (int level = -1; level < meal->levelOf(he);) { // whoever rises goes on with the next grade
            level = meal->levelOf(he);
            for (const bool isSuper : {true, false}) {
                if (meal->levelOf(he) > level) break;
                const Value result = feed(*meal, he, he.stamina().points, isSuper, rules::attackPoints);
                if (!obstacle.truthy() || !(result["msg"] == meal->isFull)) obstacle = result["msg"];
                if (result["msg"] == meal->isLacking)
                    missing = rt::toText(he.player.texts("propCon")[rules::keyOf(result["propId"])]["name"]);
                for (const auto& [key, gain] : result["rtnAddObj"].entries())
                    added.set(key, rt::toInt(added[key]) + rt::toInt(gain));
            }
        }
    }
    std::string gains;
    for (const auto& [key, gain] : added.entries())
        gains += rt::textOf(gains.empty() ? "" : " ", he.tables.settings("general")["status"][key]["name"], "+", gain);
    const auto lacks = [&](const char* Meal::* why) { return obstacle == wine.*why || obstacle == pill.*why; };
    const std::string excuse = lacks(&Meal::isTired)     ? "体力不支，未能入席"
                               : lacks(&Meal::isLacking) ? "空坐一席，库中没有" + missing
                                                         : "已无可再进";
    return rt::record({{"gid", he.key}, {"msgl", he.name() + (gains.empty() ? excuse : "尽兴而归：" + gains)}});
}

// {gids, cmdType: 0 wine, 1 pills, 2 both} -> {msgArr: [{gid, msgl}]}. Guests also come from the shared world.
void banquet(Player& player, const Value& ask)
{
    static constexpr const Meal* both[] = {&pill, &wine}; // or nobody would have the stamina left to heal
    const auto& tables = player.tables();
    const auto standing = player.standing();
    const int kind = choiceAmong(ask["cmdType"], 3);
    const bool isPrivileged = player.main().privilege("dyqcExtNumLmt") == 1;

    if (ask["gids"].size() > rules::banquetFor(tables, rules::Holdings(standing).cities(), isPrivileged).guests)
        refuse("too many guests");

    const auto meals = kind == 2 ? std::span(both).subspan(0) : std::span(both).subspan(std::size_t(1 - kind), 1);
    const Value results = rt::array(), seen = rt::record();
    for (const Value key : ask["gids"].items()) {
        const Trainee he(player, key, player.generals()[key].isRecord() ? player.worldKey() : player.pvpKey());
        if (!seen.has(he.key)) results.push(entertain(he, meals));
        seen.set(he.key, true);
    }
    player.signal(NetCCmdType::DO_DYQC_WINE, rt::record({{"msgArr", results}}));
}

} // namespace

void rest(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);

    const Value last = he.record["xiuzhengObj"];
    const int rests = player.isToday(last["xiuzhengTimeTs"]) ? rt::toInt(last["xiuzhengTimes"]) : 0;
    const rules::Stamina stamina = he.stamina();
    if (rests >= rules::restsADay.in(he.tables)) refuse("he has rested enough today", "refusal_doneToday");
    if (stamina.points == stamina.cap) refuse("he is not tired", "refusal_notTired");
    if (rests >= rules::freeRests.in(he.tables)) player.pay(rules::goldCost(rules::restPrice.in(he.tables)));
    he.spendStamina(stamina.points - stamina.cap);
    he.record.set("xiuzhengObj", rt::record({{"xiuzhengTimes", rests + 1}, {"xiuzhengTimeTs", he.now}}));
}

extern const Feature feeding;
const Feature feeding{.name = "feeding",
                      .second = &heal,
                      .commands = {{NetCCmdType::HAS_DRINK, &serve<wine>},
                                   {NetCCmdType::HAS_PILL, &serve<pill>},
                                   {NetCCmdType::DO_DYQC_WINE, &banquet}}};

} // namespace server
