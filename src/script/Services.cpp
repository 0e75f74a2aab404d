#include "script/Services.h"

#include "utils/DelayCall.h"
#include "utils/Notice.h"

namespace game::script {

namespace {

// --- Notice. A script's function hears a notice through one of these, which is found again by that function.
struct Listener final : rt::Counted
{
    Listener(rt::Key notice, rt::Function function) : notice(std::move(notice)), function(std::move(function)) {}
    void hear(const rt::Key& name, const rt::Value& data) { function({name, data}); }

    rt::Key notice;
    rt::Function function;
};

std::vector<rt::Ref<Listener>>& listeners()
{
    static auto& all = *new std::vector<rt::Ref<Listener>>;
    return all;
}

rt::Ref<Listener> findListener(const rt::Key& notice, const rt::Function& function)
{
    for (const auto& one : listeners())
        if (one->notice == notice && one->function == function) return one;
    return {};
}

bool addEventListener(const std::string& module, const std::string& notice, const rt::Value& listener, int priority)
{
    std::erase_if(listeners(), [](const auto& one) { return !one->function; }); // their instances are gone
    if (!listener.function()) return false;
    auto one = findListener(notice, listener.function());
    if (!one) one = listeners().emplace_back(rt::make<Listener>(notice, listener.function()));
    return Notice::addEventListener(module, notice, rt::handler(one.get(), &Listener::hear), priority);
}

bool removeEventListener(const std::string& module, const std::string& notice, const rt::Value& listener)
{
    const auto one = findListener(notice, listener.function());
    if (!one) return false;
    std::erase(listeners(), one);
    return Notice::removeEventListener(module, notice, rt::handler(one.get(), &Listener::hear));
}

bool dispatchEvent(const std::string& notice, const rt::Value& data) { return Notice::dispatchEvent(notice, data); }

// --- DelayCall. Arguments for the function come as an array.
template <auto add, int usualInterval>
double addCall(const std::string& module, const rt::Value& function, int times, int delay, const rt::Value& interval,
               const rt::Value& arguments)
{
    rt::Arguments list;
    for (const rt::Value item : arguments.items())
        list.push_back(item);
    return add(module, function.function(), times, delay, rt::toInt(interval.orElse(usualInterval)), std::move(list),
               true);
}

} // namespace

void openServices()
{
    static const auto notice = rt::describe<Notice>("Notice")
                                   .staticMethod("addEventListener", &addEventListener)
                                   .staticMethod("removeEventListener", &removeEventListener)
                                   .staticMethod("dispatchEvent", &dispatchEvent)
                                   .forScripts();
    static const auto delayCall = rt::describe<DelayCall>("DelayCall")
                                      .staticMethod("addFrameEvtFun", &addCall<&DelayCall::addFrameEvtFun, 1>)
                                      .staticMethod("addTimeEvtFun", &addCall<&DelayCall::addTimeEvtFun, 1000>)
                                      .staticMethod("dlt", &DelayCall::dlt)
                                      .staticMethod("stop", &DelayCall::stop)
                                      .staticMethod("start", &DelayCall::start)
                                      .forScripts();
    rt::Classes::add(notice);
    rt::Classes::add(delayCall);
}

} // namespace game::script
