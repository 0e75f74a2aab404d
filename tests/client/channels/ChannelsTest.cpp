// Every channel from its start to its exit, against a scripted library and the local server's checks.
#include "ane/HarwinAne.h"
#include "ane/core/AneApi.h"
#include "runtime/io/Http.h"
#include "runtime/io/Network.h"
#include "runtime/value/Text.h"
#include "tests/localserver/TestWorld.h"
#include "tests/runtime/app/ScriptedBinding.h"
#include "utils/ChannelSettings.h"

using namespace game;
using rt::Value;

namespace {

// A line is a step, "|", and the native calls and reports that follow from it. "<code level" is said by the library.
// The tokens "t1" and "t2" are those of "u1" and "u2"; "+u1" is the report that he is in.
struct Course
{
    const char *key, *library, *configuration, *steps;
    // googletest finds this by argument-dependent lookup and prints the key of a failed parameter;
    // without it the report would show the raw bytes of four pointers.
    friend void PrintTo(const Course& course, std::ostream* out) { *out << course.key; }
};

// roleLevel is text and serverId a number, so the expected calls also show conversions: in tavin's
// "data 2" the level arrives as the number 12 and the server as the text "3".
constexpr auto role = R"({"roleId": "R", "roleName": "N", "roleLevel": "12", "serverId": 3, "zoneName": "Z", "vip": 2,
                         "roleCTime": "99", "userMoney": 5, "gameMoney": 6, "payTotal": 7, "partyName": "P"})";

