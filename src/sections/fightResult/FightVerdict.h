// How well a fight went for the player, and what he should learn from it.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct FightVerdict
{
    static constexpr auto FIGHT = "FightShowA", LEVEL = "ARPGFight"; // the types of results

    enum Grade
    {
        LOST,
        WON_0, // and the two above it, by the strength that is left
        WON = 4,
        OUT_OF_TURNS
    };
    static int getWinType(const rt::Value& fight, std::string_view type);

    struct Tips
    {
        std::string remark;            // the adviser's
        std::vector<std::string> keys; // of "fightResultTip" in the basic settings
    };
    static Tips tipsFor(const rt::Value& fight, std::string_view type);
    // Why that side has lost: {ownPower, enemyPower, advisedPower, heading, cause}, of which the adviser's texts make
    // their sentences.
    static rt::Value defeatOf(const rt::Value& fight, int team);
    static bool hasResultTip(const rt::Value& fight, std::string_view type);
};

} // namespace game
