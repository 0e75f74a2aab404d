// The wrapper of a library that is called through "callSDK" and answers with status events: it starts it, opens its
// sign-in, and has each sign-in checked. All that differs between channels is one SdkChannel, in Channels.cpp.
#pragma once

#include "ane/ChannelAne.h"

namespace rt {
struct HttpReply;
}

namespace game {

struct SdkChannel
{
    struct Call
    {
        const char* name;
        rt::Arguments arguments = {};
    };
    using Calls = std::vector<Call>;
    using CallsOf = Calls (*)(const rt::Value& item); // none: the channel has no such service

    std::string_view aneName, library;

    // --- The start
    CallsOf start;
    enum
    {
        AWAITED, // until a reaction says so, each start calls it again
        UNANNOUNCED,
        ANNOUNCED,
        ANNOUNCED_LATER
    } startIs;
    bool isMissedInSilence = false; // else a start without the library fails

    // --- The sign-in
    CallsOf login;
    int loginDelay = 0;     // ms
    bool coversGame = true; // with a window of its own, behind which the game is still drawn
    enum
    {
        NO_WAIT,
        OPENS_ONCE_STARTED,
        NOTHING_UNTIL_STARTED
    } wait = NO_WAIT;
    enum
    {
        OPEN_AGAIN, // what a login does while somebody is signed in
        CHECK_AGAIN,
        ANNOUNCE_AGAIN // then he counts as signed in only once he has passed
    } repeat = OPEN_AGAIN;

    // --- Its answer, a JSON record with these fields
    struct
    {
        const char *uin, *session, *userName;
    } fields = {};
    enum
    {
        OTHER_USER_OR_TOKEN, // what signs the player out first
        ANY_SECOND_ANSWER,
        NO_ANSWER
    } change = OTHER_USER_OR_TOKEN;
    CallsOf afterAnswer = nullptr;

    struct Check
    {
        const char* accepted = "0"; // the reply's code; none: nothing is checked
        rt::Value (*moreFields)(const rt::Value& item) = nullptr;
        bool refusalSignsOut = false;
        bool tellsUin = false; // which the answer's only resembles
        bool endsLoading = true;
    } check = {};

    // --- Status codes. The effect comes first, then the report, then a sign-in.
    enum Effect
    {
        NONE,
        STARTED,
        ANSWERED,
        SIGNED_OUT,
        SIGNED_OUT_FOR_A_NEW_LOGIN,
        SIGNED_OUT_AND_STOPPED,
        SIGNED_OUT_AND_FORGOTTEN,
        TOLD_OF_EXIT_BOX,
        EXITED
    };
    struct Reaction
    {
        std::vector<std::string_view> codes;
        Effect effect;
        AneEvent::Kind report = {};
        std::optional<int> loginAfter = {}; // ms
    };
    std::vector<Reaction> reactions;

    // --- The rest
    CallsOf userCenter = nullptr, logout = nullptr, exit = nullptr;
    bool exitsOnlyWithBox = false;
    Calls (*roleData)(const rt::Value& role, int type) = nullptr;
    void (*openAddress)(const NativeLibrary& library,
                        const rt::Value& address) = nullptr; // with which the game is called
};

class SdkAne : public ChannelAne
{
public:
    void initSDK(const rt::Value& item) override;
    void login() override;
    void enterUserCenter() override;
    void logout() override;
    void exit() override;
    void setData(const rt::Value& role, int type) override;

protected:
    explicit SdkAne(const SdkChannel& channel) : ChannelAne(channel.aneName), channel_(channel) {}

    void initialize(); // looks for the library until it is there
    virtual std::string_view libraryName() const { return channel_.library; }
    virtual void onFound() {}
    virtual void openLogin();
    void takeAnswer(const rt::Value& answer);

private:
    void make(const SdkChannel::Calls& calls) const;
    void make(SdkChannel::CallsOf service, AneEvent::Kind lacking);
    void onStatus(rt::Event& event);
    void takeEffect(SdkChannel::Effect effect, const rt::Value& level);
    void onInvoke(rt::Event& event) const;
    void getSign();
    void onSign(int visit, const rt::HttpReply& reply);
    void accept();

    const SdkChannel& channel_;
    bool isInit_ = false, isLogin_ = false, hasExit_ = false;
    int visit_ = 0; // rises with each sign-out and each other user or token
};

} // namespace game
