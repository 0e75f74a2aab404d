// Reminders on the device for the time in which the game is closed.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct ReminderShell : AnyShell
{
    static inline Call<int /*seconds from now*/, const std::string&> AddPushMessage;
    static inline Call<> judgePush; // the auction adds those of its lots
};

} // namespace game
