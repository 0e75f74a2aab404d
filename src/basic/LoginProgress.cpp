/*
 * Turns the states that the user data reports during a login into steps of the progress bar and,
 * at the end, into the opened game. onState receives the reports and puts them into a queue;
 * onFrame takes one out in each frame and hands it to apply. Two reports skip the queue: a
 * configuration refresh that finds it empty, and a logout, which empties it first. A state without
 * a case of its own in apply runs the table of entering steps.
 */
#include "basic/LoginProgress.h"

#include "ane/kivpubfun.h"
#include "basic/Application.h"
#include "basic/ApplicationConfigure.h"
#include "basic/ApplicationShell.h"
#include "basic/fight/Fight.h"
#include "basic/language/Languages.h"
#include "basic/language/StringFilterUtils.h"
#include "basic/net/command/CityCommands.h"
#include "basic/stream/StreamWrapper.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "stream/StreamManager.h"
#include "utils/ApplicationError.h"
#include "utils/Channel.h"
#include "utils/DelayCall.h"
#include "utils/Session.h"
#include "utils/user/UserAreaData.h"
#include "utils/user/UserData.h"

#include <deque>

namespace game {

namespace {

using Shell = ApplicationShell;

struct Waiting
{
    UserDataState state;
    std::string message, progress;
};

std::deque<Waiting>& queue()
{
    // Made at the first use and never deleted, so it outlives the destruction of statics at the
    // program's end.
    static auto& all = *new std::deque<Waiting>;
    return all;
}

void apply(const Waiting& now);

void onState(UserDataState state, const std::string& message, const std::string& progress)
{
    // The login screen has just closed. A frame later the stage would have been black.
    if (state == UserDataState::REFRESH_CONFIG && queue().empty()) return apply({state, message, progress});
    if (state != UserDataState::LOGOUT) return queue().push_back({state, message, progress});
    // States of the login that just ended must go first, or later frames would still move the bar
    // or even enter the game.
    LoginProgress::clear();
    // hideProgress calls back only if the bar was shown, so without a bar the logout has to be
    // called here or it would never come.
    if (!Shell::isProgressShown()) return Application::logout();
    ApplicationError::addLoginState(ApplicationError::LOGINSTATEE);
    Shell::hideProgress(rt::handler(&Application::logout));
}

// --- The last state

void reconnect()
{
    if (!StreamManager::instance().connected()) StreamWrapper::instance().Reconnect();
}

void showMainWindow()
{
    Application::setReady();
    // The bar takes 300 frames for its last stretch, while the steps behind this one go on at
    // once.
    Shell::showProgress(100, Languages::getLanguage("app_initWorld"), 300);
    Application::showMap(rt::array(), true);
}

void reportRole()
{
    Shell::setRoleData(Session::isNewPlayer ? Shell::CREATED : Shell::ENTERED);
    Application::talkingDataUpdate(false);
}

// The law wants to know of a phone's player who he is.
void checkRealName()
{
    const std::string url = rt::toText(Channel::sourceObj()["renzhengUrl"].orElse(""));
    // The question is put only on Android, to a player not yet known, and where the channel's
    // settings give an address for it.
    if (Session::isRealNameKnown || ApplicationConfigure::PLANT_FORM != "android" || url.empty()) return;
    const int server = Session::serverIds.empty() ? 0 : Session::serverIds[0];
    // With 12 as the first server id "[num0]" becomes "12"; with no servers it becomes "0".
    const std::string address = rt::replaceFirst(url, "[num0]", rt::toText(server));
    kivpubfun::tryCall("callSDK", {"renzheng", address, UserData::account()});
}

// One that fails must not keep the player out of his game.
constexpr void (*entering[])() = {
    [] { UsrDtSystem::instance().init(); },
    &UserAreaData::loginIn,
    &reconnect,
    &Fight::init,
    &showMainWindow,
    [] { StringFilterUtils::instance().setup(); },
    [] { ApplicationError::addLoginState(ApplicationError::LOGINSTATEE); },
    &DoCityAction::getCityPowRecommend,
    &Application::refreshPackInfo,
    &reportRole,
    &checkRealName,
};

void enterGame()
{
    // The whole table runs in its order within one frame, each step in a guard of its own.
    for (const auto step : entering)
        rt::guarded(Application::NAME, step);
}

// --- One state a frame

void apply(const Waiting& now)
{
    // A message flies up whatever the state is, before the bar moves.
    if (!now.message.empty()) Shell::addFlyMsg(now.message);
    switch (now.state) {
    case UserDataState::REFRESH_CONFIG:
        ApplicationError::addLoginState(ApplicationError::LOGINSTATES);
        return Shell::showProgress(50, Languages::getLanguage("app_cfgRefresh"), 10);
    case UserDataState::REFRESH_RESOURCES: return Shell::showProgress(85, now.progress, 5);
    // Changes only the text; the bar stays where the state before has sent it.
    case UserDataState::REFRESH_RESOURCES_ING: return Shell::refreshProgressMsg(now.progress);
    case UserDataState::LOGINING: return Shell::showProgress(95, Languages::getLanguage("app_userDataRefresh"), 10);
    default: enterGame();
    }
}

void onFrame()
{
    if (queue().empty()) return;
    // Taken out and removed before it is applied, because a step may clear the queue or add to it,
    // and a reference into it would then dangle.
    const Waiting now = std::move(queue().front());
    queue().pop_front();
    apply(now);
}

} // namespace

void LoginProgress::start()
{
    UserData::addStateChangeHandler(rt::handler(&onState));
    DelayCall::addFrameEvtFun(Application::NAME, rt::handler(&onFrame));
}

void LoginProgress::clear() { queue().clear(); }

} // namespace game
