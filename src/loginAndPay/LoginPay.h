// Between the game and its channel: makes an account of the channel's user, signs the game out and ends it when the
// channel says so, and tells it how the player's role stands.
//
//     LoginPay::ActCallBack = rt::handler(this, &LoginMainUI::loginCallBack);
//     LoginPay::login();
//
// The password is worked out from the account's name and the settings of the build, because stored accounts were made
// so. It is therefore only as safe as those settings are. The channels "ruxo" and "steam" have nothing checked.
#pragma once

#include "ane/core/AneEvent.h"

namespace game {

struct LoginPay
{
    static constexpr auto NAME = "LoginPay";

    enum Code
    {
        Success = 0,
        Err_init = -1,
        Err_login = -2,
        Err_miss_uin = -3
    };
    // Hears {code, account, psw, chainObj, extObj}. A result that comes while nobody listens is dropped.
    static inline rt::Handler<void(const rt::Value& result)> ActCallBack;
    static rt::Value sdkAccountObj(); // the last result

    static void init();
    static void login();
    static void startTongji();
    static void AneLogout(); // out of the channel, if it lets him; then out of the game
    static void Logout();    // out of the game, as soon as no progress bar shows

    static void ActComplete(Code code, const rt::Value& user = {}, const rt::Value& extObj = {}); // user: {uin}
    static std::string MakePassword(const std::string& account);

    static void setRoleData(int type = 1); // goes out when the server next tells of him
};

} // namespace game
