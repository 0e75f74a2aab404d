// The reminders that the device shows while the player is away. They are worked out anew from his data each time he
// leaves; dropping the earlier ones is the work of whoever shows them.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class PushNotificationUtils
{
public:
    static constexpr auto NAME = "PushNotificationUtils";
    static PushNotificationUtils& instance() { return rt::singleton<PushNotificationUtils>(); }

    void pushNotification(); // hands each to ReminderShell::AddPushMessage

private:
    friend PushNotificationUtils& rt::singleton<PushNotificationUtils>();
    PushNotificationUtils() = default;
};

} // namespace game
