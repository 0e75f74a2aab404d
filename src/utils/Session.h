// Who plays, and on which server, for the services below the login. Whoever finds it out writes it here; what is empty
// is not known yet.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct Session
{
    static inline std::string uid;             // of the logged-in player, written by Account
    static inline std::string serverId;        // whose player data are open, written by UserData
    static inline bool isNewPlayer = false;    // this login made his role, written by Account
    static inline bool isRealNameKnown = true; // false: the last login said that his name is still to be checked
    static inline std::string masterAccount, slaveAccount; // linked to his account, written by Account

    // The server that was chosen on the login screen, written by Servers.
    static inline std::vector<int> serverIds;  // all that it stands for; the first is its own
    static inline std::optional<int> timeZone; // whole hours east of UTC
};

} // namespace game
