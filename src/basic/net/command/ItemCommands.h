// Requests about items, equipment and the pieces of generals.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct ShoppingCmd
{
    static void dispatchBuyCmd(const rt::Key& goodId, int times = 1);
    static void dispatchBuyAndInstall(const rt::Key& goodId, int times, const rt::Key& genArea, const rt::Key& genKey,
                                      const rt::Key& cellKey);
};

struct SellingCmd
{
    static void dispatchSellCmd(const rt::Key& propKey, int num = 1);
};

struct PropUsingCmd
{
    static void dispatchUseCmd(const rt::Key& propKey, int num = 1, const rt::Value& extPm = nullptr);
};

struct GenCellEquCmd // what a general wears
{
    enum Type
    {
        STRENGTHEN,
        ENCHANT,
        PUT_ON,
        TAKE_OFF
    };

    static void genCellEquipStrengthen(const rt::Key& genArea, const rt::Key& genKey, const rt::Key& cellKey,
                                       const rt::Value& price = {});
    static void genCellEquipFm(const rt::Key& genArea, const rt::Key& genKey, const rt::Key& cellKey,
                               const rt::Value& price = {});
    static void genCellEquipInstall(const rt::Key& genArea, const rt::Key& genKey, const rt::Key& cellKey,
                                    const rt::Key& propKey); // out of the bag
    static void genCellEquipUninstall(const rt::Key& genArea, const rt::Key& genKey, const rt::Key& cellKey);
};

struct DelErrPropKey // what the tables do not know
{
    static constexpr int OF_GENERAL = 1;
    static void delErrorPropKey(const rt::Key& propKey);
    static void delErrEquipFromGeneral(const rt::Key& genArea, const rt::Key& genKey);
};

struct DoGenPieceAction // makes generals of their pieces
{
    static void tryDoGenPieceCmp(const rt::Key& genId, int num = 1, const rt::Value& price = {});
    static void tryDoGenPieceBatCmp(const rt::Value& pieces, const rt::Value& price = {}); // how many, by his id
};

} // namespace game
