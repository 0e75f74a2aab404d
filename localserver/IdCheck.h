// In place of the authority that checks real names. It tests only their form, and keeps nothing but the mark that the
// account's players have passed. The form carries no proof of who asks, so only a player who is in the game gets it.
#pragma once

#include "localserver/World.h"

namespace server {

// {result, message}; 0 is a pass.
rt::Value checkIdentity(World& world, const std::string& account, const std::string& realName,
                        const std::string& cardNo);

} // namespace server
