// What a player types for others to read. All of these refuse aloud.
#pragma once

#include "localserver/Player.h"

namespace server {

// Not too long, and without a forbidden word.
std::string decentText(const Player& player, const rt::Value& typed, int longest);

// Of himself, a general, a guild or a city: also not empty, of plain signs, without blanks at its ends, and in no
// spelling one of those that are taken.
std::string freeName(const Player& player, const rt::Value& typed, int longest,
                     const std::vector<std::string>& taken = {});
bool isAmongNames(std::string_view name, const std::vector<std::string>& names);

} // namespace server
