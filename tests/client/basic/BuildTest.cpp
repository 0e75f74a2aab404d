// What a build and its deployment settle, and the switches that depend on it.
#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/value/Json.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Channel.h"
#include "utils/Session.h"
#include "utils/Statistician.h"

using namespace game;

TEST(ApplicationConfigure, TakesHostsAndKeysFromTheServicesFile)
{
    const Folders folders;
    const std::string file = folders.path / "services.json";
    const rt::Value services =
        rt::record({{"GET_SERVER_URLS", rt::array({"http://a/serverList.php", "http://b/s.php"})},
                    {"RESOURCE_SERVERS", rt::array({"http://a/res"})},
                    {"LOG_PRINT_NET_URL", "http://a/edlog/l.php?k="},
                    {"BASE64_CHARS_Encode", "alphabet"},
                    {"MD5_CHARS_Encode", "suffix"},
                    {"publicKey", "key"}});
    folders.put("services.json", rt::json::write(services));
    ApplicationConfigure::readServices(file);
    EXPECT_EQ(ApplicationConfigure::GET_SERVER_URLS[1], "http://b/s.php");
    EXPECT_EQ(ApplicationConfigure::MD5_CHARS_Encode, "suffix");

    // From here on every file written carries "other". If a rejected file were taken even in part,
    // the last check would find that instead of "suffix".
    services.set("MD5_CHARS_Encode", "other");
    // The faults are a null and a number in place of text, an empty list, and a list with a null
    // behind a good entry.
    for (const auto& [key, fault] : {std::pair("publicKey", rt::Value()), std::pair("publicKey", rt::Value(5)),
                                     std::pair("RESOURCE_SERVERS", rt::array()),
                                     std::pair("RESOURCE_SERVERS", rt::array({"http://a/res", nullptr}))})
    {
        // Values share their content, as the set on a const one above shows. Without a deep copy
        // each fault would stay in services and spoil the cases after it.
        const rt::Value faulty = rt::deepCopy(services);
        faulty.set(key, fault);
        folders.put("services.json", rt::json::write(faulty));
        EXPECT_THROW(ApplicationConfigure::readServices(file), rt::Error);
    }
    EXPECT_THROW(ApplicationConfigure::readServices(file + "x"), rt::Error);
    EXPECT_EQ(ApplicationConfigure::MD5_CHARS_Encode, "suffix");
}

TEST(ApplicationConfigure, AsksAPhoneForItsModelUntilItAnswers)
{
    rt::Facts::instance().becomeLike("android");
    rt::Driver driver;
    // No extension has been put in place yet, so there is nobody to ask and the type is empty.
    EXPECT_EQ(ApplicationConfigure::getAndroidType(), "");
    const auto phone = ScriptedBinding::put(driver, kivpubfun::EXTENSION_ID, R"({"getPhoneStatus": "no JSON"})");
    // An answer that is no JSON gives null and is not remembered, so the next call asks again.
    EXPECT_TRUE(ApplicationConfigure::androidInfoObj().isNull());
    phone->answers.set("getPhoneStatus", R"({"MODEL":"mi 2A"})");
    EXPECT_EQ(ApplicationConfigure::getAndroidType(), "MI 2A");
    EXPECT_EQ(ApplicationConfigure::getAndroidType(), "MI 2A");
    // Three successful or failed lookups would be too many: one call got the useless answer and
    // one the good answer, and the second getAndroidType() was served from memory.
    EXPECT_EQ(phone->take(), "getPhoneStatus() getPhoneStatus()");
}

TEST(Channel, IsAJsonObjectInTheApplicationFolder)
{
    const Folders folders;
    EXPECT_FALSE(Channel::read());
    // An empty file, JSON that is not an object and JSON that breaks off are all refused, and the
    // source stays empty.
    for (const char* damaged : {"", "[1]", "{\"source\":"}) {
        folders.put("app/config.obj", damaged);
        EXPECT_FALSE(Channel::read());
    }
    EXPECT_EQ(Channel::source(), "");
    EXPECT_FALSE(Channel::isKiv());
    folders.put("app/config.obj",
                R"({"source":"kiv_self_all","loginType":"normal","languagesSupported":["simplified"]})");
    EXPECT_TRUE(Channel::read());
    EXPECT_EQ(Channel::source(), "kiv_self_all");
    EXPECT_TRUE(Channel::isKiv());
}

TEST(Verifying, FollowsTheServerAndTheBuild)
{
    // Writes the six switches as digits in the order of the list. "010101" means that
    // isModOpenForce, isHaiwaiModify and isShowCreateGen are on and the others off.
    const auto answers = [] {
        std::string all;
        for (const bool answer :
             {Verifying::isCfgUpdateEnable(), Verifying::isModOpenForce(), Verifying::isMyMainBtnsVerifying(),
              Verifying::isHaiwaiModify(), Verifying::isProgress(), Verifying::isShowCreateGen()})
            all += answer ? '1' : '0';
        return all;
    };
    const std::string usual = "100011", review = "010101", own = "001111";
    Channel::setSourceObj(rt::record({{"noEnterMoveAni", true}}));
    EXPECT_EQ(answers(), usual);
    // While serverId is not set, the list of chosen servers decides.
    Session::serverIds = {5, 8};
    EXPECT_EQ(answers(), review);
    Session::serverId = "8"; // where the player is counts for more than what he chose
    EXPECT_EQ(answers(), usual);
    // serverIds still holds 5 and 8 here, so the change comes from serverId alone.
    Session::serverId = "77";
    EXPECT_EQ(answers(), own);
    Session::serverId = "15";
    EXPECT_EQ(answers(), review);
    // This follows the channel's noEnterMoveAni, set at the start of the test, and not the server.
    EXPECT_FALSE(Verifying::isShowEnterMoveAni());
    // The server is still 15, for which isProgress was off a moment ago, so the game type alone
    // turns it on.
    ApplicationConfigure::GAME_TYPE = "gcqmr";
    EXPECT_TRUE(Verifying::isProgress());

    EXPECT_TRUE(BanHaoVerifying::isResUpdateEnable());
    // The new object replaces the whole channel, and isbanhao turns both switches round.
    Channel::setSourceObj(rt::record({{"isbanhao", true}}));
    EXPECT_FALSE(BanHaoVerifying::isResUpdateEnable());
    EXPECT_TRUE(BanHaoVerifying::isKeyWordSprcial());
}

TEST(Statistician, WritesDownWhatListedModulesUse)
{
    const Folders folders;
    rt::Driver driver;
    const auto use = [](const char* module, Statistician::Type type, const char* key) {
        Statistician::addStatistic(module, type, key);
    };
    // The folder and the list of modules have to be set before the first use that is to be
    // written.
    Statistician::projectDir = rt::File::documents();
    Statistician::filter.modules = {"Shop"};
    // Recording is still off, so "off" must not appear in the file.
    use("Shop", Statistician::TEXTURE, "off");
    Statistician::run = true;
    use("Shop", Statistician::TEXTURE, "coin");
    use("Shop", Statistician::COMPONENT, "QmImage");
    // A repeated use leaves the entry at 1: the file says what was used, not how often.
    use("Shop", Statistician::TEXTURE, "coin");
    use("Forge", Statistician::TEXTURE, "coin");
    const rt::File files = rt::File::documents().resolve("logs/statistic");
    EXPECT_EQ(textIn(files.resolve("Shop.txt")), R"({"textures":{"coin":1},"components":{"QmImage":1}})");
    // Forge is not in the filter, so it gets no file of its own.
    EXPECT_EQ(files.children().size(), 1u);
}
