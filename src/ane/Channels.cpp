#include "ane/Channels.h"

#include "runtime/app/Stage.h"
#include "runtime/app/Throttle.h"
#include "runtime/value/Convert.h"
#include "utils/ApplicationState.h"
#include "utils/ChannelSettings.h"

namespace game {

using rt::toText;
using rt::Value;

namespace channels {

namespace {

using enum SdkChannel::Effect;
using Calls = SdkChannel::Calls;
using Row = SdkChannel;
using Item = const Value&;
using Role = const Value&;

constexpr auto INIT_SUCESS = AneEvent::ANE_INIT_SUCESS, INIT_FAIL = AneEvent::ANE_INIT_FAIL,
               LOGIN_FAIL = AneEvent::ANE_LOGIN_FAIL, LOGINOUT = AneEvent::ANE_LOGINOUT;
constexpr int entering = 1; // the type of role data when a player comes back

Calls callLogin(Item) { return {{"login"}}; }
Calls callLogout(Item) { return {{"logout"}}; }

} // namespace

const Row tavin{.aneName = "TavinAne",
                .library = "com.kiv.ane.tavin.TavinExtension",
                .start = [](Item item) -> Calls { return {{"setDebug", {item["isDebug"].truthy()}}, {"init"}}; },
                .startIs = Row::UNANNOUNCED,
                .login = &callLogin,
                .repeat = Row::CHECK_AGAIN,
                .fields = {"openId", "token", "nickName"},
                .reactions = {{{"init_success"}, NONE, INIT_SUCESS, 0},
                              {{"init_failed"}, NONE, INIT_FAIL},
                              {{"login_success"}, ANSWERED},
                              {{"login_failed", "login_cancel"}, NONE, LOGIN_FAIL},
                              {{"logout", "onChangeUser"}, SIGNED_OUT_FOR_A_NEW_LOGIN, LOGINOUT}},
                .roleData = [](Role role, int) -> Calls {
                    return {{"setRoleData",
                             {role["roleId"], role["roleName"], rt::toInt(role["roleLevel"]), toText(role["serverId"]),
                              role["zoneName"]}}};
                }};

const Row tavinIos{
    .aneName = "TavinIosAne",
    .library = "com.kiv.ane.tavin.TavinExtension",
    .start = [](Item item) -> Calls {
        return {{"registerSDKWithAppID", {item["appId"], item["retailId"].orElse("retailId"), item["appKey"]}}};
    },
    .startIs = Row::AWAITED,
    .login = [](Item) -> Calls { return {{"startLoginWithSuccess"}}; },
    .wait = Row::OPENS_ONCE_STARTED,
    .repeat = Row::CHECK_AGAIN,
    .fields = {"openid", "token", "nickName"},
    .check = {.moreFields = [](Item item) { return rt::record({{"appid", item["appId"]}}); }},
    .reactions = {{{"init_success"}, STARTED, INIT_SUCESS, 1000},
                  {{"init_failed"}, NONE, INIT_FAIL},
                  {{"login_success"}, ANSWERED},
                  {{"login_failed", "login_cancel"}, NONE, LOGIN_FAIL},
                  {{"logout", "onChangeUser", "logout_success"}, SIGNED_OUT, LOGINOUT}},
    .roleData = [](Role role, int) -> Calls {
        return {{"reportRoleInformationWithZoneID",
                 {toText(role["serverId"]), role["zoneName"], role["roleId"], role["roleLevel"], role["roleName"]}}};
    },
    .openAddress = [](const NativeLibrary& library,
                      const Value& address) { library.call("handelOpen", {address.isText() ? address : nullptr}); }};

const Row morvel{
    .aneName = "MorvelAne",
    .library = "com.kiv.ane.morvel.MorvelExtension",
    .start = [](Item) -> Calls { return {{"init"}}; },
    .startIs = Row::UNANNOUNCED,
    .isMissedInSilence = true,
    .login = &callLogin,
    .repeat = Row::ANNOUNCE_AGAIN,
    .fields = {"uid", "sessionid", "username"},
    .afterAnswer = [](Item item) -> Calls { return {{"disableFloatBall", {item["hideFloatBall"].orElse(true)}}}; },
    .check = {.refusalSignsOut = true},
    .reactions = {{{"loginSuccess"}, ANSWERED},
                  {{"loginFailed"}, NONE, LOGIN_FAIL},
                  {{"logout"}, SIGNED_OUT, LOGINOUT}},
    .userCenter = [](Item) -> Calls { return {{"showUserCenter"}}; },
    .logout = [](Item item) -> Calls { return {{"exitSDK", {item["isExitAutoLogin"].truthy()}}, {"logout"}}; },
    .roleData = [](Role role, int type) -> Calls {
        if (type != entering) return {};
        return {{"uploadData",
                 {role["roleId"], role["roleName"], toText(role["roleLevel"]), toText(role["serverId"]),
                  role["zoneName"], toText(role["roleCTime"])}}};
    }};

const Row morvelIos{
    .aneName = "MorvelIosAne",
    .library = "com.kiv.ane.morvel.MorvelExtension",
    .start = [](Item item) -> Calls {
        return {{"init",
                 {item["APPID"], item["showLoginAfterLogout"].orElse("1"), item["GAKEY"], item["ADKEY"], item["DEKEY"],
                  item["TTAPPID"].orElse(""), item["TTChannel"].orElse(""), item["TTAppName"].orElse(""),
                  item["isToutiaoSDK"].orElse(false), item["showLog"].orElse(false)}}};
    },
    .startIs = Row::AWAITED,
    .isMissedInSilence = true,
    .login = &callLogin,
    .wait = Row::OPENS_ONCE_STARTED,
    .repeat = Row::ANNOUNCE_AGAIN,
    .fields = {"userID", "token", "userName"},
    .check = {.refusalSignsOut = true},
    .reactions = {{{"init_success"}, STARTED, {}, 0},
                  {{"init_failed"}, NONE, INIT_FAIL},
                  {{"login_success"}, ANSWERED},
                  {{"login_failed"}, NONE, LOGIN_FAIL},
                  {{"logout"}, SIGNED_OUT_AND_STOPPED, LOGINOUT}},
    .roleData = [](Role role, int type) -> Calls {
        if (type != entering) return {};
        return {{"uploadData",
                 {toText(role["serverId"]), role["zoneName"], role["roleId"], role["roleName"],
                  toText(role["roleLevel"]), toText(role["roleCTime"])}}};
    }};

// Its own sign-in stays between it and the player: the game has accounts of its own there.
const Row jovra{
    .aneName = "JovraAne",
    .library = "com.kiv.ane.jovra.JovraSDK",
    .start = [](Item item) -> Calls {
        return {
            {"init", {item["appid"], item["publickey"], item["privatekey"], item["qudao"], item["isH"].orElse(false)}}};
    },
    .startIs = Row::UNANNOUNCED,
    .isMissedInSilence = true,
    .login = &callLogin,
    .reactions = {{{"init_success"}, NONE, INIT_SUCESS, 0},
                  {{"init_failed"}, NONE, INIT_FAIL},
                  {{"login_failed", "login_cancel"}, NONE, LOGIN_FAIL},
                  {{"logout", "onChangeUser"}, NONE, LOGINOUT}}};

const Row istel{
    .aneName = "IstelAne",
    .library = "com.kiv.ane.istel.IstelSDK",
    .start = [](Item item) -> Calls {
        return {{"registVKTSDK", {item["istelId"]}},
                {"hasFloatMenuButton", {item["showFloat"].orElse(true)}},
                {"showAccountMenu"}};
    },
    .startIs = Row::ANNOUNCED,
    .login = &callLogin,
    .coversGame = false,
    .fields = {"userID", "account", nullptr},
    .check = {.moreFields =
                  [](Item item) { return rt::record({{"source", item["source"]}, {"appId", item["istelId"]}}); }},
    .reactions = {{{"login_success"}, ANSWERED},
                  {{"login_failed"}, NONE, LOGIN_FAIL},
                  {{"logout", "logout_success"}, SIGNED_OUT, LOGINOUT}},
    .logout = &callLogout,
    .roleData = [](Role role,
                   int type) { return type == entering ? Calls{{"reportUserID", {role["roleId"]}}} : Calls(); }};

const Row lintor{.aneName = "LintorAne",
                 .library = "com.kiv.ane.lintor.LintorExtension",
                 .start = [](Item item) -> Calls {
                     return {{"initLintor", {item["gameName"], item["gamekey"], item["gameid"], item["cpid"]}}};
                 },
                 .startIs = Row::ANNOUNCED,
                 .login = &callLogin,
                 .coversGame = false,
                 .fields = {"accountid", "sessionID", nullptr},
                 .reactions = {{{"init_success"}, NONE, INIT_SUCESS, 0},
                               {{"init_failed"}, NONE, INIT_FAIL},
                               {{"login_success"}, ANSWERED},
                               {{"login_failed"}, NONE, LOGIN_FAIL},
                               {{"logout_success"}, SIGNED_OUT, LOGINOUT}},
                 .logout = &callLogout};

const Row lintorAnd{
    .aneName = "LintorAndAne",
    .library = "com.kiv.ane.lintor.LintorExtension",
    .start = [](Item item) -> Calls {
        return {{"init", {item["cpid"], item["gameid"], item["gamekey"], item["gamename"], item["isDebug"].truthy()}}};
    },
    .startIs = Row::AWAITED,
    .login = [](Item) -> Calls { return {{"onLogin", {"myself"}}}; },
    .coversGame = false,
    .wait = Row::OPENS_ONCE_STARTED,
    .repeat = Row::CHECK_AGAIN,
    .fields = {"accountid", "sessionid", nullptr},
    .check = {.moreFields = [](Item item) { return rt::record({{"source", item["source"]}}); },
              .refusalSignsOut = true},
    .reactions = {{{"init_success"}, STARTED, INIT_SUCESS},
                  {{"init_failed"}, NONE, INIT_FAIL},
                  {{"login_success"}, ANSWERED},
                  {{"login_failed"}, NONE, LOGIN_FAIL},
                  {{"logout_success"}, SIGNED_OUT, LOGINOUT},
                  {{"isHasExitBox"}, TOLD_OF_EXIT_BOX}},
    .exit = [](Item) -> Calls { return {{"exit"}}; },
    .exitsOnlyWithBox = true,
    .roleData = [](Role role, int type) -> Calls {
        rt::Arguments texts{toText(type)};
        for (const char* field : {"roleCTime", "vip", "serverId", "zoneName", "roleId", "roleName", "roleLevel",
                                  "userMoney", "gameMoney", "payTotal", "partyName"})
            texts.push_back(toText(role[field]));
        return {{"uploadData", texts}};
    }};

const Row brosk{.aneName = "BroskAne",
                .library = "com.kiv.ane.brosk.BroskExtension",
                .start = [](Item item) -> Calls { return {{"smInitWithAppKey", {item["appkey"]}}}; },
                .startIs = Row::AWAITED,
                .login = [](Item) -> Calls { return {{"smLogin"}}; },
                .wait = Row::OPENS_ONCE_STARTED,
                .repeat = Row::CHECK_AGAIN,
                .fields = {"openid", "token", nullptr},
                .check = {.moreFields = [](Item item) { return rt::record({{"appkey", item["appkey"]}}); },
                          .refusalSignsOut = true,
                          .tellsUin = true},
                .reactions = {{{"init_success"}, STARTED, INIT_SUCESS, 1000},
                              {{"init_failed"}, NONE, INIT_FAIL},
                              {{"login_success"}, ANSWERED},
                              {{"login_failed"}, NONE, LOGIN_FAIL},
                              {{"logout_success"}, SIGNED_OUT, LOGINOUT}},
                .logout = [](Item) -> Calls { return {{"smLogout"}}; },
                .openAddress = [](const NativeLibrary& library,
                                  const Value& address) { library.callSDK("handelOpen", {toText(address)}); }};

const Row femi{.aneName = "FemiAne",
               .library = "com.kiv.ane.femi.FemiExtension",
               .start = [](Item item) -> Calls {
                   return {{"enableDebug", {item["isDebug"].truthy()}},
                           {"init",
                            {item["channel"].orElse("femiChannel"),
                             item["appId"].orElse(ChannelSettings::agreed["femiAppId"]), "1.0.0"}}};
               },
               .startIs = Row::ANNOUNCED_LATER,
               .login = [](Item) -> Calls { return {{"autoLoginTask"}}; },
               .fields = {"open_id", nullptr, "nickName"},
               .change = Row::NO_ANSWER,
               .check = {.accepted = "A0000", .endsLoading = false},
               .reactions = {{{"login_success"}, ANSWERED},
                             {{"login_failed"}, NONE, LOGIN_FAIL},
                             {{"logout_success"}, SIGNED_OUT, LOGINOUT}},
               .logout = [](Item) { return Calls(); }, // only the channel itself signs him out
               .exit = [](Item) -> Calls { return {{"onPageEnd"}}; }};

const Row pessan{.aneName = "PessanAne",
                 .library = "com.kiv.ane.pessan.pessanExtension",
                 .start = [](Item item) -> Calls { return {{"init", {item["appId"], item["appKey"]}}}; },
                 .startIs = Row::AWAITED,
                 .login = &callLogin,
                 .wait = Row::NOTHING_UNTIL_STARTED,
                 .repeat = Row::CHECK_AGAIN,
                 .fields = {"open_id", "access_token", "user_name"},
                 .reactions = {{{"init_success"}, STARTED, INIT_SUCESS, 0},
                               {{"init_failed"}, NONE, INIT_FAIL},
                               {{"login_success"}, ANSWERED},
                               {{"login_failed", "login_cancel"}, NONE, LOGIN_FAIL},
                               {{"logout", "onChangeUser"}, SIGNED_OUT, LOGINOUT},
                               {{"exit_success"}, EXITED}},
                 .exit = [](Item) -> Calls { return {{"exitSDK"}}; }};

const Row ruxo{.aneName = "RuxoAne",
               .library = "com.kiv.ane.ruxo.RuxoExtension",
               .start = [](Item) -> Calls { return {{"init"}}; },
               .startIs = Row::UNANNOUNCED,
               .login = [](Item) -> Calls { return {{"onLogin"}}; },
               .loginDelay = 1500,
               .repeat = Row::ANNOUNCE_AGAIN,
               .fields = {"userid", "token", nullptr},
               .change = Row::ANY_SECOND_ANSWER,
               .check = {.accepted = nullptr},
               .reactions = {{{"login_success"}, ANSWERED},
                             {{"login_failed"}, NONE, LOGIN_FAIL},
                             {{"logout"}, SIGNED_OUT_AND_FORGOTTEN, LOGINOUT}},
               .logout = &callLogout};

} // namespace channels

// --- What no row says

std::string_view TavinAne::libraryName() const
{
    return item_["sdkType"] == "quosh" ? "com.kiv.ane.quosh.QuoshExtension" : SdkAne::libraryName();
}

void TavinIosAne::registerAnalytics(const Value& item)
{
    if (Phone::isAndroid()) return; // whose library has the same name, and answers to TavinAne
    item_ = item_.orElse(item);
    initialize();
    library_.callSDK("initinmain");
    for (const auto& [key, call] : {std::pair{"dataEyeAppId", "statistic_registerDataEyeWithDataeyeAppid"},
                                    {"reyunAppId", "statistic_registerTrackingIOWithTrackingIOAppid"}})
        if (item_[key].truthy()) library_.callSDK(call, {item_[key]});
}

void TavinIosAne::onFound()
{
    rt::Stage::instance().addEventListener(rt::throttle, rt::handler(this, &TavinIosAne::onThrottle));
}

void TavinIosAne::onThrottle(rt::Event& event) const
{
    for (const auto& [state, call] : {std::pair{"resume", "applicationDidBecomeActive"},
                                      {"pause", "applicationWillResignActive"},
                                      {"throttle", "willEnterForeground"}})
        if (event.data["state"] == state) library_.callSDK(call);
}

void FemiAne::openLogin()
{
    if (!library_.callSDK("isUserLogin").truthy()) return SdkAne::openLogin();
    const Value user = parsed(library_.callSDK("getUserData"));
    user.isRecord() ? takeAnswer(user) : report(AneEvent::ANE_LOGIN_FAIL);
}

void SteamAne::initSDK(const Value& item)
{
    item_ = item;
    library_.find("com.kiv.ane.steam.SteamExtension");
    later(nextTurnMs, rt::handler(this, [this] { report(AneEvent::ANE_INIT_SUCESS); }));
}

void SteamAne::login()
{
    if (lacksLibrary(AneEvent::ANE_LOGIN_FAIL)) return;
    ApplicationState::oneNoStop = true;
    user_.uin = textOf(library_.callSDK("GetSteamId"));
    if (!user_.uin.empty()) loginSuccess();
}

} // namespace game
