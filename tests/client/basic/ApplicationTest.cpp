// The device as the client takes it, versions, and what servers say about the channel.
#include "basic/Application.h"

#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/value/Json.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/Channel.h"
#include "utils/Platform.h"
#include "utils/configure/Configures.h"

using namespace game;

TEST(Platform, GivesPicturesWhatTheDeviceCanSpare)
{
    constexpr double MiB = 1 << 20;
    const rt::Driver driver;
    const auto extension = ScriptedBinding::put(driver, kivpubfun::EXTENSION_ID);
    // The rows sit on both sides of each limit: an iPhone changes after 1024 and again after 2000
    // MiB, Android after 3100. "Mac iPhone" and "Linux Mac" show that a phone's name counts before
    // "Mac". Without a usable answer a phone gets a budget with the flag off, and a desktop gets
    // 500 MiB whatever it answers.
    const struct
    {
        const char *system, *answer, *form;
        Platform::Budget budget;
    } cases[] = {
        {"Mac iPhone", "1073741824", "ios", {105 * MiB, false}}, // 1024 MiB
        {"iPhone", "1074790400", "ios", {128 * MiB, false}},
        {"iPhone", "2097152000", "ios", {128 * MiB, false}}, // 2000 MiB
        {"iPhone", "2098200576", "ios", {128 * MiB, true}},
        {"iPhone", "notSupport", "ios", {128 * MiB, false}},
        {"Linux Mac", R"({"totalMemory":3100})", "android", {90 * MiB, false}},
        {"Linux", R"({"totalMemory":3101})", "android", {150 * MiB, true}},
        {"Linux", "notSupport", "android", {90 * MiB, false}},
        {"Linux", ScriptedBinding::fails, "android", {90 * MiB, false}},
        {"Mac", "", "mac", {500 * MiB, false}},
        {"Windows", R"({"totalMemory":9999})", "windows", {500 * MiB, false}},
    };
    for (const auto& [system, answer, form, budget] : cases) {
        rt::Facts::instance().system = system;
        // The answer is stored under both names, so a row need not say which call its system uses.
        extension->answers = rt::record({{"getPhoneStatus", answer}, {"kivGetSystemMemory", answer}});
        Platform::detect();
        EXPECT_EQ(ApplicationConfigure::PLANT_FORM, form);
        EXPECT_EQ(Platform::budget(), budget) << system << answer;
    }
}

TEST(Application, KnowsWhichVersionsAreNewer)
{
    for (const char* ver : {"", "1.3.4", "1.2.9", "2", "1.3.x", "1.3"})
        EXPECT_TRUE(Application::checkVerValid(ver)) << ver;
    for (const char* ver : {"1.3.5", "1.4.0", "1.3.4.1"})
        EXPECT_FALSE(Application::checkVerValid(ver)) << ver;
}

TEST(Application, ServersChangeTheirChannel)
{
    Channel::setSourceObj(rt::json::parse(R"({"source":"a","hideExit":false})"));
    Configures::forceWriteConfig(
        "packInfo",
        rt::json::parse(R"({"a":{"hideExit":"dHJ1ZQ==","qudao":"5pyx","big":null},"b":{"source":"Yg=="}})"));
    // Only the entry named after the channel's own source is merged, so "b" changes nothing. Text
    // values arrive in Base64 and stay text: hideExit turns from the boolean false into the string
    // "true". A null is taken over as it is.
    Application::refreshPackInfo();
    EXPECT_EQ(rt::json::write(Channel::sourceObj()), R"({"source":"a","hideExit":"true","qudao":"朱","big":null})");
}
