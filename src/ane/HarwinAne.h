// The library that stands in front of many shops at once. It shows their sign-in and their exit dialog, and it asks the
// check's address itself.
#pragma once

#include "ane/ChannelAne.h"

namespace game {

class HarwinAne final : public ChannelAne
{
public:
    static constexpr auto LIBRARY = "cn.dremfold.torvi.ane.DFOnlineHelper";
    static HarwinAne& instance() { return rt::singleton<HarwinAne>(); }
    HarwinAne() : ChannelAne("HarwinAne") {}

    void initSDK(const rt::Value& item) override;
    void login() override;
    void logout() override;
    void exit() override;

    // Both change the record, and the second is handed what the first has made of it.
    void setData(const rt::Value& role, int type) override;
    void setRoleData(const rt::Value& role) const;

private:
    void onCallback(rt::Event& event);
    void onInit(const rt::Value& data);
    void onLogin(const rt::Value& data);
    void onLoginFailed(const rt::Value& data);
    void onLogout(const rt::Value& data);
    void onCheck(const rt::Value& reply);
    void onExit(const rt::Value& answer);
    void sendCheck();
    void adjust(const rt::Value& role) const;

    std::string channelId_, productCode_;
    bool bLogined_ = false; // the check has passed
    std::uint32_t repeatKey_ = 0;
};

} // namespace game
