// The sign-in through Facebook.
#pragma once

#include "ane/SignIn.h"

namespace game {

class FacebookLoginAne final : public SignIn
{
public:
    static constexpr auto CLASS_ID = "com.kiv.ane.facebooklogin.Facebook";
    static FacebookLoginAne& instance() { return rt::singleton<FacebookLoginAne>(); }

    void load(const std::string& id, const Callback& callbackFun);

private:
    void onReady();
    void onStatus(std::string_view code, const std::string& level) override;
    void onSignedIn(const rt::Value& success);
};

} // namespace game
