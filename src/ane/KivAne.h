// The maker's own platform: its sign-in, forum, user centre and exit dialog.
#pragma once

#include "ane/ChannelAne.h"

namespace game {

class KivAne final : public ChannelAne
{
public:
    static constexpr auto LIBRARY = "com.kiv.ane.platforms.PlatformSDKS";
    static KivAne& instance() { return rt::singleton<KivAne>(); }
    KivAne() : ChannelAne("KivAne") {}

    void initSDK(const rt::Value& item) override;
    void login() override { ask("login", AneEvent::ANE_LOGIN_FAIL); }
    void enterForumCenter() override { ask("openSdkBBS", AneEvent::ANE_FORUMCENTER_NO); }
    void enterUserCenter() override { ask("userCenter", AneEvent::ANE_USERCENTER_NO); }
    void logout() override;
    void exit() override { ask("exitSDK", AneEvent::ANE_EXIT_NO); }

private:
    // Calls the operation when the library is there; otherwise lacksLibrary() is handed the kind
    // of report that stands for its failure.
    void ask(const rt::Key& operation, AneEvent::Kind withoutLibrary);
    void onStatus(rt::Event& event);
    // Second step of a sign-in: has the library fetch USER_URL. The answer comes later, as a
    // status event, and goes to onUserInfo().
    void askWhoItIs();
    void onUserInfo(const rt::Value& info);
};

} // namespace game
