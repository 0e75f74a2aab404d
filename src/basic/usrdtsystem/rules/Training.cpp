/*
 * Reckons the costs, limits and permissions that go with training generals: wine, pills, banquets,
 * tasks, skills, resets, names and assistants. The functions keep no state; they work from their
 * arguments, the tables handed in and fixed lists. Many settings have a usual value for when the
 * tables are silent, and indices outside a list fall back to a fixed row or result instead of
 * reading past its end. Questions of permission are answered with the code of the first rule that
 * is broken, so the order of the checks decides what the player is told.
 */
#include "basic/usrdtsystem/rules/Training.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Wealth.h"

#include <algorithm>

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

// One for each stage of pills, used where the tables give no limit. It must not be shorter than
// pills, since pillStageLimit uses the same row for both.
constexpr std::array usualPillLimits{600, 1200, 2000, 3600, 4800, 6000};

// What differs between marrying as wife and as concubine, so that canMarry can serve for both. The
// codes stand in the order of its checks.
struct Marriage
{
    const char* list; // the field in which the tables name her
    AsstInstall notWanted, refuses, isFaithful;
};
constexpr Marriage asWife{"wifeId", INSTALL_RST_MARRY_WIFE_LIM_ERR_0, INSTALL_RST_MARRY_WIFE_LIM_ERR_1,
                          INSTALL_RST_MARRY_WIFE_LIM_ERR_3};
constexpr Marriage asConcubine{"qieId", INSTALL_RST_MARRY_CONCUBING_LIM_ERR_0, INSTALL_RST_MARRY_CONCUBING_LIM_ERR_1,
                               INSTALL_RST_MARRY_CONCUBING_LIM_ERR_3};

bool isIn(const Value& list, const Key& id) { return list.isArray() && list.indexOf(id) >= 0; }

// Not simply the opposite of isIn: where there is no list both are false, so a table that says
// nothing about someone forbids nothing.
bool leavesOut(const Value& list, const Key& id) { return list.isArray() && !isIn(list, id); }

// Asks three tables in turn: whom the chief accepts, whom the woman rejects, and to whom alone she
// may go.
AsstInstall canMarry(const Tables& tables, const Key& chief, const Key& woman, const Marriage& how)
{
    if (leavesOut(tables.table("marryInfo")[chief][how.list], woman)) return how.notWanted;
    if (isIn(tables.table("noMarryInfo")[woman]["noMarryArr"], chief)) return how.refuses;
    if (leavesOut(tables.table("marryOnly")[woman][how.list], chief)) return how.isFaithful;
    return INSTALL_RST_LEGAL;
}

} // namespace

int Setting::in(const Tables& tables) const { return rt::toInt(tables.settings(feature)[key].orElse(usual)); }

Value goldCost(int amount) { return GRwdCost::addUMoneyToParam(amount, rt::array()); }

// --- Wine and pills

const Fare& wineOf(int period) { return wines[std::size_t(period) < wines.size() ? std::size_t(period) : 0]; }

// A negative stage becomes a huge number in the cast, so one comparison catches both ends; either
// way the first pill is meant.
const Fare& pillOf(int stage) { return pills[std::size_t(stage) < pills.size() ? std::size_t(stage) : 0]; }

int wineStamina(int period, bool isFavoured)
{
    const int points = std::size_t(period) < wines.size() ? period + 1 : 1;
    // Later periods give more points, but a favoured one never more than 2: period 2 counts 3
    // usually and 2 when favoured.
    return isFavoured ? std::min(points, 2) : points;
}

int pillStageLimit(const Tables& tables, int stage)
{
    // Unlike pillOf, a stage out of range means the last row here, even a negative one.
    const std::size_t row = std::min(std::size_t(stage), pills.size() - 1);
    return rt::toInt(tables.settings("general")[rt::textOf("drugLevelNum", row)].orElse(usualPillLimits[row]));
}

int pillStageOf(const Tables& tables, int hp)
{
    int stage = 0;
    // Climbs as long as the limit of the present stage is reached, and stops at the last pill.
    // With the usual limits 599 hp give stage 0, 600 give 1 and 1300 give 2. The limits have to
    // rise with the stage.
    while (stage + 1 < int(pills.size()) && hp >= pillStageLimit(tables, stage))
        ++stage;
    return stage;
}