// Tests below pick rows by position: 0 is tavin, 2 is morvel and 14 is harwin, so a new row
// belongs after these or the numbers must follow. Within a course the steps build on one another:
// tavin's login after +u1 expects no login(), because the user is still held and is just checked
// again. A token of the wrong user, as "u1" with "t2", must end in login_fail.
const Course courses[]{
    {"tavin", "com.kiv.ane.quosh.QuoshExtension", R"({"sdkType": "quosh", "isDebug": "false"})", R"(
        init | setDebug(true) init()
        init |
        login | login()
        <init_success | init_sucess login()
        <login_success no JSON |
        <login_cancel | login_fail
        <login_success {"openId":"u1","token":"t1"} | end_loading +u1
        login | end_loading +u1
        data 2 | setRoleData("R","N",12,"3","Z")
        <login_success {"openId":"u1","token":"t2"} | logout end_loading login_fail
        login | end_loading login_fail
        <onChangeUser | logout{"isStartLogin":true}
        login | login()
        logout | logout_no
        centres | ForumCenter_no usercenter_no
        exit | exit_no)"},
    {"tavinios", "com.kiv.ane.tavin.TavinExtension", R"({"appId": "A", "appKey": "K", "reyunAppId": "Y"})", R"(
        tongji | initinmain() statistic_registerTrackingIOWithTrackingIOAppid("Y")
        init | registerSDKWithAppID("A","retailId","K")
        init | registerSDKWithAppID("A","retailId","K")
        login |
        <init_success | init_sucess
        wait 900 |
        wait 200 | startLoginWithSuccess()
        <login_success {"openid":"u1","token":"t1"} | end_loading +u1
        data 0 | reportRoleInformationWithZoneID("3","Z","R","12","N")
        throttle | applicationWillResignActive() willEnterForeground() applicationDidBecomeActive()
        invoke | handelOpen("link")
        <logout_success | logout
        <login_success {"openid":"u2","token":"t2"} | logout end_loading +u2
        logout | logout_no
        exit | exit_no)"},
    {"morvel", "com.kiv.ane.morvel.MorvelExtension", "{}", R"(
        init | init()
        login | login()
        <loginSuccess {"uid":"u1","sessionid":"forged"} | disableFloatBall(true) end_loading login_fail
        login | login()
        <loginSuccess {"uid":"u1","sessionid":"t1"} | logout disableFloatBall(true) end_loading +u1
        login | +u1
        data 0 |
        data 1 | uploadData("R","N","12","3","Z","99")
        centres | ForumCenter_no showUserCenter()
        logout | exitSDK(false) logout()
        <logout | logout
        exit | exit_no)"},
    {"morvelIos", "com.kiv.ane.morvel.MorvelExtension", R"({"APPID": "A", "GAKEY": "G", "ADKEY": "D", "DEKEY": "E"})",
     R"(
        init | init("A","1","G","D","E","","","",false,false)
        login |
        <init_success | login()
        <login_success {"userID":"u1","token":"t1"} | end_loading +u1
        data 1 | uploadData("3","Z","R","N","12","99")
        logout | logout_no
        <logout | logout
        login |
        init | init("A","1","G","D","E","","","",false,false)
        exit | exit_no)"},
    {"jovra", "com.kiv.ane.jovra.JovraSDK", R"({"appid": "A", "publickey": "U", "privatekey": "V", "qudao": "Q"})", R"(
        init | init("A","U","V","Q",false)
        init |
        login |
        <init_success | init_sucess login()
        <login_success {} |
        <onChangeUser | logout
        logout | logout_no
        exit | exit_no)"},
    {"istel", "com.kiv.ane.istel.IstelSDK", R"({"istelId": "I", "showFloat": false})", R"(
        init | registVKTSDK("I") hasFloatMenuButton(false) showAccountMenu() init_sucess
        login | login()
        <login_success {"userID":"u1","account":"t1"} | end_loading +u1
        login | login()
        <login_success {"userID":"u2","account":"t2"} | logout end_loading +u2
        data 1 | reportUserID("R")
        logout | logout()
        <logout_success | logout
        exit | exit_no)"},
    {"lintor", "com.kiv.ane.lintor.LintorExtension", R"({"gameName": "G", "gamekey": "K", "gameid": "I", "cpid": "C"})",
     R"(
        init | initLintor("G","K","I","C") init_sucess
        <init_success | init_sucess login()
        <login_success {"accountid":"u1","sessionID":"t1"} | end_loading +u1
        login | login()
        <login_success {"accountid":"u2","sessionID":"t2"} | logout end_loading +u2
        data 1 |
        logout | logout()
        <logout_success | logout
        exit | exit_no)"},
    {"lintorAnd", "com.kiv.ane.lintor.LintorExtension",
     R"({"gamename": "G", "gamekey": "K", "gameid": "I", "cpid": "C"})", R"(
        init | init("C","I","K","G",false)
        login |
        <init_success | init_sucess
        login | onLogin("myself")
        <login_success {"accountid":"u1","sessionid":"t1"} | end_loading +u1
        login | end_loading +u1
        <login_success {"accountid":"u2","sessionid":"t1"} | logout end_loading login_fail
        login | onLogin("myself")
        data 0 | uploadData("0","99","2","3","Z","R","N","12","5","6","7","P")
        logout | logout_no
        exit | exit_no
        <isHasExitBox false |
        exit | exit())"},
    {"brosk", "com.kiv.ane.brosk.BroskExtension", R"({"appkey": "K"})", R"(
        init | smInitWithAppKey("K")
        login |
        <init_success | init_sucess
        wait 1100 | smLogin()
        <login_success {"openid":"claimed","token":"t1"} | end_loading +u1
        <login_success {"openid":"u2","token":"t2"} | logout end_loading +u2
        invoke | handelOpen("link")
        logout | smLogout()
        <logout_success | logout
        exit | exit_no)"},
    {"femi", "com.kiv.ane.femi.FemiExtension", "{}", R"(
        init | enableDebug(false) init("femiChannel","local","1.0.0")
        wait 100 | init_sucess
        login | isUserLogin() autoLoginTask()
        <login_success {"open_id":"nobody"} | login_fail
        <login_success {"open_id":"u1"} | +u1
        answer {"isUserLogin":true,"getUserData":"{\"open_id\":\"u2\"}"} |
        login | isUserLogin() getUserData() +u2
        logout |
        <logout_success | logout
        exit | onPageEnd())"},
    {"pessan", "com.kiv.ane.pessan.pessanExtension", R"({"appId": "A", "appKey": "K"})", R"(
        init | init("A","K")
        login |
        <init_success | init_sucess login()
        <login_success {"open_id":"u1","access_token":"t2"} | end_loading login_fail
        login | end_loading login_fail
        <login_success {"open_id":"u2","access_token":"t2"} | logout end_loading +u2
        <onChangeUser | logout
        logout | logout_no
        exit | exitSDK()
        <exit_success | ended)"},
    {"ruxo", "com.kiv.ane.ruxo.RuxoExtension", "{}", R"(
        init | init()
        login |
        wait 1400 |
        wait 200 | onLogin()
        login |
        <login_success {"userid":"u1","token":"x"} | +u1
        wait 1600 |
        login | +u1
        <login_success no JSON | login_fail
        <login_success {"userid":"u1","token":"x"} | logout +u1
        logout | logout()
        <logout | logout
        <login_success {"userid":"u2","token":"x"} | +u2
        exit | exit_no)"},
    {"steam", "com.kiv.ane.steam.SteamExtension", "{}", R"(
        init |
        init |
        wait 100 | init_sucess init_sucess
        login | GetSteamId()
        answer {"GetSteamId":"765"} |
        login | GetSteamId() +765
        logout | logout_no
        exit | exit_no)"},
    {"kivsdk", "com.kiv.ane.platforms.PlatformSDKS", R"({"userURL": "https://example.org/who"})", R"(
        init | initSDK()
        <INIT_SUCCESS | init_sucess
        login | login()
        <LOGIN_SUCCESS | executeHttpGet("https://example.org/who")
        <EXECUTEHTTPGET {"uin":""} |
        <EXECUTEHTTPGET {"uin":"u1","token":"t1"} | +u1
        centres | openSdkBBS() userCenter()
        away | onPause() onResume()
        logout | logout()
        <LOGOUT | logout
        exit | exitSDK()
        <EXITSDK no | exit_no
        <EXITSDK ok | onDestroy() dealloc() onPause() onDestroy() ended)"},
    {"harwin", HarwinAne::LIBRARY, R"({"userURL": "https://example.org/c", "ulvo": "wx", "PlatformOperators": "ulvo"})",
     R"(
        init | initSDK() onResume()
        wait 200 | init_sucess
        login | login("Loginwx")
        call LoginSuccess {"channelUserId":"u&1","token":"t 1","channelId":"{c}","productCode":"p="} | login_sucess_nosign executeHttpGet("https://example.org/c?app=p%3D&sdk=%7Bc%7D&uin=u%261&sess=t%201")
        wait 40000 | executeHttpGet("https://example.org/c?app=p%3D&sdk=%7Bc%7D&uin=u%261&sess=t%201")
        call ExecuteHttpGet "success" | login_signfail
        call LoginSuccess {"channelUserId":"u2","token":"t2","channelId":"c","productCode":"p"} | logout login_sucess_nosign executeHttpGet("https://example.org/c?app=p&sdk=c&uin=u2&sess=t2")
        call ExecuteHttpGet "SUCCESS" | +u2
        wait 20000 |
        data 1 |
        centres | ForumCenter_no usercenter_no
        logout | logout()
        call Logout null | logout
        exit | exitSDK()
        call Exit "onSDKExitFail" |
        call Exit "onNoExiterProvide" | exit_no
        call Exit "onSDKExitSuccess" | onDestroy() dealloc() onPause() onDestroy() ended)"},
    {"own", "none", "{}", R"(
        login | error{"name":"startLoad"}
        logout | logout
        init |
        login |
        centres | ForumCenter_no usercenter_no
        logout | logout_no
        exit | exit_no)"},
};

