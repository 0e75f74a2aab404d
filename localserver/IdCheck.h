// In place of the authority that checks real names. It tests only their form, and keeps nothing but the mark that the
// account's player has passed. He gets it when the request bears the key that his own client was given at its login.
#pragma once

#include "localserver/World.h"

namespace server {

// {result, message}; 0 is a pass.
rt::Value checkIdentity(World& world, const std::string& account, const std::string& realName,
                        const std::string& cardNo, const std::string& key);

} // namespace server
