/*
 * Gives the chat shell its world message handler, bound to the one MsgListManager instance.
 */
#include "basic/shells/ChatShell.h"
#include "sections/Screens.h"
#include "sections/chatroom/MsgListManager.h"

namespace game {

void fillChatSeams()
{
    ChatShell::setUpWorldMsg = rt::handler(&MsgListManager::instance(), &MsgListManager::setUpWorldMsg);
}

} // namespace game
