/*
 * Reads the recipes, the event's settings and the player's record for the forge, and changes none
 * of them. Only the list handed to itemsOf or wealthOf grows, so one list can be passed through
 * both to gather a recipe's items and money.
 */
#include "basic/usrdtsystem/rules/Forge.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Decomposing.h"

namespace game::rules::forge {

using rt::Value;

Act actOf(const Value& recipe)
{
    // A function absent from these pairs, such as GUYUANFUN, ends up as TYPE_HECHENG.
    constexpr std::pair<const char*, Act> acts[]{{MATERIALFENJIEFUN, TYPE_EQU_DECOMPOSE},
                                                 {MATERIALUPFUN, TYPE_MATERIAL_QLT_UP},
                                                 {EQUIPHECHENGFUN, TYPE_EQU_COMPOSE},
                                                 {TUZHIGETFUN, TYPE_TUZHI_COMPOSE},
                                                 {HOUJIAFUN, TYPE_HOUJIA},
                                                 {CUIFUFUN, TYPE_CUIFU},
                                                 {JIEFENG, TYPE_TIEMU}};
    for (const auto& [function, act] : acts)
        if (recipe["inFun"] == function) return act;
    return TYPE_HECHENG;
}

Value settings(const Tables& tables) { return tables.settings("atvList")[NAME]; }

int mostTakenApart(const Tables& tables)
{
    const int most = rt::toInt(settings(tables)["maxFenjie"]);
    // A missing, zero or negative setting allows 5.
    return most > 0 ? most : 5;
}

std::int64_t lastActOf(const Value& main) { return rt::toInt64(main["atvList"][NAME]["lastTime"]); }

std::int64_t secondsToCool(const Tables& tables, std::int64_t lastAct, std::int64_t now)
{
    // With a last act at 1000 and a coolTime of 60, 40 seconds are left at 1020, and 0 from 1060
    // on.
    return std::max<std::int64_t>(lastAct + rt::toInt64(settings(tables)["coolTime"]) - now, 0);
}

Value itemsOf(const Value& inPuts, const Value& list)
{
    for (const Value input : inPuts.items())
        GRwdCost::addPropToParam(textOrEmpty(input["id"]), rt::toInt(input["num"]), {}, list);
    return list;
}

Value wealthOf(const Value& cost, const Value& list)
{
    // Other keys of the cost are skipped, not refused.
    for (const auto& [id, num] : cost.entries())
        if (id == rt::Key(GRwdCost::ID_FOOD) || id == rt::Key(GRwdCost::ID_GAME_MONEY) ||
            id == rt::Key(GRwdCost::ID_USER_MONEY))
            GRwdCost::addWealthToParam(id.text(), rt::toInt(num), list);
    return list;
}

bool isCatalystFor(const Value& row, const Value& slot)
{
    const int quality = rt::toInt(row["quality"]);
    // The list, where there is one, overrides the single quality.
    const Value qualities = slot["qualityList"].orElse(rt::array({slot["quality"]}));
    return isEquipment(row) && fitsSlot(row, slot, quality) && qualities.indexOf(quality) >= 0;
}

bool canBeTreated(const Tables& tables, Treatment treatment, const Value& row)
{
    // Unsealing needs no entry of "equipHJ"; the other two do. The qualifier is needed because
    // this namespace has a text constant of the same name.
    return takesTreatment(tables, treatment, row) && (treatment == rules::JIEFENG || enhancementOf(tables, row));
}

} // namespace game::rules::forge
