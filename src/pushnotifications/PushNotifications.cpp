/*
 * Gathers reminders in memory, then sorts, numbers and hands them to the phone, through
 * JPushManager on iOS and kivpubfun elsewhere. A flush doesn't empty the list, so a second one
 * without DltPushMessage between them hands everything over again.
 */
#include "pushnotifications/PushNotifications.h"

#include "ane/JPushManager.h"
#include "ane/KivNotification.h"
#include "ane/kivpubfun.h"
#include "basic/language/Languages.h"
#include "runtime/app/App.h"
#include "runtime/value/Random.h"
#include "utils/Cookie.h"

namespace game {

namespace {

constexpr auto handedOver = "msgNum"; // in the player's settings
constexpr int alwaysCleared = 100;    // ids, from 0

void handOver(const PushMessageItem& item)
{
    // Multiplied in 64 bits, then clamped: 3,000,000 seconds would overflow an int and become
    // INT32_MAX milliseconds, almost 25 days.
    const int delayMs = int(std::clamp<std::int64_t>(item.time * std::int64_t(1000), INT32_MIN, INT32_MAX));
    if (Phone::isIOS())
        return JPushManager::instance().addLocalNotification(delayMs, item.title, item.info, item.badge);
    kivpubfun::getInstance().call(
        "alarmNotify", {delayMs, item.title, item.title, item.info, item.badge, "", kivpubfun::FLAG_NO_CLEAR});
}

bool clearDevice()
{
    const auto& service = JPushManager::instance();
    if (Phone::isIOS()) KivNotification::manager().cancelAllLocalNotifications();
    // Badges start at 1, so after 150 reminders the ids 0 to 150 are cleared, and at least 0 to 99
    // otherwise.
    const int ids = Phone::isAndroid() ? std::max(alwaysCleared, rt::toInt(Cookie::user()[handedOver]) + 1) : 0;
    for (int id = 0; id < ids; ++id)
        for (const char* operation : {"ClearlarmNotify", "clearNotification"})
            kivpubfun::getInstance().call(operation, {id});
    for (int id = 0; !Phone::isIOS() && id < alwaysCleared; ++id)
        service.removeLocalNotification(id);
    service.clearLocalNotifications();
    service.clearAllNotifications();
    service.setBadge(0);
    return true;
}

} // namespace

std::string PushNotifications::AddPushMessage(int time, const std::string& info, const std::string& title)
{
    items_.push_back({.key = rt::textOf(time, rt::App::instance().utcMs(), rt::randomIndex(100'000)),
                      .time = time,
                      .info = info,
                      .title = title.empty() ? Languages::getLanguage("share_gameName") : title});
    return items_.back().key;
}

// The pointer leads into the vector: adding, flushing or deleting can make it stale.
const PushMessageItem* PushNotifications::GetPushMessage(const std::string& key) const
{
    const auto found = std::ranges::find(items_, key, &PushMessageItem::key);
    return found == items_.end() ? nullptr : &*found;
}

void PushNotifications::flushPushMsg()
{
    if (items_.empty()) return;
    // Badges follow the due time: 600, 60 and 3600 seconds get 2, 1 and 3.
    std::ranges::stable_sort(items_, {}, &PushMessageItem::time);
    for (int place = 0; PushMessageItem & item : items_) {
        item.badge = ++place;
        handOver(item);
    }
    // Saved so that a later run knows how many ids to clear.
    Cookie::user().set(handedOver, items_.size());
    Cookie::flush();
}

void PushNotifications::DltPushMessage()
{
    items_.clear();
    rt::attempt(&clearDevice, false);
}

} // namespace game
