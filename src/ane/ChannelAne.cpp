#include "ane/ChannelAne.h"

#include "runtime/app/App.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/DelayCall.h"

namespace game {

using rt::Value;

bool ChannelAne::isOtherThanHeld(const User& user) const
{
    return (!user_.uin.empty() && user_.uin != user.uin) || (!user_.session.empty() && user_.session != user.session);
}

void ChannelAne::report(AneEvent::Kind kind, const Value& data)
{
    AneEvent event(kind, kind == AneEvent::ANE_ERROR ? "error" : aneName_, data);
    dispatchEvent(event);
}

void ChannelAne::loginSuccess()
{
    report(AneEvent::ANE_LOGIN_SUCESS,
           rt::record({{"uin", user_.uin}, {"session", user_.session}, {"userName", user_.userName}}));
}

bool ChannelAne::lacksLibrary(AneEvent::Kind thenReport)
{
    if (!library_) report(thenReport);
    return !library_;
}

std::uint32_t ChannelAne::later(int ms, const rt::Handler<void()>& work)
{
    return DelayCall::addTimeEvtFun(aneName_, rt::handler(this, [work] { work(); }), 1, ms, ms, {}, false);
}

// --- The program's life

bool ChannelAne::keepsItem(const Value& item)
{
    if (item.isNothing())
        report(AneEvent::ANE_ERROR, rt::record({{"name", "initSDK"}}));
    else
        item_ = item;
    return !item.isNothing();
}

void ChannelAne::passLifeCycleOn()
{
    const std::pair<rt::Key, const char*> steps[]{
        {rt::App::activate, "onResume"}, {rt::App::deactivate, "onPause"}, {rt::App::exiting, "onDestroy"}};
    for (const auto& [event, name] : steps)
        rt::App::instance().addEventListener(event, rt::handler(this, [this, call = name] { library_.call(call); }));
}

void ChannelAne::endProgram() const
{
    library_.call("onDestroy");
    library_.call("dealloc");
    rt::App::instance().exit();
}

// --- What a library tells

Value ChannelAne::parsed(const Value& text)
{
    const Value read = rt::attempt([&] { return rt::json::parse(text.text()); }, Value());
    return read.isRecord() ? read : Value();
}

std::string ChannelAne::textOf(const Value& told) { return rt::toText(told.orElse("")); }

} // namespace game