// Native calls and the channel's reports go into one diary, the library's, so their order among
// each other is checked too. begin comes first, since step and hear use the library and item it
// sets. A test may call it again to change to another channel; the driver and the server stay.
struct Channels : testing::TestWithParam<Course>, rt::Counted
{
    void begin(const Course& course)
    {
        library = ScriptedBinding::put(driver, course.library);
        ChannelSettings::agreed = world.services()["channels"];
        for (const char* number : {"1", "2"})
            world.control(rt::json::parse(rt::replaceAll(R"({"ticket": {"uin": "u#", "token": "t#"}})", "#", number)));
        item = rt::json::parse(course.configuration);
        item.set("platFormType", course.key);
        const std::string web = rt::replaceFirst(world.services()["RESOURCE_SERVERS"][0].text(), "/res", "/channel/");
        // An address in the course's own configuration wins. kivsdk and harwin have one, and their
        // checks run through executeHttpGet of the library, so the script answers them instead of
        // the server.
        item.set("userURL", item["userURL"].orElse(web + course.key));
        AneApi::callbackHandler = rt::handler(this, &Channels::hear);
    }
    // A success is written as + and the user, so u1 gives +u1. Other types lose their "ane_" and
    // are followed by their data as JSON if there are any, which gives logout{"isStartLogin":true}
    // for tavin.
    void hear(const AneEvent& report) const
    {
        if (report.aneType == AneEvent::ANE_LOGIN_SUCESS) return library->note(rt::textOf("+", report.data["uin"]));
        library->note(rt::replaceFirst(report.aneType, "ane_", "") +
                      (report.data.isNothing() ? "" : rt::json::write(report.data)));
    }

    // Does one step and waits for what it sets off. An unknown word does nothing and is noticed
    // only if its line expects something.
    void step(const std::string& line)
    {
        const std::string word = line.substr(0, line.find(' ')), rest(rt::trim(line.substr(word.size())));
        if (word.starts_with('<')) library->report(word.substr(1), rest);
        if (word == "init") AneApi::init(item);
        if (word == "tongji") AneApi::startTongji(item);
        if (word == "login") AneApi::startLoad();
        if (word == "logout") AneApi::logout();
        if (word == "exit") AneApi::exit();
        if (word == "centres") AneApi::enterForumCenter(), AneApi::enterUserCenter();
        if (word == "data") AneApi::setData(rt::json::parse(role), std::stoi(rest));
        // Milliseconds become frames at 15 a second, rounded down, and one more makes sure that
        // the time is over: 200 gives 3 + 1 frames, 900 gives 13 + 1.
        if (word == "wait") driver.step(std::stoi(rest) * 15 / 1000 + 1);
        if (word == "answer") library->answers = rt::json::parse(rest);
        if (word == "invoke") driver.invoke({}), driver.invoke({"link"});
        if (word == "away") driver.minimise(), driver.step(), driver.restore(), driver.step();
        if (word == "throttle")
            for (const char* state : {"pause", "throttle", "resume"})
                driver.throttle(state);
        // The name gets its prefix, so LoginSuccess arrives as CALLBACKTYPE_LoginSuccess. Data
        // must follow it, if only null: without a space substr would be called with npos and
        // throw.
        if (word == "call")
            library->dispatchEvent("EVENT_TYPE_TORVI_CALLBACK",
                                   rt::record({{"callbackType", "CALLBACKTYPE_" + rest.substr(0, rest.find(' '))},
                                               {"data", rt::json::parse(rest.substr(rest.find(' ')))}}));
        // The server's reply has to arrive within the step that asked for it, or its reports would
        // land in the diary of a later line. The loop ends when no call is left or when hear
        // returns false.
        while (rt::httpCallsUnderWay() && rt::Network::instance().hear(20'000)) {
        }
        if (rt::App::instance().isExiting()) library->note("ended");
    }
    // Plays the lines in order and empties the diary after each, so a line answers for its own
    // step alone. A mismatch does not stop the course, and later lines may fail in its wake.
    void play(std::string_view steps)
    {
        for (const std::string& line : rt::split(rt::trim(steps), "\n")) {
            // The first bar divides step and expectation. Without one find gives npos, npos + 1 is
            // 0, and the whole line would be the expectation.
            step(std::string(rt::trim(line.substr(0, line.find('|')))));
            EXPECT_EQ(library->take(), rt::trim(line.substr(line.find('|') + 1))) << line;
        }
    }

    rt::Driver driver;
    test::TestWorld world;
    rt::Ref<ScriptedBinding> library;
    // What init passes to the channel. A test may change it later without a new init and expects
    // the next login to go by the new userURL.
    Value item;
};

// The first channel, tavin, already started. TEST_F gives no parameter, so these tests must take
// their rows from courses and not from GetParam.
struct Checks : Channels
{
    Checks() { begin(courses[0]), step("init"), library->take(); }
};

TEST_P(Channels, GoFromStartToExit)
{
    begin(GetParam());
    play(GetParam().steps);
}

// The keys become test names, so they must be unique and consist of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(All, Channels, testing::ValuesIn(courses), [](const auto& test) { return test.param.key; });

// Without its library a channel that needs one fails the login at once, but logout and exit still
// answer with their _no, and data leaves no trace.
TEST_F(Checks, NobodyIsKeptFromLeavingWithoutHisLibrary)
{
    // The device loses its libraries, but the fixture still holds the scripted one, and its diary
    // goes on taking the channel's reports through hear.
    driver.device().extensions.clear();
    for (const Course& course : std::span(courses).subspan(1)) {
        item = rt::record({{"platFormType", course.key}});
        step("init");
        library->take();
        // jovra and own stay silent on login. The key is compared as std::string, since two const
        // char* would be compared by address.
        const bool isAsked = course.key != std::string("jovra") && course.key != std::string("own");
        play(rt::textOf("login |", isAsked ? "login_fail" : "", "\nlogout | logout_no\nexit | exit_no\ndata 1 |"));
    }
}

TEST_F(Checks, FailWhenTheyAreSlowBrokenOrOpenToListeners)
{
    constexpr auto signIn = R"({"openId":"u1","token":"t1"})";
    world.control(rt::json::parse(R"({"fault": {"where": "/channel/", "kind": "stall"}})"));
    // Reported directly and not by step, whose loop would wait for the stalled call. At 15 frames
    // a second 29 * 15 frames are 29 seconds without any report; wait 1500 adds 22 + 1 frames, so
    // the failure has to come by about 30.5 seconds.
    library->report("login_success", signIn);
    driver.step(29 * 15);
    EXPECT_EQ(library->take(), "");
    play("wait 1500 | login_fail end_loading");

    item.set("userURL", "http://example.org/check");
    // No login() is expected: the user of the first report is still held, and login goes straight
    // to the check.
    play("login | login_fail end_loading");
    item.erase("userURL");
    play("login | login_fail");
}

// The thief has no ticket, so a + in the diary could come only from the reply to u1 being taken
// for the one who signed in last.
TEST_F(Checks, OneUserDoesNotPassOnAnothersReply)
{
    // Reported without step, so the next report can come while this check is still under way; the
    // step after it waits for both.
    library->report("login_success", R"({"openId":"u1","token":"t1"})");
    step(R"(<login_success {"openId":"thief","token":"none"})");
    EXPECT_EQ(library->diary.find('+'), std::string::npos) << library->diary;
    EXPECT_NE(library->diary.find("login_fail"), std::string::npos);
}

TEST_F(Checks, WhoHasLeftIsNotLetInByALateReply)
{
    begin(courses[2]);
    step("init");
    library->report("loginSuccess", R"({"uid":"u1","sessionid":"t1"})");
    library->take();
    // The logout step also waits for the reply on the way; no +u1 may follow, and the next login
    // has to ask the library again.
    play("<logout | logout end_loading\nlogin | login()");

    begin(courses[14]);
    step("init");
    step(R"(call LoginSuccess {"channelId":"c","channelUserId":"u1","token":"t1"})");
    library->take();
    // The late SUCCESS belongs to a login that the logout has ended, so nothing is expected after
    // its bar.
    play(R"(call Logout {} | logout
            call ExecuteHttpGet "SUCCESS" |)");
}

// The expected JSON is compared as text, so the order of keys and the difference between 7 and "7"
// count. With type 2 roleId and vip stay numbers; after type 1 and setRoleData they are text.
// serverId turns from 3 to "1" and balance from 9 to zero both times, and zoneId is added at the
// end.
TEST_F(Checks, TheAggregatorsTwoReportsShareOneRecord)
{
    begin(courses[14]);
    step("init");
    const Value record = rt::json::parse(R"({"roleId": 7, "serverId": 3, "vip": 3, "balance": 9})");
    HarwinAne::instance().setData(record, 2);
    EXPECT_EQ(library->asked["setData"].at(1), R"({"roleId":7,"serverId":"1","vip":3,"balance":0,"zoneId":"1"})");
    HarwinAne::instance().setData(record, 1);
    HarwinAne::instance().setRoleData(record);
    EXPECT_EQ(library->asked["setData"].at(1), R"({"roleId":"7","serverId":"1","vip":"3","balance":"0","zoneId":"1"})");
    EXPECT_EQ(library->asked["setRoleData"].at(0), "7");
    // Built as begin builds it, with the token t1 fixed in it: u1 is its owner and gets SUCCESS,
    // u2 with the same token does not.
    const std::string check =
        rt::replaceFirst(world.services()["RESOURCE_SERVERS"][0].text(), "/res", "/channel/harwin?sess=t1&uin=");
    EXPECT_EQ(world.get(check + "u1").body, "SUCCESS");
    EXPECT_NE(world.get(check + "u2").body, "SUCCESS");
}

} // namespace
