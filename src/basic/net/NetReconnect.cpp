#include "basic/net/NetReconnect.h"

#include "basic/account/SessionShell.h"
#include "basic/net/command/DataRequests.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/command/PlayerCommands.h"

namespace game {

void NetReconnect::doNetReconnectAction()
{
    GetUsrData::dispatchCommand();
    SessionShell::forceReqtRefreshMailList();
    DoGangAction::getGangList(true);
    SessionShell::doPveCityMissListRefreshCmd();
    DoChatAction::fetch();
}

} // namespace game
