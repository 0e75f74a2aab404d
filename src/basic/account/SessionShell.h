// What a session with the game server needs of the screens, which stand above it.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"
#include "utils/server/ServerItem.h"

namespace game {

struct SessionShell
{
    // One that fails must not keep the player out of his game.
    template <class... Args>
    struct Call : rt::Handler<void(Args...)>
    {
        using rt::Handler<void(Args...)>::Handler;
        void operator()(Args... args) const
        {
            rt::guarded("SessionShell", [&] { rt::Handler<void(Args...)>::operator()(args...); });
        }
    };

    // --- The login screens
    static inline Call<> resetHeadIcon; // the current server or the roles on it are others now
    enum Selection
    {
        CANCELLED,
        CONFIRMED // the role is the server's curUid
    };
    static inline Call<const rt::Ref<ServerItem>&, const rt::Handler<void(Selection)>&> showSelectAccount;
    static inline Call<> disposeSelectAccount;
    static inline Call<const rt::Value& /*data*/> checkVersion; // may ask the player to update, or make him

    // --- In the game. The answer is the number of the button, or -1 when the box was closed without one.
    static inline Call<const std::string& /*text*/, std::string_view /*requester*/, const rt::Value& /*buttons*/,
                       const rt::Handler<void(int button)>& /*answer*/>
        addMsg;
};

} // namespace game
