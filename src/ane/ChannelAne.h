// What all wrappers of a channel's library have: the library, the configuration, a user, and a way to report.
#pragma once

#include "ane/NativeLibrary.h"
#include "ane/core/AneEvent.h"

namespace game {

class ChannelAne : public IAne
{
public:
    // Unless a wrapper has the service, the game is told to do without. So nobody is ever kept from leaving.
    void enterForumCenter() override { report(AneEvent::ANE_FORUMCENTER_NO); }
    void enterUserCenter() override { report(AneEvent::ANE_USERCENTER_NO); }
    void logout() override { report(AneEvent::ANE_LOGOUT_NO); }
    void exit() override { report(AneEvent::ANE_EXIT_NO); }

protected:
    static constexpr int nextTurnMs = 2;
    explicit ChannelAne(std::string_view aneName) : aneName_(aneName) {}

    struct User // of the channel. What it has not told is "".
    {
        std::string uin, session, userName;
        bool operator==(const User&) const = default;
    };
    bool isOtherThanHeld(const User& user) const; // a new token counts

    void report(AneEvent::Kind kind, const rt::Value& data = {});
    void loginSuccess();
    bool lacksLibrary(AneEvent::Kind thenReport);
    std::uint32_t later(int ms, const rt::Handler<void()>& work); // a key of DelayCall; pauses do not hold it

    // --- For libraries that take the program's life cycle, and end it from a dialog of their own
    bool keepsItem(const rt::Value& item); // reports when there is none
    void passLifeCycleOn();
    void endProgram() const;

    static rt::Value parsed(const rt::Value& text); // undefined unless it is the JSON of a record
    static std::string textOf(const rt::Value& told);

    NativeLibrary library_;
    rt::Value item_;
    User user_;

private:
    const std::string_view aneName_;
};

} // namespace game
