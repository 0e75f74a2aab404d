#include "basic/stream/StreamWrapper.h"

#include "ane/IDFAManager.h"
#include "ane/WnLoginAne.h"
#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/GameShell.h"
#include "basic/account/SessionShell.h"
#include "basic/language/Languages.h"
#include "basic/net/NetReconnect.h"
#include "runtime/value/Convert.h"
#include "stream/StreamManager.h"
#include "stream/message/ClientDescription.h"
#include "stream/message/SessionMessages.h"
#include "utils/ApplicationState.h"
#include "utils/Channel.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

constexpr int retryMs = 3000, backgroundMs = 60'000, networkMs = 5000, newPlayerNetworkMs = 1000;
constexpr int reconnectLogin = 0; // the login type of who was in the game already
const rt::Key close{"close"}, ready{"ready"}, silent{"silent"};

StreamManager& stream() { return StreamManager::instance(); }

bool isInGame() { return UserData::state() == UserDataState::LOGINED; }

Value button(const rt::Key& text, bool leaves)
{
    const Value made = rt::record({{"bType", 4}, {"name", Languages::getLanguage(text)}});
    if (leaves) made.set("type", 1);
    return made;
}

std::string describeNetwork() { return rt::toText(kivpubfun::tryCall("getNetWorkInf")); } // only its change matters

} // namespace

StreamWrapper::StreamWrapper()
    : background_(backgroundMs, 1, rt::handler(this, &StreamWrapper::leave)),
      networkCheck_(networkMs, 0, rt::handler(this, &StreamWrapper::checkNetwork))
{}

void StreamWrapper::init() { Servers::addServerChangeHandler(rt::handler(this, &StreamWrapper::onServer), 1); }

void StreamWrapper::onServer(const Servers::Item& server) { ConnectServer(server->host, server->port); }

// --- The connection

void StreamWrapper::ConnectServer(const std::string& domain, int port)
{
    ApplicationState::addHandler(rt::handler(this, &StreamWrapper::onState));
    stream().addEventListener(ready, rt::handler(this, &StreamWrapper::onReady));
    stream().addEventListener(GCVersion.event, rt::handler(this, &StreamWrapper::onVersion));
    stream().addEventListener(silent, rt::handler(this, &StreamWrapper::onSilent));
    stream().addEventListener(close, rt::handler(this, &StreamWrapper::onClose));
    domain_ = domain;
    port_ = port;
    isActive = true;
    background_.reset();
    if (ApplicationConfigure::PLANT_FORM == "ios" || ApplicationConfigure::PLANT_FORM == "android") {
        networkCheck_.reset();
        networkCheck_.setDelay(networkMs);
        networkCheck_.start();
    }
    Reconnect();
}

void StreamWrapper::Reconnect()
{
    if (stream().connected()) stream().Close();
    hasRetried_ = false;
    connect();
}

void StreamWrapper::connect()
{
    DelayCall::dlt(std::exchange(retry_, 0));
    if (!domain_.empty() && !stream().connected() && isActive) stream().Connect(domain_, port_);
}

void StreamWrapper::onReady()
{
    hasRetried_ = false;
    stream().SendMessage({CGVersion, rt::record({{"client", describeClient(WnLoginAne::instance().canWnShare())}})});
}

void StreamWrapper::onVersion(rt::Event& event)
{
    SessionShell::checkVersion(event.data["data"]);
    if (rt::toInt(event.data["result"]) == 0 && isInGame()) logInAgain();
}

// --- Back into the game

void StreamWrapper::logInAgain()
{
    stream().addEventListener(GCLoginAccount.event, rt::handler(this, &StreamWrapper::onAccount));
    stream().SendMessage({CGLoginAccount, rt::record({{"account", UserData::account()},
                                                      {"password", UserData::password()},
                                                      {"loginType", reconnectLogin},
                                                      {"language", Channel::sourceObj()["language"]},
                                                      {"idfa", IDFAManager::getIDFA()}})});
}

void StreamWrapper::onAccount(rt::Event& event)
{
    stopLoggingIn();
    if (!isAccepted(event.data)) return;
    stream().addEventListener(GCLoginPlayer.event, rt::handler(this, &StreamWrapper::onPlayer));
    stream().SendMessage({CGLoginPlayer, rt::record({{"uid", UserData::uid()}})});
}

void StreamWrapper::onPlayer(rt::Event& event)
{
    stopLoggingIn();
    if (!isAccepted(event.data)) return;
    GameShell::backToGameMainWindow();
    NetReconnect::doNetReconnectAction();
}

bool StreamWrapper::isAccepted(const Value& answer)
{
    if (answer["result"] == "OK") return true;
    SessionShell::addMsg(rt::toText(answer["result"]), NAME, rt::array({button("btn_Exit", true)}),
                         rt::handler(&UserData::cleanUser));
    return false;
}

void StreamWrapper::stopLoggingIn()
{
    stream().removeEventListener(GCLoginAccount.event, rt::handler(this, &StreamWrapper::onAccount));
    stream().removeEventListener(GCLoginPlayer.event, rt::handler(this, &StreamWrapper::onPlayer));
}

// --- The connection is slow or lost. Outside the game whoever needed it says so.

// Most screens only wait for pushes, so a player could not tell whether his tap was heard.
void StreamWrapper::onSilent()
{
    if (isInGame()) GameShell::addFlyMsg(Languages::getLanguage("connectslow"), NAME);
}

void StreamWrapper::onClose(rt::Event& event)
{
    stopLoggingIn();
    if (!event.data["resetByPeer"].truthy() || !isActive || !isInGame()) return;
    if (hasRetried_ || UserData::isNewPlayer()) return askToReconnect();
    hasRetried_ = true;
    DelayCall::dlt(retry_);
    retry_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &StreamWrapper::connect), 1, retryMs);
}

void StreamWrapper::askToReconnect()
{
    const rt::Key text = ApplicationConfigure::isServerGone() ? "server_gone" : "connectclose";
    SessionShell::addMsg(Languages::getLanguage(text), NAME,
                         rt::array({button("btn_repeate", false), button("btn_Exit", true)}),
                         rt::handler(this, &StreamWrapper::onAnswer));
}

void StreamWrapper::onAnswer(int button)
{
    if (button == 1) return UserData::cleanUser();
    GameShell::addFlyMsg(Languages::getLanguage("login_waiting"), NAME); // or a slow line shows him nothing for seconds
    hasRetried_ = true;
    connect();
}

// --- The program leaves the player's sight, and the device its network

void StreamWrapper::onState(const rt::Key& state)
{
    if (state != ApplicationState::DEACTIVATE && state != ApplicationState::ACTIVATE) return;
    isActive = state == ApplicationState::ACTIVATE;
    background_.reset();
    isActive ? connect() : background_.start();
}

void StreamWrapper::leave() { stream().Close(); }

void StreamWrapper::checkNetwork()
{
    if (UserData::isNewPlayer() && networkCheck_.delay() != newPlayerNetworkMs)
        networkCheck_.setDelay(newPlayerNetworkMs);
    const std::string now = describeNetwork();
    const auto before = std::exchange(network_, now);
    if (before && *before != now && stream().connected()) Reconnect();
}

} // namespace game
