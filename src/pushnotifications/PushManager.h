// On a phone: leaves reminders when the game goes to the background, and takes them away when it comes back.
#pragma once

namespace game {

struct PushManager
{
    static void init();
};

} // namespace game
