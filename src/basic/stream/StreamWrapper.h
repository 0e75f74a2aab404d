// Keeps the session with the game server alive. It connects whenever a server is chosen, has the client's version
// checked, and brings a player who is in the game back into it when the connection was lost: once by itself, then only
// when he wants it.
#pragma once

#include "runtime/app/Timer.h"
#include "runtime/value/Event.h"
#include "utils/DelayCall.h"
#include "utils/server/Servers.h"

namespace game {

class StreamWrapper final : public rt::Counted
{
public:
    static constexpr auto NAME = "StreamWrapper";
    static StreamWrapper& instance() { return rt::singleton<StreamWrapper>(); }

    void init(); // once, before the first server is chosen

    void ConnectServer(const std::string& domain, int port);
    void Reconnect(); // to the same server, also when the connection is still there

    bool isActive = false; // a server was chosen, and the program is in front of the player

private:
    friend StreamWrapper& rt::singleton<StreamWrapper>();
    StreamWrapper();

    void onServer(const Servers::Item& server);
    void connect();
    void onReady();
    void onVersion(rt::Event& event);

    // --- Back into the game
    void logInAgain();
    void onAccount(rt::Event& event);
    void onPlayer(rt::Event& event);
    bool isAccepted(const rt::Value& answer);
    void stopLoggingIn();

    // --- The connection is slow or lost
    void onSilent();
    void onClose(rt::Event& event);
    void askToReconnect();
    void onAnswer(int button);

    void onState(const rt::Key& state);
    void leave();
    void checkNetwork();

    std::string domain_;
    int port_ = 0;
    bool hasRetried_ = false; // since the connection was ready last
    DelayCall::Key retry_ = 0;
    rt::Timer background_, networkCheck_;
    std::optional<std::string> network_; // as the device described it last
};

} // namespace game
