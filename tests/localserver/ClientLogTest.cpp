// What clients report, from the log of a client to the journal of the server.
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "tests/localserver/TestWorld.h"
#include "utils/Channel.h"
#include "utils/Log.h"
#include "utils/Session.h"
#include "utils/net/Net.h"

using namespace game;

TEST(ClientLog, SendsEachReportOnceARun)
{
    const test::TestWorld world;
    rt::Driver driver;
    ApplicationConfigure::readServices(world.state() + "/services.json");
    ApplicationConfigure::PLANT_FORM = "windows";
    Log::start();
    Log::save("Early", "nobody takes requests yet");
    Net::init();

    Log::save("Early", "nobody takes requests yet");
    Log::save("Shop", "no price");
    Log::save("Shop", "no price");
    Log::save("Shop", "");
    Log::save("", "no module");
    Log::pushLogToNet("a=1&b=2|中文");
    Session::uid = "AA1f1";
    Session::serverId = "1";
    Channel::setSourceObj(rt::record({{"source", "kiv_self_all"}}));
    Log::pushLogToNet("a=1&b=2|中文"); // sent already, whoever reports it
    Log::pushLogToNet("a=1&b=2|中文", true);
    rt::guarded("Broken", [] { throw rt::Error("no luck"); });

    const std::vector<std::string> expected{" | |1.3.4|  |windows|2019/7/19|module：Early    nobody takes requests yet",
                                            " | |1.3.4|  |windows|2019/7/19|module：Shop    no price",
                                            " | |1.3.4|  |windows|2019/7/19|a=1&b=2|中文",
                                            "AA1f1|1|1.3.4|kiv_self_all|windows|2019/7/19|a=1&b=2|中文"};
    const auto uploads = [&] { return world.log("upload"); };
    driver.stepUntil([&] { return uploads().size() > 4; }, 1000);
    driver.step(30); // for one too many
    ASSERT_EQ(uploads().size(), 5);
    for (std::size_t i = 0; i < expected.size(); ++i)
        EXPECT_EQ(uploads()[i]["text"], expected[i]);
    const std::string error(uploads()[4]["text"].text());
    EXPECT_NE(error.find("module：Broken    "), std::string::npos);
    EXPECT_TRUE(error.ends_with("no luck"));
}
