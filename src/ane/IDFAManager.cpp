#include "ane/IDFAManager.h"

#include "ane/kivpubfun.h"
#include "deviceInformation/DeviceInformation.h"
#include "runtime/app/Device.h"
#include "runtime/app/Facts.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "utils/Cookie.h"

namespace game {

namespace {

using rt::Value;

constexpr auto keychainService = "com.kiv.zorv.idfa";
constexpr int androidIdKind = 4;

Value call(std::string_view extension, const rt::Key& name, const rt::Arguments& arguments = {})
{
    const auto found = rt::Device::instance().findExtension(extension);
    return found ? rt::attempt([&] { return found->call(name, arguments); }, Value()) : Value();
}

// The player can reset the identifier for advertisers, so the first one is kept in the keychain.
std::string ofIos()
{
    static auto& information = *new Value;
    if (information.isNothing()) information = DeviceInformation::manager().getDeviceInformation();
    if (information.isNothing()) return "";
    if (const Value kept = call("Keychain", "get", {keychainService}); kept.truthy()) return rt::toText(kept);
    const std::string idfa(information["IDFA"].text());
    for (const char* operation : {"insert", "insertOrUpdate"})
        call("Keychain", operation, {keychainService, idfa});
    return idfa;
}

std::string ofDesktop()
{
    static const rt::Key idfa{"idfa"};
    const Value settings = Cookie::basic();
    if (!settings[idfa].truthy()) {
        settings.set(idfa, "a" + rt::digest::hex(rt::secureBytes(16)));
        Cookie::flush();
    }
    return rt::toText(settings[idfa]);
}

} // namespace

std::string_view IDFAManager::devType()
{
    const auto isNamed = [](std::string_view word) {
        return rt::Facts::instance().system.find(word) != std::string::npos;
    };
    return isNamed("iPhone") || isNamed("iPad") ? DEV_IOS : isNamed("Linux") ? DEV_ANDROID : DEV_PC;
}

std::string IDFAManager::getIDFA()
{
    if (devType() == DEV_IOS) return ofIos();
    if (devType() == DEV_ANDROID) return std::string(kivpubfun::tryCall("getAndroidID", {androidIdKind}).text());
    return ofDesktop();
}

} // namespace game
