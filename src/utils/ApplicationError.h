// The guard of the start: when the last run ended in the middle of a login, what is stored may be at fault, and the
// player is asked whether to wipe it. When that did not help either, he is told to get the program anew.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Key.h"

namespace game {

class ApplicationError
{
public:
    enum LoginState
    {
        LOGINSTATEE, // over, with or without success
        LOGINSTATES  // begun
    };
    static void addLoginState(LoginState state);

    // What the check needs of the program above it. Texts are given by their keys.
    struct Shell
    {
        rt::Handler<void(const rt::Key& text)> tell;
        rt::Handler<void(const rt::Key& text, const rt::Handler<void()>& confirmed)> ask; // cancel, or confirm
        rt::Handler<void()> wipe, exit; // wipe: everything stored, the settings with it
    };
    static void openCheck(const Shell& shell); // once, at the end of the start
};

} // namespace game
