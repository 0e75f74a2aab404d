// Login. Registration and passwords are in AccountRegistration.cpp, what names tell in AccountKinds.cpp.
#include "basic/account/Account.h"

#include "ane/IDFAManager.h"
#include "basic/account/AccountRequest.h"
#include "basic/account/AccountSteps.h"
#include "basic/account/SessionShell.h"
#include "basic/language/Languages.h"
#include "component/LoadingTip.h"
#include "manager/TalkingDataManager.h"
#include "manager/TalkingdataTrackManager.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "stream/message/SessionMessages.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

const rt::Key Account::gcLoginAccountChangeEvent{"ACCOUNT_CHANGE_EVENT"}, Account::silenceEvent{"ACCOUNT_SILENCE"};

namespace {

enum LoginType
{
    LISTING = 4,    // which roles are there
    WITH_PLAYER = 8 // and one is made where there is none
};

AccountRequest& request() { return AccountRequest::instance(); }

struct Answers
{
    Value last = nullptr;
    std::map<std::string, Value> byAccount;
};
Answers& answers()
{
    static auto& all = *new Answers;
    return all;
}

int idIn(const Value& role) { return rt::toInt(role["server"]); }

// --- The player login, and a look at how long it takes

constexpr int mostTicks = 10;
DelayCall::Key watchdog = 0;
int ticks = 0;

void stopWatchdog()
{
    DelayCall::dlt(std::exchange(watchdog, 0));
    ticks = 0;
}

void watch()
{
    if (++ticks <= mostTicks) return;
    stopWatchdog();
    Log::pushLogToNet("登录uid十秒后没有获得服务器数据：" + Session::uid, true);
}

void onLoginPlayer(const Value& answer)
{
    stopWatchdog();
    if (!(answer["result"] == "OK")) return request().end(false, rt::toText(answer["result"]));
    TalkingDataManager::instance().setRoleData(rt::record({{"roleId", Session::uid},
                                                           {"account", request().credentials.account},
                                                           {"zoneName", Servers::curServer()->name}}));
    request().end(true);
}

// --- The roles of an account

// The server on which the account has played last, by the id that it has now; -1 when it cannot be told.
int lastServer(const Value& answer)
{
    const Value roles = answer["uidInfo"], uid = answer["lastUid"];
    if (!roles.truthy()) return -1;
    const Value role = roles[uid];
    if (!role.truthy()) {
        Log::save(Account::NAME, rt::textOf("服务器端传下来的lastUid在uidInfo列表中没有找到，严重错误(account:",
                                            answer["masterAccount"].orElse(""), ",lastuid:", uid));
        return -1;
    }
    if (role["server"].isNothing()) Log::save(Account::NAME, "getServerById error:" + rt::json::write(roles));
    return Servers::getNowServerId(idIn(role));
}

bool isHere(const Value& role) { return std::ranges::count(Servers::curServer()->ids, idIn(role)); }

// Those on the current server, the one to play first. They become a part of the answer.
std::vector<std::string> findRoles(const Value& answer)
{
    const ServerItem& server = *Servers::curServer();
    const Value roles = answer["uidInfo"];
    std::vector<std::string> uids;
    for (const auto& [uid, role] : roles.entries())
        if (isHere(role)) uids.push_back(uid.text());

    const auto isOwn = [&](const std::string& uid) { return idIn(roles[uid]) == server.ids.front(); };
    const auto moveToFront = [&](auto place) {
        if (place != uids.end()) std::rotate(uids.begin(), place, place + 1);
    };
    const std::string last = rt::toText(answer["lastUid"]);
    if (isOwn(last)) moveToFront(std::ranges::find(uids, last));
    moveToFront(std::ranges::find_if(uids, isOwn));      // before those of servers that were merged into this one
    moveToFront(std::ranges::find(uids, server.curUid)); // unless the player has chosen one of those
    answer.set("uids", rt::array({uids.begin(), uids.end()}));
    return uids;
}

// A player who comes from a channel knows his role by its face.
void chooseServerWithFace(const Value& answer)
{
    const auto hasFace = [](const Value& role) { return role["icon"].truthy(); };
    Servers::Item found;
    for (const Value& role : answer["uidInfo"].items()) {
        if (!hasFace(role)) continue;
        if (isHere(role)) return;
        if (!found) found = Servers::getServerById(idIn(role));
    }
    Servers::setCurServer(found, false);
}

// --- The account login

void connect()
{
    if (!Servers::curServer()) return request().end(false, noServer);
    request().whenChecked(&logInAccount);
}

void tryAgain()
{
    request().beginAgain();
    connect();
}

void moveTo(int server)
{
    request().beginAgain();
    Servers::setCurServer(Servers::getServerById(server), false);
    SessionShell::resetHeadIcon();
    connect();
}

// The connection was only for the question: the player has not asked to play.
void showRoles(const Value& answer)
{
    const auto [account, password] = request().credentials; // forgotten as soon as the connection closes
    const bool isFirstAccount = Cookie::getLastLoginUser().isNull();
    if (isFirstAccount && Account::isKivAccount(account)) chooseServerWithFace(answer);
    if (!account.empty())
        Cookie::saveUser(findRoles(answer).front(), Servers::curServer()->ids.front(), account,
                         request().recordPassword ? password : "", request().extObj);
    StreamManager::instance().Close();
    Account::listRoles(*Servers::curServer(), answer);
    SessionShell::resetHeadIcon();
}

void onLoginAccount(const Value& answer)
{
    answers().byAccount[request().credentials.account] = answer;
    Account::setGcLoginAccount(answer);
    if (!(answer["result"] == "OK")) {
        LoadingTip::hide(Account::NAME);
        return request().end(false, rt::toText(answer["result"]));
    }
    if (!request().isSecond()) {
        const int server = answer["lastUid"].truthy() ? lastServer(answer) : -1;
        if (server < 0) return tryAgain();
        if (server != Servers::curServer()->ids.front() && Servers::isDefaultServer()) return moveTo(server);
    }

    Notice::dispatchEvent(Account::gcLoginAccountChangeEvent);
    const auto uids = findRoles(answer);
    if (uids.empty()) {
        LoadingTip::hide(Account::NAME);
        if (request().play && !request().isSecond()) return tryAgain();
        return StreamManager::instance().Close();
    }
    if (answer["newPlayer"].truthy()) {
        UserData::forgetFormerOwnerOf(uids.front());
        TalkingdataTrackManager::instance().onCreateRole(uids.front());
    }
    if (!request().play) return showRoles(answer);
    Servers::curServer()->curUid = uids.front(); // it may still be one of another account
    Account::listRoles(*Servers::curServer(), answer);
    Account::setAccount(uids.front());
}

std::string roleToPlay()
{
    const std::string& chosen = Servers::curServer()->curUid;
    return chosen.empty() ? rt::toText(Account::gcLoginAccount()["uids"][0].orElse("")) : chosen;
}

void onSelected(SessionShell::Selection selection)
{
    SessionShell::disposeSelectAccount();
    if (selection == SessionShell::CONFIRMED) return Account::setAccount(roleToPlay());
    StreamManager::instance().Close();
}

} // namespace

