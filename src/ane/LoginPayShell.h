// What the login screens need of the layer that speaks to the channels' own sign-in. It enters itself when it is made.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct LoginPayShell
{
    // Hears of {code, account, psw, extObj}, until another one is set.
    using Result = rt::Handler<void(const rt::Value& result)>;
    static inline rt::Handler<void(const Result&)> setActCallBack;

    static inline rt::Handler<void()> login;
    static inline rt::Handler<rt::Value()> sdkAccountObj; // the last result, or none

    // Makes the result of a login from the id that a social sign-in gave; extObj is {nick, type}.
    static inline rt::Handler<void(const std::string& uin, const rt::Value& extObj)> ActComplete;
};

} // namespace game
