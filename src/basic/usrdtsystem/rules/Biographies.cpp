/*
 * Works out what a biography's battle costs to enter and which grade a general needs for it.
 * entryCost() starts from the army or, without one, from the fixedGen list that biographyBattles()
 * finds, and sums a price for each general by his quality. EntryCost::list() turns the sums into
 * the form of GRwdCost.
 */
#include "basic/usrdtsystem/rules/Biographies.h"

#include "basic/usrdtsystem/GRwdCost.h"

namespace game::rules {

using rt::Key;
using rt::Value;

Value biographyBattles(const Tables& tables)
{
    const Value all = tables.table("biography");
    return all["bioBat"].orElse(all["bioFight"].orElse(nullptr)); // older tables have the second name
}

int gradeForBiography(const Tables& tables, const Value& cfg)
{
    return rt::toInt(atLevel(tables.settings("biography")["general"]["toBioMinGdLmt"], rt::toInt(cfg["quality"])));
}

Value EntryCost::list() const { return GRwdCost::getMoneyFoodParam(gameMoney, userMoney, food); }

EntryCost entryCost(const Tables& tables, const Key& batId, const Key& chiefId, std::vector<Entrant> army,
                    bool withKing)
{
    // The army is passed by value, so it can be filled here without touching the caller's. These
    // entrants have no cfg and are looked up in the table below.
    if (army.empty())
        for (const Value id : biographyBattles(tables)[batId]["fixedGen"].items())
            army.push_back({keyOf(id)});

    const Value prices = tables.settings("biography")["enterBatCost"];
    EntryCost cost{.userMoney = withKing ? rt::toInt(prices["kingGenEnterUserMoney"]) : 0};
    for (const auto& [genId, own] : army) {
        const Value cfg = own.orElse(tables.general(genId)), row = prices[genId == chiefId ? "chiefGen" : "otherGen"];
        // Only a kingSign of 1 brings in starScale: a price of 150 with a scale of 1.5 becomes
        // 225. Each price is made whole before it is added, so rounding happens for each general,
        // not on the total.
        const double factor = rt::toInt(cfg["kingSign"]) == 1 ? rt::toNumber(prices["starScale"].orElse(1)) : 1;
        const auto price = [&](const char* wealth) {
            return rt::toInt(rt::toNumber(atLevel(row[wealth], rt::toInt(cfg["quality"]))) * factor);
        };
        cost.gameMoney += price("gameMoney");
        cost.food += price("food");
    }
    return cost;
}

} // namespace game::rules
