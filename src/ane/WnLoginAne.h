// The sign-in through WeChat, and sharing there. The channel's configuration names the host of its web interface, as
// "wxApiUrl".
#pragma once

#include "ane/SignIn.h"
#include "runtime/io/Http.h"
#include "utils/DelayCall.h"

namespace game {

struct NetAnswer;

class WnLoginAne final : public SignIn
{
public:
    static constexpr auto NAME = "WnLoginAne", FIRST_CLASS_ID = "com.kiv.ane.wnlogin.WnLoginExtension",
                          CLASS_ID = "com.kiv.ane.wnloadshare.WnLoadShareExtension";
    static WnLoginAne& instance() { return rt::singleton<WnLoginAne>(); }

    void load(const std::string& id, const std::string& key, const Callback& callbackFun);

    // With a friend, or on the timeline. The settings are {wxAppid, imageUrl, webUrl, gameName, gameDes}; what they
    // lack is the channel's.
    using Shared = rt::Handler<void(const std::string& result)>;
    void share(bool isFriend = true, const rt::Value& sourceObj = {}, const Shared& callbackFun = {});
    bool canWnShare();

private:
    bool find();
    bool registerApp() const;
    void onInvoke(rt::Event& event) const;
    void onStatus(std::string_view code, const std::string& level) override;

    using Then = void (WnLoginAne::*)(const rt::Value& reply);
    void ask(std::string_view path, const rt::Value& form, Then then);
    void stopAsking();
    void onTimeOut();
    void onToken(const rt::Value& reply);
    void onUser(const rt::Value& reply);

    std::string shareSetting(const rt::Key& key, const std::string& otherwise = {}) const;
    void onPicture(const NetAnswer& answer) const;

    std::string appid_, appkey_;
    rt::Ref<rt::HttpCall> request_;
    DelayCall::Key timeOut_ = 0;
    rt::Value sourceObj_;
    bool isFriend_ = true;
    Shared shareCallback_;
};

} // namespace game
