// A client at its login screen: the services of a session, what screens and application do with them, and a player who
// notes what he sees.
#pragma once

#include "basic/GameShell.h"
#include "basic/account/Account.h"
#include "basic/account/SessionShell.h"
#include "basic/net/NetworkBasic.h"
#include "basic/net/command/DataRequests.h"
#include "basic/stream/StreamWrapper.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "stream/StreamManager.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/comm/ShortConnection.h"
#include "utils/configure/Configures.h"
#include "utils/net/Net.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"

struct Client : rt::Counted
{
    Client()
    {
        using Shell = game::SessionShell;
        rt::App::instance().setFrameRate(waitingRate);
        game::Channel::setSourceObj(rt::record({{"source", "test"}, {"language", "cn"}}));
        game::Net::init();
        game::ShortConnection::setPhp("cb.php");
        game::Configures::doLoginPrepareConfig();
        game::NetworkBasic::init();
        game::StreamWrapper::instance().init();
        game::UserData::addStateChangeHandler(rt::handler(this, &Client::onState));
        game::GameShell::backToGameMainWindow = rt::handler(this, [this] { note("main window"); });
        Shell::addMsg = rt::handler(this, &Client::onQuestion);
        Shell::resetHeadIcon = rt::handler(this, [this] { note("faces"); });
    }

    void findServers()
    {
        game::Servers::setServerUrls(game::ApplicationConfigure::GET_SERVER_URLS);
        game::Servers::refreshServers("test", "1.3.4");
        EXPECT_TRUE(until([] { return bool(game::Servers::curServer()); }));
    }

    // --- Time. While it waits for the network the clock goes no faster than the real one.
    static constexpr double waitingRate = 200;
    bool until(const std::function<bool()>& isTrue) { return driver.stepUntil(isTrue, 4000); }
    bool untilSeen(const char* what)
    {
        return until([&] { return seen.find(what) != seen.npos; });
    }
    // Until all that the server has said so far, or says to what was sent so far, has been heard.
    // The question is one whose answer repeats it: a request for the time may also be the client's own.
    void sync()
    {
        const std::string mark = rt::textOf("mark", ++marks);
        const auto ear = rt::make<rt::Counted>();
        bool isHeard = false;
        game::StreamManager::instance().addEventListener("gcArea", rt::handler(ear.get(), [&](rt::Event& push) {
                                                             isHeard |= push.data["value"][0]["missId"] == mark;
                                                         }));
        game::DoSrvAnyAction::getMissCmpTimes(mark);
        EXPECT_TRUE(until([&] { return isHeard; }));
    }
    void pass(int ms)
    {
        auto& app = rt::App::instance();
        app.setFrameRate(15);
        for (const auto end = app.now() + ms; app.now() < end;)
            driver.step();
        app.setFrameRate(waitingRate);
    }

    // --- The player
    game::Account::Handler loginHandler() { return rt::handler(this, &Client::onLogin); }
    void quickLogin()
    {
        const rt::Value known = game::Cookie::getLastLoginUser();
        if (known.isRecord())
            return game::Account::loginWithAccount(loginHandler(), rt::toText(known["account"]),
                                                   rt::toText(known["password"]));
        const auto made = game::Account::CreateAutoAccount();
        game::Account::registerAccount(loginHandler(), made.account, made.password);
    }
    static bool isInGame() { return game::UserData::state() == game::UserDataState::LOGINED; }
    void press(int button) { std::exchange(answer, {})(button); }
    std::string take() { return std::exchange(seen, {}); }

    void note(const std::string& what) { seen += what + "; "; }
    void onLogin(bool result, const std::string& text, const std::string& account, const std::string& password)
    {
        note(result ? "in " + text : "refused " + text);
        if (result && entersGame)
            game::UserData::setUser(rt::textOf(game::Servers::curServer()->ids.front()), game::Account::uid(), account,
                                    password);
    }
    void onState(game::UserDataState state)
    {
        if (state == game::UserDataState::LOGINED) rt::App::instance().after(0, rt::handler(this, &Client::onEntered));
        if (state != game::UserDataState::LOGOUT) return;
        note("out");
        game::StreamManager::instance().Close();
        game::Account::clear();
        game::UsrDtSystem::instance().dispose();
    }
    void onEntered()
    {
        game::UsrDtSystem::instance().init();
        if (!game::StreamManager::instance().connected()) game::StreamWrapper::instance().Reconnect();
    }
    void onQuestion(const std::string& text, std::string_view, const rt::Value& buttons,
                    const rt::Handler<void(int)>& whenAnswered)
    {
        note(rt::textOf(text, " ", buttons.size()));
        answer = whenAnswered;
    }

    rt::Driver driver;
    bool entersGame = true;
    std::string seen;
    rt::Handler<void(int)> answer;
    int marks = 0;
};
