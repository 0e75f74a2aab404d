// The native calls of the Huawei channel, for a build that has its extension. It sends its "status" events on.
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

class HuaweiSDK final : public rt::Counted, public rt::EventDispatcher
{
public:
    static constexpr auto EXTENSION_ID = "com.kiv.ane.huaweiANE";
    static HuaweiSDK& instance() { return rt::singleton<HuaweiSDK>(); }
    static bool isSupported() { return Phone::isSupported(); }

    // appId, cpId, a third id, packageId, loginRsaPubKey, two more keys, buoKey
    void huaweiInit(const std::array<std::string, 8>& ids) const
    {
        context_.call("HUAWEI_function_init", rt::Arguments(ids.begin(), ids.end()));
    }
    void huaweiOnCreate() const { context_.call("HUAWEI_function_create", {""}); }
    void huaweiOnPause() const { context_.call("HUAWEI_function_pause", {""}); }
    void huaweiOnResume() const { context_.call("HUAWEI_function_resume", {""}); }
    void huaweiOnDestroy() const { context_.call("HUAWEI_function_destroy", {""}); }
    void huaweiLogin() const { context_.call("HUAWEI_function_loggame", {""}); }
    void huaweiLogout() const { context_.call("HUAWEI_function_logout", {""}); }
    void huaweiAddPlayerInf(const std::string& level, const std::string& role, const std::string& area,
                            const std::string& sociaty) const
    {
        context_.call("HUAWEI_function_addPlayerInfo", {level, role, area, sociaty});
    }

private:
    friend HuaweiSDK& rt::singleton<HuaweiSDK>();
    HuaweiSDK()
    {
        if (context_.findOnPhone(EXTENSION_ID)) context_.listen(rt::handler(this, &HuaweiSDK::onStatus));
    }
    void onStatus(rt::Event& event) { dispatchEvent(event); }

    NativeLibrary context_;
};

} // namespace game