void logInAccount()
{
    const auto& [account, password] = request().credentials;
    if (account.empty() || password.empty()) return Log::pushLogToNet("account:" + account, true);
    const bool isKnownDevice = !Cookie::getLastLoginUser().isNull();
    const bool makesPlayer = request().play && (request().isSecond() || (request().isCreate && isKnownDevice));
    const std::string idfa = IDFAManager::getIDFA(), language = rt::toText(Channel::sourceObj()["language"].orElse(""));
    if (idfa.empty() || language.empty())
        Log::pushLogToNet(rt::textOf("account:", account, "  idfa:", idfa, " language:", language), true);
    request().ask({CGLoginAccount, rt::record({{"account", account},
                                               {"password", password},
                                               {"loginType", makesPlayer ? WITH_PLAYER : LISTING},
                                               {"language", language},
                                               {"idfa", idfa}})},
                  GCLoginAccount, &onLoginAccount);
}

bool goOnPlaying(const Account::Credentials& wanted)
{
    if (wanted != request().credentials || Session::uid.empty()) return false;
    const auto status = StreamManager::instance().status();
    if (status == StreamManager::STATUS_LOGIN_PLAYER)
        request().end(true);
    else if (status == StreamManager::STATUS_LOGIN_ACCOUNT)
        Account::setAccount(Session::uid);
    else
        return false;
    return true;
}

