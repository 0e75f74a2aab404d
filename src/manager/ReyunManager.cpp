/*
 * Passes the game's events to Reyun's analytics and its tracker. ReyunManager forwards to
 * ReyunExtension, whose calls to the native library go through ask(); before start() the manager
 * has no service and drops what it is told.
 */
#include "manager/ReyunManager.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace game {

ReyunExtension::ReyunExtension()
{
    // Status events are listened for only where the library is found.
    if (context_.findOnPhone(EXTENSION_ID)) context_.listen(rt::handler(this, &ReyunExtension::onStatus));
}

bool ReyunExtension::ask(const rt::Key& function, const rt::Arguments& arguments) const
{
    // A call that throws counts as false, so a failing library does not disturb the game.
    return rt::attempt([&] { return context_.call(function, arguments).truthy(); }, false);
}

void ReyunManager::start()
{
    // The exchange gives back the former pointer, which is null only at the first call, so the
    // setup is done at most once.
    if (std::exchange(service_, &Service::getInstance()) || !paramObj["reyun"].truthy()) return;
    const std::string appKey = rt::toText(paramObj["reyun"]),
                      channel = rt::toText(paramObj["VersionsID"].orElse("channel"));
    service_->initSDK(appKey, channel);
    service_->setPrintLogTrack(false);
    // Analytics and tracker are set up separately, with the same key and channel.
    service_->initSDKTrack(appKey, channel);
}

void ReyunManager::setRegedWithAccountID(Text uid, Text serverid, Text roleName, Text accountType, Text age,
                                         Text gender) const
{
    if (!service_) return;
    // Registration goes to both services, but the tracker gets the uid alone.
    service_->setRegedWithAccountID(uid, serverid, roleName, accountType, age, gender);
    service_->setRegedWithAccountIDTrack(uid);
}

void ReyunManager::setLoginWithAccountID(Text uid, Text serverid, Text roleName, int level, Text age, Text gender) const
{
    if (!service_) return;
    service_->setLoginWithAccountID(uid, serverid, roleName, level, age, gender);
    service_->setLoginWithAccountIDTrack(uid);
}

void ReyunManager::setEconomy(Text itemName, double totalPrice, Text num) const
{
    if (service_) service_->setEconomy(itemName, totalPrice, num);
}

void ReyunManager::setQuest(Text questId, Text status, Text questType) const
{
    if (service_) service_->setQuest(questId, status, questType);
}

void ReyunManager::onEvent(Text id, const rt::Value& entries) const
{
    // The native function takes text, so the entries are written as JSON first.
    if (service_) service_->setEvent(id, rt::json::write(entries));
}

void ReyunManager::onEventTrack(Text eName) const
{
    if (service_) service_->setEventTrack(eName);
}

} // namespace game
