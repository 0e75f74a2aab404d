#include "ane/FacebookLoginAne.h"

#include "runtime/value/Convert.h"

namespace game {

namespace {

// Each operation takes a constant of the extension.
constexpr std::pair<const char*, const char*> choices[]{{"setIosShareDialogMode", "AUTOMATIC"},
                                                        {"setAndroidShareDialogMode", "AUTOMATIC"},
                                                        {"setIosLoginBehavior", "NATIVE"},
                                                        {"setAndroidLoginBehavior", "NATIVE_WITH_FALLBACK"},
                                                        {"setDefaultAudience", "FRIENDS"}};

} // namespace

void FacebookLoginAne::load(const std::string& id, const Callback& callbackFun)
{
    callback_ = callbackFun;
    if (!findExtension({CLASS_ID})) return fail("当前客户端不支持facebook登录");
    call("init", {id, rt::function(this, &FacebookLoginAne::onReady)});
}

void FacebookLoginAne::onReady()
{
    for (const auto& [operation, constant] : choices)
        call(operation, {extension_->constant(constant)});
}

void FacebookLoginAne::onStatus(std::string_view code, const std::string&)
{
    if (code == "init_failed") return fail();
    if (code != "init_success") return;
    call("logInWithReadPermissions",
         {rt::array({"email", "user_birthday", "user_friends"}), rt::function(this, &FacebookLoginAne::onSignedIn)});
}

void FacebookLoginAne::onSignedIn(const rt::Value& success)
{
    const rt::Value id = success.truthy() ? call("accessToken")["userID"] : rt::Value();
    if (!id.truthy()) return fail();
    callback_(0, rt::toText(id), std::string(call("profile")["name"].text()), "facebook");
}

} // namespace game
