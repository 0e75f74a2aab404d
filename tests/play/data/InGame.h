// A new player who has just entered the game, without a window: his stores run in this process, on the game's own
// content, against a local server over the real socket. In the texts that tests hand over, @ stands for his uid.
#pragma once

#include "basic/ApplicationConfigure.h"
#include "basic/net/command/DataRequests.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/client/account/Client.h"
#include "tests/play/Play.h"
#include "utils/Notice.h"

struct InGame : testing::Test
{
    InGame()
    {
        rt::File::setRoots(Play::content() / "app", realm.path / "player");
        game::ApplicationConfigure::PLANT_FORM = "windows";
        game::ApplicationConfigure::readServices(realm.path / "realm/services.json");
        client = rt::make<Client>();
        game::GConDtSystem::instance().init();
        client->findServers();
        enter();
    }
    ~InGame() override { EXPECT_EQ(log("error").size(), 0) << rt::json::write(log("error")); }

    void enter()
    {
        client->quickLogin();
        EXPECT_TRUE(client->until([] { return game::UsrDtSystem::instance().running(); }));
        sync();
        client->take();
    }

    void sync() { client->sync(); } // with the server

    // --- The server's control
    void control(std::string_view verbs)
    {
        sync(); // what he has sent comes first
        realm.ask("/control", rt::replaceAll(verbs, "@", game::UserData::uid()));
        sync();
    }
    void push(int number, std::string_view value, std::string_view key = "", std::string_view area = "qmPve@")
    {
        control(rt::textOf(R"({"push":{"uid":"@","number":)", number, R"(,"area":")", area, R"(","values":{")", key,
                           "\":", value, "}}}"));
    }
    void moveClock(std::string_view span) { control(rt::textOf(R"({"clock":")", span, "\"}")); }
    rt::Value log(std::string_view what) const // "command", "refusal", "error"
    {
        const rt::Value found = rt::array();
        for (const rt::Value entry : realm.log().items())
            if (entry["what"] == what) found.push(entry);
        return found;
    }

    const Play realm; // before any thread
    rt::Ref<Client> client;
};
