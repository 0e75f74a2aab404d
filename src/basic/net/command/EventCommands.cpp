/*
 * Sends the requests of activities, of the board game and of the demonstration screen to the
 * server.
 */
#include "basic/net/command/EventCommands.h"

#include "basic/net/command/Send.h"

namespace game {

using rt::Key;
using rt::Value;

void DoAtvAction::dispatchCommand(const Key& name, const Value& data, const Key& missId, const Value& price)
{
    sendHome(NetCCmdType::DO_ATV_ACTION, {{"name", name}, {"missId", missId}, {"data", data}, {"price", price}});
}

void DoChoujiangAction::dispatchCommand(int doType, const Value& inParamObj)
{
    // Replaces any doType the caller had set. The default record is made anew for each call.
    inParamObj.set("doType", doType);
    NetworkBasic::putCommand(UserData::pveKey(), NetCCmdType::DO_CHOUJIANG_ACTION, inParamObj);
}

void DoStateModZLYanShiAction::send(Type type) { sendHome(NetCCmdType::DO_STATE_MOD_ZL_YANSHI, {{"type", type}}); }

} // namespace game
