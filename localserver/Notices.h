// What the system tells players. Its lines are markup with font tags: names and other foreign texts go in through
// systemLine(), which escapes and colours them.
#pragma once

#include "localserver/Player.h"

namespace server {

// "" without that text.
std::string systemLine(const Realm& realm, const rt::Key& textKey, const rt::Value& names = {});
std::string systemLine(const Player& reader, const rt::Key& textKey, const rt::Value& names = {}); // in his language

// Without markup, for letters and for what the other lords say.
std::string plainLine(const Player& reader, const rt::Key& textKey, const rt::Value& names = {});
std::string filled(std::string text, const rt::Value& names); // its holes "[name]"

// To him alone, if he is in the game now.
void tellInChat(Player player, const std::string& line);
// There, and flying above any screen, or once he has left the fight that he sees.
void notify(Player player, const rt::Key& textKey, const rt::Value& names = {}, bool afterFight = false);

} // namespace server
