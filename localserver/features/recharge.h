// Recharges, for which nothing is paid here, and what others may want to know of them.
#pragma once

#include "localserver/Player.h"

namespace server {

// Grants an item of the catalogue and counts it everywhere; gives all that he has gained. A time lets one whom nobody
// plays have recharged on an earlier day.
rt::Value recharge(Player& player, const rt::Key& itemKey, std::int64_t time = 0);

// The amounts by uid, of these days of the server's calendar and all between. It remembers the last hundred.
rt::Value rechargesOfDays(const Realm& realm, std::int64_t firstDay, std::int64_t lastDay);

} // namespace server
