#include "sections/login/LoginRequests.h"

#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "sections/login/ui/SelectAccount.h"
#include "sections/login/ui/ServerCard.h"
#include "sections/message/FlyBox.h"
#include "utils/Notice.h"
#include "utils/view/View.h"

namespace game {

namespace {

constexpr int serverWaitMs = 2000;
constexpr int unseenMs = 200, refreshMs = 100; // of the sign: a login that succeeds at once needs none

void tell(const rt::Key& text) { FlyBox::addFlyMsg(say(text), LoginRequests::NAME); }

} // namespace

bool LoginRequests::needServer()
{
    if (Servers::curServer()) return true;
    if (!serverWait_)
        serverWait_ =
            DelayCall::addTimeEvtFun(NAME, rt::function(this, &LoginRequests::onServerWaitOver), 1, serverWaitMs);
    askForServers();
    startSign();
    return false;
}

void LoginRequests::submit(const rt::Handler<void()>& request)
{
    startSign();
    hold(request, false);
}

void LoginRequests::probe(const rt::Value& user, Account::Login how)
{
    const std::string account(user["account"].text()), password(user["password"].text());
    if (account.empty() || password.empty() || !Servers::curServer()) return;
    how.play = false;
    how.extObj = user["extObj"];
    hold(rt::handler(this, [this, account, password,
                            how] { Account::loginWithAccount(rt::handler(this, [] {}), account, password, how); }),
         true);
}

bool LoginRequests::probeIfOther(const rt::Value& user, const Account::Login& how)
{
    if (!user["account"].truthy() || user["account"] == Account::account()) return false;
    Account::setGcLoginAccount(nullptr);
    probe(user, how);
    return true;
}

void LoginRequests::clear()
{
    held_ = {};
    Notice::removeEventListener(NAME, Account::silenceEvent, rt::handler(this, &LoginRequests::onSilence));
    for (auto* key : {&holding_, &serverWait_, &signing_})
        DelayCall::dlt(std::exchange(*key, 0));
    sign_.reset();
}

void LoginRequests::hold(const rt::Handler<void()>& work, bool isProbe)
{
    if ((Account::isBusy() && !isProbe_) || (isProbe && held_ && !holdsProbe_)) return;
    held_ = work;
    holdsProbe_ = isProbe;
    serve();
    if (held_ && !holding_) holding_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &LoginRequests::serve));
}

void LoginRequests::serve()
{
    if (Account::isBusy()) return;
    DelayCall::dlt(std::exchange(holding_, 0));
    isProbe_ = holdsProbe_;
    if (!isProbe_) Notice::addEventListener(NAME, Account::silenceEvent, rt::handler(this, &LoginRequests::onSilence));
    std::exchange(held_, {})();
}

void LoginRequests::onServerWaitOver()
{
    serverWait_ = 0;
    if (!Servers::curServer()) tell("login_getServerInfoError");
}

void LoginRequests::onSilence()
{
    if (!isProbe_ && !SelectAccount::instance().isShow()) tell("login_noAnswer");
}

// --- The sign that he is heard

bool LoginRequests::isPlayerWaiting() const
{
    if (SelectAccount::instance().isShow()) return false; // he is asked himself
    return (serverWait_ && !Servers::curServer()) || (held_ && !holdsProbe_) || (!isProbe_ && Account::isBusy());
}

void LoginRequests::startSign()
{
    if (!signing_)
        signing_ =
            DelayCall::addTimeEvtFun(NAME, rt::function(this, &LoginRequests::refreshSign), 0, unseenMs, refreshMs);
}

void LoginRequests::refreshSign()
{
    if (!isPlayerWaiting()) {
        sign_.reset();
        if (!serverWait_ && !held_ && !Account::isBusy()) DelayCall::dlt(std::exchange(signing_, 0));
        return;
    }
    if (sign_) return;
    sign_ = QmFlyBar::borrow();
    sign_->reset(say(ApplicationConfigure::isServerGone() ? "server_gone" : "login_waiting"));
    sign_->moveTo(UiBaseConfig::bottomGap(), FlyBox::endY()); // above the fields of the account dialog
    View::getContainByKey("topSprite")->addChild(sign_.ref());
}

} // namespace game
