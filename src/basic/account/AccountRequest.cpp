#include "basic/account/AccountRequest.h"

#include "basic/stream/StreamWrapper.h"
#include "runtime/value/Convert.h"
#include "stream/message/SessionMessages.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/server/Servers.h"

namespace game {

namespace {

constexpr int patienceMs = 10'000;
const rt::Key close{"close"}, ready{"ready"}, versionAnswer{GCVersion.event};

StreamManager& stream() { return StreamManager::instance(); }

} // namespace

void AccountRequest::begin(const Account::Handler& handler)
{
    handler_ = handler;
    isOpen_ = true;
    isSecond_ = isPatient_ = false;
    ++number_;
    startGuard();
}

void AccountRequest::beginWithRole(const Account::Handler& handler)
{
    begin(handler);
    play = isPatient_ = true;
    stream().addEventListener(close, rt::handler(this, &AccountRequest::onClose));
}

void AccountRequest::beginAgain()
{
    isSecond_ = isPatient_ = true;
    startGuard();
    stopListening(); // its own close is not the end
    stream().Close();
}

void AccountRequest::forget()
{
    isOpen_ = false;
    handler_ = {};
}

// --- The guard. Without it a server that says nothing would keep the player from trying again.

void AccountRequest::startGuard()
{
    DelayCall::dlt(guard_);
    guard_ = DelayCall::addTimeEvtFun(Account::NAME, rt::handler(this, &AccountRequest::onGuard), 1, patienceMs);
}

void AccountRequest::onGuard()
{
    guard_ = 0;
    isSilent_ = bool(awaited_);
    const bool isMissed = isOpen_;
    if (!isPatient_) forget();
    if (isMissed) Notice::dispatchEvent(Account::silenceEvent);
}

// --- The connection

void AccountRequest::whenChecked(Step step, bool alsoInGame)
{
    const auto status = stream().status();
    const bool owesAnswer = // to an earlier request: it would pass for ours, or never come
        awaited_ && (awaited_ != versionAnswer || isSilent_);
    const bool isChecked =
        status == StreamManager::STATUS_CHECK || (alsoInGame && status == StreamManager::STATUS_LOGIN_PLAYER);
    const bool isOnItsWay = status == StreamManager::STATUS_CONNECTED || status == StreamManager::STATUS_READY;
    isSilent_ = false;
    stopListening();
    if (owesAnswer || (!isChecked && !isOnItsWay)) StreamWrapper::instance().Reconnect();
    stream().addEventListener(close, rt::handler(this, &AccountRequest::onClose));
    if (isSecond_) stream().addEventListener(ready, rt::handler(this, &AccountRequest::startGuard));
    if (isChecked && !owesAnswer) return step();
    step_ = step;
    await(versionAnswer, [](const rt::Value& answer) {
        if (rt::toInt(answer["result"]) == 0) instance().step_();
    });
}

void AccountRequest::ask(const Message& question, const MessageType& answer, Then then)
{
    if (isPatient_) startGuard();
    await(answer.event, then);
    stream().SendMessage(question);
}

void AccountRequest::await(const rt::Key& event, Then then)
{
    if (awaited_) stream().removeEventListener(awaited_, rt::handler(this, &AccountRequest::onAnswer));
    awaited_ = event;
    then_ = then;
    stream().addEventListener(event, rt::handler(this, &AccountRequest::onAnswer));
}

void AccountRequest::onAnswer(rt::Event& event)
{
    stream().removeEventListener(std::exchange(awaited_, {}), rt::handler(this, &AccountRequest::onAnswer));
    then_(event.data);
}

void AccountRequest::onClose(rt::Event& event) { end(false, event.data["resetByPeer"].truthy() ? "连接断开" : ""); }

void AccountRequest::stopListening()
{
    stream().removeEventListener(close, rt::handler(this, &AccountRequest::onClose));
    stream().removeEventListener(ready, rt::handler(this, &AccountRequest::startGuard));
    if (awaited_)
        stream().removeEventListener(std::exchange(awaited_, {}), rt::handler(this, &AccountRequest::onAnswer));
}

// --- The end

void AccountRequest::end(bool result, const std::string& text, bool closesAfterFailure)
{
    stopListening();
    DelayCall::dlt(std::exchange(guard_, 0));
    if (!isOpen_) return;
    const auto handler = std::exchange(handler_, {});
    const int number = number_;
    isOpen_ = false;
    if (result) remember();
    if (!result && closesAfterFailure && stream().connected()) stream().Close();
    if (play || isBind) {
        const auto [account, password] = credentials;
        rt::guarded(Account::NAME, [&] { handler(result, text, account, password); });
    }
    if (number == number_) credentials = {}, replaced = {}; // else the handler has begun the next one
}

void AccountRequest::remember() const
{
    Cookie::saveUser(Session::uid, Servers::curServer()->ids.front(), credentials.account,
                     recordPassword ? credentials.password : "", extObj);
}

} // namespace game
