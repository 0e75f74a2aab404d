/*
 * Signs the player in through the library and turns its status events into reports for the game.
 * LOGIN_SUCCESS is only half of a sign-in: the library then fetches the channel's USER_URL, and
 * the record that EXECUTEHTTPGET brings fills user_ before loginSuccess(). initSDK() must come
 * first, as the later steps read the item kept there.
 */
#include "ane/KivAne.h"

#include "runtime/io/Address.h"

namespace game {

using rt::Value;

void KivAne::initSDK(const Value& item)
{
    if (!keepsItem(item)) return;
    // find() is true only when the library has just turned up, so a repeated start adds no second
    // listener.
    if (library_.find(LIBRARY)) {
        library_.listen(rt::handler(this, &KivAne::onStatus));
        passLifeCycleOn();
    }
    ask("initSDK", AneEvent::ANE_INIT_FAIL);
}

void KivAne::logout()
{
    if (item_["VersionsID"] == "Wenk_zorv_android") return report(AneEvent::ANE_LOGINOUT);
    ask("logout", AneEvent::ANE_LOGOUT_NO);
}

void KivAne::ask(const rt::Key& operation, AneEvent::Kind withoutLibrary)
{
    if (!lacksLibrary(withoutLibrary)) library_.call(operation);
}

void KivAne::onStatus(rt::Event& event)
{
    // constant() needs a library; this handler is attached only once one is found.
    const auto is = [&](const rt::Key& constant) { return event.data["code"] == library_.constant(constant); };
    const Value level = event.data["level"];
    if (is("INIT_SUCCESS")) report(AneEvent::ANE_INIT_SUCESS);
    if (is("LOGIN_SUCCESS")) askWhoItIs();
    if (is("LOGIN_FAILED")) report(AneEvent::ANE_LOGIN_FAIL);
    if (is("EXECUTEHTTPGET")) onUserInfo(parsed(level));
    if (is("LOGOUT")) report(AneEvent::ANE_LOGINOUT);
    if (is("EXITSDK") && level == "ok") endProgram();
    if (is("EXITSDK") && level == "no") report(AneEvent::ANE_EXIT_NO); // it has no dialog
}

void KivAne::askWhoItIs()
{
    const std::string address = textOf(item_[AneConstants::USER_URL]);
    if (!rt::keepsSecrets(address)) return report(AneEvent::ANE_LOGIN_FAIL);
    library_.call("executeHttpGet", {address});
}

void KivAne::onUserInfo(const Value& info)
{
    if (!info["uin"].truthy()) return;
    user_ = {textOf(info["uin"]), textOf(info["token"]), textOf(info["userName"])};
    loginSuccess();
}

} // namespace game
