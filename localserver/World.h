// Everything that the server knows, and the one way in which anything in it changes.
#pragma once

#include "localserver/Accounts.h"
#include "localserver/Faults.h"
#include "localserver/Feature.h"
#include "localserver/Journal.h"
#include "localserver/Offers.h"
#include "localserver/Session.h"
#include "utils/data/SignedBody.h"

#include <list>

namespace server {

// A line of the server list. Only open servers have a realm and a port.
struct GameServer
{
    std::string_view name;
    std::vector<int> ids; // its own first, then those merged into it
    int state, load;      // as the login screens show them
    int daysOpen;         // when its realm began; below 0 it has yet to open
    bool isOpen = true;
};
const std::vector<GameServer>& gameServers();
std::int64_t openingOf(const Realm& realm); // as the list tells it, in seconds

struct World
{
    // Files: the content's output is the application folder, the saved state the data folder.
    World(const std::vector<const Feature*>& features, bool isControlled, std::int64_t secondsAhead = 0);

    Clock clock;
    Content content;
    Accounts accounts;
    game::Signing signing; // drawn at the first start
    Faults faults;
    Journal journal;
    Offers offers;
    const std::vector<const Feature*>& features;
    std::vector<std::unique_ptr<Realm>> realms;
    std::list<Session> sessions;

    Realm* realmOf(std::string_view uid) const;  // none: nobody is called so
    Realm& realmFor(const rt::Value& ask) const; // of its uid or server; throws
    Session* sessionOf(std::string_view uid);
    std::string addPlayer(Realm& realm, const std::string& account, int serverId); // his uid, or "" when it fails

    // Runs a handler: all that it changed is sent and will be saved, or nothing when it refuses or fails. The fault
    // spoils its first push.
    bool act(Realm& realm, std::string_view what, const std::function<void()>& handler, Fault fault = Fault::none);

    void everySecond();
    void save(); // what has changed, before anybody hears of it; throws when it cannot

private:
    void send(const Realm& realm, const Push& push, Fault fault);
};

} // namespace server
