// What the forge does for a recipe of "synCfg", and how often.
#pragma once

#include "basic/usrdtsystem/rules/Equipment.h"

namespace game::rules::forge {

inline constexpr auto NAME = "Hecheng";            // of the event: its command, its settings and its record
inline constexpr auto dayCounter = "todayDuanzao"; // acts of the day,
inline constexpr auto dayLimit = "synTimesAddNum"; // and the VIP privilege that bounds them

// A recipe's "inFun". Any other name makes things of things.
inline constexpr auto GUYUANFUN = "guyuanFun", TONGXINGFUN = "tongxingFun", MATERIALFENJIEFUN = "materialFenjieFun",
                      MATERIALUPFUN = "materialUpFun", TUZHIGETFUN = "tuzhiGetFun", EQUIPHECHENGFUN = "equHechengFun",
                      CUIFUFUN = "cuifuFun", HOUJIAFUN = "houjiaFun", JIEFENG = "jiefengFun",
                      QINGGANGFUN = "qinggangFun", JINGGEFUN = "jinggeFun";

enum Act
{
    TYPE_HECHENG,
    TYPE_EQU_DECOMPOSE,
    TYPE_MATERIAL_QLT_UP,
    TYPE_EQU_COMPOSE,
    TYPE_TUZHI_COMPOSE,
    TYPE_HOUJIA,
    TYPE_CUIFU,
    TYPE_TIEMU
};
Act actOf(const rt::Value& recipe);
inline Treatment treatmentOf(Act act) { return Treatment(act - TYPE_HOUJIA + HOUJIA); } // of the last three

inline int mostAtOnce(const rt::Value& recipe) { return std::max(rt::toInt(recipe["maxSynNum"]), 1); }
inline constexpr int leastTongQuality = 2, bestTongQuality = 5; // of the generals who can take that mark

rt::Value settings(const Tables& tables);
int mostTakenApart(const Tables& tables);      // pieces at once
std::int64_t lastActOf(const rt::Value& main); // when it was; by the player's block 9
std::int64_t secondsToCool(const Tables& tables, std::int64_t lastAct, std::int64_t now);

// --- What the tables ask for, added to a list of GRwdCost
rt::Value itemsOf(const rt::Value& inPuts /*[{id, num}]*/, const rt::Value& list = rt::array());
rt::Value wealthOf(const rt::Value& cost /*{food, gameMoney, userMoney}*/, const rt::Value& list = rt::array());

// --- By an item's row
bool isCatalystFor(const rt::Value& row, const rt::Value& slot); // {extType, equTypes, quality or qualityList}
bool canBeTreated(const Tables& tables, Treatment treatment, const rt::Value& row);

} // namespace game::rules::forge
