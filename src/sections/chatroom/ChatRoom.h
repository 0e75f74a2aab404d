// Where the player reads and writes: to the world, to his guild, or to one other player. The fourth tab leads to his
// lists of friends.
//
//     Sections::show(ChatRoom::NAME, NAME, ChatRoom::createParam(ChatMsgModel::PERSIONAL, uid));
#pragma once

#include "core/CoverableWin.h"
#include "sections/chatroom/MsgListManager.h"

namespace game {

class ChatMsgView;
class QmImage;
class ScrollArea;
class TabTFOptions;
class TextBox;

class ChatRoom final : public CoverableWin
{
public:
    static constexpr auto NAME = "ChatRoom";
    static ChatRoom& instance() { return rt::singleton<ChatRoom>(); }
    static rt::Value createParam(int channel = 0, const rt::Value& otherId = nullptr)
    {
        return rt::record({{"channel", channel}, {"otherId", otherId}});
    }

    static bool isRedFriendPointFun() { return MsgListManager::hasRedPoint(); }
    static bool isAllRedPointFun();
    static bool concernsRedPoints(const DataChange& change);

    void refreshMsg(bool isDown = false); // down: to the newest line
    void refreshMsgForServer();
    void clearAllMsg(); // of the views, those whose line has left the list
    const std::vector<rt::Ref<ChatMsgView>>& msgViews() const { return views_; }

    std::string curOtherId; // the partner in private; "" without one

    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    void doSecAutoStart() override;
    void initFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override { curOtherId.clear(); }

private:
    friend ChatRoom& rt::singleton<ChatRoom>();
    ChatRoom();
    ~ChatRoom() override;

    void addInputStrip();
    void resetInput();
    void layOut();
    void refreshRedPoints();
    void stackViews();
    void hideDistantViews();
    const MsgListManager::Lines* currentLines() const;
    bool isChoosingPartner() const { return tab_ == MsgListManager::PERSON_TAB && curOtherId.empty(); }

    bool mayChoose(int tab);
    void onTab(int tab);
    void talkTo(const std::string& uid);
    void remember() const;
    void setFeelOpen(bool isOpen);
    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y);
    void onKey(rt::Event& event);
    void onInputComplete();
    void send();
    void fillWithReturned();

    int tab_ = MsgListManager::WORLD_TAB;       // what is shown and written to, wherever the bar stands
    std::string lastText_, place_;              // the place: how ReturnedTexts calls what was written there
    std::map<std::string, std::string> drafts_; // by place
    std::int64_t sentAt_ = 0;
    bool isFeelOpen_ = false, isEnterSpent_ = false;

    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<ScrollArea> area_;
    rt::Ref<rt::Sprite> lines_, inputStrip_;
    rt::Ref<TextBox> input_;
    rt::Ref<QmImage> feelButton_;
    std::vector<rt::Ref<ChatMsgView>> views_;
};

} // namespace game
