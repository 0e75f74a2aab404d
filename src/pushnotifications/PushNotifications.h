// Reminders for the time in which the player is away. They are gathered, and then handed to the phone all at once.
#pragma once

#include "runtime/value/Counted.h"

namespace game {

struct PushMessageItem
{
    std::string key;
    int time; // seconds from the moment in which it is handed over
    std::string info, title;
    int badge = 0; // then its place among all, from 1
};

class PushNotifications final : public rt::Counted
{
public:
    static PushNotifications& getInstance() { return rt::singleton<PushNotifications>(); }

    // Gives its key. Without a title it bears the name of the game.
    std::string AddPushMessage(int time, const std::string& info, const std::string& title = "");
    const PushMessageItem* GetPushMessage(const std::string& key) const;
    void flushPushMsg();
    void DltPushMessage(); // all, also those that an earlier run has left on the phone

private:
    friend PushNotifications& rt::singleton<PushNotifications>();
    PushNotifications() = default;

    std::vector<PushMessageItem> items_;
};

} // namespace game
