// The ranking of recharges: which prize a place wins, and whether it still waits.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"
#include "runtime/value/Text.h"

#include <cmath>

namespace game::rules::payRanking {

inline constexpr auto EVENT = "PayAtv";
inline constexpr std::string_view PRIZE_PHASE = "_prize"; // behind the id of an edition's mission

enum Action
{
    FETCH,
    CLAIM,
    CLAIM_FOR_GUILD,
    REDRAW = 4 // {prizeIndex}
};

inline bool isPrizePhase(std::string_view missId) { return missId.find(PRIZE_PHASE) != missId.npos; }
inline std::string editionOf(std::string_view missId) { return rt::replaceFirst(missId, PRIZE_PHASE, ""); }

// --- Players. A place wins a prize of its tier and one of each below it. Places count from 0.

inline int tierOf(const rt::Value& config, int place) // -1 beyond the last
{
    for (int tier = 0; tier < config["prizeIndex"].size(); ++tier)
        if (rt::toInt(config["prizeIndex"][tier]) > place) return tier;
    return -1;
}
inline int tierOfEntry(const rt::Value& config, const rt::Value& record, int entry)
{
    return config["prizeId"].size() - record["prizeId"].size() + entry;
}
inline const char* redrawCostOf(int tier) { return tier < 3 ? "zltdRwd_refresh0" : "zltdRwd_refresh1"; }

inline bool isPrizeWaiting(const rt::Value& record)
{
    return record["prizeId"].truthy() && !(rt::toNumber(record["prizeTime"]) > rt::toNumber(record["hasPrizeTime"]));
}

// --- Guilds

enum GuildPrize // in a place's "showPeizeList"
{
    FOR_ALL,
    FOR_THE_MASTER,
    FOR_THE_LUCKY,
    FOR_THE_FIRST,
    FOR_THE_SECOND
};

// Unlike a player's, one that was claimed in the second of its grant counts as claimed.
inline bool isGuildPrizeWaiting(const rt::Value& row)
{
    return !row["prizeTime"].truthy() || rt::toInt64(row["prizeTime"]) < rt::toInt64(row["hasPrizeTime"]);
}
inline bool hasPaidEnoughForAll(const rt::Value& config, int place, const rt::Value& row)
{
    return rt::toInt(row["pay"]) >= rt::toInt(config["getAllPrizePay"][place]);
}
inline int extraGold(const rt::Value& config, int place, const rt::Value& row) // for every member
{
    return saturated(std::ceil(rt::toInt(row["pay"]) / 1000 * rt::finiteOr(config["exPercent"][place], 0)));
}

} // namespace game::rules::payRanking
