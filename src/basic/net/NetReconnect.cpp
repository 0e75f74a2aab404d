#include "basic/net/NetReconnect.h"

#include "basic/net/command/DataRequests.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UMission.h"

namespace game {

void NetReconnect::doNetReconnectAction()
{
    GetUsrData::dispatchCommand();
    UMail::instance().forceReqtRefreshMailList();
    DoGangAction::getGangList(true);
    if (UMission::instance().running()) UMission::instance().doPveCityMissListRefreshCmd();
    DoChatAction::fetch();
}

} // namespace game
