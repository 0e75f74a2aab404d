#include "utils/Channel.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/io/File.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace game {

namespace {

rt::Value& held()
{
    static auto& configuration = *new rt::Value;
    return configuration;
}

} // namespace

bool Channel::read()
{
    const auto bytes = rt::File::application().resolve("config.obj").read();
    const rt::Value configuration =
        rt::attempt([&] { return bytes ? rt::json::parse(rt::textIn(*bytes)) : rt::Value(); }, {});
    if (!configuration.isRecord()) return false;
    setSourceObj(configuration);
    return true;
}

const rt::Value& Channel::sourceObj() { return held(); }

void Channel::setSourceObj(const rt::Value& configuration) { held() = configuration; }

std::string Channel::source() { return rt::toText(held()["source"].orElse("")); }

bool Channel::isKiv() { return held()["loginType"] == ApplicationConfigure::LOGINT_NORMAL; }

} // namespace game
