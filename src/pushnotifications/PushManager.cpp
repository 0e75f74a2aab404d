/*
 * Starts the push service everywhere but on the desktop and ties reminders to the app's deactivate
 * and activate events. Going away hands the gathered reminders over, if someone is logged in;
 * coming back removes them and the badge, logged in or not.
 */
#include "pushnotifications/PushManager.h"

#include "ane/JPushManager.h"
#include "basic/Application.h"
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/PushNotificationUtils.h"
#include "pushnotifications/PushNotifications.h"
#include "runtime/app/App.h"
#include "utils/Channel.h"

namespace game {

namespace {

void leaveReminders()
{
    if (!Application::isLogin()) return;
    PushNotificationUtils::instance().pushNotification();
    // Comes last, as it hands over only what is queued by then.
    PushNotifications::getInstance().flushPushMsg();
}

void takeRemindersAway()
{
    PushNotifications::getInstance().DltPushMessage();
    JPushManager::instance().setBadge(0);
}

} // namespace

void PushManager::init()
{
    if (ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP) return;
    JPushManager::instance().paramObj = Channel::sourceObj();
    JPushManager::instance().init();
    rt::App::instance().addEventListener(rt::App::deactivate, rt::handler(&leaveReminders));
    rt::App::instance().addEventListener(rt::App::activate, rt::handler(&takeRemindersAway));
}

} // namespace game
