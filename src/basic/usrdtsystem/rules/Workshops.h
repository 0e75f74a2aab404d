// The pill furnace and the brewery: what a level allows and what a batch costs, for their windows and for the server.
//
// A workshop's record in block 9 is {exp, cdEndNewTime, useTimes, useTS, addTimes, addTimeTS, minusTimes}. Grades and
// batches are indices from 0, and "config" is the table "jfdlCon".
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

struct Workshop
{
    const char *record, *product;
    const char *levels, *sizes;           // in "jfdlCon"
    const char *largeBatch, *makesADay;   // in "vipInfo"
    const char *unitCost, *levelCost;     // in "consumeCon", before a number from 1
    const char *doubleOutput, *halfPrice; // missions, while they run
};
inline constexpr Workshop workshops[]{
    {.record = "danlu",
     .product = "drug",
     .levels = "danOutConfig",
     .sizes = "levelDanNumConf",
     .largeBatch = "makePelletMaxLim",
     .makesADay = "makePelletTimes",
     .unitCost = "liandan",
     .levelCost = "danluLevel",
     .doubleOutput = "mf_DanPlus1",
     .halfPrice = "mz_Danlu1"},
    {.record = "jiufang",
     .product = "wine",
     .levels = "jiuOutConfig",
     .sizes = "levelJiuNumConf",
     .largeBatch = "makeWineMaxLim",
     .makesADay = "makeWineTimes",
     .unitCost = "niangjiu",
     .levelCost = "jiufangLevel",
     .doubleOutput = "mf_JiuPlus1",
     .halfPrice = "mz_Jiufang1"},
};
enum WorkshopKind
{
    FURNACE,
    BREWERY
};
enum WorkshopAct // of their two commands
{
    ACT_MAKE = 1,
    ACT_STRENGTHEN,
    ACT_ACCELERATE,
    ACT_QUIZ_START,
    ACT_QUIZ_RESULT,
    ACT_OPEN_BOX
};
inline constexpr int workshopGrades = 4, workshopBatches = 4, topWorkshopLevel = 11;
inline constexpr int accelerationsOfACoolDown = 2, accelerationPrice = 99;

// --- Levels

struct WorkshopLevel
{
    int level = 0, curExp = 0, maxExp = 0;
    double percent = 0; // of the usual cost of a batch
};
// With staysWhenFull a level whose experience is just reached still counts as the present one.
WorkshopLevel workshopLevel(const rt::Value& config, const Workshop& shop, int exp, bool staysWhenFull = false);
rt::Value strengtheningCost(const rt::Value& cost, bool isHalfPrice);

// --- Batches

bool allowsGrade(const rt::Value& config, const Workshop& shop, int level, int grade);
bool offersLargeBatch(const rt::Value& vipInfo, const Workshop& shop, int vipLevel);
bool allowsBatch(const rt::Value& config, const Workshop& shop, int level, int grade, int batch, bool hasLarge);
std::vector<int> batchSizes(const rt::Value& config, const Workshop& shop, bool hasLarge);
rt::Value batchCost(const rt::Value& unitCost, int size, double percent);

// --- The day

struct DayMakes
{
    int made, extra, limit; // the limit counts the extra ones in
};
DayMakes dayMakes(const rt::Value& record, int vipLimit, const Calendar& calendar, std::int64_t now);
// Those of a cool-down that reaches into tomorrow do not count.
int accelerations(const rt::Value& record, const Calendar& calendar, std::int64_t now);

// --- The quiz. Its grade is the number of wrong answers; a grade's privileges come before its box among the kinds.

inline constexpr int quizQuestions = 4;
inline constexpr int boxKinds[]{4, 3, 1, 0}; // by grade; the worst has no box
inline constexpr const char* boxCosts[]{"winedrugBox0Cost", "winedrugBox1Cost", "winedrugBox2Cost", "winedrugBox3Cost"};
constexpr bool isQuizBox(int grade, int kind) { return grade >= 0 && grade < quizQuestions && kind == boxKinds[grade]; }

} // namespace game::rules
