// The account session takes one request at a time, and the login screens ask it things behind the player's back: which
// roles an account has. Here his own requests wait for such a probe. He sees that they are under way, and is told when
// nobody answers them.
#pragma once

#include "basic/account/Account.h"
#include "basic/component/bar/QmFlyBar.h"
#include "utils/DelayCall.h"

namespace game {

class LoginRequests final : public rt::Counted
{
public:
    static constexpr auto NAME = "LoginRequests";
    static LoginRequests& instance() { return rt::singleton<LoginRequests>(); }

    // False without a current server: it is asked for, and the player hears of it unless one comes soon.
    bool needServer();
    void submit(const rt::Handler<void()>& request); // nothing while an earlier one of his is under way

    // It answers nobody, but fills the current server's list of roles. The user is {account, password, extObj}.
    void probe(const rt::Value& user, Account::Login how = {});
    bool probeIfOther(const rt::Value& user, const Account::Login& how = {}); // than the one of the session

    void clear();

private:
    friend LoginRequests& rt::singleton<LoginRequests>();
    LoginRequests() = default;

    void hold(const rt::Handler<void()>& work, bool isProbe);
    void serve();
    void onServerWaitOver();
    void onSilence();
    bool isPlayerWaiting() const;
    void startSign();
    void refreshSign();

    rt::Handler<void()> held_;
    bool holdsProbe_ = false, isProbe_ = false; // the one that waits, and the one under way
    DelayCall::Key holding_ = 0, serverWait_ = 0, signing_ = 0;
    rt::Borrowed<QmFlyBar> sign_;
};

} // namespace game
