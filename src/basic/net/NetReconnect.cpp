#include "basic/net/NetReconnect.h"

#include "basic/account/SessionShell.h"
#include "basic/net/command/DataRequests.h"

namespace game {

void NetReconnect::doNetReconnectAction()
{
    GetUsrData::dispatchCommand();
    SessionShell::forceReqtRefreshMailList();
    SessionShell::getGangList(true);
    SessionShell::doPveCityMissListRefreshCmd();
}

} // namespace game
