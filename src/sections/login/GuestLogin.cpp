#include "sections/login/GuestLogin.h"

#include "basic/language/Say.h"
#include "sections/login/LoginRequests.h"
#include "sections/message/MsgBox.h"
#include "utils/Cookie.h"

namespace game {

bool GuestLogin::isKnown() { return Account::isAccountAutoCreate(Cookie::getLastLoginUser()["account"].text()); }

void GuestLogin::enter()
{
    if (Cookie::areAccountsLost()) return ask("login_guestDamaged", &GuestLogin::beginAnew);
    if (!isKnown()) return beginAnew();
    const rt::Value last = Cookie::getLastLoginUser();
    if (!last["password"].truthy()) return ask("login_guestDamaged", &GuestLogin::beginAnew);
    LoginRequests::instance().submit(rt::handler(this, [this, last] {
        Account::loginWithAccount(rt::handler(this, &GuestLogin::onKnownGuest), rt::toText(last["account"]),
                                  rt::toText(last["password"]));
    }));
}

void GuestLogin::ask(const char* question, void (GuestLogin::*agreed)())
{
    MsgBox::ask(screen_, {.text = say(question), .confirm = {rt::handler(this, agreed)}});
}

void GuestLogin::beginAnew()
{
    if (!Cookie::canRememberAccounts()) return ask("login_guestNotKept", &GuestLogin::registerGuest);
    registerGuest();
}

void GuestLogin::registerGuest()
{
    if (made_.account.empty()) made_ = Account::CreateAutoAccount();
    LoginRequests::instance().submit(
        rt::handler(this, [this] { Account::registerAccount(ended_, made_.account, made_.password); }));
}

void GuestLogin::onKnownGuest(bool result, const std::string& text, const std::string& account,
                              const std::string& password)
{
    const bool isRefused = !result && !text.empty() && Account::gcLoginAccount()["result"] == text;
    ended_(result, isRefused ? "" : text, account, password);
    if (isRefused) ask("login_guestUnknown", &GuestLogin::beginAnew);
}

} // namespace game
