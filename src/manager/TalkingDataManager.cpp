/*
 * Turns the game's events into calls by name on the analytics library, all through tell(). start()
 * has to come first, because it finds the library and reports the application's key and channel.
 */
#include "manager/TalkingDataManager.h"

#include "runtime/value/Convert.h"
#include "utils/ChannelSettings.h"

namespace game {

using rt::Value;

namespace {

constexpr int mostEntries = 10;

} // namespace

void TalkingDataManager::start()
{
    service_.find(LIBRARY);
    // The key in paramObj comes before the agreed one; the channel is "channel" only when there is
    // no configuration at all.
    tell("onStart", {paramObj["talkingdata"].orElse(ChannelSettings::agreed["talkingdata"]),
                     paramObj.isNothing() ? Value("channel") : paramObj["source"]});
}

void TalkingDataManager::setAccount(const std::string& userID) const
{
    tell("setAccount", {userID});
    tell("setAccountType", {"anonymous"});
}

void TalkingDataManager::setRoleData(const Value& role) const
{
    setAccount(rt::toText(role["roleId"]));
    tell("setAccountName", {rt::toText(role["account"])});
    tell("setGameServer", {rt::toText(role["zoneName"])});
    tell("setLevel", {rt::toInt(role["roleLevel"])});
}

void TalkingDataManager::onEvent(const std::string& id, const Value& entries) const
{
    const Value texts = rt::record();
    // With twelve entries the last two in the order of iteration are left out.
    for (const auto& [key, value] : entries.entries())
        if (texts.size() < mostEntries) texts.set(key, rt::toText(value));
    tell("onEvent", {id, texts});
}

void TalkingDataManager::tell(const rt::Key& operation, const rt::Arguments& arguments) const
{
    // An exception ends here, so a failed report does not stop the game.
    rt::attempt([&] { return service_.call(operation, arguments); }, Value());
}

} // namespace game
