// Offers the player a newer client, or makes him take it. The server's record is {update, forced, updateWay, updateUrl,
// updateName, updateTip, updateSign}.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class VersionUpdate
{
public:
    static constexpr auto NAME = "VersionUpdate";

    static void cheakSer(); // asks the server, for a player who wants to know

    // Without a record: the last one. With a type other than 0 he also hears that there is nothing newer.
    static void cheak(const rt::Value& data = {}, int type = 0);
};

} // namespace game
