// Lets a player in who names no account. He has never seen the name and the password that were made for him, so only
// this device leads back to his realm. Where it cannot, he is told, and begins anew only when he agrees.
#pragma once

#include "basic/account/Account.h"

namespace game {

class GuestLogin final : public rt::Counted
{
public:
    // A failure without a text is told here.
    GuestLogin(const rt::Key& screen, Account::Handler ended) : screen_(screen), ended_(std::move(ended)) {}

    static bool isKnown(); // the last player on this device was a guest
    void enter();

private:
    void ask(const char* question, void (GuestLogin::*agreed)());
    void beginAnew();
    void registerGuest();
    void onKnownGuest(bool result, const std::string& text, const std::string& account, const std::string& password);

    rt::Key screen_;
    Account::Handler ended_;
    Account::Credentials made_; // once, and used again until it has got him in
};

} // namespace game
