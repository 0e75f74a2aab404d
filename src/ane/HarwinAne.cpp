#include "ane/HarwinAne.h"

#include "runtime/io/Address.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/DelayCall.h"

namespace game {

using rt::Value;

namespace {

constexpr int usualStartMs = 100, repeatCheckMs = 15'000;
constexpr const char* roleNews[]{"createrole", "enterServer", "levelup"}; // by the type of the upload
constexpr int levelUp = 2;

} // namespace

// --- What the game asks

void HarwinAne::initSDK(const Value& item)
{
    if (!keepsItem(item)) return;
    if (library_.find(LIBRARY)) {
        library_.listen(rt::handler(this, &HarwinAne::onCallback),
                        rt::toText(library_.constant("EVENT_TYPE_TORVI_CALLBACK")));
        passLifeCycleOn();
    }
    if (lacksLibrary(AneEvent::ANE_INIT_FAIL)) return;
    library_.call("initSDK");
    library_.call("onResume");
    const int delay = rt::toInt(item_["delayLogin"]);
    later(delay > 0 ? delay : usualStartMs, rt::handler(this, [this] { report(AneEvent::ANE_INIT_SUCESS); }));
}

void HarwinAne::login()
{
    if (!lacksLibrary(AneEvent::ANE_LOGIN_FAIL)) library_.call("login", {item_["ulvo"] == "wx" ? "Loginwx" : "Login"});
}

void HarwinAne::logout()
{
    if (!lacksLibrary(AneEvent::ANE_LOGOUT_NO)) library_.call("logout");
}

void HarwinAne::exit()
{
    if (library_ && !item_["myexit"].truthy()) return void(library_.call("exitSDK"));
    bLogined_ = false;
    report(AneEvent::ANE_EXIT_NO);
}

void HarwinAne::setData(const Value& given, int type)
{
    const Value role = given.orElse(rt::record());
    adjust(role);
    if (std::size_t(type) >= std::size(roleNews)) return;
    if (type != levelUp)
        for (const auto& [field, value] : role.entries())
            role.set(field, rt::toText(value));
    library_.call("setData", {roleNews[type], rt::json::write(role)});
}

void HarwinAne::setRoleData(const Value& role) const
{
    adjust(role);
    const rt::Arguments told{role["roleId"], role["roleName"], role["roleLevel"], role["serverId"], role["zoneName"]};
    rt::attempt([&] { return library_.call("setRoleData", told); }, Value());
}

void HarwinAne::adjust(const Value& role) const
{
    if (item_["PlatformOperators"] == "ulvo") role.set("serverId", "1");
    role.set("zoneId", role["serverId"]);
    role.set("balance", 0);
}

// --- What the library tells

void HarwinAne::onCallback(rt::Event& event)
{
    static constexpr std::pair<const char*, void (HarwinAne::*)(const Value&)> kinds[]{
        {"CALLBACKTYPE_InitResponse", &HarwinAne::onInit},       {"CALLBACKTYPE_LoginSuccess", &HarwinAne::onLogin},
        {"CALLBACKTYPE_LoginFailed", &HarwinAne::onLoginFailed}, {"CALLBACKTYPE_Logout", &HarwinAne::onLogout},
        {"CALLBACKTYPE_ExecuteHttpGet", &HarwinAne::onCheck},    {"CALLBACKTYPE_Exit", &HarwinAne::onExit}};
    for (const auto& [constant, take] : kinds)
        if (event.data["callbackType"] == library_.constant(constant)) return (this->*take)(event.data["data"]);
}

void HarwinAne::onInit(const Value& data)
{
    if (data["tag"] == "success") report(AneEvent::ANE_INIT_SUCESS);
    if (data["tag"] == "fail") report(AneEvent::ANE_INIT_FAIL);
}

void HarwinAne::onLogin(const Value& data)
{
    const User user{textOf(data["channelUserId"]), textOf(data["token"]), textOf(data["userName"])};
    if (isOtherThanHeld(user)) onLogout({});
    user_ = user;
    channelId_ = textOf(data["channelId"]);
    productCode_ = textOf(data["productCode"]);
    bLogined_ = false;
    report(AneEvent::ANE_LOGIN_SUCESS_NOSIGN);
    repeatKey_ = later(repeatCheckMs, rt::handler(this, [this] {
                           if (!bLogined_) sendCheck();
                       }));
    sendCheck();
}

void HarwinAne::onLoginFailed(const Value& data)
{
    report(AneEvent::ANE_LOGIN_FAIL, rt::record({{"msg", textOf(data)}}));
}

void HarwinAne::onLogout(const Value&)
{
    user_ = {};
    channelId_.clear();
    bLogined_ = false;
    report(AneEvent::ANE_LOGINOUT);
}

void HarwinAne::sendCheck()
{
    if (channelId_.empty()) return;
    using rt::percentEncoded;
    const std::string address = textOf(item_[AneConstants::USER_URL]);
    if (!rt::keepsSecrets(address)) return onCheck({});
    library_.call("executeHttpGet",
                  {rt::textOf(address, "?app=", percentEncoded(productCode_), "&sdk=", percentEncoded(channelId_),
                              "&uin=", percentEncoded(user_.uin), "&sess=", percentEncoded(user_.session))});
}

void HarwinAne::onCheck(const Value& reply)
{
    if (channelId_.empty()) return; // he has left meanwhile
    bLogined_ = reply == "SUCCESS";
    if (bLogined_) return loginSuccess();
    DelayCall::dlt(std::exchange(repeatKey_, 0));
    report(AneEvent::ANE_LOGIN_SIGNFAIL);
}

void HarwinAne::onExit(const Value& answer)
{
    if (answer == "onSDKExitSuccess") return endProgram();
    if (!(answer == "onSDKExitFail")) report(AneEvent::ANE_EXIT_NO);
}

} // namespace game
