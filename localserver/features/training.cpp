// A general rises: his post and grade, his name, the tasks on which he is sent, and the way back to the beginning.
#include "localserver/features/training.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/SpeedUps.h"
#include "localserver/features/chat.h"
#include "localserver/features/generals.h"
#include "runtime/value/Random.h"

namespace server {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

constexpr const char* trained[] = {"cmd", "frc", "iq", "agi"};
constexpr int gradeShare = 20; // each grade adds this part of his born limits
constexpr int hour = 3600, experienceAnHour = 120, serviceAnHour = 20;

// Enough to try everything once: the first general has served for his first post.
void join(Player& player)
{
    constexpr std::pair<const char*, int> gifts[] = {{"prop1050", 2}, {"prop1054", 2}, {"prop1018", 1}};
    const auto& tables = player.realm().content().tables();
    if (!player.generals().has("r1")) return;
    player.generals()["r1"].set("srvPt", tables.settings("govLvTotalSrvPtArr")[1]);
    for (const auto& [id, num] : gifts)
        player.give(GRwdCost::addPropToParam(id, num));
}

// --- Post and grade

// {genKey} -> {gid}: the highest post that his service reaches.
void promote(Player& player, const Value& ask)
{
    const Trainee he(player, ask["genKey"]);
    const int level = rules::reachedLevel(he.tables.settings("govLvTotalSrvPtArr"), he.number("srvPt"));
    if (level <= rules::postLevelOf(he.record)) player.refuse("he has earned no higher post");
    player.pay(packageOf(he.tables, rules::postCostId(he.tables, level)));
    const int titles = he.tables.settings("govNameCfgArr")[he.roleType()][level].size();
    he.record.set("govPst", level * rules::postsPerLevel + rt::randomIndex(std::max(titles, 1)));
    player.signal(NetCCmdType::GEN_SET_GOV_PST, rt::record({{"gid", he.key}}));
}

// {genKey} -> {gid, cmdChange, cmdLmtChange, ...}
void raiseGrade(Player& player, const Value& ask)
{
    const Trainee he(player, ask["genKey"]);
    const int grade = he.number("grade");
    if (grade >= he.tables.settings("general")["grade"]["toGradeExtCost"].size()) player.refuse("the top grade");
    if (!rules::hasLevelForNextGrade(he.tables, he.record)) player.refuse("his level is too low");
    he.payFor(rules::levelReset, rules::gradeCost(he.tables, rules::keyOf(he.record["id"]), he.cfg, grade,
                                                  itemsHeld(player, rules::lesserGradeOrderId)));
    he.add("grade", 1);
    const Value told = rt::record({{"gid", he.key}});
    for (const std::string key : trained) {
        const int gain = rules::bornLimit(he.cfg, key) / gradeShare;
        he.record.set(key, rules::trainedValue(he.tables, he.record, key) + gain);
        he.add(key + "ExtLmt", gain);
        told.set(key + "Change", gain);
        told.set(key + "LmtChange", gain);
    }
    player.signal(NetCCmdType::GEN_GRADE_UP, told);
}

// --- Tasks

void startTask(const Trainee& he, int status)
{
    const int seconds = status % 10 == 0 ? rules::taskSeconds(he.tables, he.roleType(), status / 10 - 1) : 0;
    if (seconds <= 0) refuse("no such task");
    if (he.area != he.player.worldKey()) refuse("no tasks in the shared world");
    if (he.number("status") || he.record["chiefKey"].truthy()) refuse("he is not free");
    const int food = rules::taskFood(rules::levelOf(he.tables, he.record), seconds);
    he.player.pay(GRwdCost::getMoneyFoodParam(food * rules::taskMoneyPerFood, 0, food));
    he.record.set("status", status);
    he.record.set("taskStartTime", he.now);
    he.record.set("taskEndTime", he.now + seconds);
    he.record.set("taskSpeedTimes", 0);
}

void speedUp(const Trainee& he, int left)
{
    if (left <= 0) refuse("his task is over");
    if (left > rules::secondsFinishedForFree && !useFreeSpeedUp(he.player))
        he.player.pay(rules::goldCost(rules::speedUpPrice));
    he.record.set("taskEndTime", he.now + std::max(left - rules::secondsOfASpeedUp, 0));
    he.add("taskSpeedTimes", 1);
}

// Gives what he has found on his way.
Value collect(const Trainee& he)
{
    const int index = he.number("status") / 10 - 1;
    const int hours = rules::taskSeconds(he.tables, he.roleType(), index) / hour;
    const Value totals = he.tables.settings("general")["genTotalExpArr"];
    const int gain = hours * experienceAnHour * (2 + rules::levelOf(he.tables, he.record)) / 2;
    he.record.set("exp", std::min(he.number("exp") + gain, rt::toInt(totals[totals.size() - 1])));
    he.add("srvPt", hours * serviceAnHour);
    const Value finds = packageOf(he.tables, rt::textOf("genTask_", rules::taskKeys[he.roleType() != 0][index]));
    he.player.give(finds);
    return finds;
}

// {tasks: [{gid, act, statusType}]}
void doTasks(Player& player, const Value& ask)
{
    const Value seen = rt::record();
    Value finds = rt::array();
    for (const Value task : ask["tasks"].items()) {
        const Trainee he(player, task["gid"]);
        if (seen.has(he.key)) continue;
        seen.set(he.key, true);
        const int act = rt::toInt(task["act"]), left = int(rt::toInt64(he.record["taskEndTime"]) - he.now);
        if (act == rules::TASK_START) {
            startTask(he, rt::toInt(task["statusType"]));
            continue;
        }
        if (!he.number("status")) player.refuse("he has no task");
        if (act == rules::TASK_SPEED_UP) {
            speedUp(he, left);
            continue;
        }
        if (act != (left > 0 ? rules::TASK_GIVE_UP : rules::TASK_COLLECT)) player.refuse("not at this time");
        if (act == rules::TASK_COLLECT) finds = GRwdCost::getMixedParam(finds, collect(he));
        he.record.set("status", 0);
        for (const char* field : {"taskStartTime", "taskEndTime", "taskSpeedTimes"})
            he.record.erase(field);
    }
    if (finds.size()) player.signal(NetCCmdType::GEN_TASK, rt::record({{"rewardList", finds}}));
}

} // namespace

