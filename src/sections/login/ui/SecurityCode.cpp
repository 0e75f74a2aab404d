#include "sections/login/ui/SecurityCode.h"

#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "basic/stream/StreamWrapper.h"
#include "runtime/display/TextMarkup.h"
#include "stream/StreamManager.h"
#include "stream/message/SessionMessages.h"

namespace game {

namespace {
StreamManager& stream() { return StreamManager::instance(); }
} // namespace

SecurityCode::SecurityCode(Say say) : say_(std::move(say))
{
    stream().addEventListener(GCSecurityCodeRespond.event, rt::handler(this, &SecurityCode::onAnswer));
}

void SecurityCode::request(const std::string& phone, bool mustBeNew)
{
    phone_ = phone;
    mustBeNew_ = mustBeNew;
    const auto status = stream().status();
    if (status == StreamManager::STATUS_CHECK || status == StreamManager::STATUS_LOGIN_PLAYER) return send();
    stream().addEventListener(GCVersion.event, rt::handler(this, &SecurityCode::onVersion));
    if (status == StreamManager::STATUS_CLOSE) StreamWrapper::instance().Reconnect();
}

void SecurityCode::onVersion(rt::Event& event)
{
    stream().removeEventListener(GCVersion.event, rt::handler(this, &SecurityCode::onVersion));
    if (rt::toInt(event.data["result"]) == 0) send();
}

void SecurityCode::send() const
{
    if (phone_.find_first_not_of("0123456789") != std::string::npos) return say_("手机号码不合法");
    stream().SendMessage(
        {CGSecurtiyCode,
         rt::record({{"phone", phone_}, {"notExist", int(mustBeNew_)}, {"language", ApplicationConfigure::LANGUAGE}})});
}

void SecurityCode::onAnswer(rt::Event& event) const
{
    const rt::Value result = event.data["result"];
    say_(result == "OK" ? say("sendAuthCodeSuccess") : rt::plainText(result.text()));
}

} // namespace game
