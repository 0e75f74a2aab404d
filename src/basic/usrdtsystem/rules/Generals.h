// What follows from a general's record: his level, stamina and period, what his next grade and post take, and whether
// he may exist at all. "cfg" is what he is by birth: a row of "genCon", or what a general made by a player carries.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

// --- Who he is
inline constexpr std::string_view customGeneralId = "g9998", customKingId = "g9999";
constexpr bool isCustomGeneral(std::string_view genId) { return genId == customGeneralId || genId == customKingId; }

rt::Value configOf(const Tables& tables, const rt::Value& general);
bool isGeneralLegal(const Tables& tables, const rt::Value& general, std::int64_t now); // known, and his time is not up

// --- Level
int levelOf(const Tables& tables, const rt::Value& general);

// --- The level of a skill that stands in one of his lists; none without it
std::optional<int> skillLevelOf(const rt::Value& general, const rt::Key& skillId);

// --- Stamina comes back by itself, from the stored moment on.
struct StaminaRules
{
    explicit StaminaRules(const Tables& tables);
    int secondsPerPoint, firstCap, capPerLevel;
    int vipQuality; // from which on his owner's VIP level raises the cap
};
struct Stamina
{
    int points, cap, secondsToFull;
};
// The VIP level is that of his owner; none for somebody else's general.
Stamina staminaOf(const Tables& tables, const rt::Value& general, const rt::Value& cfg, std::optional<int> vipLevel,
                  std::int64_t now);

// What fights have left of his 100 points of condition. One comes back each minute, two where there is a medic.
int conditionOf(const rt::Value& general, bool hasMedic, std::int64_t now);

// --- The trained attributes and their limits, which are 0 for all others
int trainedValue(const Tables& tables, const rt::Value& general,
                 const rt::Key& stKey); // the initial one if he has none
int bornLimit(const rt::Value& cfg, const rt::Key& stKey);
int gainedLimit(const rt::Value& general, const rt::Key& stKey);
inline int realLimit(const rt::Value& general, const rt::Value& cfg, const rt::Key& stKey)
{
    return bornLimit(cfg, stKey) + gainedLimit(general, stKey);
}

// --- Periods: he is in the first one whose limit an attribute is below that can still grow.
enum class Untrained
{
    isZero, // as lists of generals are filtered
    isInitial
};
int periodLimit(const Tables& tables, int period); // 100000 for one that does not exist
int periodOf(const Tables& tables, const rt::Value& general, const rt::Value& cfg,
             Untrained untrained = Untrained::isInitial);
int pointsToPeriod(const Tables& tables, const rt::Value& general, const rt::Value& cfg, int period);

// --- Grades
int levelsPerGrade(const Tables& tables);
inline int levelForGrade(const Tables& tables, int grade) { return grade * levelsPerGrade(tables) - 1; }
bool hasLevelForNextGrade(const Tables& tables, const rt::Value& general);

// From this grade to the next: a list of GRwdCost. Lesser generals use up the lesser orders that their owner holds
// before the others.
inline constexpr std::string_view gradeOrderId = "prop1016", lesserGradeOrderId = "prop1063";
rt::Value gradeCost(const Tables& tables, const rt::Key& genId, const rt::Value& cfg, int grade, int lesserOrdersHeld);

// --- Posts
enum PostTest
{
    SET_GOV_LEGAL = 0,
    SET_GOV_GENDATA_INLEGAL = -1,
    SET_GOV_TAR_GOV_LV_INLEGAL = -2,
    SET_GOV_SRV_JUST_CUR_GOV_LV = -3,
    SET_GOV_SRV_NOT_ENOUGH = -4
};
inline constexpr int postsPerLevel = 1000; // "govPst" is the level times this, and which of its titles he bears
int postLevelOf(const rt::Value& general);
PostTest canTakePost(const Tables& tables, const rt::Value& general, int level);
std::string postCostId(const Tables& tables, int level); // a package of "consumeCon"
int healthCap(const Tables& tables, int postLevel);

} // namespace game::rules
