#include "ane/GoogleLoginAne.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace game {

void GoogleLoginAne::load(const std::string& key, const Callback& callbackFun)
{
    callback_ = callbackFun;
    if (!findExtension({CLASS_ID})) return fail();
    call("login", {key});
}

void GoogleLoginAne::onStatus(std::string_view code, const std::string& level)
{
    if (code != "login_success") return;
    const rt::Value user = rt::attempt([&] { return rt::json::parse(level); }, rt::Value());
    if (!user["id"].truthy()) return fail();
    callback_(0, rt::toText(user["id"]), std::string(user["name"].text()), "googlelogin");
}

} // namespace game
