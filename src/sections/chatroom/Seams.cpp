#include "basic/GameShell.h"
#include "basic/MainShell.h"
#include "sections/Screens.h"
#include "sections/chatroom/ChatRoomMiniView.h"
#include "sections/chatroom/MsgListManager.h"

namespace game {

namespace {

MainShell::ChatStrip makeStrip()
{
    const auto view = ChatRoomMiniView::instance();
    const auto shownLine = [view = view.get()] {
        const auto& line = view->curChatMsgModel();
        return line ? rt::record({{"channel", line->channel}, {"uid", line->uid}, {"type", line->type}}) : rt::Value();
    };
    return {view, view->backImage->height(), rt::handler(view.get(), &ChatRoomMiniView::refresh),
            rt::handler(view.get(), shownLine)};
}

} // namespace

void fillChatSeams()
{
    GameShell::setUpWorldMsg = rt::handler(&MsgListManager::instance(), &MsgListManager::setUpWorldMsg);
    MainShell::getChatRoomMiniView = rt::handler(&makeStrip);
}

} // namespace game
