// Registration and passwords.
#include "ane/IDFAManager.h"
#include "basic/ApplicationConfigure.h"
#include "basic/account/AccountRequest.h"
#include "basic/account/AccountSteps.h"
#include "basic/language/Languages.h"
#include "component/LoadingTip.h"
#include "manager/TalkingdataTrackManager.h"
#include "runtime/value/Convert.h"
#include "stream/message/SessionMessages.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Log.h"
#include "utils/Session.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

AccountRequest& request() { return AccountRequest::instance(); }

bool isOk(const Value& answer) { return answer["result"] == "OK"; }
std::string reasonIn(const Value& answer) { return rt::toText(answer["result"]); }

// --- Registration

// Both accounts lead to the players now. Who shares the device would come in by the old one.
void rememberInPlace()
{
    const Value& replaced = request().replaced;
    if (!replaced.truthy()) return;
    const auto& [account, password] = request().credentials;
    Cookie::saveUser(rt::toText(replaced["uid"]), rt::toInt(replaced["serverID"]), account,
                     request().recordPassword ? password : "", request().extObj);
    Cookie::deleteAccount(rt::toText(replaced["account"]));
}

void onRegister(const Value& answer)
{
    const std::string account = request().credentials.account;
    if (isOk(answer)) {
        TalkingdataTrackManager::instance().onRegister(account);
        if (!request().play) return request().end(true, "OK");
        rememberInPlace();
        return logInAccount();
    }
    LoadingTip::hide(Account::NAME);
    // Nobody types these names: whoever has one has been here before.
    const bool isMadeForHim = Account::isKivAccount(account) || Account::isAccountAutoCreate(account);
    const bool triesAgain = request().play && Cookie::getLastLoginUser()["account"] == account; // since he was cut off
    if (!isMadeForHim) return triesAgain ? logInAccount() : request().end(false, reasonIn(answer), false);
    const bool isInGame = StreamManager::instance().status() == StreamManager::STATUS_LOGIN_PLAYER;
    isInGame ? Account::setAccount(Session::uid) : logInAccount();
}

// The new account leads to the players of the one that it replaces.
void sendRegistration(const Value& replaced)
{
    request().replaced = replaced;
    LoadingTip::show(Account::NAME, "注册中……");
    const auto textOf = [](const Value& value) { return rt::toText(value.orElse("")); };
    request().ask({CGRegister, rt::record({{"account", request().credentials.account},
                                           {"password", request().credentials.password},
                                           {"replaceAccount", textOf(replaced["account"])},
                                           {"replacePassword", textOf(replaced["password"])},
                                           {"serverID", Servers::curServer()->ids.front()},
                                           {"source", Channel::source()},
                                           {"idfa", IDFAManager::getIDFA()},
                                           {"clientVersion", ApplicationConfigure::CLIENT_VER},
                                           {"language", ApplicationConfigure::LANGUAGE},
                                           {"securityCode", request().securityCode}})},
                  GCRegister, &onRegister);
}

void registerInPlace()
{
    // A guest is the same one on a server where he has not played last.
    const Value known = Cookie::getLastLoginUser(Servers::curServer()->ids, true).orElse(Cookie::getLastLoginUser());
    const std::string account = rt::toText(known["account"].orElse(""));
    const bool isLeft =
        Account::isAccountAutoCreate(account) || (request().isBind && !account.empty() && Account::isShowBind());
    if (isLeft && account == UserData::account()) known.set("password", UserData::password()); // it may not be kept
    sendRegistration(isLeft ? known : Value());
}

// Who is in already has nothing to register for.
void noteNeedless(const Account::Credentials& wanted)
{
    if (wanted != request().credentials || Session::uid.empty()) return;
    const auto status = StreamManager::instance().status();
    if (status == StreamManager::STATUS_LOGIN_PLAYER)
        Log::pushLogToNet("已经在游戏中的情况下，尝试获取账号信息", true);
    else if (status == StreamManager::STATUS_LOGIN_ACCOUNT)
        Log::pushLogToNet("在账号与服务器还在链接的情况下，尝试获取账号信息", true);
}

// --- Passwords

Account::ResetHandler& resetHandler()
{
    static auto& one = *new Account::ResetHandler;
    return one;
}

void onReset(const Value& answer)
{
    if (!request().isOpen()) return;
    const auto handler = std::exchange(resetHandler(), {});
    request().end(false, {}, false);
    handler(isOk(answer) ? 0 : 1, isOk(answer) ? "重置密码成功." : reasonIn(answer));
}

void sendReset()
{
    request().ask({CGResetPassword, rt::record({{"account", request().credentials.account},
                                                {"password", request().credentials.password},
                                                {"securityCode", request().securityCode},
                                                {"language", ApplicationConfigure::LANGUAGE}})},
                  GCResetPassword, &onReset);
}

struct Change
{
    Account::ModifyHandler handler;
    std::string password;
};
Change& change()
{
    static auto& one = *new Change;
    return one;
}

void onModify(rt::Event& event)
{
    StreamManager::instance().removeEventListener(GCModifyPassword.event, rt::handler(&onModify));
    const auto [handler, password] = std::exchange(change(), {});
    if (!isOk(event.data)) return handler(false, reasonIn(event.data));
    request().credentials.password = password;
    handler(true, Languages::getLanguage("usr_modifyPasswordSuccess"));
}

} // namespace

void Account::registerAccount(const Handler& handler, const std::string& account, const std::string& password,
                              const Registration& how)
{
    request().extObj = how.extObj;
    request().isBind = how.isBind;
    const Credentials wanted{withoutBlanks(account), withoutBlanks(password)};
    if (!handler || wanted.account.empty() || wanted.password.empty())
        return Log::save(NAME, "调用 register 接口时参数异常。" + account);

    request().begin(handler); // in place of another one
    request().play = how.play;
    request().recordPassword = how.recordPassword;
    if (how.play && goOnPlaying(wanted)) return;
    noteNeedless(wanted);
    const bool isSame = wanted == request().credentials;
    request().credentials = wanted;
    request().securityCode = how.securityCode;
    if (!Servers::curServer()) return request().end(false, noServer);

    const auto status = StreamManager::instance().status();
    const bool isInGame = UserData::state() == UserDataState::LOGINED; // a new connection brings back the old account
    if (isSame && !isInGame && status == StreamManager::STATUS_LOGIN_ACCOUNT) return request().end(true, "ok");
    request().whenChecked(&registerInPlace, true);
}

void Account::resetPassword(const ResetHandler& handler, const std::string& account, const std::string& password,
                            const std::string& securityCode)
{
    if (request().isBusy()) return Log::save(NAME, busy);
    const Credentials wanted{withoutBlanks(account), withoutBlanks(password)};
    if (!handler || wanted.account.empty() || wanted.password.empty()) return Log::save(NAME, wrongArguments);

    request().begin({});
    resetHandler() = handler;
    request().credentials = wanted;
    request().securityCode = securityCode;
    if (!Servers::curServer()) return request().end(false);
    request().whenChecked(&sendReset, true);
}

void Account::modifyPassword(const ModifyHandler& handler, const std::string& oldPassword,
                             const std::string& newPassword)
{
    auto& stream = StreamManager::instance();
    change() = {handler, withoutBlanks(newPassword)};
    stream.addEventListener(GCModifyPassword.event, rt::handler(&onModify));
    stream.SendMessage(
        {CGModifyPassword, rt::record({{"oldPassword", withoutBlanks(oldPassword)}, {"password", change().password}})});
}

} // namespace game
