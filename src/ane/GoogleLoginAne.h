// The sign-in through Google.
#pragma once

#include "ane/SignIn.h"

namespace game {

class GoogleLoginAne final : public SignIn
{
public:
    static constexpr auto CLASS_ID = "com.kiv.ane.googlelogin.GooglePlus";
    static GoogleLoginAne& instance() { return rt::singleton<GoogleLoginAne>(); }

    void load(const std::string& key, const Callback& callbackFun);

private:
    void onStatus(std::string_view code, const std::string& level) override;
};

} // namespace game
