// The store of the chat: the last lines of the world, of the guild and of each conversation. It tells the room and the
// strip of what arrives, and is empty again after the logout.
#pragma once

#include "sections/chatroom/ChatMsgModel.h"

#include <set>

namespace game {

class MsgListManager final : public rt::Counted, private Subscriptions
{
public:
    static constexpr auto NAME = "MsgListManager";
    static constexpr auto CHANGED = "chatListChanged"; // a notice: lines have come, or have to be drawn again
    static MsgListManager& instance() { return rt::singleton<MsgListManager>(); }

    void setup(); // the first call after a login asks for the last lines

    // --- The oldest first; none when nothing was said there. The tab is a place in the room's bar, not a channel.
    enum Tab
    {
        WORLD_TAB,
        GANG_TAB,
        PERSON_TAB
    };
    using Lines = std::vector<rt::Ref<ChatMsgModel>>;
    const Lines* getCurMsgList(int tab, const std::string& otherId = "", const std::string& gangId = "") const;
    const rt::Ref<ChatMsgModel>& lastModel() const { return lastModel_; }

    std::vector<std::string> partners() const; // the latest first
    bool isUnread(const std::string& otherId) const { return unread_.contains(otherId); }
    void setRead(const std::string& otherId);
    bool hasSaid(const std::string& text) const; // the player himself, on whichever channel

    // --- The server
    void sendMsg(const std::string& text, int channel) { DoChatAction::say(text, channel); }
    void sendMsgPerson(const std::string& text, const std::string& otherId);
    void getPersonMsg(const std::string& otherId) { DoChatAction::fetch(otherId); }
    void removeRedPoint();
    static bool hasRedPoint();
    void setUpWorldMsg(const rt::Value& value);

private:
    rt::Ref<ChatMsgModel> add(const rt::Value& line); // none when that is no news
    void clear();
    Lines allLines() const;
    void onContext(bool isReady);
    void onState(const rt::Key& state);
    static void tell();

    bool isSetUp_ = false;
    Lines world_;
    std::map<std::string, Lines> gangs_, persons_;
    std::set<std::string> unread_;
    rt::Ref<ChatMsgModel> lastModel_;
};

} // namespace game
