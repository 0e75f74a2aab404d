// What it takes to make a general stronger: the tables and prices that his windows show and the server charges.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

#include <array>

namespace game::rules {

// --- Prices in gold and counts of a day: where each stands in "basicPub", and what counts when it is missing

struct Setting
{
    const char *feature, *key;
    int usual;

    int in(const Tables& tables) const;
};
inline constexpr Setting restsADay{"general", "generalTLMAXTimes", 4}, freeRests{"general", "generalTLMianFei", 1},
    restPrice{"general", "singleGeneralTLYB", 99}, biasPrice{"general", "qiQieShuXinPXCostYB", 9},
    renamePrice{"general", "modifyGenName", 0}, wifeSkillPrice{"general", "quQiCostYB", 9},
    concubineSkillPrice{"general", "quQieCostYB", 9}, redrawPrice{"general", "skillRefreshCostYB", 10},
    dismissPrice{"general", "asstUninstallCostYB", 20}, firstEnchantPrice{"prop", "fumoInitCostYB", 9},
    enchantAgainPrice{"prop", "fumoRefreshCostYB", 99};
inline constexpr int lockPrice = 99, speedUpPrice = 99;

rt::Value goldCost(int amount); // a list of GRwdCost, which is empty for 0

// --- Wine by a general's period, pills by the stage of his health. The first row answers for levels that there are
// not.

struct Fare
{
    std::string_view normal, super;

    std::string_view id(bool isSuper) const { return isSuper ? super : normal; }
};
inline constexpr std::array<Fare, 4> wines{
    {{"prop1008", "prop1050"}, {"prop1009", "prop1051"}, {"prop1010", "prop1052"}, {"prop1011", "prop1053"}}};
inline constexpr std::array<Fare, 6> pills{{{"prop1012", "prop1054"},
                                            {"prop1013", "prop1055"},
                                            {"prop1014", "prop1056"},
                                            {"prop1015", "prop1057"},
                                            {"prop1049", "prop1058"},
                                            {"prop1070", "prop1071"}}};
const Fare& wineOf(int period);
const Fare& pillOf(int stage);
int wineStamina(int period, bool isFavoured); // for one cup; some VIP levels never pay more than 2
int pillStageLimit(const Tables& tables, int stage);
int pillStageOf(const Tables& tables, int hp);

struct Banquet
{
    int guests, row; // how many may come, and the row of "cityLmtArr" that says so
};
Banquet banquetFor(const Tables& tables, int cities, bool isPrivileged);

// --- Tasks. A general's "status" is 10 for the first of his kind, 20 for the second.

enum TaskAct
{
    TASK_START = 0,
    TASK_SPEED_UP = 10,
    TASK_COLLECT = 20,
    TASK_GIVE_UP = 30
};
inline constexpr const char* taskKeys[2][4] = {{"jiaofei", "huiyou", "shilian", "duanzao"},
                                               {"shouye", "micai", "wendao", "caiyao"}};
inline constexpr int secondsOfASpeedUp = 10'800, taskMoneyPerFood = 5;
constexpr int taskStatus(int index) { return 10 * (index + 1); }
int taskSeconds(const Tables& tables, int roleType, int index); // 0 for a task that there is not
constexpr int taskFood(int level, int seconds) { return int((level + 1) / 2.0 * (seconds / 3600.0) * 50); }

// --- Skills: lists of three active and three passive slots, of which the last of each half is the high one

inline constexpr int skillSlots = 6;
inline constexpr std::string_view highSkillBookId = "prop1018", redrawItemId = "prop1020";
constexpr bool isHighSlot(int slot) { return slot % 3 == 2; }
constexpr int lightingPrice(int slot) { return 1000 * (1 + slot % 3); }                // in game money
int slotOf(const rt::Value& skillRow);                                                 // -1 for a plain attack
std::string skillCostId(const rt::Key& skillId, const rt::Value& skillRow, int level); // a package of "consumeCon"

// --- Resets

struct Reset
{
    const char* counter; // of the day
    Setting timesADay, price;
    std::string_view itemId; // pays instead of the gold, for a player who has one
};
inline constexpr Reset skillReset{
    "generalSkillGuiYuanTime", {"general", "guiyuanSkillMaxTime", 2}, {"general", "guiyuanSkillCostYB", 498}, ""};
inline constexpr Reset levelReset{
    "generalGuiYuanTime", {"general", "guiyuanMaxTime", 2}, {"general", "guiyuanCostYB", 498}, "prop1316"};
inline constexpr int percentGivenBack = 80;
rt::Value resetCost(const Tables& tables, const Reset& reset, int itemsHeld);

// --- Names that players give

inline constexpr std::string_view renameCounter = "modifyNickNameTimes"; // the first time is free
int longestGeneralName(const Tables& tables);
bool isPlainName(std::string_view name); // ideographs, letters, digits, "_" and blanks: nothing that could be markup

// --- Assistants. All results but 0 are refusals, and one of them is above 0.

enum AsstInstall
{
    INSTALL_RST_LEGAL = 0,
    INSTALL_RST_MAIN_QUALITY_LOW = -1,
    INSTALL_RST_MAIN_SEX_ERR = -2,
    INSTALL_RST_ASST_HAS_ASST = -3,
    INSTALL_RST_ASST_QUALITY_ERR = -4,
    INSTALL_RST_ASST_SEX_ERR = -5,
    INSTALL_RST_MARRY_WIFE_LIM_ERR_0 = -6,
    INSTALL_RST_MARRY_WIFE_LIM_ERR_1 = -7,
    INSTALL_RST_MARRY_CONCUBING_LIM_ERR_0 = -8,
    INSTALL_RST_MARRY_CONCUBING_LIM_ERR_1 = -9,
    INSTALL_RST_ASST_TYPE_INLEGAL = -10,
    INSTALL_RST_MARRY_WIFE_LIM_ERR_3 = -11,
    INSTALL_RST_MARRY_CONCUBING_LIM_ERR_3 = 12
};
inline constexpr int wifeType = 10, concubineType = 11;
constexpr bool isSpouse(int type) { return type == wifeType || type == concubineType; }
struct Born
{
    rt::Key id;
    rt::Value cfg;
};
AsstInstall canServe(const Tables& tables, const Born& chief, const Born& assistant, int type, int vipLevel);
constexpr int secondsOfService(bool isFavoured) { return isFavoured ? 3600 : 7200; } // until he leaves for nothing

} // namespace game::rules
