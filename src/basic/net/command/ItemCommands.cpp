#include "basic/net/command/ItemCommands.h"

#include "basic/net/command/Send.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

void treatCell(GenCellEquCmd::Type type, const Key& genArea, const Key& genKey, const Key& cellKey,
               const Value& propKey = {}, const Value& price = {})
{
    sendTo(genArea, NetCCmdType::GEN_CELL_EQU_CMD,
           {{"type", type},
            {"genKey", genKey},
            {"genArea", genArea},
            {"cellKey", cellKey},
            {"propKey", propKey},
            {"price", price}});
}

} // namespace

void ShoppingCmd::dispatchBuyCmd(const Key& goodId, int times)
{
    sendHome(NetCCmdType::BUY, {{"goodId", goodId}, {"times", times}});
}

void ShoppingCmd::dispatchBuyAndInstall(const Key& goodId, int times, const Key& genArea, const Key& genKey,
                                        const Key& cellKey)
{
    sendHome(NetCCmdType::BUY,
             {{"goodId", goodId}, {"times", times}, {"genArea", genArea}, {"genKey", genKey}, {"cellKey", cellKey}});
}

void SellingCmd::dispatchSellCmd(const Key& propKey, int num)
{
    sendHome(NetCCmdType::SELL, {{"type", 0}, {"propKey", propKey}, {"num", num}});
}

void PropUsingCmd::dispatchUseCmd(const Key& propKey, int num, const Value& extPm)
{
    sendHome(NetCCmdType::PROP_USE, {{"propKey", propKey}, {"num", num}, {"extPm", extPm.orElse(Value())}});
}

void GenCellEquCmd::genCellEquipStrengthen(const Key& genArea, const Key& genKey, const Key& cellKey,
                                           const Value& price)
{
    treatCell(STRENGTHEN, genArea, genKey, cellKey, {}, price);
}

void GenCellEquCmd::genCellEquipFm(const Key& genArea, const Key& genKey, const Key& cellKey, const Value& price)
{
    treatCell(ENCHANT, genArea, genKey, cellKey, {}, price);
}

void GenCellEquCmd::genCellEquipInstall(const Key& genArea, const Key& genKey, const Key& cellKey, const Key& propKey)
{
    treatCell(PUT_ON, genArea, genKey, cellKey, propKey);
}

void GenCellEquCmd::genCellEquipUninstall(const Key& genArea, const Key& genKey, const Key& cellKey)
{
    treatCell(TAKE_OFF, genArea, genKey, cellKey);
}

void DelErrPropKey::delErrorPropKey(const Key& propKey)
{
    sendHome(NetCCmdType::DEL_ERROR_PROP_KEY, {{"propKey", propKey}});
}

void DelErrPropKey::delErrEquipFromGeneral(const Key& genArea, const Key& genKey)
{
    sendHome(NetCCmdType::DEL_ERROR_PROP_KEY, {{"type", OF_GENERAL}, {"genArea", genArea}, {"genKey", genKey}});
}

void DoGenPieceAction::tryDoGenPieceCmp(const Key& genId, int num, const Value& price)
{
    tryDoGenPieceBatCmp(rt::record({{genId, num}}), price);
}

void DoGenPieceAction::tryDoGenPieceBatCmp(const Value& pieces, const Value& price)
{
    sendHome(NetCCmdType::DO_COMPOSE_ACTION, {{"pieces", pieces}, {"price", price}});
}

} // namespace game
