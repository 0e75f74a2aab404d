/*
 * Chooses the wrapper for the channel's platFormType and passes the game's requests to it. init()
 * keeps the configuration, and wrapperWith() looks the channel up in it anew for every request
 * that is routed. What a wrapper reports comes back through passOn() to AneApi::callbackHandler. A
 * request that no wrapper serves is either answered here with a report or dropped.
 */
#include "ane/core/AneApi.h"

#include "ane/Channels.h"
#include "ane/HarwinAne.h"
#include "ane/KivAne.h"

namespace game {

using rt::Value;

namespace {

enum Service : unsigned
{
    LOGIN = 1,
    CENTRES = 2, // the forum and the user centre
    LOGOUT = 4,
    EXIT = 8,
    ROLE_DATA = 16
};
struct Route
{
    std::string_view platFormType;
    // A function, so that the table itself makes no wrapper.
    IAne& (*wrapper)();
    unsigned services; // that reach it
};

template <class Wrapper>
IAne& the()
{
    // Each instance() returns its own class; this gives them all the one signature that the table
    // needs.
    return Wrapper::instance();
}

constexpr Route routes[]{
    {"tavin", &the<TavinAne>, LOGIN | ROLE_DATA},
    {"tavinios", &the<TavinIosAne>, LOGIN | ROLE_DATA},
    {"harwin", &the<HarwinAne>, LOGIN | LOGOUT | EXIT}, // LoginPay hands it the role data itself
    {"morvel", &the<MorvelAne>, LOGIN | CENTRES | LOGOUT | ROLE_DATA},
    {"morvelIos", &the<MorvelIosAne>, LOGIN | ROLE_DATA},
    {"istel", &the<IstelAne>, LOGIN | LOGOUT | ROLE_DATA},
    {"jovra", &the<JovraAne>, 0}, // it signs in by itself
    {"kivsdk", &the<KivAne>, LOGIN | CENTRES | LOGOUT | EXIT},
    {"lintorAnd", &the<LintorAndAne>, LOGIN | EXIT | ROLE_DATA},
    {"lintor", &the<LintorAne>, LOGIN | LOGOUT},
    {"brosk", &the<BroskAne>, LOGIN | LOGOUT},
    {"femi", &the<FemiAne>, LOGIN | LOGOUT | EXIT},
    {"pessan", &the<PessanAne>, LOGIN | EXIT},
    {"ruxo", &the<RuxoAne>, LOGIN | LOGOUT},
    {"steam", &the<SteamAne>, LOGIN},
};

Value& keptItem()
{
    // Never deleted, so it can still be read while the program ends.
    static auto& item = *new Value;
    return item;
}

// None for builds with the game's own accounts.
IAne* wrapperWith(unsigned services)
{
    const auto route = std::ranges::find(routes, keptItem()["platFormType"].text(), &Route::platFormType);
    // Every bit asked for must be there. lintorAnd has 1 + 8 + 16 = 25, so asking for LOGOUT, 4,
    // finds none. Asking for 0, as init() does, accepts any listed channel, jovra too.
    return route != std::end(routes) && (route->services & services) == services ? &route->wrapper() : nullptr;
}

void passOn(rt::Event& report) { rt::Handler{AneApi::callbackHandler}(static_cast<const AneEvent&>(report)); }

void aneHandlerNo(AneEvent::Kind kind, std::string_view name = "AneApi", const Value& data = {})
{
    AneEvent report(kind, name, data);
    passOn(report);
}

bool reportsTooEarly(bool hasItem, const char* operation)
{
    if (!hasItem) aneHandlerNo(AneEvent::ANE_ERROR, "error", rt::record({{"name", operation}}));
    return !hasItem;
}

bool isStarted() { return !keptItem().isNothing(); }

void route(Service service, void (IAne::*operation)(), AneEvent::Kind lacking)
{
    IAne* const wrapper = wrapperWith(service);
    wrapper ? (wrapper->*operation)() : aneHandlerNo(lacking);
}

} // namespace

void AneApi::init(const Value& item)
{
    if (reportsTooEarly(!item.isNothing(), "init")) return;
    // Kept first, because wrapperWith() reads the channel from it.
    keptItem() = item;
    IAne* const wrapper = wrapperWith(0);
    if (!wrapper) return;
    wrapper->addEventListener(AneEvent::ANE_HANDLER, rt::handler(&passOn)); // once, however often it is added
    // After the listener, as a start may report before it returns.
    wrapper->initSDK(item);
}

void AneApi::startLoad()
{
    if (reportsTooEarly(isStarted(), "startLoad")) return;
    if (IAne* const wrapper = wrapperWith(LOGIN)) wrapper->login();
}

void AneApi::enterForumCenter()
{
    if (reportsTooEarly(isStarted(), "enterForumCenter")) return;
    route(CENTRES, &IAne::enterForumCenter, AneEvent::ANE_FORUMCENTER_NO);
}

void AneApi::enterUserCenter()
{
    if (reportsTooEarly(isStarted(), "enterUserCenter")) return;
    route(CENTRES, &IAne::enterUserCenter, AneEvent::ANE_USERCENTER_NO);
}

// Before init() there is no channel to ask, and the sign-out is reported as done.
void AneApi::logout() { route(LOGOUT, &IAne::logout, isStarted() ? AneEvent::ANE_LOGOUT_NO : AneEvent::ANE_LOGINOUT); }

void AneApi::exit() { route(EXIT, &IAne::exit, AneEvent::ANE_EXIT_NO); }

void AneApi::setData(const Value& role, int type)
{
    if (IAne* const wrapper = wrapperWith(ROLE_DATA)) wrapper->setData(role, type);
}

void AneApi::startTongji(const Value& item)
{
    // Works from the item it is given, so it does not need init().
    if (item["platFormType"] == "tavinios") TavinIosAne::instance().registerAnalytics(item);
}

} // namespace game