// --- Requests by name

// {name}: "" gives him his own again.
void rename(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    const std::string name(rt::trim(ask["name"].text()));
    if (!rules::isPlainName(name) || rt::unitCount(name) > rules::longestGeneralName(he.tables))
        player.refuse("no name for a general");
    if (name == rules::textOrEmpty(he.record["reName"])) player.refuse("that is his name");
    for (const Value fellow : player.generals().items())
        if (!name.empty() && fellow["reName"] == name) player.refuse("the name is taken");
    if (player.deeds().total(rules::renameCounter) > 0) player.pay(rules::goldCost(rules::renamePrice.in(he.tables)));
    player.count(rules::renameCounter);
    name.empty() ? he.record.erase("reName") : he.record.set("reName", name);
}

void resetLevel(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    if (he.number("exp") == 0 && he.number("grade") == 0) player.refuse("he is at the beginning");
    he.refund(rules::levelReset);
    for (const std::string key : trained) {
        const int gained = std::min(he.number("grade") * (rules::bornLimit(he.cfg, key) / gradeShare),
                                    rules::gainedLimit(he.record, key));
        he.add(key + "ExtLmt", -gained);
        he.record.set(key, rules::trainedValue(he.tables, he.record, key) - gained);
    }
    he.record.set("exp", 0);
    he.record.set("grade", 0);
}

// --- What all of his growth shares

Trainee::Trainee(Player& player, const Value& genKey, const std::string& area)
    : player(player),
      tables(player.realm().content().tables()),
      now(player.realm().clock().seconds()),
      area(area),
      key(rt::toText(genKey)),
      record(ownGeneral(player, rt::record({{"genArea", area}, {"genKey", genKey}}))),
      cfg(rules::configOf(tables, record))
{}

Trainee Trainee::of(Player& player, const Value& ask) { return {player, ask["genKey"], rt::toText(ask["genArea"])}; }

std::string Trainee::name() const
{
    return record["reName"].truthy() ? rt::toText(record["reName"]) : rt::textOf(cfg["xing"], cfg["ming"]);
}

bool Trainee::holdsOffice() const
{
    return rules::holdsPost(player.realm().area(area)["citys"][record["cityId"]], key);
}

rules::Stamina Trainee::stamina() const { return rules::staminaOf(tables, record, cfg, player.vipLevel(), now); }

// The seconds that have passed towards the next point stay his.
void Trainee::spendStamina(int points) const
{
    const rules::Stamina held = stamina();
    const auto passed = (now - rt::toInt64(record["tlLastTime"])) % rules::StaminaRules(tables).secondsPerPoint;
    record.set("tl", held.points - points);
    record.set("tlLastTime", held.points == held.cap ? now : now - passed);
}

void Trainee::payFor(const rules::Reset& reset, const Value& cost) const
{
    player.pay(cost);
    const Value spent = record.ensure("spent");
    spent.set(reset.counter, GRwdCost::getMixedParam(spent[reset.counter], cost));
}

void Trainee::refund(const rules::Reset& reset) const
{
    if (player.today(reset.counter) >= reset.timesADay.in(tables)) refuse("no more resets today");
    player.pay(rules::resetCost(tables, reset, itemsHeld(player, reset.itemId)));
    player.countToday(reset.counter);
    const Value spent = record.ensure("spent");
    for (const Value part : spent[reset.counter].items()) {
        part.set("num", rt::toInt64(part["num"]) * rules::percentGivenBack / 100);
        if (part["num"].truthy()) player.give(part, Caps::ignore);
    }
    spent.erase(reset.counter);
}

Value packageOf(const rules::Tables& tables, const Key& id)
{
    const Value row = tables.table("consumeCon")[id];
    if (!row.isRecord()) refuse("no such list: " + id.text());
    return game::rollPackage(row["package"]);
}

void payOrTell(Player& player, const Value& cost)
{
    try {
        player.pay(cost);
    } catch (const Refusal&) {
        refuseAloud(player, "refusal_cost");
    }
}

int itemsHeld(const Player& player, std::string_view propId)
{
    const Realm& realm = player.realm();
    return rules::Bag{realm.content().tables(), player.block(3)["props"], realm.clock().seconds()}.count(propId);
}

extern const Feature training;
const Feature training{.name = "training",
                       .join = &join,
                       .commands = {{NetCCmdType::GEN_SET_GOV_PST, &promote},
                                    {NetCCmdType::GEN_GRADE_UP, &raiseGrade},
                                    {NetCCmdType::GEN_TASK, &doTasks}}};

} // namespace server
