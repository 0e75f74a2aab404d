// Tells the service that tracks advertising who starts, registers and logs in. Without its library nothing goes.
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

// The maker's own hook for the same events. It has no service behind it.
struct KivTrack
{
    enum Event
    {
        EVENT_START,
        EVENT_REGISTER,
        EVENT_LOGIN
    };
    static void postTrack(Event /*eventType*/ = EVENT_START, const rt::Value& /*data*/ = {}) {}
};

class TalkingdataTrackManager final : public rt::Counted
{
public:
    static constexpr auto LIBRARY = "com.kiv.ane.talkingdatatrack.TalkingDataTrackSDK";
    static TalkingdataTrackManager& instance() { return rt::singleton<TalkingdataTrackManager>(); }

    void start(); // from then on it also hears of links that open the game
    void onRegister(const std::string& account) const;
    void onCreateRole(const std::string& uid) const { tell("onCreateRole", {uid}); }
    void onLogin(const std::string& uid) const;
    void onReceiveDeepLink(const std::string& link) const { tell("onReceiveDeepLink", {link}); }
    void onEventTrack(const std::string& eName) const { tell("onCustEvent", {eName}); }

private:
    friend TalkingdataTrackManager& rt::singleton<TalkingdataTrackManager>();
    TalkingdataTrackManager() = default;

    void onInvoke(rt::Event& event) const;
    void tell(const rt::Key& operation, const rt::Arguments& arguments) const;

    NativeLibrary binding_;
};

} // namespace game
