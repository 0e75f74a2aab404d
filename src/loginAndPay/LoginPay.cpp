/*
 * Carries sign-in, sign-out and role news between the game and the channel's native interface.
 * login() prepares the interface and starts it; its reports come to callbackHandler(), which hands
 * sign-in results to ActComplete() and sign-outs to Logout(). ActComplete() turns the channel's
 * user into an account with a password and passes the record to ActCallBack. Role news waits in
 * the shared State until the player's data change, and upload() then sends it.
 */
#include "loginAndPay/LoginPay.h"

#include "ane/HarwinAne.h"
#include "ane/core/AneApi.h"
#include "basic/ApplicationShell.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "runtime/app/App.h"
#include "sections/loading/LoadingUI.h"
#include "sections/login/ui/LoginMainUI.h"
#include "sections/progressBar/ProgressBar.h"
#include "stream/StreamManager.h"
#include "utils/Channel.h"
#include "utils/ChannelSettings.h"
#include "utils/DelayCall.h"
#include "utils/FunLib.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"

namespace game {

using rt::Value;

namespace {

constexpr int usualWaitSeconds = 25, leastWaitSeconds = 5;
constexpr std::string_view notInAccounts = "@._-{}";
constexpr std::size_t groupSize = 3, passwordSize = 10;

// Shared by the free functions and LoginPay's static methods. logoutKey is 0 unless a sign-out is
// waiting for its frame, and uploadType is the kind of role news asked for last.
struct State
{
    Value result;
    DelayCall::Key logoutKey = 0;
    int uploadType = 1;
};
State& state() { return rt::singleton<State>(); }

// --- Reports

void showWaiting(const Value& data)
{
    const int seconds = data.isNothing() ? usualWaitSeconds : rt::toInt(data["delayTime"]);
    // Without data the wait is 25 seconds; with data whose delayTime is 0 or less it is 5.
    LoadingUI::instance().show(*View::getContainByKey("topSprite"), seconds > 0 ? seconds : leastWaitSeconds);
}

void callbackHandler(const AneEvent& report)
{
    const auto is = [&](AneEvent::Kind kind) { return report.aneType == kind; };
    if (is(AneEvent::ANE_INIT_FAIL)) LoginPay::ActComplete(LoginPay::Err_init);
    if (is(AneEvent::ANE_LOGIN_SUCESS)) LoginPay::ActComplete(LoginPay::Success, report.data);
    if (is(AneEvent::ANE_LOGIN_FAIL)) LoginPay::ActComplete(LoginPay::Err_login);
    // Only the flag depends on isStartLogin; the sign-out below follows in either case, and for
    // ANE_LOGOUT_NO as well.
    if (is(AneEvent::ANE_LOGINOUT) && report.data["isStartLogin"].truthy()) LoginMainUI::instance().isStartLogin = true;
    if (is(AneEvent::ANE_LOGINOUT) || is(AneEvent::ANE_LOGOUT_NO)) LoginPay::Logout();
    if (is(AneEvent::ANE_EXIT_NO)) rt::App::instance().exit();
    if (is(AneEvent::ANE_STARTLOADING)) showWaiting(report.data);
    if (is(AneEvent::ANE_ENDLOADING)) LoadingUI::instance().hide();
}

// Called every frame from Logout() on. Once no progress bar shows, it takes itself off and sets
// the key to 0, so that a later Logout() can register again.
void logOutUnlessLoading()
{
    if (ProgressBar::instance().show()) return;
    DelayCall::dlt(std::exchange(state().logoutKey, 0));
    UserData::cleanUser();
}

// --- Accounts

// "" when nothing of the id is left: all of that kind would share one account.
std::string accountOf(const Value& user)
{
    std::string name = rt::toText(user["uin"].orElse(""));
    std::erase_if(name, [](char sign) { return notInAccounts.find(sign) != notInAccounts.npos; });
    if (name.empty()) return name;
    return rt::textOf(name, Channel::sourceObj()["suffix"].orFalsy(rt::textOf("@", user["channelId"], ".kiv")));
}

std::string digestOf(std::string_view text)
{
    return rt::toText(FunLib::MD5Encode(text, ApplicationConfigure::MD5_CHARS_Encode));
}

// --- The role

Value roleData()
{
    const auto& server = Servers::curServer();
    const auto& purse = UMoneyFoodEtc::instance();
    const auto guild = GGangList::instance().getGangDt(UGang::instance().gangId());
    const std::string name = UsrInfoList::instance().getUsrInfo(LoginPay::NAME, UserData::uid())->nickName();
    // Without a current server the zone is "" and its id 0, and a player without a nickname goes
    // by his uid. The type is read from the State, so setRoleData() must have stored it before.
    return rt::record({{"zoneName", server ? server->name : ""},
                       {"serverId", server ? server->ids.front() : 0},
                       {"type", state().uploadType},
                       {"account", UserData::account()},
                       {"roleId", UserData::uid()},
                       {"roleName", name.empty() ? UserData::uid() : name},
                       {"roleLevel", rt::textOf(MissConditionFun::instance().ownCityNumFun())},
                       {"userMoney", purse.getUserMoney()},
                       {"gameMoney", purse.getGameMoney()},
                       {"roleCTime", rt::textOf(ULogin::instance().getRegTimeStamp())},
                       {"roleLevelMTime", now()},
                       {"vip", UVip::instance().getUsrVipLv()},
                       {"partyName", guild && !guild->gangName().empty() ? guild->gangName() : "无帮派"},
                       {"balance", purse.getUserMoney()},
                       {"payTotal", UAny::instance().getNormalAny("payTotal")}});
}

void upload(const std::string& uid)
{
    // It takes itself off first, so one registration sends one report, not one at each later
    // change. The role is gathered only now and so holds the changed data.
    UsrInfoList::instance().deleteUsrInfoChanged(uid, rt::handler(&upload));
    const Value role = roleData();
    const int type = state().uploadType;
    // The "harwin" platform is told in addition to AneApi, and gets the role a second time through
    // setRoleData() when the player has just entered.
    if (Channel::sourceObj()["platFormType"] == "harwin") {
        HarwinAne::instance().setData(role, type);
        if (type == ApplicationShell::ENTERED) HarwinAne::instance().setRoleData(role);
    }
    AneApi::setData(role, type);
}

} // namespace

// --- In and out

void LoginPay::init()
{
    // The server's domain and port must stand in the channel's configuration before AneApi::init()
    // is given it. login() and AneLogout() both come through here, so this runs more than once.
    Channel::sourceObj().set("domain", StreamManager::instance().domain);
    Channel::sourceObj().set("port", StreamManager::instance().port);
    AneApi::init(Channel::sourceObj());
    AneApi::callbackHandler = rt::handler(&callbackHandler);
}

void LoginPay::login()
{
    init();
    AneApi::startLoad();
}

void LoginPay::startTongji() { AneApi::startTongji(Channel::sourceObj()); }

// Only the channel is asked here. The game's own sign-out follows when callbackHandler() hears
// ANE_LOGINOUT or ANE_LOGOUT_NO.
void LoginPay::AneLogout()
{
    init();
    AneApi::logout();
}

void LoginPay::Logout()
{
    // A key other than 0 means that a sign-out is waiting already, so repeated calls register one
    // listener.
    if (!state().logoutKey) state().logoutKey = DelayCall::addFrameEvtFun(NAME, rt::handler(&logOutUnlessLoading));
}

// --- Results

Value LoginPay::sdkAccountObj() { return state().result; }

void LoginPay::ActComplete(Code code, const Value& user, const Value& extObj)
{
    // This return comes before the State is touched, so a dropped result leaves sdkAccountObj() as
    // it was.
    if (!ActCallBack) return;
    const std::string account = code == Success ? accountOf(user) : "";
    // A success whose uin leaves no account is reported as Err_miss_uin. In that case, as after
    // any error, the record has only code and extObj, so a listener must look at the code before
    // it reads account or psw.
    const Value result = state().result =
        rt::record({{"code", int(code == Success && account.empty() ? Err_miss_uin : code)}});
    if (!account.empty()) {
        const std::string password = MakePassword(account);
        result.set("account", account);
        result.set("psw", password);
        result.set("chainObj",
                   rt::record({{"channel", user["channelId"]}, {"username", account}, {"password", password}}));
    }
    result.set("extObj", extObj);
    // The handler is copied for the call, so the listener may replace or clear ActCallBack while
    // it runs.
    rt::guarded(NAME, [&] { rt::Handler{ActCallBack}(result); });
}

// The digest of the account's Base64 text is cut into groups of three characters, which are joined
// in the order the settings list and digested again; the first ten characters are the password.
// With the groups 2 and 0, characters 6 to 8 come before 0 to 2. Any change to these steps or to
// the list gives existing accounts another password.
std::string LoginPay::MakePassword(const std::string& account)
{
    const std::string digest = digestOf(rt::toText(FunLib::Base64Encode(account)));
    std::string shuffled;
    for (const Value group : ChannelSettings::agreed["passwordGroups"].items())
        shuffled += digest.substr(groupSize * std::size_t(rt::toInt(group)), groupSize);
    // Without groups every account would get the same password, so this stops instead.
    if (shuffled.empty()) throw rt::Error("the services file says nothing of the channels' passwords");
    return digestOf(shuffled).substr(0, passwordSize);
}

void LoginPay::setRoleData(int type)
{
    // The type is kept even when nobody is signed in. Two calls before the data change leave only
    // the later type for upload() to send.
    state().uploadType = type;
    if (UserData::uid().empty()) return;
    UsrInfoList::instance().getUsrInfo(NAME, UserData::uid()); // asks for it if it is old
    UsrInfoList::instance().registUsrInfoChanged(UserData::uid(), rt::handler(&upload));
}

} // namespace game