Banquet banquetFor(const Tables& tables, int cities, bool isPrivileged)
{
    constexpr int usualGuests = 4;
    const int more = isPrivileged ? 2 : 0;
    const Value rows = tables.settings("dyqcCfg")["cityLmtArr"];
    for (int row = 0; row < rows.size(); ++row)
        if (rt::toInt(rows[row]["cityNum"]) > cities) return {rt::toInt(rows[row]["genNum"]) + more, row};
    return {usualGuests + more, 0};
}

// --- Tasks

int taskSeconds(const Tables& tables, int roleType, int index)
{
    // Role type 0 has its own keys and all other types share the second set.
    const auto& keys = taskKeys[roleType != 0];
    return std::size_t(index) < std::size(keys) ? rt::toInt(tables.settings(keys[index])) : 0;
}

// --- Skills

int slotOf(const Value& skillRow)
{
    const int type = rt::toInt(skillRow["type"]), place = rt::toInt(skillRow["extType"]);
    // Types 1 and 2 have three places each, making slots 0 to 5: type 2 with extType 1 is 3 * 1 +
    // 1 = 4. Everything else has no slot, -1.
    return (type == 1 || type == 2) && place >= 0 && place < 3 ? 3 * (type - 1) + place : -1;
}

std::string skillCostId(const Key& skillId, const Value& skillRow, int level)
{
    const int slot = slotOf(skillRow);
    // sk12033 has a price list to itself, whatever its slot. Otherwise the slot picks the letter,
    // 4 being E, and a skill without a slot gets none.
    const std::string kind = skillId.text() == "sk12033" ? "SK12033_" : slot < 0 ? "" : std::string(1, "ABCDEF"[slot]);
    return rt::textOf("generalSkillLevel", kind, std::max(level, 1));
}

// --- Resets and names

Value resetCost(const Tables& tables, const Reset& reset, int itemsHeld)
{
    // An item in hand is used before gold is asked for.
    return itemsHeld > 0 ? GRwdCost::addPropToParam(reset.itemId, 1) : goldCost(reset.price.in(tables));
}

int longestGeneralName(const Tables& tables)
{
    const int set = Setting{"general", "limitUpLen", 0}.in(tables);
    // A missing setting reads as 0, so it is treated like a 0 in the tables.
    return set > 0 ? set : 11;
}

bool isPlainName(std::string_view name)
{
    return std::ranges::all_of(rt::toCodePoints(name), [](char32_t sign) {
        // The test for 128 must come first, as isalnum is not defined for large values. Beyond
        // ASCII only the ideographic space and the Chinese characters from U+4E00 to U+9FA5 pass.
        // An empty name passes as well, so its length is for the caller to check.
        const bool isLatin = sign < 128 && (std::isalnum(int(sign)) || sign == '_' || sign == ' ');
        return isLatin || sign == U'\u3000' || (sign >= U'\u4E00' && sign <= U'\u9FA5');
    });
}

// --- Assistants

AsstInstall canServe(const Tables& tables, const Born& chief, const Born& assistant, int type, int vipLevel)
{
    constexpr int female = 1, lowestChief = 3, lastCloseDeputy = 1;
    if (isSpouse(type)) {
        if (rt::toInt(assistant.cfg["sex"]) != female) return INSTALL_RST_ASST_SEX_ERR;
        return canMarry(tables, chief.id, assistant.id, type == wifeType ? asWife : asConcubine);
    }
    // Types without a list of assistants have no conditions.
    if (!assistantListKey(type)) return INSTALL_RST_LEGAL;
    const int own = rt::toInt(chief.cfg["quality"]), other = rt::toInt(assistant.cfg["quality"]);
    if (own < lowestChief) return INSTALL_RST_MAIN_QUALITY_LOW;
    const int below = type <= lastCloseDeputy ? 1 : 2; // so much lower must his quality be
    const bool isKing = chief.id.text() == customKingId;
    const int grace = isKing ? rt::toInt(vipValue(tables, rt::textOf("kingSubordinate", type), vipLevel)) : 0;
    // A chief of quality 5 takes a type 2 assistant of at most 3, since 3 + 2 is not above 5. A
    // grace of 1, which only the custom king can have, raises that to 4.
    return other - grace + below > own ? INSTALL_RST_ASST_QUALITY_ERR : INSTALL_RST_LEGAL;
}

} // namespace game::rules
