// The guilds of a server, for the features that change them. Clients hear of a change when they next ask for the list.
#pragma once

#include "localserver/Player.h"

namespace server {

rt::Value guildsOf(Realm& realm); // records by id, as clients hold them

// Gives the new guild's id. Neither tests any limit or price.
rt::Key foundGuild(Player& master, const std::string& name, const std::string& icon);
void joinGuild(Player& player, const rt::Key& guildId, int position);

void stampGuild(Realm& realm, const rt::Value& guild); // after each change, or no client will ever learn of it

} // namespace server
