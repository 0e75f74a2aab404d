// The one place that knows which channel a build has. What the channel lacks is answered here, inside the call.
#pragma once

#include "ane/core/AneEvent.h"

namespace game {

struct AneApi
{
    static inline rt::Handler<void(const AneEvent&)> callbackHandler; // hears all; without one, reports are dropped

    static void init(const rt::Value& item); // before every sign-in, sign-out and exit
    static void startLoad();                 // the sign-in
    static void enterForumCenter();
    static void enterUserCenter();
    static void logout();
    static void exit();
    static void setData(const rt::Value& role, int type = 1);
    static void startTongji(const rt::Value& item); // the partner's analytics; needs no init()
};

} // namespace game