std::string withoutBlanks(std::string typed)
{
    std::erase(typed, ' ');
    return typed;
}

// --- The interface

void Account::loginWithAccount(const Handler& handler, const std::string& account, const std::string& password,
                               const Login& how)
{
    request().extObj = how.extObj;
    if (request().isBusy()) return Log::save(NAME, busy);
    const Credentials wanted{withoutBlanks(account), withoutBlanks(password)};
    if (!handler || wanted.account.empty() || wanted.password.empty()) return Log::save(NAME, wrongArguments);

    // In the game a new connection is logged in by the keeper, as this player. Who is leaving has no uid any more.
    if (UserData::state() == UserDataState::LOGINED && !Session::uid.empty()) {
        const bool isHim = wanted == Credentials{UserData::account(), UserData::password()};
        if (how.play)
            handler(isHim, isHim ? "" : Languages::getLanguage("login_inGame"), wanted.account, wanted.password);
        return;
    }

    request().begin(handler);
    request().recordPassword = how.recordPassword;
    request().play = how.play;
    request().isCreate = how.isCreate;
    if (how.play && goOnPlaying(wanted)) return;
    request().credentials = wanted;
    connect();
}

void Account::directLogin(const Handler& handler)
{
    if (handler) request().beginWithRole(handler);
    if (gcLoginAccount()["uids"].size() < 2) return setAccount(roleToPlay());
    listRoles(*Servers::curServer(), gcLoginAccount()); // a look at another account empties the list
    SessionShell::showSelectAccount(Servers::curServer(), rt::handler(&onSelected));
}

void Account::setAccount(const std::string& uid, const Handler& handler)
{
    if (handler) request().beginWithRole(handler);
    Session::uid = uid;
    request().ask({CGLoginPlayer, rt::record({{"uid", uid}})}, GCLoginPlayer, &onLoginPlayer);
    if (!watchdog) watchdog = DelayCall::addTimeEvtFun(NAME, rt::handler(&watch), 0, 1000, 1000);
}

void Account::clear()
{
    request().forget();
    request().credentials = {};
    Session::uid.clear();
}

bool Account::isBusy() { return request().isBusy(); }
const std::string& Account::uid() { return Session::uid; }
const std::string& Account::account() { return request().credentials.account; }
const std::string& Account::password() { return request().credentials.password; }
const Value& Account::extObj() { return request().extObj; }

Value Account::gcLoginAccount()
{
    if (!answers().last.isNothing()) return answers().last;
    const auto known = answers().byAccount.find(account());
    return known == answers().byAccount.end() ? nullptr : known->second;
}

void Account::listRoles(ServerItem& server, const Value& answer)
{
    server.usersObjArr = rt::array();
    int chosen = 0;
    for (const auto& [uid, role] : answer["uidInfo"].entries()) {
        if (!std::ranges::count(server.ids, idIn(role))) continue;
        role.set("uid", uid);
        if (uid.text() == server.curUid) chosen = server.usersObjArr.size();
        server.usersObjArr.push(role);
    }
    if (chosen) server.usersObjArr.swap(0, chosen);
}

void Account::setGcLoginAccount(const Value& answer)
{
    answers().last = answer;
    Session::isNewPlayer = answer["newPlayer"].truthy();
    Session::masterAccount = answer["masterAccount"].text();
    Session::slaveAccount = answer["slaveAccount"].text();
    Session::isRealNameKnown = answer.isNothing() || answer["isCheck"].truthy();
}

} // namespace game
