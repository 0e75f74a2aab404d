// The service that tells which advertisement has brought a player, for builds that have its library.
#pragma once

#include "ane/NativeLibrary.h"
#include "runtime/value/Convert.h"

namespace game {

class AppsFlyerAne final
{
public:
    static constexpr auto LIBRARY = "com.kiv.ane.appsflyer.AppsFlyerExtension";
    static AppsFlyerAne& instance() { return rt::singleton<AppsFlyerAne>(); }

    void trackEventLEVEL_ACHIEVEDFun(int level, int scoreNum) { ask("trackEventLEVEL_ACHIEVED", {level, scoreNum}); }
    std::string conversionDataFun() { return rt::toText(ask("conversionData").orElse("")); }
    void setCustomerUserIdFun(const std::string& uid) { ask("setCustomerUserId", {uid}); }
    void setDeviceTrackingDisabledFun(bool isEnabled) { ask("setDeviceTrackingDisabled", {isEnabled}); }

private:
    rt::Value ask(const rt::Key& operation, const rt::Arguments& arguments = {})
    {
        binding_.find(LIBRARY);
        return rt::attempt([&] { return binding_.callSDK(operation, arguments); }, rt::Value());
    }

    NativeLibrary binding_;
};

} // namespace game
