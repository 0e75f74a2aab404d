// Everything that the game gives or takes stands in lists of records {type, id, num, data}. This builds and combines
// them, and holds them against what the player has:
//
//     rt::Value cost = GRwdCost::getMoneyFoodParam(500, 0, 20);
//     GRwdCost::addPropToParam("prop1016", 3, {}, cost);
//     GRwdCost::disposePmVec(std::move(cost));
//
// Lists and records are borrowed. Whoever passes a list on for good moves it, and it is used again.
#pragma once

#include "basic/usrdtsystem/base/CBaseDt.h"

namespace game {

class GRwdCost
{
public:
    static constexpr auto NAME = "GRwdAndCost";

    enum Type
    {
        TYPE_PROP = 3,
        TYPE_WEALTH = 9,
        TYPE_GEN_PIECE = 300, // the id is the general's
        TYPE_GENERAL = 301
    };
    // Kinds of wealth: also the keys of the amounts in the player's data, and of their names.
    static constexpr auto ID_GAME_MONEY = "gameMoney", ID_USER_MONEY = "userMoney",
                          ID_USER_MONEY_REAL = "userMoneyReal", // the part of it that was recharged
        ID_FOOD = "food", ID_VIPINTERGRAL = "vipIntegral";

    // --- Building: each adds to the list, or to a new one without it. What is there already grows, except for
    // generals, who are each their own, and items whose extras differ. Nothing is added for 0.
    static rt::Value addPmObjToPmArr(int type, std::string_view id, int num, const rt::Value& extObj = {},
                                     const rt::Value& rwdPmArr = {});
    static rt::Value addPropToParam(std::string_view propId, int num, const rt::Value& extObj = {},
                                    const rt::Value& rwdPmArr = {})
    {
        return addPmObjToPmArr(TYPE_PROP, propId, num, extObj, rwdPmArr);
    }
    static rt::Value addWealthToParam(std::string_view id, int num, const rt::Value& rwdPmArr = {})
    {
        return addPmObjToPmArr(TYPE_WEALTH, id, num, {}, rwdPmArr);
    }
    static rt::Value addGMoneyToParam(int num, const rt::Value& list = {})
    {
        return addWealthToParam(ID_GAME_MONEY, num, list);
    }
    static rt::Value addUMoneyToParam(int num, const rt::Value& list = {})
    {
        return addWealthToParam(ID_USER_MONEY, num, list);
    }
    static rt::Value addUMoneyRealToParam(int num, const rt::Value& list = {})
    {
        return addWealthToParam(ID_USER_MONEY_REAL, num, list);
    }
    static rt::Value addFoodToParam(int num, const rt::Value& list = {})
    {
        return addWealthToParam(ID_FOOD, num, list);
    }
    static rt::Value addVipIntegralToParam(int num, const rt::Value& list = {})
    {
        return addWealthToParam(ID_VIPINTERGRAL, num, list);
    }
    static rt::Value addGenPieceToParam(std::string_view genId, int num, const rt::Value& list = {})
    {
        return addPmObjToPmArr(TYPE_GEN_PIECE, genId, num, {}, list);
    }
    static rt::Value addGeneralToParam(std::string_view genId, int num, const rt::Value& list = {})
    {
        return addPmObjToPmArr(TYPE_GENERAL, genId, num, {}, list);
    }
    static rt::Value getMoneyFoodParam(int gameMoney = 0, int userMoney = 0, int food = 0);
    static rt::Value getEmptyRwdParam();

    // --- Combining: new lists
    static rt::Value getMultiParam(rt::Value pmArr, double times = 1); // of each at least one
    static rt::Value getMixedParam(rt::Value pmArr0, rt::Value pmArr1);
    static rt::Value getPmVecClone(const rt::Value& pmArr) { return getMixedParam(pmArr, {}); }

    static void disposePmVec(rt::Value&& pmArr);

    // --- Testing. A list with a negative amount, a general or the recharged part of the gold is never enough, and
    // nobody is told so. Screens only test; it is the server that pays.
    struct Lack
    {
        int type;
        std::string id;
        std::int64_t needNum, stockNum;
    };
    static bool isUsrWealthEnough(const rt::Value& costArr, bool msgIfNot = false);
    static std::optional<std::vector<Lack>> getLackIfNotEnough(const rt::Value& costArr); // none for such a list
    static bool isListLegal(const rt::Value& list); // it has records, and each has its type, id and num
    static bool isEnough(const rt::Value& record);
    static int getStockNum(int type, const std::string& id);

    // --- Applying to the client's copy of his data. Each gives a list of what really changed.
    static rt::Value changeUserWealth(const rt::Value& propArr, bool isAdd = true, int logicIndex = -1);
    static rt::Value addToUsrWealth(const rt::Value& propArr, int logicIndex = -1)
    {
        return changeUserWealth(propArr, true, logicIndex);
    }
    static rt::Value removeFromUsrWealth(const rt::Value& propArr, int logicIndex = -1)
    {
        return changeUserWealth(propArr, false, logicIndex);
    }

    // --- Showing: "" for what has none
    static std::string getTypeIdName(int type, const std::string& id);
    static std::string getIconImgUrl(int type, const std::string& id);
};

} // namespace game
