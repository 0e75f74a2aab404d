// What only phones have, on a scripted one of each kind and on a desktop.
#include "ane/AppsFlyerAne.h"
#include "ane/HuaweiSDK.h"
#include "ane/JPushManager.h"
#include "ane/kivpubfun.h"
#include "camera/SystemCameraRoll.h"
#include "deviceInformation/DeviceInformation.h"
#include "manager/ReyunManager.h"
#include "manager/TalkingDataManager.h"
#include "runtime/app/Facts.h"
#include "tests/runtime/app/ScriptedBinding.h"

#include <gtest/gtest.h>

using namespace game;
using rt::Value;

namespace {

// become changes one instance that the whole process shares, so a test sets its device before the
// calls that depend on it and may change it halfway.
struct DeviceServices : testing::Test, rt::Counted
{
    static void become(const char* device) { rt::Facts::instance().becomeLike(device); }
    rt::Driver driver;
};

TEST_F(DeviceServices, TheExtensionFailsInThreeWays)
{
    // An answer of "!" makes the native call fail. Of the two scripted so here, getCpuInfo gives
    // back a text that names the call, while getMem throws.
    const auto library = ScriptedBinding::put(driver, kivpubfun::EXTENSION_ID,
                                              R"({"kivGetCpuInfo": "!", "getMem": "!", "kivCheckNetWork": 5})");
    auto& device = kivpubfun::getInstance();
    EXPECT_EQ(device.call("getSystemMemory"), "notSupport");
    EXPECT_NE(device.call("getNetWorkInf").text(), "");
    EXPECT_THROW(device.call("getPhoneStatus"), rt::Error);
    become("ios");
    EXPECT_EQ(device.call("alarmNotify"), "notSupport");
    // No take has come before, so this covers the desktop calls as well as the iOS one: none has
    // reached the library.
    EXPECT_EQ(library->take(), "");

    become("android");
    EXPECT_EQ(device.call("textFieldAlert", {"?"}), "notSupport");
    EXPECT_EQ(device.call("getCpuInfo"), "kivGetCpuInfo has failed");
    EXPECT_THROW(device.call("getMem"), rt::Error);
    EXPECT_TRUE(device.call("getNetWorkInf").isNull());
    library->take();
    EXPECT_EQ(device.call("oepnQQGroup", {"key"}), false);
    device.call("setSceenMode", {1});
    // The first element is the native method, the others are its arguments, filled up with null to
    // six.
    device.call("callSDK", {"renzheng", "address", "account"});
    EXPECT_EQ(library->take(),
              R"(oepnQQGroup("key","") kivSetSceenMode() renzheng("address","account",null,null,null,null))");

    // Both reports below give change and then status; textAlertCallBack adds its own event after
    // them.
    for (const char* type : {kivpubfun::KIVPUB_TEXTALERTEVENT, "status", kivpubfun::CHANGE})
        device.addEventListener(type, rt::handler(this, [&](rt::Event& event) { library->note(event.type.text()); }));
    library->report("other");
    library->report("textAlertCallBack", "yes");
    EXPECT_EQ(library->take(), "change status change status kiv_textFieldAlertEvent");
}

TEST_F(DeviceServices, InformationTellsOfANewNetworkOnceAndEndsWithItsFirstFailure)
{
    become("ios");
    const auto library =
        ScriptedBinding::put(driver, DeviceInformation::EXTENSION_ID,
                             R"({"getIntDeviceOrientation_device": 3, "getDeviceInformation_device": "!"})");
    auto& information = DeviceInformation::manager();
    DeviceInformation::apply();
    EXPECT_EQ(library->take(), R"(showMessage_device(" contextInit ") initSilentSwitch())");
    std::string heard;
    information.addEventListener(DeviceInformation::NETWORKINFOCHANGEEVENT, rt::handler(this, [&](rt::Event& event) {
                                     heard += event.data["typeNetwork"].text();
                                 }));
    // Here the level names the kind of report and the code carries the value. The second a brings
    // no event, nor does a report of another level, so ab is heard.
    for (const char* network : {"a", "a", "b"})
        library->report(network, "netWorkInfoChange");
    library->report("c", "other");
    EXPECT_EQ(heard, "ab");

    EXPECT_EQ(information.getIntDeviceOrientation(), 3);
    // The scripted "!" makes this call fail, and from then on the extension counts as gone: the
    // orientation that was 3 is now 0, and apply throws.
    EXPECT_TRUE(information.getDeviceInformation().isNull());
    EXPECT_EQ(information.getIntDeviceOrientation(), 0);
    EXPECT_THROW(DeviceInformation::apply(), rt::Error);
}

TEST_F(DeviceServices, PushStartsWithTheNextInvocation)
{
    become("android");
    const auto library = ScriptedBinding::put(driver, JPushManager::LIBRARY);
    auto& push = JPushManager::instance();
    driver.step();
    push.init();
    // Two invocations, but one init in the diary. The notification whose text is "undefined"
    // leaves no call.
    driver.invoke({});
    driver.invoke({});
    push.addLocalNotification(999, "title", "undefined", 1);
    push.addLocalNotification(999, "title", "text", 2);
    driver.minimise();
    driver.step();
    EXPECT_EQ(library->take(),
              R"(init(false) stopPush() addLocalNotification(999,"title","text",2,"{uid:XXX}") resumePush())");
    // An empty id is not kept, so the next call asks again and gets first; that one is kept, and
    // second is not seen.
    for (const char* id : {"", "first", "second"}) {
        library->answers.set("getRegistrationID", id);
        EXPECT_EQ(push.getRegistrationID(), *id ? "first" : "");
    }
}

TEST_F(DeviceServices, LibrariesThatTheGameDoesNotUseGetTheirArgumentsInOrder)
{
    become("android");
    const auto library = ScriptedBinding::put(driver, ReyunExtension::EXTENSION_ID);
    // One library stands under four ids, so a single diary shows the order of calls across the
    // managers.
    for (const char* id : {HuaweiSDK::EXTENSION_ID, AppsFlyerAne::LIBRARY, TalkingDataManager::LIBRARY})
        driver.device().extensions[id] = library;
    auto& reyun = ReyunManager::instance();
    // Calls made before paramObj is set and start has run leave no trace, and neither does the
    // second start.
    reyun.setEconomy("early", 1);
    TalkingDataManager::instance().onEvent("early", {});
    reyun.paramObj = rt::record({{"reyun", "K"}, {"VersionsID", "V"}});
    reyun.start();
    reyun.start();
    reyun.setLoginWithAccountID("u", "s", "n", 4);
    reyun.onMissionFailed("m", "why");
    HuaweiSDK::instance().huaweiLogin();
    AppsFlyerAne::instance().trackEventLEVEL_ACHIEVEDFun(3, 40);
    EXPECT_EQ(library->take(), R"(initSDK("K","V") setPrintLogTrack(false) initSDKTrack("K","V") )"
                               R"(setLoginWithAccountID("u","o","-1","s",4,"n") setLoginWithAccountIDTrack("u") )"
                               R"(setQuest("m","fail","mission") HUAWEI_function_loggame("") )"
                               R"(trackEventLEVEL_ACHIEVED(3,40))");
}

TEST_F(DeviceServices, PicturesAreSavedOneAfterTheOther)
{
    // Static, so the handler below can use it without a capture and it outlives the test, however
    // long rt::Device keeps it.
    static struct Photos : rt::Device
    {
        bool savePicture(const rt::Bitmap& picture) override
        {
            diary += rt::textOf("save", picture.width(), " ");
            // The width serves as the picture's number; the second fails, and the third must be
            // saved all the same.
            return picture.width() != 2;
        }
        std::string diary;
    } photos;
    rt::Device::use(photos);
    const auto done = [](bool isSaved, const rt::Ref<rt::Bitmap>& picture) {
        photos.diary += rt::textOf(isSaved ? "done" : "failed", picture->width(), " ");
    };
    for (const int width : {1, 2, 3})
        SystemCameraRoll::getInstance().addBitmapData(rt::make<rt::Bitmap>(width, 1, 0), rt::handler(this, done));
    // Just the first save happens at once; the others wait for frames, and each starts after the
    // one before has told its result.
    EXPECT_EQ(photos.diary, "save1 ");
    driver.step(2);
    EXPECT_EQ(photos.diary, "save1 done1 save2 failed2 save3 done3 ");
}

} // namespace
