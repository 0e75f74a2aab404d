// The page on which a player hands in a gift code. Each code of "giftCodes" brings each player one mail.
#pragma once

#include "localserver/World.h"

namespace server {

// With a code it is redeemed first, and the page tells what has come of it.
std::string giftCodePage(World& world, const std::string& uid, const std::optional<std::string>& code);

} // namespace server
