// What the game tells its channel and the device.
#include "ane/core/AneApi.h"
#include "basic/ApplicationShell.h"
#include "basic/shells/ReminderShell.h"
#include "loginAndPay/LoginPay.h"
#include "pushnotifications/PushNotifications.h"
#include "sections/Screens.h"

namespace game {
namespace {
// The handler needs a function that takes RoleNews; the value goes on as the plain int that
// LoginPay expects.
void setRoleData(ApplicationShell::RoleNews news) { LoginPay::setRoleData(news); }

bool exitByChannel()
{
    // Sets callbackHandler() before the channel is asked, because its ANE_EXIT_NO is what ends the
    // game. The true tells only that the channel was asked.
    LoginPay::init();
    AneApi::exit();
    return true;
}

void remind(int seconds, const std::string& text) { PushNotifications::getInstance().AddPushMessage(seconds, text); }

} // namespace

// Until this has run, these hooks of the shells do not lead to the channel.
void fillChannelSeams()
{
    ApplicationShell::logInByChannel = rt::handler(&LoginPay::login);
    ApplicationShell::startTongji = rt::handler(&LoginPay::startTongji);
    ApplicationShell::setRoleData = rt::handler(&setRoleData);
    ApplicationShell::exitByChannel = rt::handler(&exitByChannel);

    ReminderShell::AddPushMessage = rt::handler(&remind);
}

} // namespace game
