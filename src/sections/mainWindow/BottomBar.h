// The six great buttons, and on the map all that hangs around them: three groups of small buttons, the last word of the
// chat, and tips. It is never on the stack of screens, but shows what the current one asks for with its BotBarType.
#pragma once

#include "core/ModWinBase.h"
#include "sections/chatroom/ChatRoomMiniView.h"
#include "sections/mainWindow/otherclass/DownBtnsBar.h"

namespace game {

class BottomBar final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static BottomBar& instance() { return rt::singleton<BottomBar>(); }

    void refreshResPoint();                     // of the six buttons
    void refreshBottomOnce();                   // only the first call after a login counts
    void follow(const rt::Ref<Section>& owner); // whose wish it shows from now on; none: it is hidden
    const DownBtnsBar& buttons() const { return *buttons_; }

protected:
    void initFun() override;
    void disposeFun() override;
    void showFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void doSecAutoStart() override { refresh(); }

private:
    friend BottomBar& rt::singleton<BottomBar>();
    BottomBar() : ModWinBase(NAME) {}

    void addChatStrip();
    void refresh();
    void takeDown();
    void refreshButtons(BotBarType::Word flags);
    void showAroundTheMap();
    void showDailyTip(bool onWorldMap);
    void showMask();

    void onButton(int index);
    void openChat();

    rt::Ref<Section> owner_; // whose wish it shows
    rt::Ref<DownBtnsBar> buttons_;
    rt::Ref<ChatRoomMiniView> chatMiniView_;
    int curAreaIndex_ = DownBtnsBar::CAMPAIGN;
    bool waitOnceRf_ = true;
};

} // namespace game
