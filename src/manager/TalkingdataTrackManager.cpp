/*
 * Reports start, registration and login twice, through KivTrack and through the native tracking
 * library. From start() on it also listens for invocations and passes on deep links.
 */
#include "manager/TalkingdataTrackManager.h"

#include "runtime/app/App.h"
#include "runtime/value/Convert.h"
#include "utils/Channel.h"

namespace game {

void TalkingdataTrackManager::start()
{
    KivTrack::postTrack(KivTrack::EVENT_START);
    // KivTrack hears of the start even where the library is not found; init is told only where it
    // is.
    if (binding_.find(LIBRARY)) tell("init", {Channel::sourceObj()["talkingdataTrack"], Channel::source()});
    rt::App::instance().addEventListener(rt::App::invoke, rt::handler(this, &TalkingdataTrackManager::onInvoke));
}

void TalkingdataTrackManager::onRegister(const std::string& account) const
{
    KivTrack::postTrack(KivTrack::EVENT_REGISTER);
    tell("onRegister", {account});
}

void TalkingdataTrackManager::onLogin(const std::string& uid) const
{
    KivTrack::postTrack(KivTrack::EVENT_LOGIN);
    tell("onLogin", {uid});
}

void TalkingdataTrackManager::onInvoke(rt::Event& event) const
{
    const rt::Value arguments = event.data["arguments"];
    // Only the first argument is taken as the link; an invocation without arguments is passed
    // over.
    if (arguments.size() > 0) onReceiveDeepLink(rt::toText(arguments[0]));
}

void TalkingdataTrackManager::tell(const rt::Key& operation, const rt::Arguments& arguments) const
{
    // A call that throws is swallowed, and its answer is not used.
    rt::attempt([&] { return binding_.callSDK(operation, arguments); }, rt::Value());
}

} // namespace game
