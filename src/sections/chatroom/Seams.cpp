#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/chatroom/MsgListManager.h"

namespace game {

void fillChatSeams()
{
    GameShell::setUpWorldMsg = rt::handler(&MsgListManager::instance(), &MsgListManager::setUpWorldMsg);
}

} // namespace game
