// The chat, for the features that have something to say there. The system's lines are markup with font tags: names and
// other foreign texts go in through systemLine(), which escapes and colours them.
//
//     announce(realm, systemLine(realm, "chat_conquest", rt::record({{"name", player.name()}, {"city", city}})));
#pragma once

#include "localserver/Player.h"

namespace server {

std::string systemLine(const Realm& realm, const rt::Key& textKey, const rt::Value& names = {}); // "" without that text
std::string systemLine(const Player& reader, const rt::Key& textKey, const rt::Value& names = {}); // in his language

void announce(Realm& realm, const std::string& line);     // to the world, and kept; clients show the same line once
void tellInChat(Player& player, const std::string& line); // to him alone, now

// Refuses, and tells him why by a line in the chat and by a notice, which shows above every screen.
[[noreturn]] void refuseAloud(const Player& player, const rt::Key& textKey, const rt::Value& names = {});

// As if he had written it, and without any test. The receiver is that of a private line.
void say(const Player& speaker, int channel, const std::string& text, const std::string& receiver = "");

// What he has typed for others to read. Refuses one that is too long or holds a forbidden word.
std::string decentText(const Player& player, const rt::Value& typed, int longest);

} // namespace server
