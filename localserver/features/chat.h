// The chat, for the features that have something to say there.
//
//     announce(realm, systemLine(realm, "chat_conquest", rt::record({{"name", player.name()}, {"city", city}})));
#pragma once

#include "localserver/Notices.h"

namespace server {

void announce(Realm& realm, const std::string& line); // to the world, and kept; clients show the last of equal lines

// As if he had written it, and without any test. The receiver is that of a private line.
void say(const Player& speaker, int channel, const std::string& text, const std::string& receiver = "");

} // namespace server
