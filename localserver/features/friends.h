// Friendships, for the features that make or ask about them.
#pragma once

#include "localserver/Player.h"

namespace server {

bool hasBlacklisted(const Player& player, const std::string& uid);
bool areFriends(const Player& player, const std::string& uid);

// Both refuse what the lists forbid.
void askForFriendship(Player& asker, const std::string& uid);
void acceptFriendship(Player& asked, const std::string& uid); // harmless when there is no such request

} // namespace server
