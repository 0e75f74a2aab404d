// The tasks on which generals are sent for some hours.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/SpeedUps.h"
#include "localserver/features/training.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using rt::Value;

constexpr int hour = 3600, experienceAnHour = 120, serviceAnHour = 20;

void startTask(const Trainee& he, int status)
{
    const int seconds = status % 10 == 0 ? rules::taskSeconds(he.tables, he.roleType(), status / 10 - 1) : 0;
    if (seconds <= 0) refuse("no such task");
    if (he.area != he.player.worldKey()) refuse("no tasks in the shared world");
    if (he.record.isOnTask() || he.record.isAssistant()) refuse("he is not free", "refusal_notFree");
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
    he.record.setExperience(std::min(he.record.experience() + gain, rt::toInt(totals[totals.size() - 1])));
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
        const int act = wholeNumber(task["act"]), left = int(rt::toInt64(he.record["taskEndTime"]) - he.now);
        if (act == rules::TASK_START) {
            startTask(he, wholeNumber(task["statusType"]));
            continue;
        }
        if (!he.number("status")) refuse("he has no task");
        if (act == rules::TASK_SPEED_UP) {
            speedUp(he, left);
            continue;
        }
        if (act != rules::TASK_GIVE_UP && (act != rules::TASK_COLLECT || left > 0))
            refuse("not at this time", "refusal_notYet");
        if (left <= 0) finds = GRwdCost::getMixedParam(finds, collect(he)); // also if he was just being called back
        he.record.set("status", 0);
        for (const char* field : {"taskStartTime", "taskEndTime", "taskSpeedTimes"})
            he.record.erase(field);
    }
    showGain(player, finds);
}

} // namespace

extern const Feature tasks;
const Feature tasks{.name = "tasks", .commands = {{NetCCmdType::GEN_TASK, &doTasks}}};

} // namespace server
