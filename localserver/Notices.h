// What the system tells players. Its lines are markup with font tags: names and other foreign texts go in through
// systemLine(), which escapes and colours them.
#pragma once

#include "localserver/Player.h"

namespace server {

// "" without that text.
std::string systemLine(const Realm& realm, const rt::Key& textKey, const rt::Value& names = {});
std::string systemLine(const Player& reader, const rt::Key& textKey, const rt::Value& names = {}); // in his language

// To him alone, if he is in the game now.
void tellInChat(Player player, const std::string& line);
void notify(Player player, const rt::Key& textKey, const rt::Value& names = {}); // there, and flying above any screen

} // namespace server
