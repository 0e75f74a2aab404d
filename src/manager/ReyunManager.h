// Reyun's analytics and its tracker, for builds that want them. The game itself tells them nothing.
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

// Its native functions, which take their arguments in an order of their own. It sends its "status" events on.
class ReyunExtension final : public rt::Counted, public rt::EventDispatcher
{
public:
    using Text = const std::string&;
    // The name by which the constructor looks for the library.
    static constexpr auto EXTENSION_ID = "com.kiv.ane.reyunmobile";
    // These texts reach the native side as they stand, so changing one changes what is reported.
    static constexpr auto MALE = "m", FEMALE = "f", SEXOTHER = "o";
    static constexpr auto ACCOUNTTYPE_ANONY = "anonymous", ACCOUNTTYPE_REG = "registered";
    static constexpr auto QUEST_START = "start", QUEST_DONE = "done", QUEST_FAIL = "fail";
    static ReyunExtension& getInstance() { return rt::singleton<ReyunExtension>(); }

    // True means that the native function gave a truthy answer; false may also mean that the call
    // threw. The same holds for the other functions that go through ask().
    bool initSDK(Text appId, Text channelId = "unknown") const { return ask("initSDK", {appId, channelId}); }
    bool setRegedWithAccountID(Text uid, Text serverid, Text roleName, Text accountType = ACCOUNTTYPE_REG,
                               Text age = "-1", Text gender = SEXOTHER) const
    {
        // Gender and age move ahead of the server, and the role's name goes last. All six are
        // texts, so the compiler would not notice two that are swapped.
        return ask("setRegedWithAccountID", {uid, gender, age, serverid, accountType, roleName});
    }
    bool setLoginWithAccountID(Text uid, Text serverid, Text roleName, int level, Text age = "0",
                               Text gender = SEXOTHER) const
    {
        // The level stands fifth, where registration has the account type, and is passed as a
        // number.
        return ask("setLoginWithAccountID", {uid, gender, age, serverid, level, roleName});
    }
    bool setEconomy(Text item, double totalPrice, Text num = "1") const
    {
        // The count goes before the price, the reverse of the C++ parameters.
        return ask("setEconomy", {item, num, totalPrice});
    }
    bool setQuest(Text questId, Text status, Text questType) const
    {
        return ask("setQuest", {questId, status, questType});
    }
    // jsonStr must be JSON already; ReyunManager::onEvent() writes it from a value.
    bool setEvent(Text name, Text jsonStr) const { return ask("setEvent", {name, jsonStr}); }

    // The tracker has its own set of native functions, ending in "Track", and this one sets it up
    // apart from initSDK().
    bool initSDKTrack(Text appId, Text channelId = "unknown") const { return ask("initSDKTrack", {appId, channelId}); }
    bool setRegedWithAccountIDTrack(Text uid) const { return ask("setRegedWithAccountIDTrack", {uid}); }
    bool setLoginWithAccountIDTrack(Text uid) const { return ask("setLoginWithAccountIDTrack", {uid}); }
    bool setPrintLogTrack(bool isDebug) const { return ask("setPrintLogTrack", {isDebug}); }
    bool setEventTrack(Text name) const { return ask("setEventTrack", {name}); }
    // It needs the text of the answer and so does not go through ask(); an exception from the call
    // reaches the caller.
    std::string getDeviceIdTrack() const { return std::string(context_.call("getDeviceIdTrack").text()); }

private:
    // The constructor is private, so the singleton is the way to get an instance and the listener
    // is registered once.
    friend ReyunExtension& rt::singleton<ReyunExtension>();
    ReyunExtension();

    bool ask(const rt::Key& function, const rt::Arguments& arguments) const;
    void onStatus(rt::Event& event) { dispatchEvent(event); }

    NativeLibrary context_;
};

// Stands between the game and ReyunExtension: it holds back calls while service_ is null, and
// pairs the analytics call with the tracker's for registration and login.
class ReyunManager final
{
public:
    using Text = const std::string&;
    using Service = ReyunExtension;
    static ReyunManager& instance() { return rt::singleton<ReyunManager>(); }

    // start() reads "reyun" for the key and "VersionsID" for the channel; a change after that has
    // no effect.
    rt::Value paramObj; // the channel's configuration, before start()
    void start();       // until then nothing is told

    void setRegedWithAccountID(Text uid, Text serverid, Text roleName, Text accountType = Service::ACCOUNTTYPE_REG,
                               Text age = "-1", Text gender = Service::SEXOTHER) const;
    // The default age is "-1" here and is always passed on, so the service's own default of "0"
    // does not apply.
    void setLoginWithAccountID(Text uid, Text serverid, Text roleName, int level, Text age = "-1",
                               Text gender = Service::SEXOTHER) const;
    void setEconomy(Text itemName, double totalPrice, Text num = "1") const;
    void setQuest(Text questId, Text status, Text questType) const;
    // A mission is reported as a quest of type "mission", and the three methods differ only in the
    // status they send.
    void onMessionBegin(Text mission) const { setQuest(mission, Service::QUEST_START, "mission"); }
    void onMissionCompleted(Text mission) const { setQuest(mission, Service::QUEST_DONE, "mission"); }
    // The cause is dropped, since setQuest() has no place for it.
    void onMissionFailed(Text mission, Text /*cause*/) const { setQuest(mission, Service::QUEST_FAIL, "mission"); }
    void onEvent(Text id, const rt::Value& entries) const;
    void onEventTrack(Text eName) const;

private:
    // Not owned: it points to the ReyunExtension singleton. Being null is also the sign that
    // start() has not run.
    const Service* service_ = nullptr;
};

} // namespace game
