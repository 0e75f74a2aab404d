/*
 * Runs the WeChat sign-in and shares a link with a picture, both through one extension. load()
 * sends the player to WeChat; the status event SendAuthReq brings a code, which ask() trades for a
 * token and onToken() for the player's record, until onUser() calls callback_. share() registers
 * the app, loads the picture and leaves the rest to onPicture(). Both ways set appid_ before
 * registerApp(), which reads it.
 */
#include "ane/WnLoginAne.h"

#include "basic/GameShell.h"
#include "basic/language/Languages.h"
#include "basic/net/command/PlayerCommands.h"
#include "runtime/app/App.h"
#include "runtime/media/Picture.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "utils/Channel.h"
#include "utils/net/Net.h"

namespace game {

using rt::Value;

namespace {

// For each request by itself: a sign-in makes two, and ask() sets the timer anew.
constexpr int timeOutMs = 60'000;

std::string channelSetting(const rt::Key& key) { return std::string(Channel::sourceObj()[key].text()); }

} // namespace

// --- The extension

bool WnLoginAne::find()
{
    if (!findExtension({FIRST_CLASS_ID, CLASS_ID})) return false;
    rt::App::instance().addEventListener(rt::App::invoke, rt::handler(this, &WnLoginAne::onInvoke));
    return true;
}

bool WnLoginAne::registerApp() const
{
    // Without an id of its own, as when canWnShare() comes first, the channel's is registered.
    return call("registerApp", {appid_.empty() ? channelSetting("wxAppid") : appid_}).truthy();
}

// WeChat comes back by opening the game with an address.
void WnLoginAne::onInvoke(rt::Event& event) const
{
    if (const Value address = event.data["arguments"][0]; address.truthy())
        call("aplicationUrl", {rt::toText(address)});
}

void WnLoginAne::onStatus(std::string_view code, const std::string& level)
{
    if (code == "WxChatonResqEvent") return shareCallback_(level);
    if (code != "SendAuthReq") return;
    const auto parts = rt::split(level, "||");
    // "0||abc" gives the parts 0 and abc, and abc is the code to trade. "-2||abc" or a level
    // without the bars fails.
    if (parts.size() < 2 || rt::toNumber(Value(parts[0])) != 0) return fail();
    ask("/sns/oauth2/access_token",
        rt::record({{"appid", appid_}, {"secret", appkey_}, {"code", parts[1]}, {"grant_type", "authorization_code"}}),
        &WnLoginAne::onToken);
}

// --- Signing in

void WnLoginAne::load(const std::string& id, const std::string& key, const Callback& callbackFun)
{
    stopAsking(); // a late reply to the last sign-in would pass for one to this
    appid_ = id;
    appkey_ = key;
    callback_ = callbackFun;
    if (!find()) return fail("当前客户端不支持微信登录");
    if (!registerApp() || !call("isInstalled").truthy()) return fail("当前客户端不支持微信登录或未安装微信客户端.");
    call("sendAuthReqFun", {appid_});
}

// Not through Net, which logs the addresses of what fails: these hold the app's secret.
void WnLoginAne::ask(std::string_view path, const Value& form, Then then)
{
    stopAsking();
    timeOut_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &WnLoginAne::onTimeOut), 1, timeOutMs);
    const auto take = [this, then](const rt::HttpReply& reply) {
        // Before the next step, which may call ask() again: done after it, this would close the
        // new request and delete its timer.
        stopAsking();
        if (!reply.ok) return fail("登录验证失败");
        // A reply that is not JSON becomes an empty value and fails below for want of an openid.
        const Value answer = rt::attempt([&] { return rt::json::parse(reply.text()); }, Value());
        answer["openid"].truthy() ? (this->*then)(answer) : fail("未获取到openid");
    };
    request_ = rt::http({.address = channelSetting("wxApiUrl") + std::string(path), .form = form, .confidential = true},
                        rt::handler(this, take));
}

void WnLoginAne::stopAsking()
{
    DelayCall::dlt(std::exchange(timeOut_, 0));
    // request_ is already empty when close() runs.
    if (request_) std::exchange(request_, nullptr)->close();
}

// The request goes on: its reply still counts, unless he has begun anew.
void WnLoginAne::onTimeOut()
{
    // The timer has run out, so stopAsking() has none to delete.
    timeOut_ = 0;
    fail("登录验证超时");
}

void WnLoginAne::onToken(const Value& reply)
{
    ask("/sns/userinfo", rt::record({{"access_token", reply["access_token"]}, {"openid", reply["openid"]}}),
        &WnLoginAne::onUser);
}

void WnLoginAne::onUser(const Value& reply)
{
    callback_(0, rt::toText(reply["openid"]), std::string(reply["nickname"].text()), "wx");
}

// --- Sharing

void WnLoginAne::share(bool isFriend, const Value& sourceObj, const Shared& callbackFun)
{
    if (!find()) return;
    isFriend_ = isFriend;
    sourceObj_ = sourceObj;
    shareCallback_ = callbackFun;
    // Reads sourceObj_, so it must follow its assignment.
    appid_ = shareSetting("wxAppid");
    if (registerApp())
        Net::addRequest({.address = shareSetting("imageUrl")}, NetDataType::BITMAPDATA,
                        rt::handler(this, &WnLoginAne::onPicture));
}

bool WnLoginAne::canWnShare() { return find() && registerApp(); }

std::string WnLoginAne::shareSetting(const rt::Key& key, const std::string& otherwise) const
{
    // The share's own setting goes first, then the channel's, then the given text.
    return rt::toText(sourceObj_[key].orElse(Channel::sourceObj()[key]).orElse(otherwise));
}

void WnLoginAne::onPicture(const NetAnswer& answer) const
{
    if (!answer.picture) return GameShell::addFlyMsg("无法加载网络图片哦", NAME);
    // Counted before the extension is asked, so this counts attempts, whatever comes of them.
    DoTongjiAction::activateTongji(isFriend_ ? DoTongjiAction::TYPE_SHAREFRIEND : DoTongjiAction::TYPE_SHAREFRIENDCIR);
    call("shareImageBitmapDataWithLink",
         {rt::make<rt::ByteBuffer>(rt::encodePng(*answer.picture)),
          shareSetting("gameName", Languages::getLanguage("share_gameName")),
          shareSetting("gameDes", Languages::getLanguage("share_gameDes")), shareSetting("webUrl"), isFriend_,
          answer.picture->width(), answer.picture->height()});
}

} // namespace game
