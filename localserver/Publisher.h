// Turns what a handler changed in the trees into stamped pushes. Areas are laid out as the client holds them:
// area[root][key], and for generals area["roles"][owner][key].
#pragma once

#include "localserver/Clock.h"
#include "localserver/Push.h"

namespace server {

struct Area
{
    rt::Value tree = rt::record();      // as it is
    rt::Value published = rt::record(); // as the clients know it
    rt::Value gone = rt::record();      // keys of generals that are no more, for clients that still hold them
};

// Stamps what differs, brings the published side level, and gives the pushes in the order in which screens need them:
// fights, players, generals, cities, guilds, personal blocks.
std::vector<Push> publish(const std::map<std::string, Area*>& areas, const Clock& clock);

// The same for one root that a client asks for with the stamp that it holds. False: it has this very version.
bool settle(Area& area, const rt::Key& root, double asked, const Clock& clock);

// Gives a stamp to each unstamped record that differs from the world that a client fills by itself, and marks the
// generals as gone whom only that one has.
void stampWhatDiffers(Area& area, const rt::Value& filled, const Clock& clock);

// Every record of a world that is not as the content began it.
std::vector<Push> everythingStamped(const std::string& key, const Area& area);

// A guild as it travels. A client keeps the fields that an entry lacks, so what can end is sent as null when it has.
rt::Value guildEntry(const rt::Value& guild);

} // namespace server
