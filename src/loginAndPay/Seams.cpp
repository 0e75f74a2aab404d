// What the game tells its channel and the analytics.
#include "ane/core/AneApi.h"
#include "basic/ApplicationShell.h"
#include "basic/GameShell.h"
#include "basic/account/SessionShell.h"
#include "loginAndPay/LoginPay.h"
#include "manager/TalkingDataManager.h"
#include "manager/TalkingdataTrackManager.h"
#include "pushnotifications/PushNotifications.h"
#include "sections/Screens.h"

namespace game {

namespace {

void setRoleData(ApplicationShell::RoleNews news) { LoginPay::setRoleData(news); }

bool exitByChannel()
{
    LoginPay::init();
    AneApi::exit();
    return true;
}

void analyseRole(const rt::Value& role)
{
    TalkingDataManager::instance().setRoleData(role);
    TalkingdataTrackManager::instance().onLogin(std::string(role["roleId"].text()));
}

void remind(int seconds, const std::string& text) { PushNotifications::getInstance().AddPushMessage(seconds, text); }

} // namespace

void fillChannelSeams()
{
    TalkingDataManager* const analytics = &TalkingDataManager::instance();
    TalkingdataTrackManager* const tracking = &TalkingdataTrackManager::instance();

    ApplicationShell::logInByChannel = rt::handler(&LoginPay::login);
    ApplicationShell::startTongji = rt::handler(&LoginPay::startTongji);
    ApplicationShell::setRoleData = rt::handler(&setRoleData);
    ApplicationShell::exitByChannel = rt::handler(&exitByChannel);
    ApplicationShell::analyseRole = rt::handler(&analyseRole);

    SessionShell::onRegister = rt::handler(tracking, &TalkingdataTrackManager::onRegister);
    SessionShell::onCreateRole = rt::handler(tracking, &TalkingdataTrackManager::onCreateRole);
    SessionShell::setRoleData = rt::handler(analytics, &TalkingDataManager::setRoleData);

    GameShell::onReward = rt::handler(analytics, &TalkingDataManager::onReward);
    GameShell::onMissionBegin = rt::handler(analytics, &TalkingDataManager::onMessionBegin);
    GameShell::onMissionCompleted = rt::handler(analytics, &TalkingDataManager::onMissionCompleted);
    GameShell::AddPushMessage = rt::handler(&remind);
}

} // namespace game
